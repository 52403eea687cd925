import { type Amount, fixed, multiply, readAmount, round } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';

/** What one top-up by card may come to, in US dollars and without the card fee. */
const CAP_IN_USD = 5000;

/** The most that the cap allows in a currency of which one unit costs `rate` dollars. */
export const cardCap = (rate: number) =>
  rate === 1 ? `${CAP_IN_USD}` : fixed(round(divide(CAP_IN_USD, rate), 2, Math.floor));

export function exceedsCardCap(amount: Amount, rate: number | undefined): boolean {
  return !!rate && multiply(readAmount(amount) || 0, rate) > CAP_IN_USD;
}

export function cardCapWarning(rate: number, currencyName: string): string {
  const inDollars = currencyName === 'USD' ? [] : [`(${CAP_IN_USD} USD equivalent)`];
  const cap = ['Please enter amount less than or equal to', cardCap(rate), currencyName];
  return [...cap, ...inDollars, 'for top-up via card.'].join(' ');
}
