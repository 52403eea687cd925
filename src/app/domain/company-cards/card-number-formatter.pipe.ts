import { Pipe, PipeTransform } from '@angular/core';

/** Formats a card number in groups of four. */
@Pipe({ name: 'cardNumber' })
export class CardNumberFormatterPipe implements PipeTransform {
  transform(number: string | null | undefined): string {
    return (number ?? '').replace(/\s/g, '').replace(/\d{4}(?=.)/g, '$& ');
  }
}
