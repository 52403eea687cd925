/*
 * Checks that a missing status counts as open, and an unknown one as not open.
 */
import { isAccountOpen } from './account.status';

it.each([
  [undefined, true],
  ['ACTIVE', true],
  ['Closed', false],
  ['Terminated', false],
  ['UNDER_REVIEW', false],
])('a bank account with the status %s is open: %s', (status, isOpen) => {
  expect(isAccountOpen({ status: status as 'ACTIVE' })).toBe(isOpen);
});
