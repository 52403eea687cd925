import { createAction, props } from '@ngrx/store';

export interface AdminNoteSettings {
  showActionSettings?: boolean;
  showReminderSettings?: boolean;
  /** Else only its author sees it. */
  showToAll?: boolean;
  allowEditToAll?: boolean;
  allowDeleteToAll?: boolean;
  setReminder?: boolean;
  reminderDate?: Date | string;
  isRecurring?: boolean;
}

/** An operator's note on a record, or a reply to one. */
export interface AdminNote {
  id: number;
  parentNoteId?: number;
  authorUserRecordId?: number;
  title?: string;
  /** Its text, in which "@" and a first name mention an operator. */
  description?: string;
  /** The record that it is about: its kind, id and reference. */
  entity?: string;
  entityId?: number | string;
  entityReference?: string;
  /** The user records of those it mentions. */
  tagUserIds?: number[] | null;
  settings?: AdminNoteSettings;
  createdAt?: string;
}

export const activeThread = createAction('[Admin Notes] Active thread', props<{ note: AdminNote }>());
export const activeThreadReplies = createAction('[Admin Notes] Active thread replies', props<{ notes: AdminNote[] }>());
export const activeThreadAddReply = createAction(
  '[Admin Notes] Active thread add replies',
  props<{ note: AdminNote }>(),
);
