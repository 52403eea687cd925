import { Pipe, PipeTransform } from '@angular/core';

/** Formats an expiry date: the back end puts the year first, cards the month. */
@Pipe({ name: 'cardExpiry' })
export class CardExpiryDateFormatterPipe implements PipeTransform {
  transform(expiry: string | null | undefined): string {
    return expiry ? `${expiry.slice(2, 4)}/${expiry.slice(0, 2)}` : '';
  }
}
