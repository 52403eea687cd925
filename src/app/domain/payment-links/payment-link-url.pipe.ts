import { Pipe, PipeTransform } from '@angular/core';

import { environment } from '@env';

/** The part of a payment link's URL that identifies it. */
@Pipe({ name: 'paymentLinkUrl' })
export class PaymentLinkUrlPipe implements PipeTransform {
  transform(url?: string | null): string | null | undefined {
    return url ? url.split(environment.PAYMENT_PAGE_URL)[1] : null;
  }
}
