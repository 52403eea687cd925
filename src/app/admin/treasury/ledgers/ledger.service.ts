/*
 * Turns ledger searches, new entries and account lookups into back-end calls and types their
 * responses. A search picks one kind of criterion, drops the empty parameters and sends the rest
 * as a plain object. New entries go out as a money request, while the two account lists are
 * ordinary reads.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { PageRows } from '@app/core/requests/responses';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoint } from '@app/core/requests/endpoints';
import { operatorEndpoints } from '@app/core/requests/operator.endpoints';
import type { Seen } from '@app/core/requests/seen';
import type { LedgerAccount, LedgerEntry, LedgerEntryRecord } from './ledger';

/** Searches by chain if given, otherwise by group, otherwise with the filters. */
export interface LedgerQuery {
  take?: number;
  chainCode?: string;
  groupTxnId?: string;
  register?: string | null;
  /** The currency code. */
  currency?: string | null;
  from?: Date | null;
  to?: Date | null;
  skip?: number;
  userId?: string;
}

interface AccountQuery {
  page: number;
  searchQuery: string;
  listAll: boolean;
}

const { ledger } = operatorEndpoints;

/** Requests for the platform's double-entry ledger. */
@Service()
export class LedgerService {
  private readonly api = backEndClient(environment.apiUrl);

  getLedgerDetails(
    query: LedgerQuery,
  ): Observable<{ response: { items: PageRows<LedgerEntry>; metaData: { totalItems: number } } }> {
    const { take, skip, chainCode, groupTxnId, register, currency, from, to, userId } = query;
    const filters = { register, currency, from: from?.toString(), to: to?.toString(), userId };
    // A chain code wins over a group, and either one leaves the filters out. With chainCode 'a',
    // groupTxnId 'b' and register 'wlt', only the chain code is sent.
    const criteria = chainCode ? { chainCode } : groupTxnId ? { groupTxnId } : filters;
    // Drops null, undefined, empty strings and 0, so a skip of 0 isn't sent at all.
    const parameters = Object.entries({ take, ...criteria, skip }).filter(([, value]) => value);
    return this.api.list(ledger.search, Object.fromEntries(parameters), 'response', 'items');
  }

  /** Posts all lines of an entry at once. */
  createLedgerEntry(payload: Seen<readonly LedgerEntryRecord[]>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(ledger.insert, { payload }));
  }

  getOperatingAccounts(query: AccountQuery): Observable<{ result: { items: LedgerAccount[] } }> {
    // The accounts are in result.items here, but directly in result for the liquidity accounts
    // below.
    return this.api.list(endpoint(ledger.bankAccounts, { page: query.page }), query, 'result', 'items');
  }

  getLiquidityAccounts(query: AccountQuery): Observable<{ result: LedgerAccount[] }> {
    return this.api.list(endpoint(ledger.liquidityAccounts, { page: query.page }), query, 'result');
  }
}
