import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Counted } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreed, endpoint } from '@app/core/requests/endpoints';
import type { Invoice } from '@app/domain/subscriptions/invoices.service';

type Id = number | string;

/** Any company's invoices, for operators to view and refund. Each call sends its request immediately. */
@Service()
export class InvoiceService {
  private readonly api = backEndClient(environment.invoicesApiUrl);

  getInvoices(companyId: Id, params: object): Promise<Counted<Invoice>> {
    return firstValueFrom(this.api.list<Counted<Invoice>>(endpoint(agreed.invoices.all, { companyId }), params));
  }

  refund(companyId: Id, invoiceId: Id): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreed.invoices.refund, { companyId, invoiceId })));
  }

  /** Whether payment for the company's plan is overdue. */
  getPaymentStatus(companyId: Id): Promise<{ isPastDue: boolean }> {
    return firstValueFrom(this.api.get<{ isPastDue: boolean }>(endpoint(agreed.invoices.paymentStatus, { companyId })));
  }
}
