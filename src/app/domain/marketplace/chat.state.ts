/*
 * Defines the shape and the initial value of the chat's part of the store, and selectors to read
 * it. `getChat` looks it up under the key `chat`, so the reducer has to be registered under that
 * key.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';

import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** The chat about the offers on one order. */
export interface ChatState {
  isOfferChatOpen: boolean;
  /**
   * Null while the chat addresses all bidders.
   */
  offer: MarketplaceOffer | null;
  order: Order | null;
  messages: OfferMessage[];
  offers: MarketplaceOffer[];
}

export const initialChatState: ChatState = {
  isOfferChatOpen: false,
  offer: null,
  order: null,
  messages: [],
  offers: [],
};

export const getChat = createFeatureSelector<ChatState>('chat');
export const isOfferChatOpen = createSelector(getChat, (chat) => chat.isOfferChatOpen);
