import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import {
  type AdminNote,
  activeThread,
  activeThreadAddReply,
  activeThreadReplies,
} from '@app/domain/notes/notes.action';
import { DeleteNotes, UpdateNotes } from '@app/domain/people/admin.action';

/** Two lists can stand side by side. */
export type NotesList = 'items' | 'recipientItems';
interface Place {
  list?: NotesList;
}

export const setNotes = createAction('[Admin Notes] Set notes', props<{ notes: AdminNote[] } & Place>());
export const addNote = createAction('[Admin Notes] Add note', props<{ note: AdminNote } & Place>());
export const appendNotes = createAction('[Admin Notes] Append notes', props<{ notes: AdminNote[] } & Place>());

export const ADMIN_NOTES_FEATURE = 'Admin Notes';

export interface AdminNotesState {
  /** Of the record on screen. */
  items: AdminNote[];
  /** Of whoever receives the payment on screen. */
  recipientItems: AdminNote[];
  /** The note whose replies are open. */
  activeThread: AdminNote | undefined;
  activeThreadReplies: AdminNote[];
}

export const initialAdminNotesState: AdminNotesState = {
  items: [],
  recipientItems: [],
  activeThread: undefined,
  activeThreadReplies: [],
};

const inBoth = (state: AdminNotesState, change: (notes: AdminNote[]) => AdminNote[]): AdminNotesState => ({
  ...state,
  items: change(state.items),
  recipientItems: change(state.recipientItems),
});

export const adminNotesFeature = createFeature({
  name: ADMIN_NOTES_FEATURE,
  reducer: createReducer(
    initialAdminNotesState,
    on(setNotes, (state, { notes, list = 'items' }): AdminNotesState => ({ ...state, [list]: notes })),
    on(addNote, (state, { note, list = 'items' }): AdminNotesState => ({ ...state, [list]: [note, ...state[list]] })),
    on(appendNotes, (state, { notes, list = 'items' }): AdminNotesState => ({
      ...state,
      [list]: [...state[list], ...notes],
    })),
    on(UpdateNotes, (state, { note }) => inBoth(state, (notes) => replaceById(notes, note))),
    on(DeleteNotes, (state, { id }) => inBoth(state, (notes) => removeById(notes, id))),
    on(activeThread, (state, { note }): AdminNotesState => ({ ...state, activeThread: note })),
    on(activeThreadReplies, (state, { notes }): AdminNotesState => ({ ...state, activeThreadReplies: notes })),
    on(activeThreadAddReply, (state, { note }): AdminNotesState => {
      const isOpen = state.activeThread && isSameId(state.activeThread.id, note.parentNoteId);
      return isOpen ? { ...state, activeThreadReplies: [...state.activeThreadReplies, note] } : state;
    }),
  ),
});

export const getItems = adminNotesFeature.selectItems;
export const getRecipientItems = adminNotesFeature.selectRecipientItems;
/** No page asks for this yet. */
export const getActiveThread = adminNotesFeature.selectActiveThread;
export const getActiveThreadReplies = adminNotesFeature.selectActiveThreadReplies;
