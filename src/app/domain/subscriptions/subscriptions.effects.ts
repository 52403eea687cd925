import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { EMPTY, catchError, from, switchMap, takeUntil } from 'rxjs';

import { Constants } from '@app/core/constants';
import { Logout } from '@app/core/session/auth.action';
import {
  loadLumraUserSubscriptions,
  setPricingFeatureRolloutStatus,
  updateLumraUserSubscriptions,
} from './subscriptions.feature';
import { LumraSubscriptionsService } from './subscriptions.service';

/** Pricing is on for a company once its oldest plan is no longer the transitory one. */
export const loadLumraUserSubscriptions$ = createEffect(
  (actions$ = inject(Actions), subscriptions = inject(LumraSubscriptionsService)) =>
    actions$.pipe(
      ofType(loadLumraUserSubscriptions),
      switchMap(() =>
        from(subscriptions.getUserSubscriptionPlans()).pipe(
          switchMap(({ items }) => {
            const subscriptionItems = items.toSorted((a, b) => Date.parse(a.startedAt) - Date.parse(b.startedAt));
            const planId = subscriptionItems[0]?.planId;
            const isOn = !!planId && planId !== Constants.PRICING_TRANSITORY_PLAN_ID;
            return [
              ...(isOn ? [setPricingFeatureRolloutStatus({ enabled: true })] : []),
              updateLumraUserSubscriptions({ subscriptionItems }),
            ];
          }),
          catchError((failure) => {
            console.error(failure);
            return EMPTY;
          }),
          takeUntil(actions$.pipe(ofType(Logout))),
        ),
      ),
    ),
  { functional: true },
);
