/*
 * Fixes the rules by which accounts are filtered, named and converted. The functions depend only
 * on their arguments, so the tests need no setup and compare results directly.
 */
import type { Recipient } from '@app/domain/wallets/recipient';
import { AccountUtils, type CollectionAccount } from './account.utils';

/**
 * An active wallet account unless the fields say otherwise; they are spread last and so replace
 * the defaults.
 */
const account = (fields: CollectionAccount): CollectionAccount => ({
  fundType: 'wallets',
  isAccountActive: true,
  ...fields,
});

describe('filtering collection accounts', () => {
  const [low, open, high] = [
    { rangeMinimumAmount: 0, rangeMaximumAmount: 100 },
    { rangeMinimumAmount: 100, rangeMaximumAmount: 0 },
    { rangeMinimumAmount: 600, rangeMaximumAmount: 900 },
  ];

  // 500 lies above the first range, which ends at 100, and below the other, which starts at 600,
  // so both accounts come back. As text, '500' fits the range from 100 without a limit. 'abc' fits
  // none, which again returns the whole list.
  it.each([
    ['no account accepts the amount', [low, high], 500, [low, high]],
    ['a maximum of 0 means no limit', [open, high], '500', [open]],
    ['the amount is not a number', [low, high], 'abc', [low, high]],
  ])('works by amount when %s', (_, accounts, payment, expected) => {
    expect(AccountUtils.filterByAmount<object>(accounts, payment)).toEqual(expected);
  });

  // The third account is of the wallet type too, so only its inactive state can keep it out.
  it('keeps the active accounts of a type', () => {
    const [wallet, exchange] = [account({}), account({ fundType: 'exchange' })];
    const accounts = [wallet, exchange, account({ isAccountActive: false })];
    expect(AccountUtils.filterByFundTypeWallet(accounts)).toEqual([wallet]);
    expect(AccountUtils.filterByFundTypeExchange(accounts)).toEqual([exchange]);
  });

  // Of the others, one fails by its capability alone and one by not being enabled for smart
  // wallets.
  it('keeps the smart-wallet accounts that take local payments', () => {
    const smart = account({ smartWalletEnabled: true, incoming_capability: 'local' });
    const others = [account({ smartWalletEnabled: true, incoming_capability: 'international' }), account({})];
    expect(AccountUtils.filterByFundTypeSmartWallet([smart, ...others])).toEqual([smart]);
    expect(AccountUtils.filterByFundTypeSmartWallet(undefined)).toEqual([]);
  });
});

// A company's own name goes before its representative's, which is used only when the first is
// missing.
it.each<[Partial<Recipient> | undefined, string]>([
  [undefined, ''],
  [{ beneficiaryEntityType: 'company', beneficiaryCompanyName: 'Acme', representativeName: 'Kim' }, 'Acme'],
  [{ beneficiaryEntityType: 'company', representativeName: 'Kim' }, 'Kim'],
  [{ beneficiaryEntityType: 'individual', beneficiaryFirstName: 'Ada', beneficiaryLastName: 'Wren' }, 'Ada Wren'],
  [{}, ''],
])('the title of %o is "%s"', (holder, title) => expect(AccountUtils.getTitle(holder)).toBe(title));

it('names a virtual account after its company when it has no name', () => {
  const virtual = {
    accountReference: 'VA-1',
    iban: 'GB29',
    userRecord: { company: { id: 1, companyName: 'Northgate' } },
  };
  // Only the listed fields are compared; nationalId stands for the many that are set to null.
  expect(AccountUtils.convertVirtualAccountToRealAccount(virtual)).toMatchObject({
    id: 'VA-1',
    representativeName: 'Northgate',
    accountNumber: 'GB29',
    nationalId: null,
  });
});
