import { Pipe, PipeTransform } from '@angular/core';

const networks: Record<string, { name: string; img: string }> = {
  4: { name: 'Visa', img: 'small-card-visa' },
  5: { name: 'Mastercard', img: 'small-card-mastercard' },
};
const otherNetwork = { name: 'Credit Card', img: 'small-card-creditcard' };

/** The card's network, going by the first digit of its number: its name, or the name of its icon. */
@Pipe({ name: 'cardNetwork' })
export class CardNetworkPipe implements PipeTransform {
  transform(value: string | null | undefined, type: 'name' | 'img' = 'name'): string {
    return (networks[value?.[0] ?? ''] ?? otherNetwork)[type];
  }
}
