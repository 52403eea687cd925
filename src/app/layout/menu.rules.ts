import { createSelector } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { companyHasManageTeamAccess } from '@app/core/permissions/client.team.permissions';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { environment } from '@env';

/** Payments only need approval in companies that manage a team. */
export const hideApprovalQueue = createSelector(companyHasManageTeamAccess, (hasAccess) => ({
  hide: !hasAccess,
  permissions: CorePermission.showApprovalQueue,
}));

/** Plans and invoices are only shown on the web, and only once the company has left its first, transitory plan. */
const hidePricing = createSelector(getLumraPricingFeatureEnabled, (isEnabled) => ({
  hide: environment.IS_MOBILE_APP || !isEnabled,
}));
export const hideBillingPricingFeature = hidePricing;
export const hideSubscriptionsPricingFeature = hidePricing;
