import { Pipe, PipeTransform } from '@angular/core';

/** The back end writes the year first; on a card the month comes first. */
@Pipe({ name: 'cardExpiry' })
export class CardExpiryDateFormatterPipe implements PipeTransform {
  transform(expiry: string | null | undefined): string {
    return expiry ? `${expiry.slice(2, 4)}/${expiry.slice(0, 2)}` : '';
  }
}
