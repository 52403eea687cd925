/*
 * Runs one table of cases against six amount pipes, each row giving a pipe, the arguments of its
 * `transform` and the exact result. The pipes are built once with plain constructors and shared by
 * the rows, so they must work without injection. `toBe` compares strictly, so the rows also settle
 * whether a pipe gives text or a number.
 */
import { FormatAmountPipe } from '@app/core/awaiting-a-page/format-amount.pipe';
import { HumanizeAmountPipe } from './humanize-amount.pipe';
import { NonNegativeValuePipe } from '@app/core/awaiting-a-page/non-negative-value.pipe';
import { NumberSuffixPipe } from './number-suffix.pipe';
import { StripForDecimalPipe } from '@app/core/awaiting-a-page/strip-for-decimal.pipe';
import { ToFixedPipe } from '@app/core/awaiting-a-page/to-fixed.pipe';

/**
 * The loose parameter type lets one table call pipes with different arguments.
 */
const pipes: Record<string, { transform: (...values: any[]) => unknown }> = {
  formatAmount: new FormatAmountPipe(),
  fixed: new ToFixedPipe(),
  stripForDecimal: new StripForDecimalPipe(),
  nonNegativeValue: new NonNegativeValuePipe(),
  humanizeAmount: new HumanizeAmountPipe(),
  numberSuffix: new NumberSuffixPipe(),
};

// Some rows guard narrow edges. 2.675 is stored as slightly less, yet has to give "2.68". 999999
// keeps the unit of the unrounded number and becomes "1000K". Below 1000, `numberSuffix` gives
// "999.00" for 999 with two decimals, but returns -999 and 0 as numbers.
it.each([
  ['formatAmount', ['GBP 1,234.567'], '1234.57'],
  ['formatAmount', ['USD -12.5'], '-12.50'],
  ['formatAmount', [1234.5], '1234.50'],
  ['formatAmount', [2.675], '2.68'],
  ['formatAmount', [-0.001], '0.00'],
  ['formatAmount', [5.55e-17], '0.00'],
  ['formatAmount', ['5.55e-17'], '0.00'],
  ['formatAmount', ['1.2.3'], '1.20'],
  ['formatAmount', ['12-34'], '12.00'],
  ['formatAmount', ['--5'], '0.00'],
  ['formatAmount', [null], '0.00'],
  ['formatAmount', [NaN], '0.00'],
  ['fixed', [3, 2], '3.00'],
  ['fixed', [7.5], '8'],
  ['fixed', [-2.5], '-3'],
  ['fixed', ['1,234.5', 2], '1234.50'],
  ['fixed', ['abc', 4], '0.00'],
  ['fixed', [1, 101], '0.00'],
  ['stripForDecimal', ['-1,234.50 GBP'], '1234.50'],
  ['stripForDecimal', [12.5], '12.5'],
  ['stripForDecimal', [1e-7], '0.0000001'],
  ['stripForDecimal', [''], ''],
  ['stripForDecimal', [null], undefined],
  ['nonNegativeValue', [-0.01], 0],
  ['nonNegativeValue', ['-3'], 0],
  ['nonNegativeValue', ['12'], '12'],
  ['nonNegativeValue', ['abc'], 'abc'],
  ['humanizeAmount', [1050], '1.05K'],
  ['humanizeAmount', ['1,500'], '1.5K'],
  ['humanizeAmount', [999999], '1000K'],
  ['humanizeAmount', [5e15], '5000T'],
  ['humanizeAmount', [0.5], '0.5'],
  ['humanizeAmount', [-5000], '-5000'],
  ['humanizeAmount', [undefined, '-'], '-'],
  ['humanizeAmount', ['abc', '0.00'], '0.00'],
  ['numberSuffix', [1500], '2K'],
  ['numberSuffix', [1234567, 2], '1.23M'],
  ['numberSuffix', [-2500, 1], '-2.5K'],
  ['numberSuffix', [1e9], '1B'],
  ['numberSuffix', [2.5e18, 1], '2.5E'],
  ['numberSuffix', [1e21], 1e21],
  ['numberSuffix', [999, 2], '999.00'],
  ['numberSuffix', [999], 999],
  ['numberSuffix', [-999, 2], -999],
  ['numberSuffix', [0, 2], 0],
  ['numberSuffix', [null, 2], null],
])('%s of %o gives %o', (name, values, expected) => expect(pipes[name].transform(...values)).toBe(expected));
