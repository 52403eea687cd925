/*
 * Holds the store slice for a company's pricing and the effect that fills it. `loadPricingApis`
 * makes the reducer note the company and makes the effect request its subscriptions, then the
 * plans and the usage. The combined result arrives in one `setPricingDetails`, or a message in
 * `loadPricingFailure`. The update actions change parts of the loaded state without a request.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { createAction, createReducer, on, props } from '@ngrx/store';
import { type Observable, catchError, filter, finalize, forkJoin, map, of, switchMap, takeUntil } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';
import { Logout } from '@app/core/session/auth.action';
import { openedFeature } from '@app/core/state/feature';
import { SubscriptionSearchParamsOrderByTypes } from '@app/domain/subscriptions/lumra.subscriptions';
import {
  LumraPricingService,
  type MonthlyAllowances,
  type PricingPlan,
} from '@app/domain/subscriptions/pricing.service';
import type { SubscriptionItem } from '@app/domain/subscriptions/subscriptions.feature';
import { today } from '@brio/now';

/**
 * The slice is registered and selected under this same key.
 */
export const PRICING_FEATURE = 'Pricing';

/** The plan of a client's company, and twelve months of usage. */
export interface PricingDetails {
  /**
   * Set as soon as loading starts, so a panel can tell whether the slice is about its own company.
   */
  companyId?: number;
  /** Sorted by start date: the current subscription, then the next one. */
  activeSubscriptions: SubscriptionItem[];
  currentSubscription?: SubscriptionItem;
  nextSubscription?: SubscriptionItem;
  currentPlan?: PricingPlan;
  nextPlan?: PricingPlan;
  plans: PricingPlan[];
  allowances: MonthlyAllowances[];
}

export interface PricingState extends PricingDetails {
  /** Whether the company's data has loaded. */
  isLoaded: boolean;
  /**
   * Empty when there is no failure. Data loaded earlier for the same company stays next to a
   * message.
   */
  error: string;
}

export const initialPricingState: PricingState = {
  activeSubscriptions: [],
  plans: [],
  allowances: [],
  isLoaded: false,
  error: '',
};

export const loadPricingApis = createAction('[Pricing] Get pricing', props<{ companyId: number }>());
export const setPricingDetails = createAction('[Pricing] Set pricing', props<{ payload: PricingDetails }>());
export const updateCurrentPlanAndSubscription = createAction(
  '[Pricing] Update current plan and subscription',
  props<Pick<PricingDetails, 'currentPlan' | 'currentSubscription'>>(),
);
export const updateNextPlanAndSubscription = createAction(
  '[Pricing] Update next plan and subscription',
  props<Pick<PricingDetails, 'nextPlan' | 'nextSubscription'>>(),
);
export const setAllowances = createAction('[Allowances] Get allowances', props<{ allowances: MonthlyAllowances[] }>());
export const loadPricingFailure = createAction('[Pricing] Get pricing failure', props<{ message: string }>());

/**
 * Rebuilds the list after one of the two subscriptions was replaced, so that it agrees with the
 * separate fields. A missing subscription is left out, so the list then has two entries at most.
 */
function withActiveSubscriptions(state: PricingState): PricingState {
  const { currentSubscription, nextSubscription } = state;
  return {
    ...state,
    activeSubscriptions: [currentSubscription, nextSubscription].filter((subscription) => !!subscription),
  };
}

/**
 * Loading the same company again keeps its data on screen and clears the old error. Loading
 * another one starts from the initial state, so company 8 never shows the plan of company 7.
 * `setPricingDetails` replaces the whole state, whereas a failure changes only the message.
 */
export const pricingReducer = createReducer(
  initialPricingState,
  on(loadPricingApis, (state, { companyId }): PricingState =>
    isSameId(state.companyId, companyId) ? { ...state, error: '' } : { ...initialPricingState, companyId },
  ),
  on(setPricingDetails, (_, { payload }): PricingState => ({ ...payload, isLoaded: true, error: '' })),
  on(updateCurrentPlanAndSubscription, (state, { currentPlan, currentSubscription }): PricingState =>
    withActiveSubscriptions({ ...state, currentPlan, currentSubscription }),
  ),
  on(updateNextPlanAndSubscription, (state, { nextPlan, nextSubscription }): PricingState =>
    withActiveSubscriptions({ ...state, nextPlan, nextSubscription }),
  ),
  on(setAllowances, (state, { allowances }): PricingState => ({ ...state, allowances })),
  on(loadPricingFailure, (state, { message }): PricingState => ({ ...state, error: message })),
);

export const getPricingState = openedFeature<PricingState>(PRICING_FEATURE);

