import { type Signal, computed, effect, inject, untracked } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import { openSlices } from '@app/core/state/feature';
import {
  PRICING_FEATURE,
  getPricingState,
  initialPricingState,
  loadLumraPricing$,
  loadPricingApis,
  pricingReducer,
} from './pricing';

/** Must always be the same object, as the store runs the effects of each object once. */
const effects = { loadLumraPricing$ };

/** The pricing slice for one client's panel. Data of another company is ignored. */
export function companyPricing(client: Signal<UserRecord>) {
  openSlices(provideState(PRICING_FEATURE, pricingReducer), provideEffects(effects));
  const store = inject(Store);
  const pricingState = store.selectSignal(getPricingState);
  const companyId = computed(() => client().companyId);
  const refresh = () => {
    const id = companyId();
    if (id) store.dispatch(loadPricingApis({ companyId: id }));
  };
  effect(() => {
    if (companyId()) untracked(refresh);
  });
  return {
    refresh,
    state: computed(() => {
      const state = pricingState();
      return state && isSameId(state.companyId, companyId()) ? state : initialPricingState;
    }),
  };
}
