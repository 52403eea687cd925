/*
 * Keeps the notes of all open lists in one store slice, together with the open note and its
 * replies. Actions that set or add notes change the list they name, or the main one if they name
 * none. Edits and deletions go through every list, because the same note may be in several.
 * `AdminNotesService` registers the slice, dispatches the list actions and reads the results
 * through the selectors.
 */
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
interface ListTarget {
  list?: string;
}

/**
 * Replaces the whole list.
 */
export const setNotes = createAction('[Admin Notes] Set notes', props<{ notes: AdminNote[] } & ListTarget>());
export const addNote = createAction('[Admin Notes] Add note', props<{ note: AdminNote } & ListTarget>());
/**
 * Adds to the end without looking for notes that are already there.
 */
export const appendNotes = createAction('[Admin Notes] Append notes', props<{ notes: AdminNote[] } & ListTarget>());

export const ADMIN_NOTES_FEATURE = 'Admin Notes';

export interface AdminNotesState {
  /** Notes on the record on screen. */
  items: AdminNote[];
  /** Notes on other records, by list name. */
  notesByList: Readonly<Record<string, AdminNote[] | undefined>>;
  /** The note whose replies are shown. */
  activeThread: AdminNote | undefined;
  /**
   * Replaced as a whole when replies are loaded. A single new reply goes to the end.
   */
  activeThreadReplies: AdminNote[];
}

export const initialAdminNotesState: AdminNotesState = {
  items: [],
  notesByList: {},
  activeThread: undefined,
  activeThreadReplies: [],
};

type Change = (notes: AdminNote[]) => AdminNote[];

/**
 * Copies each level it changes, so selectors notice. A named list that doesn't exist yet starts
 * empty, which means that its first `addNote` creates it.
 */
const updateList = (state: AdminNotesState, list: string | undefined, change: Change): AdminNotesState =>
  list
    ? { ...state, notesByList: { ...state.notesByList, [list]: change(state.notesByList[list] ?? []) } }
    : { ...state, items: change(state.items) };

/**
 * `undefined` stands for the main list. With lists "1" and "2" the change runs three times, each
 * on the state that the previous run returned.
 */
const updateAllLists = (state: AdminNotesState, change: Change): AdminNotesState =>
  [undefined, ...Object.keys(state.notesByList)].reduce((changed, list) => updateList(changed, list, change), state);

export const adminNotesFeature = createFeature({
  name: ADMIN_NOTES_FEATURE,
  reducer: createReducer(
    initialAdminNotesState,
    on(setNotes, (state, { notes, list }) => updateList(state, list, () => notes)),
    on(addNote, (state, { note, list }) => updateList(state, list, (items) => [note, ...items])),
    on(appendNotes, (state, { notes, list }) => updateList(state, list, (items) => [...items, ...notes])),
    on(UpdateNotes, (state, { note }) => updateAllLists(state, (notes) => replaceById(notes, note))),
    on(DeleteNotes, (state, { id }) => updateAllLists(state, (notes) => removeById(notes, id))),
    on(activeThread, (state, { note }): AdminNotesState => ({ ...state, activeThread: note })),
    on(activeThreadReplies, (state, { notes }): AdminNotesState => ({ ...state, activeThreadReplies: notes })),
    on(activeThreadAddReply, (state, { note }): AdminNotesState => {
      // A reply to another note, or one that arrives with no note open, leaves the state object as
      // it is.
      const isOpen = state.activeThread && isSameId(state.activeThread.id, note.parentNoteId);
      return isOpen ? { ...state, activeThreadReplies: [...state.activeThreadReplies, note] } : state;
    }),
  ),
});

export const getItems = adminNotesFeature.selectItems;
/**
 * Gives all named lists at once. Each service picks its own by name.
 */
export const getNotesByList = adminNotesFeature.selectNotesByList;
/** Not used by any page yet. */
export const getActiveThread = adminNotesFeature.selectActiveThread;
export const getActiveThreadReplies = adminNotesFeature.selectActiveThreadReplies;
