import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingVersion } from '@app/core/session/user.record';

/** Returns a CSS class that shows whether a client has passed all checks. Onboarding version 3 also requires an approval. */
export function showActiveStripColor({
  company,
  onboardingData,
}: Pick<Partial<UserRecord>, 'company' | 'onboardingData'>): 'strip-success' | 'strip-warning' {
  const isApproved =
    onboardingData?.onboardingVersion !== EOnboardingVersion.V3 || onboardingData.onboardingState === 'admin_approved';
  return company?.isKYBDone && isApproved ? 'strip-success' : 'strip-warning';
}
