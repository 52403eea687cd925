import { type MaskitoOptions, type MaskitoPreprocessor, maskitoTransform } from '@maskito/core';
import { maskitoNumber } from '@maskito/kit';

import { plainAmount, written } from './plain-amount';

/**
 * Sets commas between the thousands of an amount while it is typed. What the marks of other countries mean shows only
 * later on, so all that was typed counts, also a digit that had no place.
 */
export function amountMask(maximumFractionDigits: number): MaskitoOptions {
  const mask = maskitoNumber({ maximumFractionDigits, thousandSeparator: ',', min: 0 });
  let [typed, shown] = ['', ''];

  const read: MaskitoPreprocessor = ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    if (action === 'validation') {
      const plain = plainAmount(value) ?? '';
      return { elementState: maskitoTransform(plain, mask) === value ? elementState : { value: plain, selection } };
    }
    if (action !== 'insert' || selection[1] < value.length) return { elementState };
    const before = value === shown && selection[0] === value.length ? typed : value.slice(0, selection[0]);
    const plain = plainAmount(before + data);
    if (plain === undefined) return { elementState, data: '' };
    [typed, shown] = [written(before + data), maskitoTransform(plain, mask)];
    return { elementState: { value: '', selection: [0, 0] }, data: plain };
  };
  return { ...mask, preprocessors: [read, ...mask.preprocessors] };
}
