import { createAction, props } from '@ngrx/store';

import type { OtcDeal, OtcState } from './otc.state';

export const loadOtcResponse = createAction('[OTC Response] Load', props<{ data: Partial<OtcState> }>());
export const setOtcResponse = createAction('[OTC Response] Set', props<{ item: OtcDeal }>());
export const updateOtcResponse = createAction(
  '[OTC Response] Update',
  props<{ id: OtcDeal['id']; changes: Partial<OtcDeal> }>(),
);
export const deleteOtcResponse = createAction('[OTC Response] Delete', props<{ id: OtcDeal['id'] }>());
