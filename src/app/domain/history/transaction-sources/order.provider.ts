import { inject } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import {
  NAText,
  THFilters,
  THItem,
  THResult,
  THStatusTypes,
  THTransactionType,
} from '@app/domain/history/unified.history';
import { readAmount } from '@app/core/format/amount';
import { isPaidByBoth, settlingBids } from '@app/domain/marketplace/turn.rules';
import { everyRow } from '@app/core/requests/answers';
import { isGivenUp } from '@app/domain/orders/order.rules';
import { refundOf } from '@app/domain/orders/refund';
import { OrderUtils } from '@app/domain/orders/order.utils';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { THProvider, resultOf, transformPayload } from './th.provider';

const { Convert, ConvertAndPay } = THTransactionType;
const { All, Completed, Pending, Cancelled } = THStatusTypes;

/** A trade that is sold has brought nothing before both businesses have paid. */
const isSettling = (order: Order) => settlingBids(order).some((bid) => !isPaidByBoth(bid));

/** Conversions at a live quote, and those at the client's own rate. */
export class OrderProvider extends THProvider {
  protected readonly typesMapping = { [ConvertAndPay]: [ConvertAndPay], [Convert]: [Convert] };
  protected readonly statusMapping = {
    [All]: [],
    [Completed]: ['outward_remittance_complete', 'complete', 'completed'],
    [Pending]: [],
    [Cancelled]: ['cancelled', 'expired', 'refunded', 'inward_remittance_disputed', 'outward_remittance_disputed'],
  };

  private readonly history = inject(TransactionHistoryService);

  async getResults(filters: THFilters): Promise<THResult> {
    const types = this.typesOf(filters.types);
    if (!types.length) return resultOf([]);
    const { dateRange, amountRange, currency, searchTerm, status = [] } = filters;
    const ask = (marketplace: boolean) => {
      const query = transformPayload({
        marketplace,
        searchQuery: searchTerm,
        dateFrom: dateRange?.from?.getTime(),
        dateTo: dateRange?.to?.getTime(),
        currencyId: currency?.id ?? 0,
        walletId: 0,
        listAll: false,
      });
      // The rest of the filter applies to the answer, so that it needs all of the window.
      return everyRow((page) => this.history.getTransactionHistory({ ...page, ...query }));
    };
    const answers = await Promise.all([ask(false), ask(true)]);
    const { from, to } = amountRange ?? {};
    const items = answers
      .flatMap((orders) => orders.map((order) => this.rowOf(order)))
      .filter(
        (row) =>
          types.includes(row.displayType) &&
          (!status.length || status.includes(All) || status.includes(row.status)) &&
          (from == null || row.amountFrom >= from) &&
          (to == null || row.amountFrom <= to),
      );
    return resultOf(items);
  }

  /** All others are still on their way. */
  override getStatusMapping(state: string): string {
    return super.getStatusMapping(state) || Pending;
  }

  private rowOf(order: Order): THItem {
    const { reference = '', accountTo, status, transactionState, currencyFrom, currencyTo, rate } = order;
    return {
      reference,
      type: reference.includes('EL') ? 'Exchange Later' : 'Exchange Now',
      displayType: accountTo ? ConvertAndPay : Convert,
      createdAt: new Date(order.createdAt ?? order.updatedAt),
      senderName: accountTo?.representativeName || accountTo?.beneficiaryCompanyName || NAText,
      amountFrom: fxAmount(order),
      amountTo: readAmount(order.amountTo),
      currencyFrom,
      currencyTo,
      fxRate: OrderUtils.getRate({ currencyFrom, currencyTo, rate }),
      status: isGivenUp(order)
        ? Cancelled
        : this.getStatusMapping(refundOf(order)?.left || isSettling(order) ? '' : (transactionState ?? status)),
      getAPIItem: () => order,
    };
  }
}
