/*
 * Reads a company's invoices and payment status and refunds an invoice, through one client for the
 * invoices API. The shared endpoint definitions give the paths, and the ids are filled in per
 * call. The reads return Observables for the caller to subscribe to, while a refund is subscribed
 * to here and starts with the call.
 */
import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { CountedPage } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { Seen } from '@app/core/requests/seen';

export interface Invoice {
  id: string;
  amount: number;
  /** The currency code. */
  currency: string;
  isPaid?: boolean;
  isRefunded?: boolean;
  createdAt: string;
  /** The link to the invoice's file. */
  url?: string;
  /** Roughly when that link expires. */
  urlActiveTillApprox?: string;
}

/** Invoices for companies' plans. */
@Service()
export class LumraInvoicesService {
  private readonly api = backEndClient(environment.invoicesApiUrl);

  getAllCompanyInvoices({
    companyId,
    params,
  }: {
    companyId: number | string;
    /**
     * skip counts rows, not pages: page 2 with a limit of 25 needs a skip of 25.
     */
    params: { limit: number; skip: number; startDate?: string; endDate?: string };
  }): Observable<CountedPage<Invoice>> {
    return this.api.list(endpoint(agreedEndpoints.invoices.all, { companyId }), params);
  }

  /** Whether the company's payment for its plan is overdue. */
  getPaymentStatus(companyId: number | string): Observable<{ isPastDue: boolean }> {
    return this.api.get(endpoint(agreedEndpoints.invoices.paymentStatus, { companyId }));
  }

  /**
   * The id has the type that ensureUnchanged yields in InvoicingComponent, which ties a refund to
   * a comparison with the current record.
   */
  refundInvoice(companyId: string, invoiceId: Seen<string>): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreedEndpoints.invoices.refund, { companyId, invoiceId })));
  }
}
