import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/supplementary.user';

/** Who has told no name yet goes by the e-mail address. */
export function ownerName({ ownerType, firstName, lastName, businessName, email }: OnboardingShareholder): string {
  const name =
    ownerType === EShareholderType.CORPORATE ? businessName : [firstName, lastName].filter(Boolean).join(' ');
  return name || email || '';
}
