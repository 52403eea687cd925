import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

/** One plan that a company is or will be on. */
export interface SubscriptionItem {
  id: string;
  planId?: string;
  startedAt: string;
  status?: string;
}

export const LUMRA_SUBSCRIPTIONS_FEATURE = 'lumra-subscriptions';

export const loadLumraUserSubscriptions = createAction('[Platform Lumra Subscription] Load Lumra User Subscriptions');
export const updateLumraUserSubscriptions = createAction(
  '[Platform Lumra Subscription] Update Lumra User Subscriptions',
  props<{ subscriptionItems: SubscriptionItem[] }>(),
);
export const setPricingFeatureRolloutStatus = createAction(
  '[Platform Lumra Subscription] Set Pricing Feature Rollout Status',
  props<{ enabled: boolean }>(),
);

export interface SubscriptionsState {
  /** Oldest first. */
  subscriptionItems: SubscriptionItem[];
  isPricingFeatureEnabled: boolean;
}

const initialState: SubscriptionsState = { subscriptionItems: [], isPricingFeatureEnabled: false };

export const subscriptionsFeature = createFeature({
  name: LUMRA_SUBSCRIPTIONS_FEATURE,
  reducer: createReducer(
    initialState,
    on(updateLumraUserSubscriptions, (state, { subscriptionItems }): SubscriptionsState => ({
      ...state,
      subscriptionItems,
    })),
    on(setPricingFeatureRolloutStatus, (state, { enabled }): SubscriptionsState => ({
      ...state,
      isPricingFeatureEnabled: enabled,
    })),
  ),
});

export const getLumraUserSubscriptions = subscriptionsFeature.selectSubscriptionItems;
export const getLumraPricingFeatureEnabled = subscriptionsFeature.selectIsPricingFeatureEnabled;
