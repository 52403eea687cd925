/** The arithmetic of a conversion, free of store and services. */

export interface TransactionLimits {
  minimumTransactionAmount?: number | string | null;
  maximumTransactionAmount?: number | string | null;
  dailyLimit?: number | string | null;
}

/** The digits and points of an amount as typed: grouping, symbols and signs fall away. */
export function digitsOf(text: string | number): string {
  return `${text}`.replace(/[^\d.]/g, '');
}

/** The number that a typed amount stands for; nothing while it holds none. */
export function numberOf(text: string | number): number | undefined {
  const digits = digitsOf(text);
  return digits && !Number.isNaN(Number(digits)) ? Number(digits) : undefined;
}

/** An amount as it is shown and sent: two decimals, or none in a currency that knows none. */
export function fixedPoint(amount: number, isDecimal = true): string {
  return amount.toFixed(isDecimal ? 2 : 0);
}

/** A product without the remainders of binary fractions: 0.1 × 3 is 0.3. */
export function times(one: number, other: number): number {
  return Number((one * other).toPrecision(15));
}

export function isMalformed(text: string): boolean {
  return /[a-z\s]|\..*\./i.test(text);
}

export function holdsOnlyZero(text: string): boolean {
  return parseFloat(text.replaceAll(',', '')) === 0;
}

/** Whether an amount breaks a limit; a missing limit never does. */
export function breaksLimit(amount: number, limits: TransactionLimits): boolean {
  const { minimumTransactionAmount: least, maximumTransactionAmount: most, dailyLimit: daily } = limits;
  return amount < limit(least, 0) || amount > limit(most, Infinity) || amount > limit(daily, Infinity);
}

/** A marketplace fee in units of the currency sold. */
export function feeOf(amount: number, percent?: number | string | null): number {
  return percent ? times(amount, Number(percent) / 100) : 0;
}

function limit(value: number | string | null | undefined, missing: number): number {
  const number = value === null || value === undefined || value === '' ? NaN : Number(value);
  return Number.isNaN(number) ? missing : number;
}
