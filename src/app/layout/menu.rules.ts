import { createSelector } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { companyHasManageTeamAccess } from '@app/core/permissions/client.team.permissions';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { environment } from '@env';

/** Only companies that manage a team approve payments. */
export const hideApprovalQueue = createSelector(companyHasManageTeamAccess, (hasAccess) => ({
  hide: !hasAccess,
  permissions: CorePermission.showApprovalQueue,
}));

/** Plans and invoices are for the web, and only once the company has left its first plan. */
const pricing = createSelector(getLumraPricingFeatureEnabled, (isEnabled) => ({
  hide: environment.IS_MOBILE_APP || !isEnabled,
}));
export const hideBillingPricingFeature = pricing;
export const hideSubscriptionsPricingFeature = pricing;
