/*
 * Sends new orders through `OrderService`, each wrapped in `run` together with a way to find the
 * order in the history. Both methods that place an order share `place` and differ only in the
 * request they hand it. `placedOrders` does the search: it fetches one page of the history and
 * keeps the entries with the same amount and target currency.
 */
import { inject } from '@angular/core';
import { Observable, firstValueFrom, from } from 'rxjs';

import type { ConversionOrder } from '@app/domain/orders/conversion.utils';
import type { OrderAnswer } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { moneyActions } from '@app/domain/payments/money.action';
import { readAmount } from '@app/core/format/amount';

type Sought = Pick<ConversionOrder, 'amountFrom' | 'currencyTo' | 'isLiveRate'>;

/** The newest orders like this one, by which a lost answer is made good. */
export async function placedOrders(history: TransactionHistoryService, sought: Sought) {
  // Orders at the user's own rate are looked up with this flag set, those at the live rate without
  // it.
  const marketplace = !sought.isLiveRate;
  // Only the first page of 10 entries is compared.
  const query = { marketplace, listAll: false, customPageSize: 10, page: 1, currencyId: 0, walletId: 0 };
  const { items } = await firstValueFrom(history.getTransactionHistory(query));
  // The currency ids are compared as text, so 7 and "7" match.
  return items
    .filter(
      (one) =>
        readAmount(one.amountFrom) === readAmount(sought.amountFrom) &&
        `${one.currencyTo?.id}` === `${sought.currencyTo}`,
    )
    .map((order) => ({ reference: order.reference, order }));
}

/** Places orders, each once. A conversion engine takes it in place of the order service. */
export function orderPlacing() {
  const orders = inject(OrderService);
  const history = inject(TransactionHistoryService);
  const { busy, run } = moneyActions();
  const place = (order: ConversionOrder, send: () => Observable<OrderAnswer>): Observable<OrderAnswer> => {
    const { currencyFrom, currencyTo, amountFrom, customRate } = order;
    // `run` starts as soon as `place` is called, before anyone subscribes to the result.
    return from(
      run<OrderAnswer>({
        what: ['place an order', currencyFrom, currencyTo, amountFrom, customRate],
        send: () => firstValueFrom(send()),
        made: () => placedOrders(history, order),
        told: 'Your order is placed.',
      }),
    );
  };
  return {
    busy,
    createOrder: (order: ConversionOrder) => place(order, () => orders.createOrder(order)),
    convertWithinWallet: (order: ConversionOrder) => place(order, () => orders.convertWithinWallet(order)),
  };
}
