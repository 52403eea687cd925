/*
 * Tests the pattern with two passwords that pass and five that each break a single rule.
 */
import { newPasswordPattern } from './new.password.pattern';

it.each([
  ['tides-4', false],
  ['tides-44', true],
  ['tides44444444', false],
  ['tides 4444', true],
  ['tidés-4444', false],
  ['--------44', false],
  ['tides\t-4444', false],
])('"%s" is accepted as a new password: %s', (password, isAccepted) =>
  expect(newPasswordPattern.test(password)).toBe(isAccepted),
);
