/*
 * Turns load and refresh actions into requests for referrals, and the outcome into a set, failure
 * or from-store action. The list selector gives listEffect the current state to work with.
 */
import { inject } from '@angular/core';
import { defer, finalize } from 'rxjs';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { LoaderService } from '@app/core/notices/loader.service';
import * as actions from './management.action';
import { getReferrals } from './management.feature';
import { type Referral, ReferralService } from './referral.service';

export const referrals$ = listEffect<actions.ReferralQuery, PagedResponse<Referral>>({
  load: actions.loadReferrals,
  refresh: actions.refreshReferrals,
  list: getReferrals,
  // Both services are injected here, once, because the returned function runs later for each
  // query, outside the injection context.
  request: () => {
    const referrals = inject(ReferralService);
    const loader = inject(LoaderService);
    return (query) =>
      defer(() => {
        // Marked busy on subscription, not on creation, so that each call is paired with the
        // finalize below, which also runs when a request is cancelled.
        loader.setBusy();
        return referrals.getAllReferrals(query).pipe(finalize(() => loader.unsetBusy()));
      });
  },
  set: (payload, query) => actions.setReferrals({ payload, query }),
  failure: (message) => actions.loadReferralsFailure({ message }),
  fromStore: actions.loadReferralsFromStore,
});
