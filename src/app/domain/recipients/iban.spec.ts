/*
 * Runs `isIban` and `ibanProblem` on the same typed text. A number can fail the first and still
 * pass the second, as 31926819 does unless IBANs are required.
 */
import { ibanProblem, isIban } from './iban';

it.each([
  ['DE89 3704 0044 0532 0130 00', true, false, false],
  ['gb29nwbk60161331926819', true, false, false],
  ['DE89 3704 0044 0532 0130 01', false, true, true],
  ['DE8937040044053201300', false, true, true],
  // Not the code of a known country.
  ['ZZ89370400440532013000', false, false, true],
  ['31926819', false, false, true],
])(
  '%s is an IBAN: %s; rejected: %s, or if only IBANs are accepted: %s',
  (typed, isValid, isRejected, isRejectedIfRequired) =>
    expect([isIban(typed), !!ibanProblem(typed), !!ibanProblem(typed, true)]).toEqual([
      isValid,
      isRejected,
      isRejectedIfRequired,
    ]),
);
