import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { endpoint, endpoints } from '@app/core/requests/endpoints';
import type { PayerBillingDetails, PaymentLinkDetails } from './payment.link';
import { backEndClient } from '@app/core/requests/back.end.client';

const { paymentLinks } = endpoints;

/** Verdicts of the fraud check; only the first lets a payer pay. */
export enum SEONTransactionState {
  APPROVE = 'APPROVE',
  REVIEW = 'REVIEW',
  DECLINE = 'DECLINE',
}

/** What the public payment page asks for; its payer has no session. */
@Service()
export class PayByLinkV4Service {
  /** Kept for another attempt after a failed payment. */
  billingDetails?: PayerBillingDetails;
  private readonly api = backEndClient(environment.payByLinkApiUrl);

  getPaymentLinkDetails(id: string): Promise<{ result: PaymentLinkDetails }> {
    return firstValueFrom(this.api.get<{ result: PaymentLinkDetails }>(endpoint(paymentLinks.one, { id })));
  }

  downloadReceipt(transferRequestId: number | string): Promise<{ link: string | null }> {
    return firstValueFrom(this.api.get<{ link: string | null }>(endpoint(paymentLinks.receipt, { transferRequestId })));
  }

  generateInvoiceDownloadLink(invoiceDocumentLink: string): Promise<{ link: string }> {
    return firstValueFrom(this.api.post<{ link: string }>(paymentLinks.invoice, { invoiceDocumentLink }));
  }

  getDeviceFingerprint(session: string): Promise<{ deviceFingerprint: { device_hash: string } }> {
    return firstValueFrom(
      this.api.post<{ deviceFingerprint: { device_hash: string } }>(paymentLinks.fingerprint, { session }),
    );
  }

  checkFraud(payment: { transactionAmount: number; deviceId: string }): Promise<{ state: SEONTransactionState }> {
    return firstValueFrom(this.api.post<{ state: SEONTransactionState }>(paymentLinks.fraud, payment));
  }

  storeBillingDetails(details: PayerBillingDetails): void {
    this.billingDetails = details;
  }
}
