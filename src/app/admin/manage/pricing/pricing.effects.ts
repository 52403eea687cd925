/*
 * Connects the pricing actions to the back end: a load or refresh action leads to a request, and
 * its result is stored as one sorted page or as a failure message.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { LumraPricingService, type PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { getSortedPlanList } from './plan.order';
import {
  type PricingQuery,
  getLumraPricing,
  loadActiveLumraPricingPlansFromStore,
  loadLumraPricingPlans,
  lumraPricingLoadFailure,
  refreshLumraPricings,
  setLumraPricing,
} from './pricing.feature';

/** The back end returns all plans at once, so they're paged here. */
export const pricingPlans$ = listEffect<PricingQuery, PagedResponse<PricingPlan>>({
  load: loadLumraPricingPlans,
  refresh: refreshLumraPricings,
  list: getLumraPricing,
  request: () => {
    const pricing = inject(LumraPricingService);
    // The page and size stay here; only the other filters reach the service. Sorting must precede
    // slicing, or each page would be sorted on its own. Page 2 with size 10 takes indexes 10 to
    // 19, while the total still counts all returned plans.
    return ({ page, customPageSize: size, ...query }) =>
      pricing.getPricingPlans(query).pipe(
        map(({ items }) => ({
          items: getSortedPlanList(items, !!query.companyId).slice((page - 1) * size, page * size),
          metadata: { total: items.length },
        })),
      );
  },
  set: (payload, query) => setLumraPricing({ payload, query }),
  failure: (message) => lumraPricingLoadFailure({ message }),
  fromStore: loadActiveLumraPricingPlansFromStore,
});
