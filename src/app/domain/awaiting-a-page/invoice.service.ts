import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreed, endpoint } from '@app/core/requests/endpoints';
import type { Invoice } from '@app/domain/subscriptions/invoices.service';

type Id = number | string;

/** The invoices of any company, as operators see and refund them. Each call asks at once. */
@Service()
export class InvoiceService {
  private readonly api = backEndClient(environment.invoicesApiUrl);

  getInvoices(companyId: Id, params: object): Promise<{ items: Invoice[]; totalCount: number }> {
    return firstValueFrom(
      this.api.list<{ items: Invoice[]; totalCount: number }>(endpoint(agreed.invoices.all, { companyId }), params),
    );
  }

  refund(companyId: Id, invoiceId: Id): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreed.invoices.refund, { companyId, invoiceId })));
  }

  /** Whether the company owes us for its plan. */
  getPaymentStatus(companyId: Id): Promise<{ isPastDue: boolean }> {
    return firstValueFrom(this.api.get<{ isPastDue: boolean }>(endpoint(agreed.invoices.paymentStatus, { companyId })));
  }
}
