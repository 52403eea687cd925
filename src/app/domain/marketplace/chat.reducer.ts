/*
 * Computes the next chat state from the chat's own actions and from two admin actions,
 * `UpdateOffer` and `ArchiveOffer`. Because of those two, a changed offer has to be handled in two
 * places: the open `offer` and the list `offers`. The handlers return a new object instead of
 * changing the old one, so that selectors notice the change.
 */
import { createReducer, on } from '@ngrx/store';

import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import { ArchiveOffer, UpdateOffer } from '@app/domain/people/admin.action';
import * as actions from './chat.action';
import { ChatState, initialChatState } from './chat.state';

/**
 * On `UpdateOffer`, the open offer is replaced only if its id matches: with offer 5 open, an
 * update of offer 9 leaves `offer` alone and only goes to `offers`.
 */
export const chatReducers = createReducer(
  initialChatState,
  on(actions.SetChatOrder, (state, { payload }): ChatState => ({ ...state, order: payload })),
  on(actions.SetChatOffer, (state, { payload }): ChatState => ({ ...state, offer: payload })),
  on(actions.SetChatOffers, (state, { payload }): ChatState => ({ ...state, offers: payload })),
  on(UpdateOffer, (state, { offer }): ChatState => ({
    ...state,
    offer: isSameId(state.offer?.id, offer.id) ? offer : state.offer,
    offers: replaceById(state.offers, offer),
  })),
  on(ArchiveOffer, (state, { offer }): ChatState => ({
    ...state,
    // Without an offer, the chat would address all bidders.
    offer: isSameId(state.offer?.id, offer.id) ? { ...offer, state: 'rejected' } : state.offer,
    offers: removeById(state.offers, offer.id),
  })),
  on(actions.SetChatMessages, (state, { payload }): ChatState => ({ ...state, messages: payload })),
  on(actions.AppendChatMessage, (state, { payload }): ChatState => ({
    ...state,
    messages: [...state.messages, payload],
  })),
  on(actions.ToggleOfferChatStatus, (state): ChatState => ({ ...state, isOfferChatOpen: !state.isOfferChatOpen })),
);
