import type { Order } from './order';
import { fxAmount } from './order.amounts';

/** What a client goes back with to change an order, its currencies by code. */
export interface OrderDraft extends Partial<
  Pick<Order, 'id' | 'status' | 'archive' | 'amountFrom' | 'isLiveRate' | 'rate' | 'expiry'>
> {
  currencyFrom?: string;
  currencyTo?: string;
}

export function draftOf(order: Order): OrderDraft {
  const { id, status, archive, currencyFrom, currencyTo, isLiveRate, rate, expiry } = order;
  const pair = { currencyFrom: currencyFrom.currencyName, currencyTo: currencyTo.currencyName };
  return { id, status, archive: !!archive, amountFrom: fxAmount(order), ...pair, isLiveRate, rate, expiry };
}
