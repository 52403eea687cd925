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

/** What the bidder pays, in the currency that the order buys, and the price of one sold unit in that currency. */
export interface Terms {
  amount: number;
  rate: number;
}

type OpenTrade = Pick<Order, 'pendingExchangeLaterAmountFrom'> & Partial<Pick<Order, 'currencyFrom' | 'currencyTo'>>;

const TOO_MUCH = 'You cannot place a bid more than actual trade amount.';
const MISSING = 'Enter an amount and a rate above 0.';

/** The cost of all that's left of a trade, rounded to the currency's decimals. */
function costOfRemainder(rate: number, order: OpenTrade): number {
  return round(multiply(order.pendingExchangeLaterAmountFrom, rate), decimalsOf(order.currencyTo));
}

/** Whether a bid asks for more than what's left of the trade. The rounded cost of all of it is never too much. */
export function exceedsRemainder({ amount, rate }: Terms, order: OpenTrade): boolean {
  const remaining = readAmount(order.pendingExchangeLaterAmountFrom);
  return rate > 0 && round(amount / rate, 5) > remaining && amount > costOfRemainder(rate, order);
}

/** What a bid buys, rounded to the currency's decimals. Paying the cost of all that's left buys all of it, despite rounding. */
export function boughtAmount({ amount, rate }: Terms, order: OpenTrade = {}): number {
  const isAll = amount > 0 && amount === costOfRemainder(rate, order);
  return isAll
    ? readAmount(order.pendingExchangeLaterAmountFrom)
    : round(amount / rate, decimalsOf(order.currencyFrom));
}

export function areTermsPossible(terms: Terms, order: OpenTrade): boolean {
  const isComplete = [terms.amount, terms.rate].every((value) => Number.isFinite(value) && value > 0);
  return isComplete && !exceedsRemainder(terms, order);
}

export function postedTerms({ pendingExchangeLaterAmountTo, rate }: Order): Terms {
  return { amount: readAmount(pendingExchangeLaterAmountTo), rate: readAmount(rate) };
}

/** The fee above the plan for sending a trade's money to a bank account; 0 if it goes to a wallet. */
const feeOf = (trade: Order | undefined): number =>
  trade?.deliverToWallet === false ? readAmount(trade.overageFee) || 0 : 0;

/** What leaves the wallet of a trade's owner, with one fee for each bid. */
export const withFee = (trade: Order | undefined, amount: Amount, bids = 1): number =>
  add(amount, multiply(feeOf(trade), bids));

/** Text to add after an amount from `withFee`; empty without a fee. */
export const feeText = (trade: Order | undefined, code: string): string =>
  feeOf(trade) ? `, including the fee of ${amountText(feeOf(trade), code)} above your plan` : '';

/**
 * Says what one side pays and gets: the trade's owner pays what the bidder gets. `sourceTrade` is the bidder's own trade that the
 * bid sells, if any.
 */
export function dealText(order: Order, terms: Terms, isBidder: boolean, sourceTrade?: Order): string {
  const { currencyFrom, currencyTo } = order;
  const sold = { amount: boughtAmount(terms, order), code: currencyFrom.currencyName };
  const bought = { amount: terms.amount, code: currencyTo.currencyName };
  const [paid, received, ownTrade] = isBidder ? [bought, sold, sourceTrade] : [sold, bought, order];
  const due = amountText(withFee(ownTrade, paid.amount), paid.code);
  const fee = feeText(ownTrade, paid.code);
  return `You pay ${due}${fee && `${fee},`} and get ${amountText(received.amount, received.code)}.`;
}

/** Says what a bidder pays and gets, by name. */
export function bidText({ userRecord, reference, amount, amountTo }: MarketplaceOffer, order: Order): string {
  const bidder = userRecord?.company?.companyName ?? reference ?? 'The bidder';
  const [paid, received] = [
    amountText(amount, order.currencyTo.currencyName),
    amountText(amountTo, order.currencyFrom.currencyName),
  ];
  return `${bidder} pays ${paid} and gets ${received}`;
}

/** Asked before bids on an order are accepted, with what that means for all sides. */
export function acceptQuestion(order: Order, bids: readonly MarketplaceOffer[]) {
  const owner = order.userRecord?.company?.companyName ?? 'The owner of the order';
  const sold = amountText(withFee(order, totalSold(bids), bids.length), order.currencyFrom.currencyName);
  const [bidsText, pronoun] = bids.length > 1 ? [`${bids.length} bids`, 'them'] : ['this bid', 'it'];
  return {
    text: `accept ${bidsText}`,
    summary: `${bids.map((bid) => `${bidText(bid, order)}.`).join(' ')} ${owner} pays ${sold}.`,
    confirmLabel: bids.length > 1 ? 'Accept bids' : 'Accept bid',
    cancelLabel: `Leave ${pronoun} open`,
  };
}

