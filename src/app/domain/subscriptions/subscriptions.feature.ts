import {
  createAction,
  createFeature,
  createFeatureSelector,
  createReducer,
  createSelector,
  on,
  props,
} from '@ngrx/store';

import type { PlanUsages } from '@app/domain/wallets/wallet';
import type { PricingPlan } from './pricing.service';

/** A company's subscription to a plan, current or future. */
export interface SubscriptionItem {
  id: string;
  companyId?: number;
  planId?: string;
  startedAt: string;
  status?: string;
}

/** A plan as clients see it. */
export interface ClientPlan extends PricingPlan {
  price: PricingPlan['price'] & { symbol?: string };
  /** When the company's subscription to it started, or will start. */
  startedAt?: string;
}

export const LUMRA_SUBSCRIPTIONS_FEATURE = 'lumra-subscriptions';

export interface SubscriptionsState {
  items: SubscriptionItem[];
  /** Oldest first. */
  subscriptionItems: SubscriptionItem[];
  /** The standard plans by price, then the company's own. */
  plans: ClientPlan[];
  currentPlan: ClientPlan | undefined;
  customPlan: ClientPlan | undefined;
  nextPlan: ClientPlan | undefined;
  error: string | undefined;
  /** True until the plans have loaded, or failed to. */
  loading: boolean;
  isPricingFeatureEnabled: boolean;
  /** The usage in the latest month on record. */
  allowances: PlanUsages | undefined;
}

export const initialLumraSubscriptionsState: SubscriptionsState = {
  items: [],
  subscriptionItems: [],
  plans: [],
  currentPlan: undefined,
  customPlan: undefined,
  nextPlan: undefined,
  error: '',
  loading: true,
  isPricingFeatureEnabled: false,
  allowances: undefined,
};

export const loadLumraUserSubscriptions = createAction('[Platform Lumra Subscription] Load Lumra User Subscriptions');
export const refreshLumraUserSubscriptions = createAction(
  '[Platform Lumra Subscription] Refresh Lumra User Subscriptions',
  props<{ companyId: string }>(),
);
export const updateLumraUserSubscriptions = createAction(
  '[Platform Lumra Subscription] Update Lumra User Subscriptions',
  props<{ subscriptionItems: SubscriptionItem[] }>(),
);
export const setPricingFeatureRolloutStatus = createAction(
  '[Platform Lumra Subscription] Set Pricing Feature Rollout Status',
  props<{ enabled: boolean }>(),
);
export const loadLumraUserPlans = createAction(
  '[Platform Lumra Subscription] Load Lumra User Plans',
  props<{ companyId: string }>(),
);
export const refreshLumraUserPlans = createAction(
  '[Platform Lumra Subscription] Refresh Lumra User Plans',
  props<{ companyId: string }>(),
);
export const setLumraUserSubscriptionData = createAction(
  '[Platform Lumra Subscription] Set Lumra User Plans',
  props<{
    payload: Partial<Pick<SubscriptionsState, 'plans' | 'currentPlan' | 'nextPlan' | 'customPlan' | 'loading'>>;
  }>(),
);
export const loadLumraUserAllowances = createAction('[Platform Lumra Subscription] Load Lumra User Allowances');
export const refreshLumraUserAllowances = createAction('[Platform Lumra Subscription] Refresh Lumra User Allowances');
export const setAllowances = createAction(
  '[Platform Lumra Subscription] Set Lumra User Allowances',
  props<{ allowances?: PlanUsages }>(),
);
export const lumraSubscriptionLoadFailure = createAction(
  '[Platform Lumra Subscription] Load Lumra Subscription Failure',
  props<{ payload?: string }>(),
);
export const updateLumraSubscription = createAction(
  '[Platform Lumra Subscription] Add Lumra Subscription',
  props<{ payload: SubscriptionItem[] }>(),
);
/** Emitted by effects that have nothing to load. */
export const loadLumraSubscriptionsFromStore = createAction(
  '[Platform Lumra Subscription] Load Lumra Subscriptions from Store',
);

const isPlanOf = (plan?: ClientPlan, item?: SubscriptionItem) =>
  plan?.id === item?.planId && plan?.startedAt === item?.startedAt;

/** Operators can change a company's plan too. If they have, all stored plans are outdated. */
function plansFor({ plans, currentPlan, customPlan, nextPlan }: SubscriptionsState, items: SubscriptionItem[]) {
  const areCurrent = isPlanOf(currentPlan, items[0]) && isPlanOf(nextPlan, items[1]);
  return areCurrent
    ? { plans, currentPlan, customPlan, nextPlan }
    : { plans: [], currentPlan: undefined, customPlan: undefined, nextPlan: undefined };
}

export const lumraSubscriptionsReducer = createReducer(
  initialLumraSubscriptionsState,
  on(updateLumraUserSubscriptions, (state, { subscriptionItems }): SubscriptionsState => {
    const plans = plansFor(state, subscriptionItems);
    return {
      ...state,
      ...plans,
      subscriptionItems,
      error: '',
      allowances: state.subscriptionItems[0]?.id === subscriptionItems[0]?.id ? state.allowances : undefined,
      // Without a subscription, no plans will be loaded.
      loading: !!subscriptionItems.length && !plans.currentPlan,
    };
  }),
  on(setPricingFeatureRolloutStatus, (state, { enabled }): SubscriptionsState => ({
    ...state,
    isPricingFeatureEnabled: enabled,
  })),
  on(setLumraUserSubscriptionData, (state, { payload }): SubscriptionsState => ({
    ...state,
    ...payload,
    loading: !!payload.loading,
    error: '',
  })),
  on(setAllowances, (state, { allowances }): SubscriptionsState => ({ ...state, allowances })),
  on(lumraSubscriptionLoadFailure, (state, { payload }): SubscriptionsState => ({
    ...state,
    loading: false,
    error: payload,
  })),
  on(updateLumraSubscription, (state, { payload }): SubscriptionsState => ({ ...state, items: payload })),
);

export const subscriptionsFeature = createFeature({
  name: LUMRA_SUBSCRIPTIONS_FEATURE,
  reducer: lumraSubscriptionsReducer,
});

export const getLumraSubscriptionState = createFeatureSelector<SubscriptionsState>(LUMRA_SUBSCRIPTIONS_FEATURE);
export const getLumraUserSubscriptions = subscriptionsFeature.selectSubscriptionItems;
export const getLumraPricingFeatureEnabled = subscriptionsFeature.selectIsPricingFeatureEnabled;
export const getCurrentLumraUserSubscription = createSelector(
  getLumraUserSubscriptions,
  (items): SubscriptionItem | undefined => items[0],
);
// No page uses these yet.
export const getLumraUserCurrentPlan = subscriptionsFeature.selectCurrentPlan;
export const getLumraUserNextPlan = subscriptionsFeature.selectNextPlan;
export const getLumraUserCustomPlan = subscriptionsFeature.selectCustomPlan;
export const getLumraSubscriptionPlans = subscriptionsFeature.selectPlans;
export const getAllowances = createSelector(
  subscriptionsFeature.selectAllowances,
  (allowances): PlanUsages => allowances ?? {},
);
