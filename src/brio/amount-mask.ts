import { type MaskitoOptions, type MaskitoPreprocessor, maskitoTransform } from '@maskito/core';
import { maskitoNumber } from '@maskito/kit';

import { composedKeys } from './composed-keys';
import { isNegative, plainAmount, numberText } from './plain-amount';

type Edit = Parameters<MaskitoPreprocessor>[0];

/** Allows any number of decimals: too many for the currency are rejected with a message, never cut off. */
const mask = maskitoNumber({
  maximumFractionDigits: Infinity,
  thousandSeparator: ',',
  minusSign: '-',
  // While the first digit of 10,500 is being replaced, "0,500" would be read as 0.5.
  thousandSeparatorPattern: (digits) => (digits.startsWith('0') ? [digits] : digits.split(/(?=(?:\d{3})+$)/)),
});

/** Formats an amount for the field. */
export function withCommas(amount: string, maximumFractionDigits: number): string {
  return maskitoTransform(amount, maskitoNumber({ maximumFractionDigits, thousandSeparator: ',', minusSign: '-' }));
}

/** The typed amount in plain form with its minus sign, which may be all there is so far. */
function signedAmount(text: string): string | undefined {
  const plain = plainAmount(text);
  if (!isNegative(text)) return plain;
  return plain || !/\d/.test(text) ? `-${plain ?? ''}` : undefined;
}

/** `signedAmount`, without leading zeros, but with one before a leading decimal point. */
const tidy = (text: string) =>
  signedAmount(text)?.replace(/^(-?)0*(\d|(?=\.))/, (_, sign, first) => sign + (first || '0'));

/**
 * Adds commas between the thousands while an amount is typed. Whether the point in "1.5" separates cents or thousands may only
 * become clear later ("1.500,00"), so each key is read together with everything typed before it. A comma that the field has added
 * is never a decimal separator, and Backspace at the end undoes the last key.
 */
export function amountMask(): MaskitoOptions {
  /** The typed keys by the text that they produced, which undo may bring back. */
  const keysByText = new Map<string, string>();
  /** The text that the user last left in the field. Any other text was set by the page. */
  let lastText = '';
  /** Whether the decimal point stands for a comma that was just typed inside the amount. */
  let wasCommaTyped = false;

  /** What was typed before `position`. */
  function keysBefore(value: string, position: number, isBackspace: boolean): string {
    const [keys, rest] = [keysByText.get(value), value.slice(position)];
    if (keys && (isBackspace || keys.endsWith(rest))) return keys.slice(0, keys.length - rest.length);
    return value.slice(0, position).replaceAll(',', '');
  }

  /** A comma typed inside the amount separates the cents, until three digits follow it. */
  function editInside(elementState: Edit['elementState'], data: string): Edit {
    const { value, selection } = elementState;
    const [head, tail] = [value.slice(0, selection[0]), value.slice(selection[1])];
    const isCents = data === ',' && !head.includes('.') && /^\d\d?$/.test(tail);
    wasCommaTyped = isCents || (wasCommaTyped && /\.\d?$/.test(head) && /^\d$/.test(data));
    if (isCents) return { elementState, data: '.' };
    const isThousands = wasCommaTyped && /\.\d{3}$/.test(head + data + tail);
    return { elementState: isThousands ? { value: value.replace('.', ','), selection } : elementState, data };
  }

  const preprocess: MaskitoPreprocessor = ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    const [from, to] = selection;
    if (action === 'validation') {
      lastText = value;
      const plain = signedAmount(value) ?? '';
      return { elementState: maskitoTransform(plain, mask) === value ? elementState : { value: plain, selection } };
    }
    if (value !== lastText || to < value.length) keysByText.clear();
    if (value !== lastText || to === value.length) wasCommaTyped = false;
    if (to < value.length) return editInside(elementState, data);

    const earlierKeys = keysBefore(value, from, action === 'deleteBackward' && to - from === 1);
    // Text that was cut from the field still has its commas.
    const text = earlierKeys + (/^-?0*[1-9]\d*$/.test(earlierKeys) ? data.replace(/,(?=\d{3})/g, '') : data);
    const plain = text && tidy(text);
    if (plain === undefined) return { elementState, data: '' };
    const shown = maskitoTransform(plain, mask);
    // Pasted text is complete: later keys don't change the meaning of its separators.
    keysByText.set(shown, data.length > 1 ? plain : (plain.startsWith('-') ? '-' : '') + numberText(text));
    if (action === 'insert') return { elementState: { value: '', selection: [0, 0] }, data: plain };
    return { elementState: { value: shown, selection: [shown.length, shown.length] } };
  };
  return { ...mask, plugins: [...mask.plugins, composedKeys], preprocessors: [preprocess, ...mask.preprocessors] };
}
