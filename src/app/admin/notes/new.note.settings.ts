import type { AdminNote, AdminNoteSettings } from '@app/domain/notes/notes.action';
import { now } from '@brio/now';

export const newNoteSettings = (): AdminNoteSettings => ({
  showActionSettings: true,
  showReminderSettings: true,
  showToAll: true,
  allowEditToAll: true,
  allowDeleteToAll: true,
  setReminder: false,
  reminderDate: new Date(now()),
  isRecurring: false,
});

/** Gives a note from the list the shape of a response, for when the response to adding it was lost. */
export const asResponse = (notes: AdminNote) => ({ ...notes, notes });
