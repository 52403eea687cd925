import { type Amount, readAmount } from '@app/core/format/amount';
import type { Currency } from './currency';

interface Pair {
  currencyFrom: Currency;
  currencyTo: Currency;
}

// Created once: lists show many rates, and creating a formatter takes longer than using it.
const formatter = (minimumFractionDigits: number, maximumFractionDigits: number) =>
  new Intl.NumberFormat('en', { minimumFractionDigits, maximumFractionDigits });
const [tiny, usual, large] = [formatter(4, 10), formatter(4, 6), formatter(2, 6)];

/** Formats a rate for display, precisely enough to convert one amount into the other. */
export function rateFigure(rate: Amount): string {
  const number = readAmount(rate) || 0;
  return (number < 0.01 ? tiny : number < 100 ? usual : large).format(number);
}

/** Returns the inverse rate, rounded to two decimals if it's large: 1,923.08 for 0.00052. */
export function reverseRate(rate: number): number {
  const inverse = 1 / rate;
  return Number(inverse < 1000 ? inverse.toPrecision(6) : inverse.toFixed(2));
}

/** Inverts the rates in a form. Inverting one again restores what was typed, not the inverse of a rounded rate. */
export function rateInverter(): (rate: number) => number {
  const typedRates = new Map<number, number>();
  return (rate) => {
    const inverse = typedRates.get(rate) ?? reverseRate(rate);
    typedRates.set(inverse, rate);
    return inverse;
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
