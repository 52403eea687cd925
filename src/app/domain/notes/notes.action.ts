import { createAction, props } from '@ngrx/store';

/** An operator's note, or a reply to one. */
export interface AdminNote {
  id: number;
  parentNoteId?: number;
  [field: string]: any;
}

export const activeThread = createAction('[Admin Notes] Active thread', props<{ note: AdminNote }>());
export const activeThreadReplies = createAction('[Admin Notes] Active thread replies', props<{ notes: AdminNote[] }>());
export const activeThreadAddReply = createAction(
  '[Admin Notes] Active thread add replies',
  props<{ note: AdminNote }>(),
);
