import { type Amount, readAmount } from '@app/core/format/amount';
import type { Currency } from './currency';

interface Pair {
  currencyFrom: Currency;
  currencyTo: Currency;
}

// Made once: lists write many rates, and a formatter takes longer to make than to use.
const form = (minimumFractionDigits: number, maximumFractionDigits: number) =>
  new Intl.NumberFormat('en', { minimumFractionDigits, maximumFractionDigits });
const [tiny, usual, large] = [form(4, 10), form(4, 6), form(2, 6)];

/** A rate as every page shows it: precise enough to get from one amount to the other. */
export function rateFigure(rate: Amount): string {
  const number = readAmount(rate) || 0;
  return (number < 0.01 ? tiny : number < 100 ? usual : large).format(number);
}

/** The rate as the other side has it, to its hundredths where it is large: 1,923.08 for 0.00052. */
export function reverseRate(rate: number): number {
  const reverse = 1 / rate;
  return Number(reverse < 1000 ? reverse.toPrecision(6) : reverse.toFixed(2));
}

/** Turns the rates of a form round: who turns one back finds what was typed, and not the reverse of a rounded one. */
export function rateTurner(): (rate: number) => number {
  const typed = new Map<number, number>();
  return (rate) => {
    const reverse = typed.get(rate) ?? reverseRate(rate);
    typed.set(reverse, rate);
    return reverse;
  };
}

/** "1 GBP = 1.1642 EUR" */
export function rateText(rate: Amount, { currencyFrom, currencyTo }: Pair): string {
  return `1 ${currencyFrom.currencyName} = ${rateFigure(rate)} ${currencyTo.currencyName}`;
}

/** "GBP to EUR" */
export function nameOfPair({ currencyFrom, currencyTo }: Pair): string {
  return `${currencyFrom.currencyName} to ${currencyTo.currencyName}`;
}
