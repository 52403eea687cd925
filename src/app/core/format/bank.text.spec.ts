/*
 * Checks how bank details are written and what the code of a bank is called.
 */
import { bankCodeName, bankText } from './bank.text';

// The name picks the format: the same IBAN is grouped as an account number but stays whole as a
// bank code.
it.each([
  ['IBAN', 'de89370400440532013000', 'DE89 3704 0044 0532 0130 00'],
  ['Account Number', 'GB29 NWBK60161331926819', 'GB29 NWBK 6016 1331 9268 19'],
  ['Account Number', '000123456789', '000123456789'],
  ['Recipient Sort Code', '203253', '20-32-53'],
  ['Sort Code', '20-32-53', '20-32-53'],
  ['Bank code', 'GB29NWBK60161331926819', 'GB29NWBK60161331926819'],
  ['IBAN', '', ''],
])('formats the %s "%s" as "%s"', (name, value, text) => expect(bankText(name, value)).toBe(text));

// Six digits alone don't make a sort code: the country has to be GB, or missing with GBP as the
// currency.
it.each([
  [{ nationalId: '040605', currency: { currencyName: 'GBP' } }, 'Sort Code'],
  [{ nationalId: '04-06-05', bankCountryCode: 'GB', currency: { nationalId: 'SWIFT / BIC' } }, 'Sort Code'],
  [{ nationalId: 'CLRBGB22', bankCountryCode: 'GB', currency: { nationalId: 'SWIFT / BIC' } }, 'SWIFT / BIC'],
  [{ nationalId: '062000', bankCountryCode: 'AU' }, 'Bank code'],
])('calls the code of %o "%s"', (bank, name) => expect(bankCodeName(bank)).toBe(name));
