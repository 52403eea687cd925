import { createAction, props } from '@ngrx/store';

/** An operator's note, or a reply to one. */
export interface AdminNote {
  id: number;
  parentNoteId?: number;
  [field: string]: any;
}

export const activeThreadAddReply = createAction(
  '[Admin Notes] Active thread add replies',
  props<{ note: AdminNote }>(),
);
