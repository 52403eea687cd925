/*
 * Wraps the history endpoints of the back end in typed calls. Methods fill ids or references into
 * an endpoint's path, pass the query along, and return either an Observable or, for one-off reads,
 * a Promise of the first value. The service keeps no state between calls, so they can be made in
 * any order. Only the search turns certain failures into an empty result; elsewhere they reach the
 * caller.
 */
import { Service } from '@angular/core';
import { Observable, catchError, firstValueFrom, of, throwError } from 'rxjs';

import { environment } from '@env';
import type { Order } from '@app/domain/orders/order';
import type { Page, PageRows } from '@app/core/requests/responses';
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
import type { StatementEntry } from '@app/domain/wallets/statement.entry';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';

type Id = number | string;

export interface Statement {
  items: PageRows<StatementEntry>;
  metaData: { totalItems: number };
}

/**
 * Every field is optional, and the amounts can arrive as text, so convert them before calculating.
 */
export interface PaymentDetails {
  type?: string;
  status?: string;
  refunds?: readonly CurrencyAmount[];
  paymentBreakup?: { amountFrom?: number | string; overageFee?: number | string };
}

/** The ledger: movements, statements, balances and receipts. */
@Service()
export class TransactionHistoryService {
  private readonly api = backEndClient(environment.apiUrl);

  /** The back end responds to a search without matches with status 400 or 404. */
  search(walletId: Id, query: object): Observable<Statement> {
    // Other failures, including status 0 for a lost connection, are thrown again so that callers
    // can tell them from an empty result.
    const isEmpty = ({ status }: { status?: number }) => status === 400 || status === 404;
    return this.api
      .list<Statement>(endpoint(agreedEndpoints.history.search, { walletId }), query)
      .pipe(
        catchError((failure) =>
          isEmpty(failure) ? of({ items: [], metaData: { totalItems: 0 } }) : throwError(() => failure),
        ),
      );
  }

  /** Not used by any page yet. */
  searchByGroupTxn(text: string): Observable<unknown> {
    return this.api.get(endpoint(agreedEndpoints.history.ofGroup, { text }));
  }

  /**
   * Rows are typed as orders only if `action` is "order" or left out.
   */
  getTransactionHistory(query: object, action?: 'order'): Observable<Page<Order>>;
  /** `action` can contain a slash: an account's reference, followed by "/bank-accounts". */
  getTransactionHistory(query: object, action: string): Observable<Page<unknown>>;
  getTransactionHistory(query: object, action = 'order'): Observable<Page<unknown>> {
    // The action is joined to the path as it is, so a slash in it starts a further path segment.
    return this.api.list(`${agreedEndpoints.history.all}/${action}`, query);
  }

  /**
   * Returns the same shape as `search`, but a 400 or 404 is an error here.
   */
  getWalletStatement(walletId: Id, query: object): Observable<Statement> {
    return this.api.list(endpoint(agreedEndpoints.history.ofWallet, { walletId }), query);
  }

  /** Not used by any page yet. */
  getSettlementResponse(reference: string): Observable<unknown> {
    return this.api.get(endpoint(agreedEndpoints.history.settlement, { reference }));
  }

  /** Without a user, `userId` is sent as "null", which the back end expects. */
  getTransactionDetails(
    transactionId: Id,
    userId: Id | null | undefined,
    reference: string,
  ): Promise<{ response?: { link: string | null } }> {
    // The template string turns a missing user into the text "null", while an id of 0 is kept as
    // "0".
    const path = endpoint(agreedEndpoints.history.receipt, { id: transactionId });
    return firstValueFrom(
      this.api.get<{ response?: { link: string | null } }>(path, { userId: `${userId ?? null}`, reference }),
    );
  }

  /**
   * The reference takes the place of `action` in the endpoint's path. The promise rejects if the
   * request fails.
   */
  getAdditionalDetails(reference: string): Promise<PaymentDetails> {
    return firstValueFrom(
      this.api.get<PaymentDetails>(endpoint(agreedEndpoints.history.ofKind, { action: reference })),
    );
  }

  getWalletBalancesByDate(walletId: Id, query: object): Observable<{ balance: number }> {
    return this.api.get(endpoint(agreedEndpoints.history.balanceByDate, { walletId }), query);
  }

  /**
   * Uses a different endpoint from `getWalletBalancesByDate` and returns a Promise, so callers can
   * await it without subscribing.
   */
  getWalletBalances(walletId: Id, query: object): Promise<{ balance: number }> {
    return firstValueFrom(
      this.api.get<{ balance: number }>(endpoint(agreedEndpoints.history.balance, { walletId }), query),
    );
  }
}
