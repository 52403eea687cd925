import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { endpoints } from '@app/core/requests/endpoints';
import { PayByLinkService } from './pay-by-link.service';
import type {
  CreatePaymentLinkRq,
  CreateRecurringPaymentLinkRs,
  PayerBillingDetails,
  PayerContact,
} from './payment.link';

const { paymentLinks, openedLinks, payerCode } = endpoints;

/** Results of the fraud check. Of these, only `APPROVE` lets the payer continue. */
export enum SEONTransactionState {
  APPROVE = 'APPROVE',
  REVIEW = 'REVIEW',
  DECLINE = 'DECLINE',
}

export interface DeviceFingerprintRs {
  success: boolean;
  deviceFingerprint: { device_hash: string };
}

export interface BlockIPRs {
  success: boolean;
  score: number;
  state: SEONTransactionState;
}

/** Adds recurring links, and the checks on a payer. */
@Service()
export class PayByLinkV4Service extends PayByLinkService {
  /** Kept for a retry after a failed payment. */
  billingDetails?: PayerBillingDetails;
  private readonly mainApi = backEndClient(environment.apiUrl);

  createRecurringPaymentLink(link: CreatePaymentLinkRq): Promise<CreateRecurringPaymentLinkRs> {
    return firstValueFrom(this.api.post<CreateRecurringPaymentLinkRs>(paymentLinks.recurring, link));
  }

  /** Sends a one-time code to the payer's phone. `reference` is that of the link. */
  sendPayerCode(reference: string, contact: PayerContact): Promise<unknown> {
    return firstValueFrom(this.mainApi.post(payerCode, { reference, ...contact }));
  }

  verifyPayerCode(reference: string, contact: PayerContact, otp: string): Promise<unknown> {
    return firstValueFrom(this.mainApi.put(payerCode, { reference, ...contact, otp }));
  }

  getDeviceFingerprint(session: string): Promise<DeviceFingerprintRs> {
    return firstValueFrom(this.api.post<DeviceFingerprintRs>(openedLinks.fingerprint, { session }));
  }

  checkFraud(payment: { transactionAmount: number; deviceId?: string }): Promise<BlockIPRs> {
    return firstValueFrom(this.api.post<BlockIPRs>(openedLinks.fraud, payment));
  }

  storeBillingDetails(details: PayerBillingDetails): void {
    this.billingDetails = details;
  }
}
