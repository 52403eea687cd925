import type { ValidatorFn } from '@angular/forms';

/** The length of an IBAN in each country. */
const lengths = new Map(
  (
    'AD24 AE23 AL28 AT20 AZ28 BA20 BE16 BG22 BH22 BI27 BR29 BY28 CH21 CR22 CY28 CZ24 DE22 DJ27 DK18 DO28 EE20 EG29 ' +
    'ES24 FI18 FK18 FO18 FR27 GB22 GE22 GI23 GL18 GR27 GT28 HN28 HR21 HU28 IE22 IL23 IQ23 IS26 IT27 JO30 KW30 KZ20 ' +
    'LB28 LC32 LI21 LT20 LU20 LV21 LY25 MC27 MD24 ME22 MK19 MN20 MR27 MT31 MU30 NI28 NL18 NO15 OM23 PK24 PL28 PS29 ' +
    'PT25 QA29 RO24 RS22 RU33 SA24 SC31 SD18 SE24 SI19 SK24 SM27 SO23 ST25 SV28 TL23 TN24 TR26 UA29 VA22 VG24 XK20 YE30'
  )
    .split(' ')
    .map((entry) => [entry.slice(0, 2), Number(entry.slice(2))]),
);

/** An IBAN as it's stored. When copied from an invoice, it may start with "IBAN". */
export const compactIban = (typed: string) =>
  typed
    .replace(/[^\da-z]/gi, '')
    .toUpperCase()
    .replace(/^IBAN/, '');

/** Whether this is an IBAN with the right length and check digits, ignoring spaces and case. */
export function isIban(typed: string): boolean {
  const number = compactIban(typed);
  return lengths.get(number.slice(0, 2)) === number.length && hasValidCheckDigits(number);
}

function hasValidCheckDigits(number: string): boolean {
  if (!/^[A-Z]{2}\d{2}/.test(number)) return false;
  const digits = (number.slice(4) + number.slice(0, 4)).replace(/[A-Z]/g, (letter) => `${parseInt(letter, 36)}`);
  return BigInt(digits) % 97n === 1n;
}

const MISTYPED = 'This IBAN isn’t right: it has a wrong, missing or extra character.';

/**
 * What's wrong with a number that must be meant as an IBAN, or an empty text. If only IBANs are accepted (`isIbanRequired`), that's
 * any number. For countries whose length isn't known here, only the check digits are validated.
 */
export function ibanProblem(typed: string, isIbanRequired = false): string {
  const number = compactIban(typed);
  const country = number.slice(0, 2);
  const mustBeIban = isIbanRequired || (lengths.has(country) && /^[A-Z]{2}\d{2}.{10}/.test(number));
  const isValid = lengths.has(country) ? isIban(number) : hasValidCheckDigits(number);
  return number && mustBeIban && !isValid ? MISTYPED : '';
}

/** Rejects a mistyped IBAN. A stored number is accepted until somebody changes it. */
export const validIban =
  (isIbanRequired: () => boolean = () => false): ValidatorFn =>
  ({ value, dirty }) => {
    const iban = dirty && ibanProblem(value ?? '', isIbanRequired());
    return iban ? { iban } : null;
  };
