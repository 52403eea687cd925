/*
 * Declares the NgRx actions that change the stored page of deals: OTCStoreUtility dispatches them,
 * and otcResponseReducer applies them, finding the deal to update or delete by its ID.
 */
import { createAction, props } from '@ngrx/store';

import type { OtcDeal, OtcState } from './otc.state';

export const loadOTCResponse = createAction('[OTC Response] Load', props<{ data: Partial<OtcState> }>());
export const setOTCResponse = createAction('[OTC Response] Set', props<{ item: OtcDeal }>());
export const updateOTCResponse = createAction(
  '[OTC Response] Update',
  props<{ id: OtcDeal['id']; changes: Partial<OtcDeal> }>(),
);
export const deleteOTCResponse = createAction('[OTC Response] Delete', props<{ id: OtcDeal['id'] }>());
