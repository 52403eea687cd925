import { createSelector } from '@ngrx/store';

import { environment } from '@env';
import { getCompany } from '@app/core/session/session.selector';

/** The link to copy. */
export const getReferralRawLink = createSelector(getCompany, (company) =>
  company?.referralCode
    ? `${environment.IS_MOBILE_APP ? environment.REDIRECT_URL : location.origin}/auth/register?referral=${encodeURIComponent(company.referralCode)}`
    : '',
);
/** Its form for the share buttons of social media. */
export const getReferralMediaLink = createSelector(getReferralRawLink, encodeURIComponent);
