import { createSelector } from '@ngrx/store';

import { environment } from '@env';
import { getCompany } from '@app/core/session/session.selector';

/** The referral link to copy. Empty if the company has no referral code. */
export const getReferralRawLink = createSelector(getCompany, (company) =>
  company?.referralCode
    ? `${environment.IS_MOBILE_APP ? environment.REDIRECT_URL : location.origin}/auth/register?referral=${encodeURIComponent(company.referralCode)}`
    : '',
);
/** The referral link, encoded for the URLs of share buttons. */
export const getReferralMediaLink = createSelector(getReferralRawLink, encodeURIComponent);
