/*
 * Turns a person's record and the results of their identity checks into what the shareholders
 * panel displays: labelled rows, picture sources and a status badge. The functions hold no state
 * and make no requests. Rows are built through `row`, which puts `NOT_KNOWN` in place of an empty
 * value.
 */
import type { Address } from '@app/core/session/address';
import type { IdentityChecks } from '@app/core/session/user.record';
import type { Officer } from '@app/domain/onboarding/supplementary.users.service';
import { type VerificationStatus, getShuftiVerificationStatus } from '../aml-details/verification.status';
import type { InformationRow } from '../../information-card/card.fields';
import { NOT_KNOWN } from '../../risk.scores';

/**
 * An empty string counts as unknown too, because of `||`. Without a path the `field` key is left
 * out altogether, not set to undefined.
 */
const row = (key: string, value?: string | null, field?: InformationRow['field']): InformationRow => ({
  key,
  value: value || NOT_KNOWN,
  ...(field && { field }),
});

/**
 * The approval check in the list component compares these rows as well, so adding or removing one
 * changes which edits block an approval.
 */
export const detailsOf = (person: Officer): InformationRow[] => [
  row('Full name', person.fullName),
  row('Email', person.email),
  row('Country code', person.countryCode),
  row('Telephone', person.telephone),
  row('Designation', person.designation),
  row('DOB', person.dob),
  row('Percentage Ownership', '25% or More'),
  row('Is Manual Data Entry?', person.isManual ? 'Yes' : 'No'),
];

/** The first registered address, or else the one entered with the person. Corrections are saved to the one shown. */
export function addressOf(person: Officer): InformationRow[] {
  // An empty address array gives undefined here, just like a missing one.
  const registered = person.address?.[0];
  // The person can stand in because the record carries the same address fields at its top level.
  const address: Address = registered ?? person;
  const addressRow = (key: string, name: Exclude<keyof Address, 'type' | 'addressType'>) =>
    row(key, address[name], registered && ['address', 0, name]);
  return [
    addressRow('Building no, Street name', 'addressLine1'),
    addressRow('Address Line 2', 'addressLine2'),
    addressRow('Town / City', 'city'),
    addressRow('State', 'state'),
    addressRow('Zip/Post/Area code', 'zipcode'),
    addressRow('Country', 'country'),
  ];
}

interface Nested {
  user?: { firstName?: string; lastName?: string };
  company?: { telephone?: string };
}

/** The result of the check against the register of bank verification numbers, which may be nested or flat. */
export function bvnRows({ bvn, kycVendorData }: Pick<Officer, 'bvn' | 'kycVendorData'>): InformationRow[] {
  const result = kycVendorData?.smileId as (NonNullable<IdentityChecks['smileId']> & Nested) | undefined;
  // The empty list also makes the panel hide the card and the photo.
  if (!result || result.error) return [];
  // Each name falls back separately: a nested first name can be joined with a flat last name.
  const { firstName = result.firstName, lastName = result.lastName } = result.user ?? {};
  return [
    row('BVN', bvn),
    row('Full Name', [firstName, result.middleName, lastName].filter(Boolean).join(' ')),
    row('Gender', result.gender),
    row('DOB', result.dob),
    row('Telephone', result.company?.telephone ?? result.telephone),
    row('Address', result.address),
  ];
}

export const photoOf = ({ smileId }: IdentityChecks = {}) =>
  smileId?.image && !smileId.error ? `data:image/jpeg;base64, ${smileId.image}` : undefined;

/** The pictures that the identity vendor was shown. */
export function proofsOf({ shuftiProVerificationResponse: check }: IdentityChecks = {}) {
  return [
    { name: 'Face', source: check?.proofs?.face?.proof },
    { name: 'Document', source: check?.proofs?.document?.proof },
    { name: 'Address', source: check?.proofs?.address?.proof },
  ].filter((proof): proof is { name: string; source: string } => !!proof.source);
}

/**
 * These two get a `text-` class, which the template shows as plain text without a badge.
 */
const plainHeadings: Record<string, string> = {
  'request.timeout': 'Verification Timeout',
  'request.invalid': 'Verification Invalid',
};

/** Shareholders who were never checked count as pending. */
export function shareholderStatus({ shuftiProVerificationResponse: check }: IdentityChecks = {}):
  VerificationStatus | undefined {
  if (!check) return getShuftiVerificationStatus('request.pending');
  // A check without an event finds no heading here and takes the general route below.
  const heading = plainHeadings[check.event ?? ''];
  return heading ? { heading, classes: 'text-info' } : getShuftiVerificationStatus(check.event);
}
