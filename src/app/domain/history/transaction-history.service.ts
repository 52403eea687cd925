import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { AnyRecord, Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

type Id = number | string;

/** The ledger: what has moved, statements, balances and receipts. */
@Service()
export class TransactionHistoryService {
  private readonly api = backEndClient(`${environment.apiUrl}/profile/transaction-history`);

  search(walletId: Id, query: object): Observable<{ items: AnyRecord[]; metaData: { totalItems: number } }> {
    return this.api.get(`/${walletId}/search`, query);
  }

  searchByGroupTxn(text: string): Observable<any> {
    return this.api.get(`/search-by-group-txn/${encodeURIComponent(text)}`);
  }

  /** The action may hold a slash: an account's reference, then "bank-accounts". */
  getTransactionHistory(query: object, action = 'order'): Observable<Page<AnyRecord>> {
    return this.api.get(`/${action}`, query);
  }

  getWalletStatement(
    walletId: Id,
    query: object,
  ): Observable<{ items: AnyRecord[]; metaData: { totalItems: number } }> {
    return this.api.get(`/wallet/${walletId}`, query);
  }

  getSettlementResponse(reference: string): Observable<any> {
    return this.api.get(`/settlement-response/${encodeURIComponent(reference)}`);
  }

  getTransactionDetails(
    transactionId: Id,
    userId: Id | null,
    reference: string,
  ): Promise<{ response: { link: string | null } }> {
    const path = `/${encodeURIComponent(transactionId)}/transaction-receipt`;
    return firstValueFrom(this.api.get<{ response: { link: string | null } }>(path, { userId, reference }));
  }

  getAdditionalDetails(reference: string): Promise<AnyRecord> {
    return firstValueFrom(this.api.get<AnyRecord>(`/${encodeURIComponent(reference)}`));
  }

  getWalletBalancesByDate(walletId: Id, query: object): Observable<{ balance: number }> {
    return this.api.get(`/wallet-balance-by-date/${walletId}`, query);
  }

  getWalletBalances(walletId: Id, query: object): Promise<{ balance: number }> {
    return firstValueFrom(this.api.get<{ balance: number }>(`/wallet-balances/${walletId}`, query));
  }
}
