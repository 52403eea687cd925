import { Utils } from '@app/core/helpers/utils';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';

const fields = ['firstName', 'lastName', 'businessName', 'email', 'ownerType', 'id', 'nationality'];

/** Dialling code and number, joined by a hyphen; empty if there's no number. */
export const phoneOf = ({ countryCode, telephone }: Partial<OnboardingShareholder>): string =>
  telephone ? `${countryCode ?? ''}-${telephone}` : '';

/** The identity details to send after an edit: only known ones, and no date of birth or phone for a company. */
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
