/*
 * Turns an owner's record into text for display and decides which owners have to be verified. Most
 * functions first ask `isCompany`, since corporate owners and people keep their names and details
 * in different fields. Verification requires an active owner who either holds a significant share
 * or controls the company. The functions only read the record they are given and keep no state, so
 * they can be called in any order.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { Utils } from '@app/core/helpers/utils';
import {
  requiredCorporateShareholderFields,
  requiredIndividualShareholderFields,
} from '@app/domain/onboarding/onboarding.data';
import { EShareholderStatus, type OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EOwnershipTopology, EShareholderType } from '@app/domain/onboarding/shareholder.type';

type Owner = OnboardingShareholder;

/** Active owners with at least this percentage always have to be verified. */
export const SIGNIFICANT_SHARE = 25;

/**
 * Spreading splits the text into whole code points, so a character outside the basic range isn't
 * cut in half. A missing or blank name gives an empty string, which can be joined without a check.
 */
const initial = (name?: string) => [...(name?.trim() ?? '')][0]?.toUpperCase() ?? '';

/**
 * An owner without a type counts as a person.
 */
export const isCompany = ({ ownerType }: Partial<Owner>) => ownerType === EShareholderType.CORPORATE;

export function getInitials(owner: Partial<Owner>): string {
  const { firstName, lastName, businessName } = owner;
  // 'ada' and 'Obi' give 'AO'. If one name is missing, the other's initial stands alone, and 'SU'
  // appears only if there is none at all.
  return (isCompany(owner) ? initial(businessName) : initial(firstName) + initial(lastName)) || 'SU';
}

export function nameOfOwner(owner: Partial<Owner>): string {
  const { firstName, lastName, businessName } = owner;
  const name = isCompany(owner) ? businessName : `${firstName ?? ''} ${lastName ?? ''}`;
  // Trimming removes the space left over when one of the two names is missing. `||` is needed
  // because a person without names yields an empty string, not undefined.
  return name?.trim() || 'Unnamed owner';
}

/** An owner's role in the company. */
export function ownerRole(owner: Owner): string {
  const { ownershipTopology, isControllingOfficer } = owner;
  if (!isCompany(owner)) return isControllingOfficer ? 'Controls the company' : 'Shareholder';
  // A company whose topology isn't recorded is described as holding its share directly.
  const isDirect = ownershipTopology !== EOwnershipTopology.INDIRECT;
  return `Company, holds its share ${isDirect ? 'directly' : 'through others'}`;
}

/** What the record is missing, in words; empty if it's complete. */
export function missingDetailsText(owner: Owner): string {
  const fields = isCompany(owner) ? requiredCorporateShareholderFields : requiredIndividualShareholderFields;
  // Each field is checked on its own to learn which ones are missing, not just that something is.
  const missing = fields.filter((field) => !Utils.isObjectComplete(owner, [field]));
  // Has to come before the next check, because `every` is true for an empty list and a complete
  // record would be reported as lacking its address.
  if (!missing.length) return '';
  // The address is named only if nothing else is missing. With both the city and the email absent,
  // the text is 'Details missing'.
  return missing.every((field) => field.startsWith('address')) ? 'Address missing' : 'Details missing';
}

/** Whether this is an active owner whose share is too large for them to be excluded from verification. */
export function autoSelectedForOnboarding({ percentOwnershipInCompany = 0, status }: Owner): boolean {
  // The limit is included: an active owner with 25 qualifies, one with 24.9 doesn't. `Number`
  // covers shares that arrive as text, and a missing share counts as 0.
  return Number(percentOwnershipInCompany) >= SIGNIFICANT_SHARE && status === EShareholderStatus.ACTIVE;
}

/** Whether the company has to have this owner verified. */
export function mustBeVerified(owner: Owner): boolean {
  return (
    owner.status === EShareholderStatus.ACTIVE && (autoSelectedForOnboarding(owner) || !!owner.isControllingOfficer)
  );
}

/**
 * Creates the pipe directly so that code outside templates gets the same labels.
 */
export const enumLabel = (value?: string | null): string => new EnumFormatterPipe().transform(value);

type Row = [label: string, value?: string | null];

/** The details of an owner's record, labelled for display. */
export function factsOf(owner: Owner): { heading: string; rows: Row[] }[] {
  const { address, percentOwnershipInCompany: share, countryCode, telephone } = owner;
  // Only an unknown share is left blank; a share of 0 is shown as '0%'.
  const shareRow: Row = ['Share', share === undefined ? '' : `${share}%`];
  // A company gets a single section, without the home address that follows for a person.
  if (isCompany(owner))
    return [
      {
        heading: nameOfOwner(owner),
        rows: [
          ['Company type', owner.businessEntityType],
          ['Registration number', owner.businessRegistrationNumber],
          ['Registered in', owner.nationality],
          ['Email', owner.email],
          shareRow,
          ['Holds its share', enumLabel(owner.ownershipTopology)],
        ],
      },
    ];
  // The phone row depends on the number alone, so a country code without a number isn't shown. The
  // bank verification number has a row only if it's recorded, while other rows stay in place with
  // an empty value.
  return [
    {
      heading: nameOfOwner(owner),
      rows: [
        ['Email', owner.email],
        ['Phone number', telephone && `${countryCode} ${telephone}`],
        ['Date of birth', owner.dateOfBirth && new FormatDayPipe().transform(owner.dateOfBirth)],
        ['Nationality', owner.nationality],
        shareRow,
        ['Controls the company', owner.isControllingOfficer ? 'Yes' : 'No'],
      ],
    },
    {
      heading: 'Home address',
      rows: [
        ['Address', address?.addressLine1],
        ['City', address?.city],
        ['Postcode', address?.zipcode],
        ['Country', address?.country],
        ...(owner.bvnNumber ? [['Bank verification number', owner.bvnNumber] satisfies Row] : []),
      ],
    },
  ];
}
