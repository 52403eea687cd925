import { createSelector } from '@ngrx/store';

import { getCompany } from '@app/core/session/session.selector';

/** The link to copy. */
export const getReferralRawLink = createSelector(getCompany, (company) =>
  company?.referralCode ? `${location.origin}/auth/register?referral=${encodeURIComponent(company.referralCode)}` : '',
);
/** Its form for the share buttons of social media. */
export const getReferralMediaLink = createSelector(getReferralRawLink, encodeURIComponent);
