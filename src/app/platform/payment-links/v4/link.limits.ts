import { round } from '@app/core/format/amount';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';

/** In US dollars. */
const [MIN_AMOUNT_ALLOWED, MAX_AMOUNT_ALLOWED] = [50, 15_000];

/** The minimum and maximum amount of a link, in the currency of its wallet. */
export interface LinkLimits {
  min: number;
  max: number;
}

/** `rate` is the price of one unit of the currency in US dollars. */
export function limitsAt(rate: number, currency?: Pick<Currency, 'isDecimal'>): LinkLimits {
  const [min, max] = [MIN_AMOUNT_ALLOWED, MAX_AMOUNT_ALLOWED].map((limit) => round(limit / rate, decimalsOf(currency)));
  return { min, max };
}

export function isOutside(amount: number | undefined, limits?: LinkLimits): boolean {
  return !!amount && !!limits && (amount < limits.min || amount > limits.max);
}

export function limitsHint({ min, max }: LinkLimits, symbol = '', code = ''): string {
  const inDollars = (amount: number) => (code === 'USD' ? '' : ` ($${amount} equivalent)`);
  const minimum = `Minimum limit is ${symbol}${min}${inDollars(MIN_AMOUNT_ALLOWED)}`;
  return `${minimum} & Maximum limit is ${symbol}${max}${inDollars(MAX_AMOUNT_ALLOWED)}`;
}
