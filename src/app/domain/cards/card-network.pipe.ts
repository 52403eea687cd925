import { Pipe, PipeTransform } from '@angular/core';

const networks: Record<string, { name: string; img: string }> = {
  4: { name: 'Visa', img: 'small-card-visa' },
  5: { name: 'Mastercard', img: 'small-card-mastercard' },
};
const other = { name: 'Credit Card', img: 'small-card-creditcard' };

/** The network of a card by the first digit of its number: its name, or that of its icon. */
@Pipe({ name: 'cardNetwork' })
export class CardNetworkPipe implements PipeTransform {
  transform(value: string | null | undefined, type: 'name' | 'img' = 'name'): string {
    return (networks[value?.[0] ?? ''] ?? other)[type];
  }
}
