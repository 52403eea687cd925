/*
 * Maps each operation on transfer requests to one call of the back-end client, with paths from
 * `agreedEndpoints` and any id filled in by `endpoint`. The methods keep no state between calls.
 * `WalletFunding` places a request here, then reads it again by id until its state is `completed`.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { Page } from '@app/core/requests/responses';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import type { FundRequest, FundTransfer } from '@app/domain/wallets/wallet.payments';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Seen } from '@app/core/requests/seen';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';

type Id = number | string;

interface TransferRequestResponse {
  request: TransferRequest;
}

/** Reads a client's transfer requests, and places those that add money to a wallet. */
@Service()
export class TransferRequestService {
  private readonly api = backEndClient(environment.apiUrl);

  getRequestsByUser(query: object): Observable<Page<TransferRequest>> {
    return this.api.list(agreedEndpoints.requests.all, query);
  }

  getRequestById(id: Id): Observable<TransferRequestResponse> {
    // Callers find the record under `request` in the response, as `reloadRequest` in
    // `WalletFunding` does.
    return this.api.one(endpoint(agreedEndpoints.requests.one, { id }), 'request');
  }

  createFundRequest(request: FundRequest): MoneyRequest<TransferRequestResponse> {
    // Typed as a `MoneyRequest`, not a plain Observable: `WalletFunding.place` passes it to
    // `sendMoneyRequest` instead of subscribing to it.
    return asMoneyRequest(this.api.post(agreedEndpoints.wallets.addFunds, request));
  }

  /** Records how the client pays for a request. */
  addTransaction(transfer: FundTransfer, id: Seen<Id>): Observable<TransferRequestResponse> {
    return this.api.post(endpoint(agreedEndpoints.wallets.addTransaction, { id }), transfer);
  }

  /**
   * The link can be null, so check it before opening a receipt.
   */
  getTransferReceipt(id: Id): Observable<{ link: string | null }> {
    return this.api.get(endpoint(agreedEndpoints.requests.receipt, { id }));
  }
}
