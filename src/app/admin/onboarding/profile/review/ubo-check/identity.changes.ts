import { Utils } from '@app/core/helpers/utils';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/supplementary.user';

const fields = ['firstName', 'lastName', 'businessName', 'email', 'ownerType', 'id', 'nationality'];

/** The dial code, a hyphen, the number; empty for one who has told none. */
export const phoneOf = ({ countryCode, telephone }: Partial<OnboardingShareholder>): string =>
  telephone ? `${countryCode ?? ''}-${telephone}` : '';

/** What an edit of an owner's identity sends: nothing that the record lacks, and of a company nothing personal. */
export function identityChanges(owner: Partial<OnboardingShareholder>, phone: string): Partial<OnboardingShareholder> {
  const { ownerType, percentOwnershipInCompany: share, dateOfBirth } = owner;
  const changes = {
    ...Utils.pick(fields, owner),
    ...(share !== undefined && share !== null && { percentOwnershipInCompany: Number(share) }),
  };
  if (ownerType === EShareholderType.CORPORATE) return changes;
  const [countryCode, ...number] = phone.split('-');
  return {
    ...changes,
    ...(dateOfBirth && { dateOfBirth }),
    ...(number.length && { countryCode, telephone: number.join('-') }),
  };
}
