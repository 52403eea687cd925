import type { Recipient } from '@app/domain/wallets/recipient';
import { type RecipientChoices, recordOf } from './recipient.record';

describe('the saved record of a recipient', () => {
  const bank = { bankAddress: '12 Corn Exchange', bankCity: 'Leeds', bankCountryCode: 'DE' };
  const saved = {
    ...bank,
    id: 901,
    currencyId: 1,
    nationalId: 'RHHADEFF',
    ccValidationId: 3,
    beneficiaryAddress: '1 Mill Lane',
    beneficiaryCity: 'York',
    beneficiaryCountryCode: 'GB',
  } as Recipient;
  const typed = { beneficiaryAddress: '1 Mill Lane', beneficiaryCity: 'York', beneficiaryStateOrProvince: '' };
  const choices: RecipientChoices = {
    isSelfAccount: false,
    isAdminAccount: false,
    beneficiaryEntityType: 'company',
    currency: 'GBP',
    currencyId: 1,
    country: 'United Kingdom',
    beneficiaryCountryCode: 'GB',
    ccValidationId: 3,
  };

  it('keeps the bank, its code and the format where nobody has changed them', () => {
    const kept = { ...bank, nationalId: 'RHHADEFF', ccValidationId: 3 };
    expect(recordOf(saved, typed, choices)).toMatchObject(kept);
    // The formats did not load.
    expect(recordOf(saved, typed, { ...choices, ccValidationId: null })).toMatchObject(kept);
  });

  it('takes what was changed, and drops a code that another format has no use for', () => {
    const moved = recordOf(saved, { ...typed, beneficiaryCity: 'Hull' }, { ...choices, ccValidationId: 1 });
    expect(moved).toMatchObject({ bankCity: 'Hull', bankAddress: '12 Corn Exchange', nationalId: '' });
    const abroad = recordOf(saved, typed, { ...choices, beneficiaryCountryCode: 'FR', ccValidationId: null });
    expect(abroad).toMatchObject({ bankCountryCode: 'FR', ccValidationId: null, nationalId: '' });
  });

  it('pays under the new name once the holder has one', () => {
    const named = { ...saved, beneficiaryEntityType: 'company', beneficiaryCompanyName: 'Alder' } as Recipient;
    const nameOf = (beneficiaryCompanyName: string) =>
      recordOf({ ...named, representativeName: 'Alder Ltd' }, { ...typed, beneficiaryCompanyName }, choices)
        .representativeName;
    expect([nameOf('Alder'), nameOf('Birch')]).toEqual(['Alder Ltd', 'Birch']);
  });

  it('gives a new record the address of its holder for the bank', () => {
    expect(recordOf(undefined, typed, choices)).toMatchObject({ bankCity: 'York', bankCountryCode: 'GB' });
  });
});
