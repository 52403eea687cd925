import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { AnyRecord, Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

type Id = number | string;

interface RequestAnswer {
  request: AnyRecord;
}

/** A client's requests to add money to a wallet, or to send it out of a bank account. */
@Service()
export class TransferRequestService {
  private readonly api = backEndClient(environment.apiUrl);

  getRequestsByUser(query: object): Observable<Page<AnyRecord>> {
    return this.api.get('/profile/requests/list', query);
  }

  getRequestById(id: Id): Observable<RequestAnswer> {
    return this.api.get(`/profile/wallet/transfer-requests/${id}`);
  }

  createFundRequest(request: object): Observable<RequestAnswer> {
    return this.api.post('/profile/wallet/add-funds', request);
  }

  /** Records how a request is paid. */
  addTransaction(transfer: object, id: Id): Observable<RequestAnswer> {
    return this.api.post(`/profile/wallet/${id}/add-transaction`, transfer);
  }

  getTransferReceipt(id: Id): Observable<{ link: string | null }> {
    return this.api.get(`/profile/wallet/transfer-requests/${id}/receipt`);
  }
}
