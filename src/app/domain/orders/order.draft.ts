import type { Order } from './order';
import { fxAmount } from './order.amounts';

/** The terms of an order that the conversion form starts with. Currencies are given by code. */
export interface OrderDraft extends Partial<
  Pick<Order, 'id' | 'reference' | 'status' | 'archive' | 'amountFrom' | 'amountTo' | 'isLiveRate' | 'rate' | 'expiry'>
> {
  currencyFrom?: string;
  currencyTo?: string;
}

/** The terms for a new order like an earlier one. */
export function draftLike(order: Order): OrderDraft {
  const { amountFrom, currencyFrom, currencyTo, rate, isLiveRate } = draftOf(order);
  return { amountFrom, currencyFrom, currencyTo, rate, isLiveRate };
}

export function draftOf(order: Order): OrderDraft {
  const { id, reference, status, archive, amountTo, currencyFrom, currencyTo, isLiveRate, rate, expiry } = order;
  const pair = { currencyFrom: currencyFrom.currencyName, currencyTo: currencyTo.currencyName };
  const amounts = { amountFrom: fxAmount(order), amountTo };
  return { id, reference, status, archive: !!archive, ...amounts, ...pair, isLiveRate, rate, expiry };
}