/** Asked before terms are offered, which the other side only has to accept. */
export function offerQuestion(order: Order, bids: readonly MarketplaceOffer[]) {
  return {
    text: 'offer these terms',
    summary: `${bids.map((bid) => `${bidText(bid, order)}.`).join(' ')} This is binding as soon as the other side accepts.`,
  };
}

export function totalSold(bids: readonly MarketplaceOffer[]): number {
  return bids.reduce((sum, { amountTo }) => add(sum, amountTo), 0);
}

/** The terms of a bid while they're being edited. */
export interface BidTerms {
  /** As typed. */
  readonly amount: Signal<string>;
  readonly rate: Signal<number | null>;
  readonly current: Signal<Terms>;
  /** Whether the user has typed anything, even if the terms are back to what they were. */
  readonly isTouched: Signal<boolean>;
  /** Whether these are new terms: neither those of the bid nor those of the order. */
  readonly isFormChanged: Signal<boolean>;
  /** Whether the terms are possible. Untouched ones always are, as they come from the order or from a bid on it. */
  readonly isBidAmountValid: Signal<boolean>;
  /** Whether the trade's terms have changed since it was opened. The user is told before taking the trade. */
  readonly haveTermsChanged: Signal<boolean>;
  /** Why the typed terms can't be offered. */
  readonly problem: Signal<string>;
  enterAmount(amount: string): void;
  enterRate(rate: number | null): void;
  reset(): void;
}

/**
 * Starts with the terms of the bid or, without one, those of the trade. Typed values stay while others change the trade, but are
 * dropped for another trade, or when the terms of the bid change. `postedTermsProblem` says why a bid can't return to the terms
 * of the trade.
 */
export function bidTerms(
  order: () => Order,
  bid?: () => (Terms & { id?: unknown }) | undefined,
  postedTermsProblem = '',
): BidTerms {
  const baseTerms = computed(() => (bid ? bid() : postedTerms(order())), { equal: isSame });
  const typed = linkedSignal<unknown, { initialTerms?: Terms; amount?: string; rate?: number | null }>({
    source: computed(() => [order().id, bid?.()?.id, bid?.()?.amount, bid?.()?.rate].join()),
    computation: () => ({ initialTerms: untracked(baseTerms) }),
  });
  const amount = computed(
    () => typed().amount ?? (baseTerms() ? fixed(baseTerms()!.amount, decimalsOf(order().currencyTo)) : ''),
  );
  const rate = computed(() => (typed().rate === undefined ? (baseTerms()?.rate ?? null) : typed().rate!));
  const isTouched = computed(() => typed().amount !== undefined || typed().rate !== undefined);

  const current = computed<Terms>(() => ({ amount: readTypedAmount(amount()) ?? NaN, rate: rate() ?? NaN }));
  const matchesPostedTerms = computed(() => isSame(current(), postedTerms(order())));
  const matchesBaseTerms = computed(() => isSame(current(), baseTerms()));
  return {
    amount,
    rate,
    current,
    isTouched,
    haveTermsChanged: computed(() => !isSame(typed().initialTerms, baseTerms())),
    isFormChanged: computed(() => isTouched() && !matchesBaseTerms() && !matchesPostedTerms()),
    isBidAmountValid: computed(() => (!isTouched() && !!baseTerms()) || areTermsPossible(current(), order())),
    problem: computed(() => {
      if (!isTouched()) return '';
      if (exceedsRemainder(current(), order())) {
        const totalCost = amountText(costOfRemainder(current().rate, order()), order().currencyTo.currencyName);
        return `${TOO_MUCH} At this rate, all of it costs ${totalCost}.`;
      }
      if (!areTermsPossible(current(), order())) return MISSING;
      return matchesPostedTerms() && !matchesBaseTerms() ? postedTermsProblem : '';
    }),
    enterAmount(text) {
      if (typed().amount !== undefined || readTypedAmount(text) !== current().amount)
        typed.update((before) => ({ ...before, amount: text }));
    },
    enterRate(number) {
      if (typed().rate !== undefined || number !== rate()) typed.update((before) => ({ ...before, rate: number }));
    },
    reset: () => typed.update(({ initialTerms }) => ({ initialTerms })),
  };
}

function isSame(a?: Terms, b?: Terms): boolean {
  return a?.amount === b?.amount && a?.rate === b?.rate;
}
