import { type MaskitoOptions, type MaskitoPreprocessor, maskitoTransform } from '@maskito/core';
import { maskitoNumber } from '@maskito/kit';

import { isNegative, plainAmount, written } from './plain-amount';

/** Lets any number of decimals stand: too many for the currency are refused with a reason, never cut off. */
const mask = maskitoNumber({ maximumFractionDigits: Infinity, thousandSeparator: ',', minusSign: '-' });

/** A given amount as the field shows it. */
export function withCommas(amount: string, maximumFractionDigits: number): string {
  return maskitoTransform(amount, maskitoNumber({ maximumFractionDigits, thousandSeparator: ',', minusSign: '-' }));
}

/** A typed amount with its minus, which may be all there is so far. With a zero before it, 500 would become "0,500". */
function signed(text: string): string | undefined {
  const plain = plainAmount(text)?.replace(/^0+(?=\d)/, '');
  if (!isNegative(text)) return plain;
  return plain || !/\d/.test(text) ? `-${plain ?? ''}` : undefined;
}

/**
 * Sets commas between the thousands of an amount while it is typed. Whether the point of "1.5" parts cents or thousands
 * shows only later ("1.500,00"), so each key is read together with all that was typed before.
 */
export function amountMask(): MaskitoOptions {
  let [typed, shown] = ['', ''];

  const read: MaskitoPreprocessor = ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    if (action === 'validation') {
      const plain = signed(value) ?? '';
      return { elementState: maskitoTransform(plain, mask) === value ? elementState : { value: plain, selection } };
    }
    if (action !== 'insert' || selection[1] < value.length) return { elementState };
    const before = value === shown && selection[0] === value.length ? typed : value.slice(0, selection[0]);
    const plain = signed(before + data);
    if (!plain) return { elementState, data: '' };
    const sign = plain.startsWith('-') ? '-' : '';
    [typed, shown] = [sign + written(before + data), maskitoTransform(plain, mask)];
    return { elementState: { value: '', selection: [0, 0] }, data: plain };
  };
  return { ...mask, preprocessors: [read, ...mask.preprocessors] };
}
