/*
 * Checks how `recordOf` combines a saved record, the typed fields, the choices made outside the
 * form and a bank that was looked up. The tests start from one saved account, with a bank in
 * Germany and a holder in Britain, and from typed values and choices that agree with it. They vary
 * parts of these, and `toMatchObject` ignores the fields that a test doesn't name.
 */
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
  // Has no `nationalId`, so the saved code counts as unchanged.
  const typed = { beneficiaryAddress: '1 Mill Lane', beneficiaryCity: 'York', beneficiaryStateOrProvince: '' };
  const choices: RecipientChoices = {
    isSelfAccount: false,
    isAdminAccount: false,
    beneficiaryEntityType: 'company',
    currency: 'GBP',
    currencyId: 1,
    country: 'Germany',
    bankCountryCode: 'DE',
    ccValidationId: 3,
  };

  it('keeps the bank, its code, the format and the country of the holder if nobody has changed them', () => {
    const kept = { ...bank, nationalId: 'RHHADEFF', ccValidationId: 3, beneficiaryCountryCode: 'GB' };
    expect(recordOf(saved, typed, choices)).toMatchObject(kept);
    // The formats didn't load.
    expect(recordOf(saved, typed, { ...choices, ccValidationId: null })).toMatchObject(kept);
  });

  it('saves what was changed, and drops a bank code that does not apply to the new format', () => {
    // Format 1 instead of 3 empties the code. The bank still counts as the same and was saved with
    // its own address, so Hull only replaces the holder's city.
    const moved = recordOf(saved, { ...typed, beneficiaryCity: 'Hull' }, { ...choices, ccValidationId: 1 });
    expect(moved).toMatchObject({ beneficiaryCity: 'Hull', bankCity: 'Leeds', nationalId: '' });
    // FR isn't the saved DE, so it's another place: neither the saved format nor the code carries
    // over.
    const abroad = recordOf(saved, typed, { ...choices, bankCountryCode: 'FR', ccValidationId: null });
    expect(abroad).toMatchObject({
      bankCountryCode: 'FR',
      beneficiaryCountryCode: 'GB',
      ccValidationId: null,
      nationalId: '',
    });
  });

  it.each([{ beneficiaryCountryCode: null }, { bankCountryCode: '' }])(
    'uses the country of the bank or the holder for both if the other is missing: %o',
    (missing) => {
      const country = { beneficiaryCountryCode: 'DE', bankCountryCode: 'DE' };
      const kept = { ...country, nationalId: 'RHHADEFF' };
      // `missing` is spread last and blanks one of the two countries. The other, DE, stands in for
      // it and equals the chosen one, so the code survives.
      expect(recordOf({ ...saved, ...country, ...missing }, typed, choices)).toMatchObject(kept);
    },
  );

  it('changes the name on payments when the holder is renamed', () => {
    const named = { ...saved, beneficiaryEntityType: 'company', beneficiaryCompanyName: 'Alder' } as Recipient;
    const nameOf = (beneficiaryCompanyName: string) =>
      recordOf({ ...named, representativeName: 'Alder Ltd' }, { ...typed, beneficiaryCompanyName }, choices)
        .representativeName;
    expect([nameOf('Alder'), nameOf('Birch')]).toEqual(['Alder Ltd', 'Birch']);
  });

  it("uses the holder's address for the bank of a new record, even if only its street was looked up", () => {
    expect(recordOf(undefined, typed, choices)).toMatchObject({ bankCity: 'York', beneficiaryCountryCode: 'DE' });
    const found = {
      success: true,
      beneficiaryAddress: typed.beneficiaryAddress,
      beneficiaryStateOrProvince: 'Yorkshire',
    };
    // The street found equals the typed one, so the form's address is used as a whole: York, which
    // the look-up lacks, and the empty state instead of Yorkshire.
    expect(recordOf(undefined, typed, choices, found)).toMatchObject({ bankCity: 'York', bankStateOrProvince: '' });
  });
});
