/*
 * Checks how account details become display lines and text to paste.
 */
import { accountText, linesOf } from './collection.account';

it('uses the address of the holder if the address of the bank is missing', () => {
  const account = { accountNumber: '40020012', beneficiaryAddress: '1 Quay House', beneficiaryCity: 'London' };
  // Each part falls back separately: the street comes from the holder, but Leeds wins over the
  // holder's London because the bank has a city.
  expect(linesOf({ ...account, bankCity: 'Leeds' }).at(-1)).toEqual({ label: 'Address', value: '1 Quay House, Leeds' });
  expect(accountText(account)).toContain('\n    Address: 1 Quay House,\n    City: London,\n');
});

it('calls the bank code what its country calls it', () => {
  const lines = linesOf({ nationalId: '04-06-05', bankCountryCode: 'GB' });
  expect(lines).toContainEqual({ label: 'Sort Code', value: '04-06-05' });
});
