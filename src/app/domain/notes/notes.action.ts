import { createAction, props } from '@ngrx/store';

export interface AdminNoteSettings {
  showActionSettings?: boolean;
  showReminderSettings?: boolean;
  /** Whether everybody sees the note. Otherwise, its author and `tagUserIds` do, but only its author sees its reminder. */
  showToAll?: boolean;
  allowEditToAll?: boolean;
  allowDeleteToAll?: boolean;
  setReminder?: boolean;
  reminderDate?: Date | string;
  isRecurring?: boolean;
}

/** An operator's note about a record, or a reply to a note. */
export interface AdminNote {
  id: number;
  parentNoteId?: number;
  authorUserRecordId?: number;
  title?: string;
  /** The text, in which "@" and a first name mention an operator. */
  description?: string;
  /** The record that the note is about: its kind, id and reference. */
  entity?: string;
  entityId?: number | string;
  entityReference?: string;
  /** User record ids of the operators mentioned. */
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
