import { type Amount, readAmount } from '@app/core/format/amount';
import { fxAmount } from './order.amounts';

interface Order {
  currencyFrom?: { currencyName?: string } | null;
  currencyTo?: { currencyName?: string } | null;
  rate?: Amount;
  executedRate?: Amount;
  amountFrom?: Amount;
  overageFee?: Amount;
  amountTo?: Amount;
}

/** Naira sold for dollars are quoted the other way round from every other pair. */
const isInverted = ({ currencyFrom, currencyTo }: Order) =>
  currencyFrom?.currencyName === 'NGN' && currencyTo?.currencyName === 'USD';
const finite = (value: number) => (Number.isFinite(value) ? value : 0);

/** The currencies between which the rates of an order are told. */
export function quotedPair<T extends { currencyFrom: object; currencyTo: object }>(order: T) {
  const { currencyFrom, currencyTo } = order as Pick<T, 'currencyFrom' | 'currencyTo'>;
  return isInverted(order) ? { currencyFrom: currencyTo, currencyTo: currencyFrom } : { currencyFrom, currencyTo };
}

/** An order's figures in the convention of its pair. */
export const OrderUtils = {
  getRate: (order: Order): number => finite(isInverted(order) ? 1 / readAmount(order.rate) : readAmount(order.rate)),

  /** What the executed rate brings beyond the promised amount, in the bought currency. */
  getProfit(order: Order): number {
    const [sold, promised, rate] = [fxAmount(order), order.amountTo, order.executedRate].map(readAmount);
    return finite((isInverted(order) ? sold / rate : sold * rate) - promised);
  },
};
