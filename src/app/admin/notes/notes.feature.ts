import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';

import { isSameId, removeById, replaceById } from '@app/core/lists/by.id';
import {
  type AdminNote,
  activeThread,
  activeThreadAddReply,
  activeThreadReplies,
} from '@app/domain/notes/notes.action';
import { DeleteNotes, UpdateNotes } from '@app/domain/people/admin.action';

/** Several lists can be open at once. Each has a name, except the one of the record on screen. */
interface Place {
  list?: string;
}

export const setNotes = createAction('[Admin Notes] Set notes', props<{ notes: AdminNote[] } & Place>());
export const addNote = createAction('[Admin Notes] Add note', props<{ note: AdminNote } & Place>());
export const appendNotes = createAction('[Admin Notes] Append notes', props<{ notes: AdminNote[] } & Place>());

export const ADMIN_NOTES_FEATURE = 'Admin Notes';

export interface AdminNotesState {
  /** Notes on the record on screen. */
  items: AdminNote[];
  /** Notes on the records beside it, by list name. */
  beside: Readonly<Record<string, AdminNote[] | undefined>>;
  /** The note whose replies are shown. */
  activeThread: AdminNote | undefined;
  activeThreadReplies: AdminNote[];
}

export const initialAdminNotesState: AdminNotesState = {
  items: [],
  beside: {},
  activeThread: undefined,
  activeThreadReplies: [],
};

type Change = (notes: AdminNote[]) => AdminNote[];

const inList = (state: AdminNotesState, list: string | undefined, change: Change): AdminNotesState =>
  list
    ? { ...state, beside: { ...state.beside, [list]: change(state.beside[list] ?? []) } }
    : { ...state, items: change(state.items) };

const inAll = (state: AdminNotesState, change: Change): AdminNotesState =>
  [undefined, ...Object.keys(state.beside)].reduce((changed, list) => inList(changed, list, change), state);

export const adminNotesFeature = createFeature({
  name: ADMIN_NOTES_FEATURE,
  reducer: createReducer(
    initialAdminNotesState,
    on(setNotes, (state, { notes, list }) => inList(state, list, () => notes)),
    on(addNote, (state, { note, list }) => inList(state, list, (held) => [note, ...held])),
    on(appendNotes, (state, { notes, list }) => inList(state, list, (held) => [...held, ...notes])),
    on(UpdateNotes, (state, { note }) => inAll(state, (notes) => replaceById(notes, note))),
    on(DeleteNotes, (state, { id }) => inAll(state, (notes) => removeById(notes, id))),
    on(activeThread, (state, { note }): AdminNotesState => ({ ...state, activeThread: note })),
    on(activeThreadReplies, (state, { notes }): AdminNotesState => ({ ...state, activeThreadReplies: notes })),
    on(activeThreadAddReply, (state, { note }): AdminNotesState => {
      const isOpen = state.activeThread && isSameId(state.activeThread.id, note.parentNoteId);
      return isOpen ? { ...state, activeThreadReplies: [...state.activeThreadReplies, note] } : state;
    }),
  ),
});

export const getItems = adminNotesFeature.selectItems;
export const getNotesBeside = adminNotesFeature.selectBeside;
/** Not used by any page yet. */
export const getActiveThread = adminNotesFeature.selectActiveThread;
export const getActiveThreadReplies = adminNotesFeature.selectActiveThreadReplies;
