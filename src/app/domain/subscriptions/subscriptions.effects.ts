import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { Observable, catchError, concat, defer, exhaustMap, finalize, map, of, switchMap, takeUntil } from 'rxjs';

import { Constants } from '@app/core/constants';
import { Logout } from '@app/core/session/auth.action';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import { latestAllowances, offeredPlans, withSymbol } from './client.plans';
import {
  ClientPlan,
  SubscriptionItem,
  getLumraSubscriptionState,
  loadLumraSubscriptionsFromStore,
  loadLumraUserAllowances,
  loadLumraUserPlans,
  loadLumraUserSubscriptions,
  lumraSubscriptionLoadFailure,
  refreshLumraUserAllowances,
  refreshLumraUserPlans,
  refreshLumraUserSubscriptions,
  setAllowances,
  setLumraUserSubscriptionData,
  setPricingFeatureRolloutStatus,
  updateLumraSubscription,
  updateLumraUserSubscriptions,
} from './subscriptions.feature';
import { LumraSubscriptionsService } from './subscriptions.service';

function effectHelpers(
  actions$ = inject(Actions),
  subscriptions = inject(LumraSubscriptionsService),
  loader = inject(LoaderService),
) {
  const untilLogout = <T>(request: () => Promise<T>) =>
    defer(request).pipe(takeUntil(actions$.pipe(ofType(Logout)))) as Observable<T>;

  /** Pricing is enabled for a company if its oldest subscription is to any plan but the transitory one. */
  const readSubscriptions = () =>
    untilLogout(() => subscriptions.getUserSubscriptionPlans()).pipe(
      switchMap(({ items }) => {
        const subscriptionItems = items.toSorted((a, b) => Date.parse(a.startedAt) - Date.parse(b.startedAt));
        const planId = subscriptionItems[0]?.planId;
        const isPricingEnabled = !!planId && planId !== Constants.PRICING_TRANSITORY_PLAN_ID;
        return [
          ...(isPricingEnabled ? [setPricingFeatureRolloutStatus({ enabled: true })] : []),
          updateLumraUserSubscriptions({ subscriptionItems }),
        ];
      }),
    );

  async function plansOf(companyId: string, [current, next]: SubscriptionItem[]) {
    const readPlan = async (item?: SubscriptionItem): Promise<ClientPlan | undefined> => {
      const plan = item?.planId && (await subscriptions.getPlanDetails(item.planId));
      return plan ? { ...withSymbol(plan), startedAt: item.startedAt } : undefined;
    };
    const [{ items }, currentPlan, nextPlan] = await Promise.all([
      subscriptions.getAllSubscriptionPlans(),
      readPlan(current),
      readPlan(next),
    ]);
    return currentPlan && { ...offeredPlans(items, companyId), currentPlan, nextPlan };
  }

  const readPlans = (companyId: string, subscriptionItems: SubscriptionItem[]) =>
    untilLogout(() => plansOf(companyId, subscriptionItems)).pipe(
      map((payload) => (payload ? setLumraUserSubscriptionData({ payload }) : lumraSubscriptionLoadFailure({}))),
      catchError(emitFailure),
    );
  /** The page is busy while it refreshes plans for the user, but not while a widget loads them by itself. */
  const refreshPlans = (companyId: string, subscriptionItems: SubscriptionItem[]) => {
    loader.setBusy();
    return readPlans(companyId, subscriptionItems).pipe(finalize(() => loader.unsetBusy()));
  };

  const readAllowances = ({ id }: SubscriptionItem) =>
    untilLogout(() => subscriptions.getAllowancesBySubscriptionId(id)).pipe(
      map(({ items }) => setAllowances({ allowances: latestAllowances(items) })),
      catchError(() => of(setAllowances({}))),
    );

  const state = inject(Store).selectSignal(getLumraSubscriptionState);
  return { actions$, state, readSubscriptions, readPlans, refreshPlans, readAllowances };
}

const emitFailure = (failure: unknown) => of(lumraSubscriptionLoadFailure({ payload: messageOf(failure) }));

export const loadLumraUserSubscriptions$ = createEffect(
  ({ actions$, readSubscriptions } = effectHelpers()) =>
    actions$.pipe(
      ofType(loadLumraUserSubscriptions, updateLumraSubscription),
      switchMap(() => readSubscriptions().pipe(catchError(emitFailure))),
    ),
  { functional: true },
);

export const refreshLumraUserSubscriptions$ = createEffect(
  ({ actions$, readSubscriptions } = effectHelpers()) =>
    actions$.pipe(
      ofType(refreshLumraUserSubscriptions),
      exhaustMap(({ companyId }) =>
        concat(readSubscriptions(), of(refreshLumraUserPlans({ companyId }))).pipe(catchError(emitFailure)),
      ),
    ),
  { functional: true },
);

export const loadLumraUserPlans$ = createEffect(
  ({ actions$, state, readPlans } = effectHelpers()) =>
    actions$.pipe(
      ofType(loadLumraUserPlans),
      exhaustMap(({ companyId }) => {
        const { currentPlan, subscriptionItems } = state();
        const plans = currentPlan ? of(loadLumraSubscriptionsFromStore()) : readPlans(companyId, subscriptionItems);
        return concat(of(loadLumraUserAllowances()), plans);
      }),
    ),
  { functional: true },
);

export const refreshLumraUserPlans$ = createEffect(
  ({ actions$, state, refreshPlans } = effectHelpers()) =>
    actions$.pipe(
      ofType(refreshLumraUserPlans),
      exhaustMap(({ companyId }) =>
        concat(of(refreshLumraUserAllowances()), refreshPlans(companyId, state().subscriptionItems)),
      ),
    ),
  { functional: true },
);

/** Several widgets load this at once, so one request serves them all. */
export const loadLumraUserAllowances$ = createEffect(
  ({ actions$, state, readAllowances } = effectHelpers()) =>
    actions$.pipe(
      ofType(loadLumraUserAllowances),
      exhaustMap(() => {
        const { allowances, subscriptionItems } = state();
        const [current] = subscriptionItems;
        return allowances || !current ? of(loadLumraSubscriptionsFromStore()) : readAllowances(current);
      }),
    ),
  { functional: true },
);

/** Payments use up the plan's allowances, wherever they're made. */
export const refreshLumraUserAllowances$ = createEffect(
  ({ actions$, state, readAllowances } = effectHelpers()) =>
    actions$.pipe(
      ofType(refreshLumraUserAllowances, moneyMoved),
      switchMap(() => {
        const [current] = state().subscriptionItems;
        return current ? readAllowances(current) : of(loadLumraSubscriptionsFromStore());
      }),
    ),
  { functional: true },
);
