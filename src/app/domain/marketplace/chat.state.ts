import { createFeatureSelector, createSelector } from '@ngrx/store';

import type { AdminRecord } from '@app/domain/people/admin.state';

/** The negotiation of one order's offers. */
export interface ChatState {
  isOfferChatOpen: boolean;
  offer: AdminRecord | null;
  order: AdminRecord | null;
  messages: AdminRecord[];
  offers: AdminRecord[];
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
