/*
 * Holds one page of messages in the store: `setMessages` replaces the items as a whole, and
 * `getItems` reads them back. The state doesn't say which record the messages belong to, so that
 * is up to whoever dispatches the action.
 */
import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

import type { Notification } from '@app/domain/messages/notification';

export enum AdminMessagesActions {
  SET_MESSAGES = '[Admin Messages] Set messages',
}

export const setMessages = createAction(AdminMessagesActions.SET_MESSAGES, props<{ messages: Notification[] }>());

export const ADMIN_MESSAGES_FEATURE = 'Admin Messages';

export interface AdminMessagesState {
  /** The messages of the current page. */
  items: Notification[];
}

export const initialAdminMessagesState: AdminMessagesState = { items: [] };

export const adminMessagesFeature = createFeature({
  name: ADMIN_MESSAGES_FEATURE,
  reducer: createReducer(
    initialAdminMessagesState,
    on(setMessages, (state, { messages }): AdminMessagesState => ({ ...state, items: messages })),
  ),
});

export const getItems = adminMessagesFeature.selectItems;
