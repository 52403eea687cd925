/*
 * Answers a history filter with currency orders as common rows. It reads the marketplace orders
 * and the others as two separate lists at once, turns each order into a row and keeps the rows
 * that match what the query itself can't express. The kept orders then pass through the approval
 * lookup and become rows a second time, so that the final rows reflect what the lookup returned.
 * Since matching happens after loading, a list may need several pages before it has enough rows.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { listApprovalLookup } from '@app/domain/orders/approval.lookup';
import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import {
  NAText,
  THFilters,
  THItem,
  THResult,
  THStatusTypes,
  THTransactionType,
} from '@app/domain/history/unified.history';
import { payeeOf } from '@app/domain/history/movement.name';
import { outcomeOf } from '@app/domain/history/outcome';
import { OrderUtils } from '@app/domain/orders/order.utils';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { listedTerms } from '@app/domain/orders/order.amounts';
import { THProvider, resultOf, transformPayload } from './th.provider';

const { Convert, ConvertAndPay } = THTransactionType;
const { All, Completed, Pending, Cancelled } = THStatusTypes;

/** How many pages are requested in parallel: as many as browsers send at once. */
const MAX_PARALLEL_PAGES = 6;

/** Conversions at a live quote, and orders at the client's own rate. */
export class OrderProvider extends THProvider {
  /**
   * Each name maps to itself because `rowOf` derives the type from the order's recipient.
   * `matches` can therefore compare a row's `displayType` directly with the requested types.
   */
  protected readonly typesMapping = { [ConvertAndPay]: [ConvertAndPay], [Convert]: [Convert] };

  private readonly history = inject(TransactionHistoryService);
  private readonly withApprovals = listApprovalLookup();

  async getResults(filters: THFilters): Promise<THResult> {
    const types = this.typesOf(filters.types);
    if (!types.length) return resultOf([]);
    const { dateRange, amountRange, currency, searchTerm, status = [], pagingInfo } = filters;
    const { from, to } = amountRange ?? {};
    /** Applies the filters that the back end doesn't support. */
    const matches = (row: THItem) =>
      types.includes(row.displayType) &&
      (!status.length || status.includes(All) || status.includes(row.status)) &&
      (from == null || row.amountFrom >= from) &&
      (to == null || row.amountFrom <= to);
    // One query covers one value of `marketplace`, so both are needed for the full history. Each
    // has its own page count, and either one can set `hasMore`.
    const results = await Promise.all(
      [false, true].map((marketplace) => {
        const query = transformPayload({
          marketplace,
          searchQuery: searchTerm,
          dateFrom: dateRange?.from?.getTime(),
          dateTo: dateRange?.to?.getTime(),
          currencyId: currency?.id ?? 0,
          walletId: 0,
          listAll: false,
        });
        return this.newestRows(query, pagingInfo?.customPageSize ?? 50, matches);
      }),
    );
    const orders = await this.withApprovals(
      results.flatMap(({ items }) => items).map((row) => row.getAPIItem() as Order),
    );
    return { ...resultOf(orders.map((order) => this.rowOf(order))), hasMore: results.some(({ hasMore }) => hasMore) };
  }

  /** The newest matching rows. If the first page has too few of them, the next pages are requested in parallel. */
  private async newestRows(query: object, pageSize: number, matches: (row: THItem) => boolean) {
    const loadPage = (page: number) =>
      firstValueFrom(this.history.getTransactionHistory({ ...query, page, customPageSize: pageSize }));
    const { items, metadata } = await loadPage(1);
    // Divides by the rows actually received, not by the requested size: a total of 120 with 50
    // rows on the first page makes 3 pages. An empty first page gives 0, which avoids a division
    // by zero and ends with `hasMore` false.
    const pageCount = items.length ? Math.ceil((metadata?.total ?? 0) / items.length) : 0;
    // New bookings can push a row onto the next page, so that it is read twice.
    const rowsByReference = new Map<string, THItem>();
    // Setting a reference again replaces the row but keeps its place in the map, so the order of
    // first appearance stays.
    const addMatches = (orders: Iterable<Order>) => {
      for (const row of [...orders].map((order) => this.rowOf(order)).filter(matches))
        rowsByReference.set(row.reference, row);
    };
    addMatches(items);
    let loadedPages = 1;
    // The counter can pass the end: with 9 pages it goes from 1 to 7 to 13, while the second batch
    // requests just pages 8 and 9. The final comparison with `pageCount` still holds, as 13 is not
    // below 9.
    for (; loadedPages < pageCount && rowsByReference.size < pageSize; loadedPages += MAX_PARALLEL_PAGES) {
      const nextPages = Array.from({ length: Math.min(MAX_PARALLEL_PAGES, pageCount - loadedPages) }, (_, index) =>
        loadPage(loadedPages + 1 + index),
      );
      // `Promise.all` keeps the order of the requests, so rows are added page by page whichever
      // response comes first. One failed page rejects the whole result.
      for (const page of await Promise.all(nextPages)) addMatches(page.items);
    }
    return { items: [...rowsByReference.values()], hasMore: loadedPages < pageCount };
  }

  private rowOf(order: Order): THItem {
    const { reference = '', currencyFrom, currencyTo, isInternal } = order;
    // A struck-through outcome counts as cancelled even if its kind is a success; whatever is
    // neither cancelled nor a success counts as pending.
    const { label, kind, isStruckThrough } = outcomeOf(order);
    const { from, to, rate } = listedTerms(order);
    return {
      reference,
      // Each sold part of a trade is an order of its own.
      type: isInternal || reference.includes('EL') ? 'Exchange Later' : 'Exchange Now',
      displayType: recipientAccountOf(order) ? ConvertAndPay : Convert,
      createdAt: new Date(order.createdAt ?? order.updatedAt),
      senderName: payeeOf(order) || NAText,
      amountFrom: from,
      amountTo: to,
      currencyFrom,
      currencyTo,
      fxRate: OrderUtils.getRate({ currencyFrom, currencyTo, rate }),
      status: isStruckThrough || label === Cancelled ? Cancelled : kind === 'success' ? Completed : Pending,
      getAPIItem: () => order,
    };
  }
}
