import { plainAmount } from '@brio/plain-amount';

/** An amount as typed by a user, or as sent by the back end. */
export type Amount = number | string | null | undefined;

const plainFormat = new Intl.NumberFormat('en', { useGrouping: false, maximumFractionDigits: 10 });
const groupedFormat = new Intl.NumberFormat('en', {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
  signDisplay: 'negative',
});
const units: [letter: string, size: number][] = [
  ['K', 1e3],
  ['M', 1e6],
  ['B', 1e9],
  ['T', 1e12],
  ['P', 1e15],
  ['E', 1e18],
];

/** The digits and points of a typed amount, without grouping, symbols and signs. */
export function digitsOf(amount: number | string): string {
  return (typeof amount === 'number' ? plainFormat.format(amount) : amount).replace(/[^\d.]/g, '');
}

/** The number in an amount typed in any country's format, or `undefined` if there is none. */
export function readTypedAmount(amount: number | string): number | undefined {
  const number = Number(typeof amount === 'number' ? amount : plainAmount(amount));
  return Number.isNaN(number) ? undefined : number;
}

/** The number in a stored amount, ignoring any currency code or symbol; `NaN` if there is none. */
export function readAmount(amount: Amount): number {
  if (typeof amount === 'number') return amount;
  const text = `${amount ?? ''}`.replaceAll(',', '');
  // Tries the whole text first, since a number may have an exponent: "1e-7". Any other letters are a code or symbol.
  return Number(text) || parseFloat(text.replace(/[^\d.-]/g, ''));
}

/** An amount with the given number of decimals and no grouping; "0.00" if it isn't a number. */
export function fixed(amount: Amount, decimals = 2): string {
  const number = readAmount(amount);
  if (!Number.isFinite(number) || decimals < 0 || decimals > 100) return '0.00';
  return round(number, decimals).toFixed(decimals);
}

/** An amount with grouping and two decimals, after its symbol, if any: "£ 1,234.50". */
export function moneyText(symbol: string | null | undefined, amount: Amount): string {
  return `${symbol ?? ''} ${groupedFormat.format(Number(fixed(amount)))}`.trim();
}

/** The format for amounts shown with a currency code: "1,234.50 GBP". */
export function amountText(amount: Amount, code?: string): string {
  return `${moneyText('', amount)} ${code ?? ''}`.trim();
}

/** The largest unit that a size reaches, among the `count` smallest ones; the letter is empty if it reaches none. */
export function unitOf(size: number, count = units.length): [letter: string, size: number] {
  return units.slice(0, count).findLast(([, unitSize]) => size >= unitSize) ?? ['', 1];
}

/** Moves the decimal point in the number as written, so that 1.005 becomes 100.5 and not slightly less. */
function shiftPoint(number: number, places: number): number {
  const [digits, exponent = 0] = `${number}`.split('e');
  return Number(`${digits}e${Number(exponent) + places}`);
}

/** Rounds amounts in pages and sandbox alike. By default, halves are rounded away from zero. */
export function round(amount: Amount, decimals = 2, roundWhole: (size: number) => number = Math.round): number {
  const number = readAmount(amount);
  return Math.sign(number) * shiftPoint(roundWhole(shiftPoint(Math.abs(number), decimals)), -decimals);
}

/** `add`, `subtract` and `multiply` avoid floating-point errors: 0.1 + 0.2 is 0.3. */
export function add(first: Amount, second: Amount): number {
  const [a, b] = [readAmount(first), readAmount(second)];
  return round(a + b, Math.max(decimalsIn(a), decimalsIn(b)));
}

export function subtract(first: Amount, second: Amount): number {
  return add(first, -readAmount(second));
}

export function multiply(first: Amount, second: Amount): number {
  const [a, b] = [readAmount(first), readAmount(second)];
  return round(a * b, decimalsIn(a) + decimalsIn(b));
}

export function decimalsIn(number: number): number {
  const [digits, exponent = 0] = `${number}`.split('e');
  return Math.max(0, (digits.split('.')[1]?.length ?? 0) - Number(exponent));
}
