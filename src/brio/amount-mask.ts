import { type MaskitoOptions, type MaskitoPreprocessor, maskitoTransform } from '@maskito/core';
import { maskitoNumber } from '@maskito/kit';

import { isNegative, plainAmount, written } from './plain-amount';

/** Lets any number of decimals stand: too many for the currency are refused with a reason, never cut off. */
const mask = maskitoNumber({
  maximumFractionDigits: Infinity,
  thousandSeparator: ',',
  minusSign: '-',
  // While the first digit of 10,500 is being replaced, "0,500" would be read as a half.
  thousandSeparatorPattern: (digits) => (digits.startsWith('0') ? [digits] : digits.split(/(?=(?:\d{3})+$)/)),
});

/** A given amount as the field shows it. */
export function withCommas(amount: string, maximumFractionDigits: number): string {
  return maskitoTransform(amount, maskitoNumber({ maximumFractionDigits, thousandSeparator: ',', minusSign: '-' }));
}

/** A typed amount with its minus, which may be all there is so far. */
function signed(text: string): string | undefined {
  const plain = plainAmount(text);
  if (!isNegative(text)) return plain;
  return plain || !/\d/.test(text) ? `-${plain ?? ''}` : undefined;
}

/** The same with no zero before its digits, and one before its point. */
const tidy = (text: string) => signed(text)?.replace(/^(-?)0*(\d|(?=\.))/, (_, sign, first) => sign + (first || '0'));

/**
 * Sets commas between the thousands of an amount while it is typed. Whether the point of "1.5" parts cents or thousands
 * shows only later ("1.500,00"), so each key is read together with all that was typed before. A comma that the field has
 * set is never a decimal mark, and Backspace at the end takes back the last key.
 */
export function amountMask(): MaskitoOptions {
  /** By the text that they have made, which undoing may bring back. */
  const keysOf = new Map<string, string>();
  /** What the user has left in the field: any other text is the page's. */
  let left = '';

  /** What was typed before this place. */
  function keysBefore(value: string, place: number, isBackspace: boolean): string {
    const [keys, rest] = [keysOf.get(value), value.slice(place)];
    if (keys && (isBackspace || keys.endsWith(rest))) return keys.slice(0, keys.length - rest.length);
    return value.slice(0, place).replaceAll(',', '');
  }

  const read: MaskitoPreprocessor = ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    const [from, to] = selection;
    if (action === 'validation') {
      left = value;
      const plain = signed(value) ?? '';
      return { elementState: maskitoTransform(plain, mask) === value ? elementState : { value: plain, selection } };
    }
    if (value !== left || to < value.length) keysOf.clear();
    // One or two digits after a typed comma are no thousands.
    if (to < value.length) return { elementState, data: data === ',' && /^\d\d?$/.test(value.slice(to)) ? '.' : data };

    const before = keysBefore(value, from, action === 'deleteBackward' && to - from === 1);
    // A part that was cut from the field brings its commas along.
    const text = before + (/^-?[1-9]\d*$/.test(before) ? data.replace(/,(?=\d{3})/g, '') : data);
    const plain = tidy(text);
    if (!plain) return { elementState, data: '' };
    const shown = maskitoTransform(plain, mask);
    // What is pasted is whole: no later key gives its marks another meaning.
    keysOf.set(shown, data.length > 1 ? plain : (plain.startsWith('-') ? '-' : '') + written(text));
    if (action === 'insert') return { elementState: { value: '', selection: [0, 0] }, data: plain };
    return { elementState: { value: shown, selection: [shown.length, shown.length] } };
  };
  return { ...mask, preprocessors: [read, ...mask.preprocessors] };
}
