/*
 * Tests the owner forms and the helper functions for owner records without rendering anything.
 * Form cases build a PersonForm or CorporateForm from a plain record, change a control where
 * needed, and read check() or owner. The helpers are called directly on records, which are mostly
 * variations of one complete individual owner.
 */
import { EShareholderStatus, type OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { CorporateForm, PersonForm, mergeOwnerChanges } from './owner.form';
import { autoSelectedForOnboarding, getInitials, mustBeVerified, missingDetailsText } from './owner.view';

const address = { addressLine1: '5 Bridge Street', city: 'Leeds', zipcode: 'LS2 7EW', country: 'United Kingdom' };
/**
 * Passes the form's check as it stands, so a case that changes one field and is rejected fails
 * because of that field.
 */
const ada: OnboardingShareholder = {
  id: 7,
  ownerType: EShareholderType.INDIVIDUAL,
  status: EShareholderStatus.ACTIVE,
  firstName: 'Ada',
  lastName: 'Wren',
  email: 'ada@wren.example',
  dateOfBirth: '1984-05-17',
  nationality: 'United Kingdom',
  countryCode: '+44',
  telephone: '2079460577',
  percentOwnershipInCompany: 60,
  address,
};

describe('owner of a company', () => {
  // Phone numbers are written as country code, hyphen, number. '+44-207946' fails with six digits
  // after the hyphen, and '+441234-2079460577' fails although its second part is accepted after
  // '+44'. Both ends of the share's range are tested from outside, with -1 and 100.5.
  it.each([
    ['email', 'ada.b+news@mail.wren.co.uk', true],
    ['email', 'ada@wren.info', true],
    ['email', 'ada@wren.technology', true],
    ['email', 'ada..b@wren.uk', false],
    ['telephone', '+44-2079460577', true],
    ['telephone', '+44-207946', false],
    ['telephone', '+441234-2079460577', false],
    ['percentOwnershipInCompany', 0, true],
    ['percentOwnershipInCompany', 25.5, true],
    ['percentOwnershipInCompany', -1, false],
    ['percentOwnershipInCompany', 100.5, false],
  ])('accepts %s %s: %s', (field, value, isAccepted) => {
    const form = new PersonForm(ada);
    // The assertion relies on the table naming real controls; a misspelt field would throw here
    // instead of failing the expectation.
    form.person.get(field)!.setValue(value);
    expect(form.check()).toBe(isAccepted);
  });

  it('is sent with every field, and with a bank verification number only for residents of Nigeria', () => {
    const form = new PersonForm({ ...ada, bvnNumber: '12345678901' });
    const { id: _, status: __, ...fields } = ada;
    // The number given to the form comes out as null because the address is in the United Kingdom.
    // The id and status are left out of the expected value, so the form must not return them.
    expect(form.owner).toEqual({ ...fields, isControllingOfficer: false, bvnNumber: null });

    // Only the country changes, so the number passed in at the start must have been kept while it
    // was withheld.
    form.address.patchValue({ country: 'Nigeria' });
    expect(form.owner.bvnNumber).toBe('12345678901');
    // Ten digits, one fewer than the number above, have to fail the check.
    form.bvn.setValue({ bvn: '1234567890' });
    expect(form.check()).toBe(false);
  });

  it('keeps fields that the form does not ask for, including those that a colleague has added in the meantime', () => {
    // Three versions take part: the record when the form opened, the form's result, and the record
    // as it is now. 'Flat 3' was there from the start and 'Yorkshire' came later; both have to
    // survive the new first name.
    const before = { ...ada, address: { ...address, addressLine2: 'Flat 3' } };
    const edited = { ...new PersonForm(before).owner, firstName: 'Adah' };
    const current = { ...before, address: { ...before.address, state: 'Yorkshire' } };
    expect(mergeOwnerChanges(current, before, edited)).toMatchObject({ firstName: 'Adah', address: current.address });
  });

  it('can be a company, whose form asks for all of its fields', () => {
    const form = new CorporateForm({ businessName: 'Pennine', percentOwnershipInCompany: 40 });
    expect(form.check()).toBe(false);
  });

  // The limit is inclusive: 25 percent locks the owner and 24.99 does not. A controlling officer
  // has to be verified even with no share, and an archived owner is exempt even with 80 percent.
  it.each([
    [{ percentOwnershipInCompany: 25 }, true, true],
    [{ percentOwnershipInCompany: 24.99 }, false, false],
    [{ percentOwnershipInCompany: 0, isControllingOfficer: true }, false, true],
    [{ percentOwnershipInCompany: 80, status: EShareholderStatus.ARCHIVED }, false, false],
  ])('with %o is locked: %s, has to be verified: %s', (fields, isLocked, isRequired) => {
    const owner = { ...ada, ...fields };
    expect([autoSelectedForOnboarding(owner), mustBeVerified(owner)]).toEqual([isLocked, isRequired]);
  });

  it('shows initials, and what is missing from the record', () => {
    const { INDIVIDUAL, CORPORATE } = EShareholderType;
    // Names are trimmed and capitalised, so ' ada' and 'wren' give 'AW'. A person with a blank
    // name gets 'SU', and a company gets a single letter.
    const initials = [
      { ownerType: INDIVIDUAL, firstName: ' ada', lastName: 'wren' },
      { ownerType: INDIVIDUAL, firstName: ' ' },
      { ownerType: CORPORATE, businessName: 'pennine' },
    ].map(getInitials);
    expect(initials).toEqual(['AW', 'SU', 'P']);
    // An empty address object counts as a missing address, and an empty email as missing details;
    // a complete record gives an empty text.
    const missing = [ada, { ...ada, address: {} }, { ...ada, email: '' }].map(missingDetailsText);
    expect(missing).toEqual(['', 'Address missing', 'Details missing']);
  });
});
