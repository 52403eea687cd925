import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import {
  type AdminNote,
  activeThread,
  activeThreadAddReply,
  activeThreadReplies,
} from '@app/domain/notes/notes.action';
import { DeleteNotes, UpdateNotes } from '@app/domain/people/admin.action';

export const setNotes = createAction('[Admin Notes] Set notes', props<{ notes: AdminNote[] }>());
export const addNote = createAction('[Admin Notes] Add note', props<{ note: AdminNote }>());
export const appendNotes = createAction('[Admin Notes] Append notes', props<{ notes: AdminNote[] }>());

export const ADMIN_NOTES_FEATURE = 'Admin Notes';

export interface AdminNotesState {
  /** Of the record on screen. */
  items: AdminNote[];
  /** The note whose replies are open. */
  activeThread: AdminNote | undefined;
  activeThreadReplies: AdminNote[];
}

export const initialAdminNotesState: AdminNotesState = { items: [], activeThread: undefined, activeThreadReplies: [] };

export const adminNotesFeature = createFeature({
  name: ADMIN_NOTES_FEATURE,
  reducer: createReducer(
    initialAdminNotesState,
    on(setNotes, (state, { notes }): AdminNotesState => ({ ...state, items: notes })),
    on(addNote, (state, { note }): AdminNotesState => ({ ...state, items: [note, ...state.items] })),
    on(appendNotes, (state, { notes }): AdminNotesState => ({ ...state, items: [...state.items, ...notes] })),
    on(UpdateNotes, (state, { note }): AdminNotesState => ({ ...state, items: replaceById(state.items, note) })),
    on(DeleteNotes, (state, { id }): AdminNotesState => ({ ...state, items: removeById(state.items, id) })),
    on(activeThread, (state, { note }): AdminNotesState => ({ ...state, activeThread: note })),
    on(activeThreadReplies, (state, { notes }): AdminNotesState => ({ ...state, activeThreadReplies: notes })),
    on(activeThreadAddReply, (state, { note }): AdminNotesState => {
      const isOpen = state.activeThread && isSameId(state.activeThread.id, note.parentNoteId);
      return isOpen ? { ...state, activeThreadReplies: [...state.activeThreadReplies, note] } : state;
    }),
  ),
});

export const getItems = adminNotesFeature.selectItems;
export const getActiveThread = adminNotesFeature.selectActiveThread;
export const getActiveThreadReplies = adminNotesFeature.selectActiveThreadReplies;
