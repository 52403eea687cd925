import type { MaskitoOptions } from '@maskito/core';
import { AsYouType, parsePhoneNumberFromString } from 'libphonenumber-js/min';

/** The position in `text` after that many digits. */
function positionAfter(text: string, digits: number): number {
  return text.match(new RegExp(`^(\\D*\\d){${digits}}`))?.[0].length ?? text.length;
}

function countDigits(text: string): number {
  return text.replace(/\D/g, '').length;
}

/**
 * Groups the digits of a national number while it is typed, like the country of the dial code does. A number with its own dial
 * code stays as typed.
 */
export function telephoneMask(code: string): MaskitoOptions {
  return {
    mask: /^\+?[\d ]*$/,
    postprocessors: [
      ({ value, selection }) => {
        if (/^(\+|00)/.test(value)) return { value, selection };
        const international = new AsYouType().input(code + value);
        const text = international.slice(positionAfter(international, countDigits(code))).trim();
        const positionOf = (caret: number) => positionAfter(text, countDigits(value.slice(0, caret)));
        return { value: text, selection: [positionOf(selection[0]), positionOf(selection[1])] };
      },
    ],
  };
}

/** Removes the leading 0 that is only dialled within the country, as it is wrong after a dial code. */
export function withoutTrunk(code: string, number: string): string {
  const phone = parsePhoneNumberFromString(number, { defaultCallingCode: code.slice(1) });
  return phone?.isPossible() ? phone.nationalNumber : number;
}
