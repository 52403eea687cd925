import { type Signal, computed, linkedSignal, untracked } from '@angular/core';

import {
  type Amount,
  add,
  amountText,
  fixed,
  multiply,
  readTypedAmount,
  readAmount,
  round,
} from '@app/core/format/amount';
import { decimalsOf } from '@app/domain/currencies/currency';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** What the bidder pays, in the currency that the order buys, and for how much of it one sold unit goes. */
export interface Terms {
  amount: number;
  rate: number;
}

type Bounds = Pick<Order, 'pendingExchangeLaterAmountFrom'> & Partial<Pick<Order, 'currencyFrom' | 'currencyTo'>>;

const TOO_MUCH = 'You cannot place a bid more than actual trade amount.';
const MISSING = 'Enter an amount and a rate above 0.';

/** What all of a trade costs, in whole cents as amounts are written. */
function costOfAll(rate: number, order: Bounds): number {
  return round(multiply(order.pendingExchangeLaterAmountFrom, rate), decimalsOf(order.currencyTo));
}

/** What all of a trade costs, rounded, never asks for too much. */
export function asksTooMuch({ amount, rate }: Terms, order: Bounds): boolean {
  const open = readAmount(order.pendingExchangeLaterAmountFrom);
  return rate > 0 && round(amount / rate, 5) > open && amount > costOfAll(rate, order);
}

/** What a bid receives, as its currency is written: for the cost of all of a trade all of it, whatever rounding leaves or adds. */
export function boughtFor({ amount, rate }: Terms, order: Bounds = {}): number {
  const isAll = amount > 0 && amount === costOfAll(rate, order);
  return isAll
    ? readAmount(order.pendingExchangeLaterAmountFrom)
    : round(amount / rate, decimalsOf(order.currencyFrom));
}

export function isPossible(terms: Terms, order: Bounds): boolean {
  const isGiven = [terms.amount, terms.rate].every((one) => Number.isFinite(one) && one > 0);
  return isGiven && !asksTooMuch(terms, order);
}

export function postedTerms({ pendingExchangeLaterAmountTo, rate }: Order): Terms {
  return { amount: readAmount(pendingExchangeLaterAmountTo), rate: readAmount(rate) };
}

/** What the plan takes where the money of a trade goes to a bank account; nothing where it arrives in a wallet. */
const feeOf = (trade: Order | undefined): number =>
  trade?.deliverToWallet === false ? readAmount(trade.overageFee) || 0 : 0;

/** What leaves the wallet of who has posted a trade, for so many bids. */
export const withFee = (trade: Order | undefined, amount: Amount, bids = 1): number =>
  add(amount, multiply(feeOf(trade), bids));

/** Follows such a sum where a fee is in it. */
export const feeText = (trade: Order | undefined, code: string): string =>
  feeOf(trade) ? `, including the fee of ${amountText(feeOf(trade), code)} above your plan` : '';

/**
 * What terms mean in money: who posted the trade pays what a bidder gets. `source` is the trade of the bidder's own that is
 * sold by the bid, where there is one.
 */
export function dealText(order: Order, terms: Terms, isBidder: boolean, source?: Order): string {
  const { currencyFrom, currencyTo } = order;
  const sold = { amount: boughtFor(terms, order), code: currencyFrom.currencyName };
  const bought = { amount: terms.amount, code: currencyTo.currencyName };
  const [paid, received, own] = isBidder ? [bought, sold, source] : [sold, bought, order];
  const due = amountText(withFee(own, paid.amount), paid.code);
  const fee = feeText(own, paid.code);
  return `You pay ${due}${fee && `${fee},`} and get ${amountText(received.amount, received.code)}.`;
}

/** The same of a bidder, for operators. */
export function bidText({ userRecord, reference, amount, amountTo }: MarketplaceOffer, order: Order): string {
  const bidder = userRecord?.company?.companyName ?? reference ?? 'The bidder';
  const [paid, received] = [
    amountText(amount, order.currencyTo.currencyName),
    amountText(amountTo, order.currencyFrom.currencyName),
  ];
  return `${bidder} pays ${paid} and gets ${received}`;
}