/**
 * `toSorted` returns a new array and leaves the given one alone, which matters for lists held in
 * the store. The year goes first, so December 2023 comes before January 2024.
 */
export const sortByMonth = (allowances: readonly MonthlyAllowances[]) =>
  allowances.toSorted((first, second) => first.year - second.year || first.month - second.month);

export const sortByStart = (subscriptions: readonly SubscriptionItem[]) =>
  subscriptions.toSorted((first, second) => Date.parse(first.startedAt) - Date.parse(second.startedAt));

/** Loads this year's months so far, and last year's months after the current one, of which there are none in December. */
function yearlyAllowances(service: LumraPricingService, id?: string): Observable<MonthlyAllowances[]> {
  // It has to emit an empty list, because `forkJoin` in `loadPricing` gives no result if one of
  // its sources completes without a value.
  if (!id) return of([]);
  const [month, year] = [today().getMonth(), today().getFullYear()];
  // Months count from 0. In March 2024 the spans are 0 to 2 of 2024 and 3 to 11 of 2023, which is
  // 3 + 9 = 12 months. In December the first span already covers all twelve.
  const spans = [[0, month, year], ...(month < 11 ? [[month + 1, 11, year - 1]] : [])];
  // Waits for all spans, and a failure of one fails the whole load. A response without items
  // counts as empty.
  return forkJoin(
    spans.map(([from, to, spanYear]) => service.getAllowancesBySubscriptionId(id, from, to, spanYear)),
  ).pipe(map((responses) => sortByMonth(responses.flatMap(({ items = [] }) => items))));
}

function loadPricing(service: LumraPricingService, companyId: number): Observable<PricingDetails> {
  const search = { limit: 10, skip: 0, companyId: `${companyId}`, includeInactive: false };
  return service
    .searchSubscriptions({ ...search, orderBy: SubscriptionSearchParamsOrderByTypes.subscribedAtDesc })
    .pipe(
      switchMap(({ items }) => {
        // The search orders by subscription date, newest first, but the roles depend on the start:
        // the earliest active subscription is the current one and the second is the next.
        const active = sortByStart([...items]);
        // The cast admits that either may be undefined, as the company can have fewer than two
        // subscriptions.
        const [currentSubscription, nextSubscription] = active as (SubscriptionItem | undefined)[];
        // The usage needs the id of the current subscription, so these requests wait for the
        // search but run side by side. Inactive plans are requested too, so a subscription to one
        // of them can still be matched.
        return forkJoin([
          service.getPricingPlans({ includeInactive: true }),
          yearlyAllowances(service, currentSubscription?.id),
        ]).pipe(
          map(([{ items: plans }, allowances]) => {
            // Gives undefined without a subscription, and also when no plan has its id.
            const planOf = (subscription?: SubscriptionItem) =>
              subscription && plans.find(({ id }) => isSameId(id, subscription.planId));
            return {
              companyId,
              activeSubscriptions: active,
              currentSubscription,
              nextSubscription,
              currentPlan: planOf(currentSubscription),
              nextPlan: planOf(nextSubscription),
              plans,
              allowances,
            };
          }),
        );
      }),
    );
}

/** Two panels may load the same company, so a running request serves both. Loading another company cancels it. */
export const loadLumraPricing$ = createEffect(
  (actions$ = inject(Actions), service = inject(LumraPricingService), loader = inject(LoaderService)) => {
    // Shared by all runs of this effect and undefined while nothing is loading.
    let loadingCompanyId: number | undefined;
    return actions$.pipe(
      ofType(loadPricingApis),
      filter(({ companyId }) => companyId !== loadingCompanyId),
      switchMap(({ companyId }) => {
        // From now on the filter above drops further requests for this company until `finalize`
        // clears the id.
        loadingCompanyId = companyId;
        loader.setBusy();
        // The failure is caught inside the inner stream, so the effect keeps listening and a later
        // refresh works. Logging out ends the request without dispatching a result.
        return loadPricing(service, companyId).pipe(
          map((payload) => setPricingDetails({ payload })),
          catchError((failure) => of(loadPricingFailure({ message: messageOf(failure) }))),
          takeUntil(actions$.pipe(ofType(Logout))),
          finalize(() => {
            // Runs after success, failure, logout and cancellation, so each `setBusy` is matched
            // by one `unsetBusy`. The comparison keeps a request that ends from clearing the id of
            // another company's request.
            if (loadingCompanyId === companyId) loadingCompanyId = undefined;
            loader.unsetBusy();
          }),
        );
      }),
    );
  },
  { functional: true },
);
