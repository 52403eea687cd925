/*
 * Supplies the people behind each company, from two sources: a stored list of sample officers, and
 * the shareholders in a company's onboarding record. Shareholders are converted to the stored form
 * each time they are read and aren't added to the list, so edits to the onboarding record show up
 * on the next read. Officers that weren't entered by hand take precedence over those shareholders.
 */
import { type Address, EAddressType } from '../../src/app/core/session/address';
import type { OnboardingShareholder } from '../../src/app/domain/onboarding/onboarding.record';
import type { Officer } from '../../src/app/domain/onboarding/supplementary.users.service';
import type { World } from './index';

/** A director or owner of a company, who may use its cards. */
export interface StoredOfficer extends Officer {
  companyId: number;
  reference: string;
  deliveryAddress: Address;
}

/** Some officers can sign in, and have the same reference as users. */
const userReferences: Record<string, string> = {
  'Mara Okafor': 'LU-30101',
  'Jonas Reid': 'LU-30102',
  'Iris Calder': 'LU-30104',
  'Priya Nair': 'LU-30111',
  'Tom Ashworth': 'LU-30202',
  'Elena Marsh': 'LU-30203',
  'Rowan Pike': 'LU-30204',
};
/**
 * Gives undefined for a name that isn't in the table, although the type says string.
 */
export const referenceOf = (name: string) => userReferences[name];

/**
 * The order of these fields matters, because toOfficer takes them apart by position.
 */
type OfficerSketch = [
  name: string,
  telephone: string,
  dob: string,
  street: string,
  zipcode: string,
  isApproved: boolean,
];
const northgateOfficers: OfficerSketch[] = [
  ['Mara Okafor', '7700900142', '1984-05-17', '18 Alder Street', 'M4 5JD', true],
  ['Jonas Reid', '7700900163', '1990-11-02', '7 Tib Lane', 'M2 4JA', true],
  ['Priya Nair', '7700900187', '1988-07-09', '52 Beech Road', 'M21 9EG', true],
  ['Tom Ashworth', '7700900121', '1979-02-26', '3 Lock Keepers Row', 'M4 6HF', true],
  ['Elena Marsh', '7700900175', '1993-09-14', '29 Warburton Street', 'M20 6WA', true],
  ['Rowan Pike', '7700900109', '1971-12-30', '11 Kings Drive', 'SK4 4DZ', false],
];

/**
 * Takes what a company's officers have in common and returns a callback for map, whose index goes
 * into the id.
 */
const toOfficer =
  (companyId: number, city: string, office: Address, country = 'United Kingdom') =>
  ([name, telephone, dob, addressLine1, zipcode, isUBOApproved]: OfficerSketch, index: number): StoredOfficer => {
    // Only the first two words are used, so a sample name should have exactly a first and a last
    // name.
    const [firstName, lastName] = name.split(' ');
    // Ids are the company's id followed by the position: 5010 to 5015 for company 501, and 6110
    // for 611. An eleventh officer would take the id 5020, which is also the first id of company
    // 502. The delivery address is one object shared by the company's officers, so replace it
    // instead of changing its fields.
    return {
      id: companyId * 10 + index,
      companyId,
      reference: referenceOf(name),
      fullName: name,
      firstName,
      lastName,
      email: `${firstName.toLowerCase()}@${companyId === 501 ? 'northgate' : 'brightwater'}.example`,
      countryCode: '+44',
      telephone,
      dob,
      addressLine1,
      addressLine2: '',
      city,
      state: '',
      country,
      zipcode,
      isShareholder: true,
      isUBOApproved,
      deliveryAddress: office,
    };
  };

const northgateOffice = { addressLine1: 'Northgate House, 4 Corn Exchange', city: 'Manchester', zipcode: 'M4 3TR' };
const brightwaterOffice = { addressLine1: 'Brightwater House, 9 Welsh Back', city: 'Bristol', zipcode: 'BS1 4SL' };

export const createOfficers = (): StoredOfficer[] => [
  ...northgateOfficers
    .map(toOfficer(501, 'Manchester', { ...northgateOffice, country: 'United Kingdom' }))
    // Their addresses are in the company register too.
    .map((officer) => ({ ...officer, address: [homeOf(officer)] })),
  ...[['Iris Calder', '7700900318', '1986-03-21', '7 Quay Street', 'BS1 4TB', true] as OfficerSketch].map(
    toOfficer(611, 'Bristol', { ...brightwaterOffice, country: 'United Kingdom' }),
  ),
];

/**
 * Officers keep their home address in flat fields. This collects them into an address of its own.
 */
export function homeOf({ addressLine1, addressLine2, city, state, country, zipcode }: Officer): Address {
  return { addressLine1, addressLine2, city, state, country, zipcode, addressType: EAddressType.HOME_ADDRESS };
}

/**
 * A company's directors and owners. The shareholders it named itself are included, unless it has officers that weren't
 * entered by hand.
 */
export function officersOf({ officers, onboarding }: World, companyId: number): StoredOfficer[] {
  const companyOfficers = officers.filter((officer) => officer.companyId === companyId);
  // Sample officers have no isManual, so they count as not entered by hand and keep the
  // shareholders out. A company without officers gets its shareholders, since some() is false for
  // an empty list.
  const shareholders = companyOfficers.some(({ isManual }) => !isManual)
    ? []
    : (onboarding.get(companyId)?.shareholders ?? []);
  return [...shareholders.map((owner) => officerOf(owner, companyId)), ...companyOfficers];
}

/**
 * A company may have a record, officers or both. The set keeps its id once, so nobody is listed
 * twice.
 */
export const allOfficers = (world: World) =>
  [...new Set([...world.onboarding.keys(), ...world.officers.map(({ companyId }) => companyId)])].flatMap((id) =>
    officersOf(world, id),
  );

function officerOf(owner: OnboardingShareholder, companyId: number): StoredOfficer {
  const { address, dateOfBirth, ...rest } = owner;
  const { id, firstName = '', lastName = '', businessName } = rest;
  // Later keys win: id and the fields after it replace any of the same name from the owner or the
  // address. A missing address spreads to nothing. Business owners are shown by their business
  // name.
  return {
    ...rest,
    ...address,
    id,
    companyId,
    reference: `LU-${id}`,
    fullName: businessName ?? `${firstName} ${lastName}`.trim(),
    dob: dateOfBirth,
    isShareholder: true,
    deliveryAddress: address ?? {},
  };
}
