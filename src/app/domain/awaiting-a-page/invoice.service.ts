/*
 * Offers the invoice calls of the back end as promises. Each method builds its path from an agreed
 * endpoint and the ids it's given, sends it through the one client for the invoices API and
 * converts the resulting observable with firstValueFrom. A failed request therefore rejects the
 * promise, and handling that is left to the caller.
 */
import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { CountedPage } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { Invoice } from '@app/domain/subscriptions/invoices.service';

type Id = number | string;

/** Any company's invoices, for operators to view and refund. Each call sends its request immediately. */
@Service()
export class InvoiceService {
  private readonly api = backEndClient(environment.invoicesApiUrl);

  getInvoices(companyId: Id, params: object): Promise<CountedPage<Invoice>> {
    return firstValueFrom(
      this.api.list<CountedPage<Invoice>>(endpoint(agreedEndpoints.invoices.all, { companyId }), params),
    );
  }

  /**
   * The answer is typed as unknown, so a caller can't read anything from it without checking it
   * first.
   */
  refund(companyId: Id, invoiceId: Id): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreedEndpoints.invoices.refund, { companyId, invoiceId })));
  }

  /** Whether payment for the company's plan is overdue. */
  getPaymentStatus(companyId: Id): Promise<{ isPastDue: boolean }> {
    return firstValueFrom(
      this.api.get<{ isPastDue: boolean }>(endpoint(agreedEndpoints.invoices.paymentStatus, { companyId })),
    );
  }
}
