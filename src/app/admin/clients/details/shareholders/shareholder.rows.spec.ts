import { formatData } from '../../information-card/card.fields';
import { collectedRows } from './collected.rows';
import { addressOf, bvnRows, shareholderStatus } from './shareholder.rows';

const valuesOf = (rows: { value: unknown }[]) => rows.map(({ value }) => value);

describe('a shareholder', () => {
  it('stands with the first address of the register, else with the own one', () => {
    const own = { addressLine1: '1 Tib Lane', country: 'United Kingdom', zipcode: 'M2' };
    expect(valuesOf(addressOf({ ...own, address: [] }))).toEqual([
      '1 Tib Lane',
      '-NA-',
      '-NA-',
      '-NA-',
      'M2',
      'United Kingdom',
    ]);
    const address = [{ addressLine1: 'Here', city: 'Lagos' }, { city: 'Cork' }];
    const rows = addressOf({ ...own, address });
    expect(valuesOf(rows).slice(0, 3)).toEqual(['Here', '-NA-', 'Lagos']);
    // A correction goes there too, and the other addresses stay.
    const corrected = rows.slice(0, 1).map((row) => ({ ...row, value: 'There' }));
    expect(formatData('shareholder', corrected, { address })).toEqual({
      address: [{ addressLine1: 'There', city: 'Lagos' }, { city: 'Cork' }],
    });
  });

  it('has the answers of the register of BVNs, nested or flat, unless that failed', () => {
    const nested = { user: { firstName: 'Ada', lastName: 'Obi' }, company: { telephone: '0803' } } as never;
    const flat = { firstName: 'Ada', middleName: 'N', lastName: 'Obi', telephone: '0803' };
    expect(valuesOf(bvnRows({ kycVendorData: { smileId: nested } }))).toContain('Ada Obi');
    expect(valuesOf(bvnRows({ kycVendorData: { smileId: flat } }))).toContain('Ada N Obi');
    expect(bvnRows({ kycVendorData: { smileId: { ...flat, error: 'None' } } })).toEqual([]);
  });

  it('has all that the vendor of identity checks has collected, also in groups and lists', () => {
    const collected = {
      nationality: 'GBR',
      personal_details: { name: { given_names: ['Mara', 'Ifeoma'], family_name: 'Okafor' }, dob: null },
      address_history: [{ address: { postal_code: 'M2 4JB' } }],
      is_active: false,
    };
    expect(collectedRows(collected).map(({ name, text }) => `${name}: ${text}`)).toEqual([
      'Nationality: GBR',
      'Personal Details · Name · Given Names: Mara, Ifeoma',
      'Personal Details · Name · Family Name: Okafor',
      'Address History · 1 · Address · Postal Code: M2 4JB',
      'Is Active: false',
    ]);
  });

  it.each([
    [undefined, 'Verification Pending', 'br-badge-info'],
    [{ event: 'request.invalid' }, 'Verification Invalid', 'text-info'],
    [{ event: 'verification.declined' }, 'Verification Declined', 'br-badge-error'],
  ])('whose check says %o reads %s', (check, heading, look) => {
    expect(shareholderStatus({ shuftiProVerificationResponse: check })).toEqual({ heading, look });
  });
});
