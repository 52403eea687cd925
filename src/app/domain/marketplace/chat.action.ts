/*
 * Declares the NgRx actions that change the chat about an order's offers. The setters wrap their
 * argument as `payload`, which the chat reducer puts into one field of its state; null clears the
 * order or the offer. The toggle carries no payload, as the reducer flips the current value
 * itself.
 */
import { createAction } from '@ngrx/store';

import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/**
 * NgRx matches actions to reducers by these strings, so no two of them may be the same.
 */
export enum EChatActions {
  SetChatOrder = '[Chat] Set order',
  SetChatOffer = '[Chat] Set offer',
  SetChatOffers = '[Chat] Set offers',
  SetChatMessages = '[Chat] Set messages',
  AppendChatMessage = '[Chat] Append message',
  ToggleOfferChatStatus = '[Chat] Toggle chat status',
}

export const SetChatOrder = createAction(EChatActions.SetChatOrder, (payload: Order | null) => ({ payload }));
export const SetChatOffer = createAction(EChatActions.SetChatOffer, (payload: MarketplaceOffer | null) => ({
  payload,
}));
export const SetChatOffers = createAction(EChatActions.SetChatOffers, (payload: MarketplaceOffer[]) => ({ payload }));
export const SetChatMessages = createAction(EChatActions.SetChatMessages, (payload: OfferMessage[]) => ({ payload }));
export const AppendChatMessage = createAction(EChatActions.AppendChatMessage, (payload: OfferMessage) => ({ payload }));
export const ToggleOfferChatStatus = createAction(EChatActions.ToggleOfferChatStatus);