/** Asks an operator to accept bids on an order, with what it means for all sides. */
export function acceptQuestion(order: Order, bids: readonly MarketplaceOffer[]) {
  const owner = order.userRecord?.company?.companyName ?? 'The owner of the order';
  const sold = amountText(withFee(order, soldBy(bids), bids.length), order.currencyFrom.currencyName);
  const [what, them] = bids.length > 1 ? [`${bids.length} bids`, 'them'] : ['this bid', 'it'];
  return {
    text: `accept ${what}`,
    about: `${bids.map((bid) => `${bidText(bid, order)}.`).join(' ')} ${owner} pays ${sold}.`,
    verb: bids.length > 1 ? 'Accept bids' : 'Accept bid',
    cancelLabel: `Leave ${them} open`,
  };
}

/** The same for terms that the other side only has to accept. */
export function offerQuestion(order: Order, bids: readonly MarketplaceOffer[]) {
  return {
    text: 'offer these terms',
    about: `${bids.map((bid) => `${bidText(bid, order)}.`).join(' ')} This is binding as soon as the other side accepts.`,
  };
}

export function soldBy(bids: readonly MarketplaceOffer[]): number {
  return bids.reduce((sum, { amountTo }) => add(sum, amountTo), 0);
}

/** The terms of a bid while they are edited. */
export interface BidTerms {
  /** As typed. */
  readonly amount: Signal<string>;
  readonly rate: Signal<number | null>;
  readonly current: Signal<Terms>;
  /** Something was typed, whether or not it has come back to what it was. */
  readonly isTouched: Signal<boolean>;
  /** They are new terms: neither those it started with nor those of the order. */
  readonly isFormChanged: Signal<boolean>;
  /** Terms that nobody has touched are those of the order or of a bid on it, and always possible. */
  readonly isBidAmountValid: Signal<boolean>;
  /** The trade has other terms than when it was opened, so that taking it as it stands is asked about. */
  readonly hasMoved: Signal<boolean>;
  /** Why what was typed cannot be offered. */
  readonly problem: Signal<string>;
  enterAmount(amount: string): void;
  enterRate(rate: number | null): void;
  reset(): void;
}

/**
 * Starts with the terms of the bid, or without one with those of the trade. What was typed stays while others change the
 * trade, and goes with another trade, or with other terms of the bid. `refusal` says why a bid cannot come back to those
 * of the trade.
 */
export function bidTerms(
  order: () => Order,
  bid?: () => (Terms & { id?: unknown }) | undefined,
  refusal = '',
): BidTerms {
  const held = computed(() => (bid ? bid() : postedTerms(order())), { equal: isSame });
  const typed = linkedSignal<unknown, { first?: Terms; amount?: string; rate?: number | null }>({
    source: computed(() => [order().id, bid?.()?.id, bid?.()?.amount, bid?.()?.rate].join()),
    computation: () => ({ first: untracked(held) }),
  });
  const amount = computed(
    () => typed().amount ?? (held() ? fixed(held()!.amount, decimalsOf(order().currencyTo)) : ''),
  );
  const rate = computed(() => (typed().rate === undefined ? (held()?.rate ?? null) : typed().rate!));
  const touched = computed(() => typed().amount !== undefined || typed().rate !== undefined);

  const current = computed<Terms>(() => ({ amount: readTypedAmount(amount()) ?? NaN, rate: rate() ?? NaN }));
  const isAsPosted = computed(() => isSame(current(), postedTerms(order())));
  const isAsHeld = computed(() => isSame(current(), held()));
  return {
    amount,
    rate,
    current,
    isTouched: touched,
    hasMoved: computed(() => !isSame(typed().first, held())),
    isFormChanged: computed(() => touched() && !isAsHeld() && !isAsPosted()),
    isBidAmountValid: computed(() => (!touched() && !!held()) || isPossible(current(), order())),
    problem: computed(() => {
      if (!touched()) return '';
      if (asksTooMuch(current(), order())) {
        const all = amountText(costOfAll(current().rate, order()), order().currencyTo.currencyName);
        return `${TOO_MUCH} At this rate, all of it costs ${all}.`;
      }
      if (!isPossible(current(), order())) return MISSING;
      return isAsPosted() && !isAsHeld() ? refusal : '';
    }),
    enterAmount(text) {
      if (typed().amount !== undefined || readTypedAmount(text) !== current().amount)
        typed.update((before) => ({ ...before, amount: text }));
    },
    enterRate(number) {
      if (typed().rate !== undefined || number !== rate()) typed.update((before) => ({ ...before, rate: number }));
    },
    reset: () => typed.update(({ first }) => ({ first })),
  };
}

function isSame(one?: Terms, other?: Terms): boolean {
  return one?.amount === other?.amount && one?.rate === other?.rate;
}
