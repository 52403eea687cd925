/*
 * Runs a table of typed texts through `readFigure` and compares the value and the reason for
 * refusal together.
 */
import { type Figure, readFigure } from './figure';

// Rows without a fourth entry expect an empty fault. `toEqual` treats NaN as equal to itself, so
// refused rows can name it. The kind matters: "7,5" is 7.5 as a share, but refused as a count.
it.each<[text: string, figure: Figure, value: number | null, fault?: string]>([
  ['1,250', 'amount', 1250],
  ['1.234,56', 'amount', 1234.56],
  ['1.234', 'amount', NaN, 'Enter no more than 2 decimals.'],
  ['250.005', 'amount', NaN, 'Enter no more than 2 decimals.'],
  ['-5', 'amount', NaN, 'Enter 0 or more.'],
  ['0,55', 'rate', 0.55],
  ['1.16543', 'rate', 1.16543],
  ['1.468,5', 'rate', 1468.5],
  ['0,00051174', 'rate', 0.00051174],
  ['1,165', 'rate', NaN, 'Write 1.165 or 1165: this can mean both.'],
  ['-1.2', 'rate', NaN, 'Enter 0 or more.'],
  ['7,5', 'share', 7.5],
  ['2,5 %', 'share', 2.5],
  ['7,125', 'share', NaN, 'Enter no more than 2 decimals.'],
  ['32,400', 'count', 32400],
  ['7,5', 'count', NaN, 'Enter a whole number.'],
  ['1e5', 'amount', NaN, 'Enter a number.'],
  ['all', 'amount', NaN, 'Enter a number.'],
  [' ', 'amount', null],
])('%o as %s is %o', (text, figure, value, fault = '') => expect(readFigure(text, figure)).toEqual({ value, fault }));
