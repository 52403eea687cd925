/*
 * Checks the rows built for an account, by provider and mode, through the text that is copied from
 * them, and then which accounts have notes.
 */
import { accountLines, linesToText, notesOf } from './account.lines';

describe('account details to copy', () => {
  const account = { id: 1, name: 'Northgate', sortCode: '04-06-05', accountNumber: '20794471', iban: 'GB29CLRB' };

  // "Anybank" has no rows of its own, so it gets the default ones, with `sortCode` as the BIC and
  // `accountNumber` as the IBAN.
  it.each([
    ['Clearbank', 'LOCAL', 'Recipient Sort Code: 04-06-05\nAccount Number: 20794471\nBank: Clearbank'],
    [
      'Clearbank',
      'INTERNATIONAL',
      'Recipient BIC: CLRBGB22\nIBAN: GB29CLRB\nBank: Clearbank\nIntermediary BIC: CHASGB2L',
    ],
    ['Providus', 'LOCAL', 'Account Number: 20794471\nBank: Providus Bank'],
    ['Anybank', 'INTERNATIONAL', 'Recipient BIC: 04-06-05\nIBAN: 20794471\nBank: Anybank'],
  ] as const)('of %s, %s', (provider, accountMode, text) => {
    const lines = accountLines({ ...account, provider, accountMode }, '1 Bank Street');
    expect(linesToText(lines)).toBe(`Account Name: Northgate\n${text}\nBank Address: 1 Bank Street`);
  });

  // The account is the same in both checks, so the currency alone decides.
  it('come with notes only if the kind and the currency of the account match', () => {
    expect(notesOf({ ...account, provider: 'Clearbank', accountMode: 'LOCAL' }, 'GBP')?.bank_address).toBeTruthy();
    expect(notesOf({ ...account, provider: 'Clearbank', accountMode: 'LOCAL' }, 'USD')).toBeUndefined();
  });
});
