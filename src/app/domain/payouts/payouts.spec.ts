import { BankNames } from './bank.names';
import { missingField, newPayoutChoice, payerOf } from './payout.choice';
import { bankListOf, isQueuedMode, payoutModes } from './payout.modes';
import { PayoutUtils } from './payout.utils';

it.each([
  ['USD', 'swerve bankingCircle cab emq'],
  ['NGN', 'swerve cab fcmb-v2 providus'],
  ['GBP EUR', 'bankingCircle cab'],
  ['RON ILS HRK', 'bankingCircle'],
  ['BGN BHD IDR MYR OMR PHP RUB UGX', ''],
  ['KES GHS XYZ usd', 'cab'],
])('%s is paid out by %s', (currencies, codes) => {
  for (const currency of currencies.split(' '))
    expect(PayoutUtils.getSupportedVendors(-1, currency).map(({ code }) => code)).toEqual(
      codes ? codes.split(' ') : [],
    );
});

it('offers only the payment modes that are available for a currency', () => {
  const modes = (currency: string, hasBanks = false) => payoutModes(1, currency, hasBanks).map(({ value }) => value);
  expect(modes('GBP')).toEqual(['manual', 'escrow', 'clearbank', 'flutterwave', 'bankingCircle', 'cab']);
  expect(modes('UGX')).toEqual(['manual', 'escrow', 'flutterwave']);
  expect([modes('NGN').includes('fcmb'), modes('NGN', true).includes('fcmb')]).toEqual([false, true]);
  expect(['manual', 'cfsb', 'emq'].every(isQueuedMode)).toBe(true);
  expect(['escrow', 'flutterwave', 'fcmb', 'fcmb-v2', 'swerve'].some(isQueuedMode)).toBe(false);
  expect(BankNames.at(-1)).toEqual({ name: 'Others', value: 'others' });
});

it.each([
  ['manual', 'GBP', {}, 'source'],
  ['manual', 'GBP', { sourceBank: ' ' }, 'source'],
  ['manual', 'GBP', { sourceBank: 'CLR' }, null],
  ['flutterwave', 'GHS', {}, 'bank'],
  ['flutterwave', 'GHS', { flutterwaveBankCode: '044' }, null],
  ['flutterwave', 'USD', {}, null],
  ['fcmb', 'NGN', { flutterwaveBankCode: '044' }, 'bank'],
  ['fcmb-v2', 'NGN', {}, null],
] as const)('a payout by %s in %s with %o lacks %s', (paymentMode, currency, fields, missing) => {
  expect(missingField({ ...newPayoutChoice(), paymentMode, ...fields }, currency)).toBe(missing);
  if (missing === 'bank') expect(bankListOf(paymentMode, currency)).toBe(paymentMode);
});

it("tells the partner who pays, even if the payer's country is unknown", () => {
  const company = { companyName: 'Alder', country: 'Ghana', address: [{ addressLine1: '1 Road', zipcode: 'G1' }] };
  const client = { company } as unknown as Parameters<typeof payerOf>[0];
  expect(payerOf(client, [['Ghana', 'GH']])).toMatchObject({ payerCountry: 'GH', payerAddress: '1 Road' });
  expect(payerOf(client, [])).toMatchObject({ enabled: true, payerCountry: '', payerCompanyName: 'Alder' });
});

it.each([
  [{ city: 'Accra' }, 'Accra'],
  [{ addressLine2: 'Accra' }, 'Accra'],
  [{ addressLine2: 'Hall B', city: 'Accra' }, 'Accra'],
])('tells the partner the payer’s town if the address is %o', (address, payerCity) => {
  const client = { company: { address: [address] } } as unknown as Parameters<typeof payerOf>[0];
  expect(payerOf(client, []).payerCity).toBe(payerCity);
});
