import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { WithdrawalRequest } from './bank-request-card/bank-request-card.component';

/** What the platform keeps about its banking partners. */
@Service()
export class AdminVendorService {
  private readonly api = backEndClient(`${environment.apiUrl}/admin/vendors`);

  /** The clients' withdrawal requests in one state. */
  listClearbankTransfers(
    page: number,
    filter: string,
    customPageSize = 10,
  ): Observable<{ requests: WithdrawalRequest[]; metadata: { total: number } }> {
    return this.api.get('/clearbank/transfers', { page, filter, customPageSize, listAll: false });
  }
}
