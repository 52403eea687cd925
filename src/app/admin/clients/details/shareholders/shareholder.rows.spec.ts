/*
 * Checks how a shareholder's address, BVN result, collected details and verification status are
 * turned into what the page shows. Most cases compare only the values, in the order of the rows,
 * so moving a row breaks them as well as changing one.
 */
import { formatData } from '../../information-card/card.fields';
import { collectedRows } from './collected.rows';
import { addressOf, bvnRows, shareholderStatus } from './shareholder.rows';

const valuesOf = (rows: { value: unknown }[]) => rows.map(({ value }) => value);

describe('a shareholder', () => {
  it('shows the first registered address, or else the one entered with the person', () => {
    const enteredAddress = { addressLine1: '1 Tib Lane', country: 'United Kingdom', zipcode: 'M2' };
    expect(valuesOf(addressOf({ ...enteredAddress, address: [] }))).toEqual([
      '1 Tib Lane',
      '-NA-',
      '-NA-',
      '-NA-',
      'M2',
      'United Kingdom',
    ]);
    // The two addresses differ in their fields, so the result shows which one was used. A
    // registered address replaces the entered one as a whole: its missing second line becomes
    // "-NA-" and isn't filled from elsewhere.
    const address = [{ addressLine1: 'Here', city: 'Lagos' }, { city: 'Cork' }];
    const rows = addressOf({ ...enteredAddress, address });
    expect(valuesOf(rows).slice(0, 3)).toEqual(['Here', '-NA-', 'Lagos']);
    // A correction is saved to the same address, and the others are kept.
    const corrected = rows.slice(0, 1).map((row) => ({ ...row, value: 'There' }));
    // Only the first row is passed as corrected. The city of the same address and the whole second
    // address have to come back unchanged, since the list is saved as one value.
    expect(formatData('shareholder', corrected, { address })).toEqual({
      address: [{ addressLine1: 'There', city: 'Lagos' }, { city: 'Cork' }],
    });
  });

  it('shows the result of the BVN check, nested or flat, unless the check failed', () => {
    // The cast lets the nested form through where the declared type doesn't fit it.
    const nested = { user: { firstName: 'Ada', lastName: 'Obi' }, company: { telephone: '0803' } } as never;
    const flat = { firstName: 'Ada', middleName: 'N', lastName: 'Obi', telephone: '0803' };
    expect(valuesOf(bvnRows({ kycVendorData: { smileId: nested } }))).toContain('Ada Obi');
    expect(valuesOf(bvnRows({ kycVendorData: { smileId: flat } }))).toContain('Ada N Obi');
    // Any details that come with an `error` are ignored, even if they are complete.
    expect(bvnRows({ kycVendorData: { smileId: { ...flat, error: 'None' } } })).toEqual([]);
  });

  it('shows everything that the identity vendor has collected, including groups and lists', () => {
    // Covers the shapes that are treated differently: a plain value, nested groups, a list of
    // texts, a list of groups, a null and a false.
    const collected = {
      nationality: 'GBR',
      personal_details: { name: { given_names: ['Mara', 'Ifeoma'], family_name: 'Okafor' }, dob: null },
      address_history: [{ address: { postal_code: 'M2 4JB' } }],
      is_active: false,
    };
    // A list of plain texts becomes one row joined by commas, while a list of groups gets a number
    // in the path, counted from 1. The null date of birth leaves no row, but false is a known
    // value and is shown.
    expect(collectedRows(collected).map(({ name, text }) => `${name}: ${text}`)).toEqual([
      'Nationality: GBR',
      'Personal Details · Name · Given Names: Mara, Ifeoma',
      'Personal Details · Name · Family Name: Okafor',
      'Address History · 1 · Address · Postal Code: M2 4JB',
      'Is Active: false',
    ]);
  });

  // A missing check counts as pending, so a person who was never verified still gets a status.
  it.each([
    [undefined, 'Verification Pending', 'br-badge-info'],
    [{ event: 'request.invalid' }, 'Verification Invalid', 'text-info'],
    [{ event: 'verification.declined' }, 'Verification Declined', 'br-badge-error'],
  ])('with the check %o has the status %s', (check, heading, classes) => {
    expect(shareholderStatus({ shuftiProVerificationResponse: check })).toEqual({ heading, classes });
  });
});
