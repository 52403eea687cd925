import { Pipe, PipeTransform } from '@angular/core';

import { EPaymentLinkStatus } from '@app/domain/payment-links/payment.link';

/** The state of a link as people read it: what is active waits for its payer. */
@Pipe({ name: 'paymentLinkStatus' })
export class PaymentLinkStatusPipe implements PipeTransform {
  transform(status?: string | null): string | null | undefined {
    if (status === EPaymentLinkStatus.ACTIVE) return 'pending';
    return status === EPaymentLinkStatus.PAID ? 'completed' : status;
  }
}
