/*
 * Gives an owner's display name: the business name for a company, else first and last name.
 */
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';

/** Falls back to the email address. */
export function ownerName({ ownerType, firstName, lastName, businessName, email }: OnboardingShareholder): string {
  // Filtering avoids a stray space if one name is missing.
  const name =
    ownerType === EShareholderType.CORPORATE ? businessName : [firstName, lastName].filter(Boolean).join(' ');
  return name || email || '';
}
