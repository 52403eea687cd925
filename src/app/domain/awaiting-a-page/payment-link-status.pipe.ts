import { Pipe, PipeTransform } from '@angular/core';

import { EPaymentLinkStatus } from '@app/domain/payment-links/payment.link';

/** The status of a payment link in plain words. An active link is still waiting for its payer. */
@Pipe({ name: 'paymentLinkStatus' })
export class PaymentLinkStatusPipe implements PipeTransform {
  transform(status?: string | null): string | null | undefined {
    if (status === EPaymentLinkStatus.ACTIVE) return 'pending';
    return status === EPaymentLinkStatus.PAID ? 'completed' : status;
  }
}
