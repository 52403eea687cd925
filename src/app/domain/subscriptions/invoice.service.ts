import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { Invoice } from './invoices.service';

type Id = number | string;

/** The invoices of any company, as operators see and refund them. Each call asks at once. */
@Service()
export class InvoiceService {
  private readonly api = backEndClient(`${environment.invoicesApiUrl}/invoices`);

  getInvoices(companyId: Id, params: object): Promise<{ items: Invoice[]; totalCount: number }> {
    return firstValueFrom(this.api.list<{ items: Invoice[]; totalCount: number }>(`/${companyId}`, params));
  }

  refund(companyId: Id, invoiceId: Id): Promise<unknown> {
    return firstValueFrom(this.api.post(`/${companyId}/${invoiceId}/refund`));
  }

  /** Whether the company owes us for its plan. */
  getPaymentStatus(companyId: Id): Promise<{ isPastDue: boolean }> {
    return firstValueFrom(this.api.get<{ isPastDue: boolean }>(`/${companyId}/paymentstatus`));
  }
}
