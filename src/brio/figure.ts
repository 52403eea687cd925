import { isNegative, plainAmount, numberText } from './plain-amount';

/** The kinds of typed figures, with their maximum number of decimals. Minutes are typed, but returned as seconds. */
const maxDecimalsByKind = { share: 2, score: 2, rate: Infinity, count: 0, minutes: 2 };

/** An amount is identified by the number of decimals of its currency. */
export type Figure = keyof typeof maxDecimalsByKind | number;

/**
 * Reads a typed figure in any country's format. The value is null if the text is empty, and NaN with a reason if it can't be
 * accepted. "1,250" is an amount of 1250, but as a rate it could also mean 1.25, and has to be written differently. Only scores
 * can be below 0.
 */
export function readFigure(text: string, figure: Figure): { value: number | null; fault: string } {
  const maxDecimals = typeof figure === 'number' ? figure : maxDecimalsByKind[figure];
  const reject = (fault: string) => ({ value: NaN, fault });
  if (!text.trim()) return { value: null, fault: '' };
  // "Kč" also begins with a k.
  if (figure !== 'minutes' && /\d\s*(k|mn?|mio|bn?|thousand|million|billion)(?!\p{L})/iu.test(text))
    return reject('Enter the number in full.');
  if (figure === 'minutes' && /\d\s*(?!min|m\b)\p{L}/iu.test(text)) return reject('Enter it in minutes.');
  const number = numberText(text);
  const [, beforeComma, afterComma] = /^([1-9]\d{0,2}),(\d{3})$/.exec(number.trim()) ?? [];
  if (beforeComma && figure === 'rate')
    return reject(`Enter ${beforeComma}.${afterComma} or ${beforeComma}${afterComma}: this could mean either.`);

  const plain = beforeComma && figure === 'share' ? `${beforeComma}.${afterComma}` : plainAmount(text);
  if (!plain || Number.isNaN(Number(plain)) || /\d/.test(text.replace(number, ''))) return reject('Enter a number.');
  const isBelowZero = isNegative(text);
  if (isBelowZero && figure !== 'score') return reject('Enter 0 or more.');
  const value = figure === 'minutes' ? Math.round(Number(plain) * 60) : Number(isBelowZero ? `-${plain}` : plain);
  const cents = plain.split('.')[1] ?? '';
  // Yen are often written with cents, which they don't have. Three zeros may be thousands.
  if (cents.length <= maxDecimals || /^00?$/.test(cents)) return { value, fault: '' };
  return reject(maxDecimals ? `Enter no more than ${maxDecimals} decimals.` : 'Enter a whole number.');
}

const [ungrouped, grouped] = [false, true].map(
  (useGrouping) => new Intl.NumberFormat('en', { useGrouping, maximumFractionDigits: 20 }),
);

/** Writes a number the way it is typed: 1e-7 becomes "0.0000001". Only amounts have commas. */
export function writeFigure(value: number, figure: Figure = 'rate'): string {
  if (figure === 'minutes') return writeFigure(Math.round((value / 60) * 100) / 100);
  return Number.isNaN(value) ? '' : (typeof figure === 'number' ? grouped : ungrouped).format(value);
}
