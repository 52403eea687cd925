/*
 * Keeps the one note whose replies are open, together with those replies, as a slice of the store.
 * Opening a note and setting its replies are separate actions, so neither changes what the other
 * has stored.
 */
import { createFeature, createReducer, on } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import * as actions from './notes.action';

export const ADMIN_NOTES_FEATURE = 'Admin Notes';

export interface AdminNotesState {
  /** The note whose replies are open. */
  activeThread: actions.AdminNote | undefined;
  activeThreadReplies: actions.AdminNote[];
}

export const initialAdminNotesState: AdminNotesState = { activeThread: undefined, activeThreadReplies: [] };

export const adminNotesFeature = createFeature({
  name: ADMIN_NOTES_FEATURE,
  reducer: createReducer(
    initialAdminNotesState,
    on(actions.activeThread, (state, { note }): AdminNotesState => ({ ...state, activeThread: note })),
    on(actions.activeThreadReplies, (state, { notes }): AdminNotesState => ({ ...state, activeThreadReplies: notes })),
    on(actions.activeThreadAddReply, (state, { note }): AdminNotesState => {
      // A reply is added only if its parent is the open note. Otherwise the same state object is
      // returned, so selectors don't report a change.
      const isOpen = state.activeThread && isSameId(state.activeThread.id, note.parentNoteId);
      return isOpen ? { ...state, activeThreadReplies: [...state.activeThreadReplies, note] } : state;
    }),
  ),
});

export const getActiveThread = adminNotesFeature.selectActiveThread;
export const getActiveThreadReplies = adminNotesFeature.selectActiveThreadReplies;
