import { createAction } from '@ngrx/store';

import type { AdminRecord } from '@app/domain/people/admin.state';

export enum EChatActions {
  SetChatOrder = '[Chat] Set order',
  SetChatOffer = '[Chat] Set offer',
  SetChatOffers = '[Chat] Set offers',
  SetChatMessages = '[Chat] Set messages',
  AppendChatMessage = '[Chat] Append message',
  ToggleOfferChatStatus = '[Chat] Toggle chat status',
}

export const SetChatOrder = createAction(EChatActions.SetChatOrder, (payload: AdminRecord | null) => ({ payload }));
export const SetChatOffer = createAction(EChatActions.SetChatOffer, (payload: AdminRecord | null) => ({ payload }));
export const SetChatOffers = createAction(EChatActions.SetChatOffers, (payload: AdminRecord[]) => ({ payload }));
export const SetChatMessages = createAction(EChatActions.SetChatMessages, (payload: AdminRecord[]) => ({ payload }));
export const AppendChatMessage = createAction(EChatActions.AppendChatMessage, (payload: AdminRecord) => ({ payload }));
export const ToggleOfferChatStatus = createAction(EChatActions.ToggleOfferChatStatus);
