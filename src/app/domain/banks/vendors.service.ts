import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { PageRows } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { endpoint } from '@app/core/requests/endpoints';
import type { FlutterwaveBanks } from '@app/domain/wallets/recipient';
import type { BankAccount } from '@app/domain/wallets/wallet';
import type { WithdrawalRequest } from './bank-request-card/bank-request-card.component';

/** An account at a partner, held by a client or by the platform itself. */
export interface PartnerAccount extends BankAccount {
  isAdmin?: boolean;
  /** Whether it's a multi-currency account. */
  isMCCY?: boolean;
  user?: { company?: { companyName?: string } };
}

/** Returns the company name of the client who owns the account. Empty for the platform's own accounts. */
export function clientNameOf({ user, userRecord }: PartnerAccount): string {
  return user?.company?.companyName || userRecord?.company?.companyName || '';
}

interface WithTotal {
  metadata: { total: number };
}

export type PartnerAccountStatus = 'Active' | 'Closed' | 'Terminated';

/** Accounts, transfers and transactions at the banking partners. */
@Service()
export class AdminVendorService {
  private readonly api = backEndClient(environment.apiUrl);

  /** `currency` is "all" or a currency ID. */
  listClearbankAccounts(
    page: number,
    filter: PartnerAccountStatus,
    search: string,
    sort: 'asc' | 'desc',
    type: 'Admin' | 'Client',
    customPageSize = 10,
    currency: number | 'all' = 'all',
    listAll = 'false',
  ): Observable<{ accounts: PageRows<PartnerAccount> } & WithTotal> {
    const query = { page, customPageSize, filter, search, sort, type, listAll, currency };
    return this.api.list(agreedOperatorEndpoints.vendors.clearbankAccounts, query, 'accounts');
  }

  /** Lists the clients' withdrawal requests in one state. */
  listClearbankTransfers(
    page: number,
    filter: string,
    customPageSize = 10,
  ): Observable<{ requests: PageRows<WithdrawalRequest> } & WithTotal> {
    return this.api.list(
      agreedOperatorEndpoints.vendors.clearbankTransfers,
      { page, filter, customPageSize, listAll: false },
      'requests',
    );
  }

  /** Not used by any page yet. */
  listClearbankTransactions(accountId: number, page: number): Observable<unknown> {
    return this.api.get(endpoint(agreedOperatorEndpoints.vendors.clearbankTransactions, { accountId }), { page });
  }

  listMCCYAccounts(provider: string, currencyId?: number): Observable<{ accounts: PartnerAccount[] }> {
    return this.api.list(
      agreedOperatorEndpoints.vendors.realAccounts,
      { provider, currencyId: currencyId || undefined },
      'accounts',
    );
  }

  /** With `download`, `transactions` is the whole list, otherwise an object with one page of it. */
  listTransactions(filter: object): Observable<{ transactions: object[] | { transactions: object[] } }> {
    return this.api.list(
      endpoint(agreedOperatorEndpoints.vendors.flutterwave, { kind: 'transactions' }),
      filter,
      'transactions',
    );
  }

  listTransfers(filter: object): Observable<{ transfers: object[] }> {
    return this.api.list(
      endpoint(agreedOperatorEndpoints.vendors.flutterwave, { kind: 'transfers' }),
      filter,
      'transfers',
    );
  }

  listFundingHistory(filter: object): Observable<{ funding_history: object[] }> {
    return this.api.list(
      endpoint(agreedOperatorEndpoints.vendors.flutterwave, { kind: 'funding-history' }),
      filter,
      'funding_history',
    );
  }

  listFlutterwaveBanks(countryCode: string): Observable<{ banks: FlutterwaveBanks['Banks'] }> {
    return this.api.list(agreedOperatorEndpoints.vendors.flutterwaveBanks, { countryCode }, 'banks');
  }
}
