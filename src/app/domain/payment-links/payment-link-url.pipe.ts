import { Pipe, PipeTransform } from '@angular/core';

import { environment } from '@env';

/** The part of a link's address that tells it apart from others. */
@Pipe({ name: 'paymentLinkUrl' })
export class PaymentLinkUrlPipe implements PipeTransform {
  transform(address?: string | null): string | null | undefined {
    return address ? address.split(environment.PAYMENT_PAGE_URL)[1] : null;
  }
}
