import { type Amount, fixed, multiply, readAmount, round } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';

/** The maximum amount of one card top-up, in US dollars and excluding the card fee. */
const CAP_IN_USD = 5000;

/** Returns the cap in another currency. `rate` is the price of one unit in dollars. */
export function cardCap(rate: number, currency: Pick<Currency, 'isDecimal'>): string {
  const decimals = decimalsOf(currency);
  return rate === 1 ? `${CAP_IN_USD}` : fixed(round(divide(CAP_IN_USD, rate), decimals, Math.floor), decimals);
}

export function exceedsCardCap(amount: Amount, rate: number | undefined): boolean {
  return !!rate && multiply(readAmount(amount) || 0, rate) > CAP_IN_USD;
}

export function cardCapWarning(rate: number, currency: Pick<Currency, 'currencyName' | 'isDecimal'>): string {
  const { currencyName } = currency;
  const dollarText = currencyName === 'USD' ? '' : ` (${CAP_IN_USD} USD equivalent)`;
  return `Please enter amount less than or equal to ${cardCap(rate, currency)} ${currencyName}${dollarText} for top-up via card.`;
}
