/*
 * Sends the requests that create, list, change and cancel payment links, along with those for a
 * payer's page, and works out the fee on a payment. Apart from the list and the fee, the methods
 * return promises made with `firstValueFrom`, which subscribes at once, so a call sends its
 * request even if nobody awaits it. The list stays an Observable, which the list effect consumes.
 */
import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { Seen } from '@app/core/requests/seen';
import { backEndClient } from '@app/core/requests/back.end.client';
import { round } from '@app/core/format/amount';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import type { PagedResponse } from '@app/core/lists/paged.list';
import type { CreatePaymentLinkRq, CreatePaymentLinkRs, PaymentLinkDetails } from './payment.link';

const { paymentLinks, openedLinks } = endpoints;
type Id = number | string;

/** The acquirer's share of a payment. */
const FEE_PERCENT = 2.7;

/** A client's payment links, and the requests that their payers make. */
@Service()
export class PayByLinkService {
  /**
   * Protected, because `PayByLinkV4Service` sends its own link requests through this client too.
   */
  protected readonly api = backEndClient(environment.payByLinkApiUrl);

  /** The link as its payer sees it. */
  getPaymentLinkDetails(id: Id): Promise<{ result: PaymentLinkDetails }> {
    return firstValueFrom(this.api.one<{ result: PaymentLinkDetails }>(endpoint(openedLinks.one, { id }), 'result'));
  }

  /** `token` is the invoice's storage key. */
  generateInvoiceDownloadLink(token: string): Promise<{ link: string | null }> {
    return firstValueFrom(this.api.get<{ link: string | null }>(endpoint(openedLinks.invoice, { token })));
  }

  downloadReceipt(transferRequestId: Id): Promise<{ link: string | null }> {
    return firstValueFrom(
      this.api.patch<{ link: string | null }>(endpoint(openedLinks.receipt, { transferRequestId })),
    );
  }

  /**
   * An NgRx action can serve as the query, so its `type` is taken out here and doesn't end up
   * among the request's parameters.
   */
  loadAllPaymentLinks(query: object = {}): Observable<PagedResponse<PaymentLinkDetails>> {
    const { type: _, ...params } = query as { type?: string };
    return this.api.list(paymentLinks.all, params);
  }

  createPaymentLink(link: CreatePaymentLinkRq): Promise<CreatePaymentLinkRs> {
    return firstValueFrom(this.api.post<CreatePaymentLinkRs>(paymentLinks.all, link));
  }

  /** Returns the link that replaces the old one. */
  updatePaymentLink(id: Seen<Id>, link: CreatePaymentLinkRq): Promise<CreatePaymentLinkRs> {
    return firstValueFrom(this.api.put<CreatePaymentLinkRs>(endpoint(paymentLinks.one, { id }), link));
  }

  cancelPaymentLink(id: Seen<Id>): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(paymentLinks.cancel, { id })));
  }

  sendReminder(id: Seen<Id>): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(paymentLinks.remind, { id })));
  }

  /** The fee is exact, but the settled amount is rounded to the currency's decimals. */
  calculatePayByLinkFee(
    amount?: number | string | null,
    currency?: Pick<Currency, 'isDecimal'>,
  ): { settledAmount: number; feeAmt: number } {
    // Commas are dropped first, because `parseFloat` would stop at one and read '1,234' as 1.
    // Trailing text is ignored, and a missing or empty amount makes both results `NaN`.
    const paid = parseFloat(`${amount ?? ''}`.replaceAll(',', ''));
    const feeAmt = (FEE_PERCENT / 100) * paid;
    // For 10,001 yen, the fee is 270.027, and the remaining 9,730.973 is settled as 9,731.
    return { feeAmt, settledAmount: round(paid - feeAmt, decimalsOf(currency)) };
  }
}
