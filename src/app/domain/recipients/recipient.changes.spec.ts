/*
 * Checks which changes to an account are reported before a payment, and which accounts still need
 * approval. Both tables lay a few fields over the same base account.
 */
import type { Recipient } from '@app/domain/wallets/recipient';
import { awaitsReview, changesOf } from './recipient.changes';

const account = {
  id: 1,
  accountNumber: '20790001',
  nationalId: '040605',
  bankName: 'Alder',
  customReferenceLabel: 'May',
  beneficiaryEntityType: 'company',
  beneficiaryCompanyName: 'Tallow',
  beneficiaryCountryCode: 'GB',
} as Recipient;

// The second row changes only fields that don't affect where money goes, so nothing is reported. A
// null counts as a change to empty, and the text names the old value.
it.each([
  [{}, []],
  [{ id: '1', customReferenceLabel: 'June', isDefault: true, ffcBankName: null }, []],
  [{ accountNumber: '20790002' }, ['Account number was 20790001']],
  [{ beneficiaryCompanyName: 'Tallow Ltd', nationalId: null }, ['Account name was Tallow', 'Bank code was 040605']],
  [{ ffcAccountNumber: '77' }, ['Intermediary account was empty']],
] as [Partial<Recipient>, string[]][])('with %o changed since the check, reports %o', (changed, expected) => {
  expect(changesOf(account, { ...account, ...changed })).toEqual(expected);
});

// The base account has no `adminVerified`, so the last row passes only because it isn't a stored
// record.
it.each([
  [{ adminVerified: 'approved' }, false],
  [{ adminVerified: null }, true],
  [{ adminVerified: 'on_hold' }, true],
  // Virtual accounts of clients aren't reviewed.
  [{ bankName: 'Clearbank', isSelfAccount: null }, false],
] as [Partial<Recipient>, boolean][])(
  'an account with %o has to be reviewed before it is paid: %s',
  (fields, mustBeReviewed) => {
    expect(awaitsReview({ ...account, ...fields })).toBe(mustBeReviewed);
  },
);
