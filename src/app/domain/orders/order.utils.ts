import { type Amount, multiply, readAmount, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { fxAmount } from './order.amounts';

interface OrderFigures {
  currencyFrom?: { currencyName?: string } | null;
  currencyTo?: { currencyName?: string } | null;
  rate?: Amount;
  executedRate?: Amount;
  amountFrom?: Amount;
  overageFee?: Amount;
  amountTo?: Amount;
}

/** Naira to dollars is quoted in naira per dollar; for every other pair, the rate is in units bought per unit sold. */
const isInverted = ({ currencyFrom, currencyTo }: OrderFigures) =>
  currencyFrom?.currencyName === 'NGN' && currencyTo?.currencyName === 'USD';
const finiteOrZero = (value: number) => (Number.isFinite(value) ? value : 0);

/** The pair of currencies, in the direction in which the order's rates are quoted. */
export function quotedPair<T extends { currencyFrom: object; currencyTo: object }>(order: T) {
  const { currencyFrom, currencyTo } = order as Pick<T, 'currencyFrom' | 'currencyTo'>;
  return isInverted(order) ? { currencyFrom: currencyTo, currencyTo: currencyFrom } : { currencyFrom, currencyTo };
}

/** What an amount buys at a rate quoted for this pair. */
export const boughtAt = (pair: OrderFigures, sold: Amount, rate: Amount): number =>
  isInverted(pair) ? divide(sold, rate, 2) : multiply(sold, rate);

/** The difference between what a top-up buys at its sell rate and at its deal rate. */
export function topUpProfit(topUp: OrderFigures & Record<'topUpAmountFrom' | 'dealRate' | 'sellRate', Amount>): number {
  const { topUpAmountFrom: sold, dealRate, sellRate } = topUp;
  return subtract(boughtAt(topUp, sold, sellRate), boughtAt(topUp, sold, dealRate));
}

/** An order's figures, following the quoting convention of its pair. */
export const OrderUtils = {
  getRate: (order: OrderFigures): number =>
    finiteOrZero(isInverted(order) ? 1 / readAmount(order.rate) : readAmount(order.rate)),

  /** What the executed rate yields beyond the promised amount, in the bought currency. */
  getProfit(order: OrderFigures): number {
    return finiteOrZero(subtract(boughtAt(order, fxAmount(order), order.executedRate), order.amountTo));
  },
};
