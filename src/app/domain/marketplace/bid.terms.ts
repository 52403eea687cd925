import { type Signal, type WritableSignal, computed, linkedSignal } from '@angular/core';

import { numberOf, readAmount, round } from '@app/core/format/amount';
import { fixedPoint } from '@app/domain/orders/conversion.rules';
import type { Order } from '@app/domain/orders/order';

/** What the bidder pays, in the currency that the order buys, and for how much of it one sold unit goes. */
export interface Terms {
  amount: number;
  rate: number;
}

type Bounds = Pick<Order, 'pendingExchangeLaterAmountFrom'>;

const TOO_MUCH = 'You cannot place a bid more than actual trade amount.';

export function asksTooMuch({ amount, rate }: Terms, { pendingExchangeLaterAmountFrom: open }: Bounds): boolean {
  return rate > 0 && round(amount / rate, 5) > readAmount(open);
}

export function isPossible(terms: Terms, order: Bounds): boolean {
  const isGiven = [terms.amount, terms.rate].every((one) => Number.isFinite(one) && one > 0);
  return isGiven && !asksTooMuch(terms, order);
}

export function postedTerms({ pendingExchangeLaterAmountTo, rate }: Order): Terms {
  return { amount: readAmount(pendingExchangeLaterAmountTo), rate: readAmount(rate) };
}

/** The terms of a bid while they are edited. */
export interface BidTerms {
  /** As typed. */
  readonly amount: WritableSignal<string>;
  readonly rate: WritableSignal<number | null>;
  readonly current: Signal<Terms>;
  /** Something was typed, whether or not it has come back to what it was. */
  readonly isTouched: Signal<boolean>;
  /** They are new terms: neither those it started with nor those of the order. */
  readonly isFormChanged: Signal<boolean>;
  readonly isBidAmountValid: Signal<boolean>;
  readonly problem: Signal<string>;
  enterAmount(amount: string): void;
  enterRate(rate: number | null): void;
  reset(): void;
}

interface BidTermsOptions {
  /** Of the rate. */
  decimals?: number;
  /** Why a bid cannot come back to the terms of the order. */
  refusal?: string;
}

/** Starts anew whenever `start` gives other terms. */
export function bidTerms(
  order: () => Order,
  start: () => Terms | undefined,
  { decimals = 6, refusal = '' }: BidTermsOptions = {},
): BidTerms {
  const held = computed(start, { equal: isSame });
  const isDecimal = () => order().currencyTo?.isDecimal !== false;
  const amount = linkedSignal(() => (held() ? fixedPoint(held()!.amount, isDecimal()) : ''));
  const rate = linkedSignal(() => (held() ? round(held()!.rate, decimals) : null));
  const touched = linkedSignal({ source: held, computation: () => false });

  const current = computed<Terms>(() => ({ amount: numberOf(amount()) ?? NaN, rate: rate() ?? NaN }));
  const isAsPosted = computed(() => isSame(current(), postedTerms(order())));
  const isAsHeld = computed(() => isSame(current(), held()));
  return {
    amount,
    rate,
    current,
    isTouched: touched.asReadonly(),
    isFormChanged: computed(() => touched() && !isAsHeld() && !isAsPosted()),
    isBidAmountValid: computed(() => isPossible(current(), order())),
    problem: computed(() => {
      if (!touched()) return '';
      if (asksTooMuch(current(), order())) return TOO_MUCH;
      return isAsPosted() && !isAsHeld() ? refusal : '';
    }),
    enterAmount(text) {
      if (numberOf(text) !== current().amount) touched.set(true);
      amount.set(text);
    },
    enterRate(number) {
      if (number !== rate()) touched.set(true);
      rate.set(number);
    },
    reset() {
      amount.set(held() ? fixedPoint(held()!.amount, isDecimal()) : '');
      rate.set(held() ? round(held()!.rate, decimals) : null);
      touched.set(false);
    },
  };
}

function isSame(one?: Terms, other?: Terms): boolean {
  return one?.amount === other?.amount && one?.rate === other?.rate;
}
