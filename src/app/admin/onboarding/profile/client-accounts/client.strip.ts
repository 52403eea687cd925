import type { UserRecord } from '@app/core/session/user.record';
import { EOnboardingVersion } from '@app/core/session/user.record';

/** The mark of a client's row: whether all checks are passed. The third onboarding ends with an approval of its own. */
export function showActiveStripColor({
  company,
  onboardingData,
}: Pick<Partial<UserRecord>, 'company' | 'onboardingData'>): 'strip-success' | 'strip-warning' {
  const isApproved =
    onboardingData?.onboardingVersion !== EOnboardingVersion.V3 || onboardingData.onboardingState === 'admin_approved';
  return company?.isKYBDone && isApproved ? 'strip-success' : 'strip-warning';
}
