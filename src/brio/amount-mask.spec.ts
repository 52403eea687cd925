/*
 * Checks how amounts with different separators are read, and what the field shows after each
 * sequence of keys. The first table calls plainAmount directly. The second drives a real Maskito
 * instance on an input in the document, so the state that the mask keeps between keys takes part
 * in the result.
 */
import { Maskito } from '@maskito/core';

import { amountMask } from './amount-mask';
import { plainAmount } from './plain-amount';

// The result has no minus sign, currency or group separators. The expected undefined marks a text
// that can't be read as one amount, such as 1.2.3.
it.each([
  ['1,234.56', '1234.56'],
  ['1.234,56', '1234.56'],
  ['1 000,50', '1000.50'],
  ['1’234’567.8', '1234567.8'],
  ['12,5', '12.5'],
  ['0,125', '0.125'],
  ['1,000', '1000'],
  ['1.164', '1.164'],
  ['1.234.567', '1234567'],
  ['Rs.500', '500'],
  ['-£1,250', '1250'],
  ['.5', '.5'],
  ['1,23,456.00', '123456.00'],
  ['1.2.3', undefined],
  ['1,234.567,8', undefined],
  ['all', undefined],
])('reads %o as %o', (typed, plain) => expect(plainAmount(typed)).toBe(plain));

describe('amountMask', () => {
  /** Types like a keyboard; "<" stands for Backspace. */
  function type(keys: string): string {
    // The field has to be in the document to take the focus.
    const field = document.body.appendChild(document.createElement('input'));
    const mask = new Maskito(field, amountMask());
    field.focus();
    for (const data of keys) {
      const isErased = data === '<';
      const inputType = isErased ? 'deleteContentBackward' : 'insertText';
      const event = { data: isErased ? null : data, inputType, bubbles: true, cancelable: true };
      // A false result means that a listener cancelled the event, so the browser's own edit,
      // imitated below, must not follow.
      if (!field.dispatchEvent(new InputEvent('beforeinput', event))) continue;
      const end = field.selectionStart!;
      if (isErased) field.setRangeText('', end - 1, end, 'end');
      else field.setRangeText(data, end, field.selectionEnd!, 'end');
      field.dispatchEvent(new InputEvent('input', event));
    }
    mask.destroy();
    field.remove();
    return field.value;
  }

  // In 12,500< the Backspace removes the last typed key and leaves 12,50, whose comma now
  // separates cents, so the field shows 12.50.
  it.each([
    ['1250000.755', '1,250,000.755'],
    ['-1250.5', '-1,250.5'],
    ['1.234', '1.234'],
    ['1,250.50', '1,250.50'],
    ['1000,50', '1,000.50'],
    ['1 000,50', '1,000.50'],
    ['1.234,56', '1,234.56'],
    ['1000<', '100'],
    ['1000.50<<7', '1,000.7'],
    ['12,50<<<3', '123'],
    ['12,500<', '12.50'],
    ['12500<1', '12,501'],
    ['1250.5<<0', '12,500'],
    ['1.234,<.567', '1,234,567'],
    ['1 <2 000', '12,000'],
    ['-1250<<<<<5', '5'],
    [',<', ''],
    ['.5', '0.5'],
    ['0500', '500'],
    ['05,5', '5.5'],
    ['0,50', '0.50'],
    ['00', '0'],
    ['1a2-', '12'],
  ])('shows %s as %s', (keys, text) => expect(type(keys)).toBe(text));
});
