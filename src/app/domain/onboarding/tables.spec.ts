/*
 * Guards the lookup tables behind onboarding and recipients: which business types count as limited
 * companies, and which bank details, countries and currencies the payment modes cover. The tests
 * read the tables directly, without rendering anything.
 */
import { SUPPORTED_CURRENCY } from '@app/domain/banks/virtual.account.utils';
import { ADD_BENEFICIARY_DATA, Country, PaymentMode } from '@app/domain/recipients/beneficiary.data';
import { getLimitedCompany, isLimitedCompany } from './business-type';

describe('limited companies', () => {
  // The match is on the exact name, not on the word "limited": "Partnerships" counts, but the same
  // word in lower case doesn't.
  it.each([
    ['Unlimited Company', true],
    ['PTY Limited', true],
    ['Partnerships', true],
    ['partnerships', false],
    ['Estate / Trust', false],
    [undefined, false],
  ])('%s counts as limited: %s', (type, expected) => expect(isLimitedCompany(type)).toBe(expected));

  it('are listed afresh for each caller, the two without "limited" in their name last', () => {
    // Removes the last entry from one caller's list; with a shared array, "Closed Corporation"
    // would be missing from the next call.
    getLimitedCompany().pop();
    expect(getLimitedCompany()).toEqual([
      'Private Limited Company',
      'Public Limited Company',
      'Limited Liability Company',
      'Unlimited Company',
      'PTY Limited',
      'Partnerships',
      'Closed Corporation',
    ]);
  });
});

describe('payment modes of a recipient', () => {
  // Both values must match their pattern. A field without a pattern accepts anything, because an
  // empty regular expression matches every string.
  const accepts = ({ bank }: PaymentMode, bankCode: string, accountNumber: string) =>
    [
      [bank.bankCode.validation, bankCode],
      [bank.accountNumber?.validation, accountNumber],
    ].every(([pattern, value]) => new RegExp(pattern ?? '').test(value!));

  it.each([
    ['GBP', '200000', '55779911', true],
    ['GBP', '20-00-00', '55779911', false],
    ['GBP', '200000', 'GB29NWBK60161331926819', false],
    ['EUR', 'DEUTDEFF', 'DE89370400440532013000', true],
    ['EUR', 'DEUTDEFF', '0532013000', false],
    ['USD', '021000021', '123456789', true],
    ['INR', 'HDFC0000123', '50100123456789', true],
  ])('domestic %s accepts bank code %s with account %s: %s', (currency, bankCode, accountNumber, expected) => {
    // The first mode of a currency is the domestic one. For GBP it rejects hyphens in the bank
    // code, and an IBAN as the account; for EUR it requires the IBAN.
    expect(accepts(ADD_BENEFICIARY_DATA[currency][0], bankCode, accountNumber)).toBe(expected);
  });

  it('list each country under only one of the two euro modes', () => {
    const [home, abroad] = ADD_BENEFICIARY_DATA['EUR'].map(({ bank }) => bank.countries as Country[]);
    expect(home.filter(({ value }) => abroad.some((country) => country.value === value))).toEqual([]);
    // Also shows that the second list is filled; with an empty one, the overlap check above would
    // pass without comparing anything.
    expect(abroad.find(({ value }) => value === 'KE')?.name).toBe('Kenya');
  });

  it('cover every wallet currency', () => {
    // Collects the currencies without a mode instead of counting them, so a failure names the ones
    // to add.
    expect(SUPPORTED_CURRENCY.filter((currency) => !ADD_BENEFICIARY_DATA[currency]?.length)).toEqual([]);
  });
});
