import type { AdminNote, AdminNoteSettings } from '@app/domain/notes/notes.action';
import { now } from '@brio/now';

export const newSettings = (): AdminNoteSettings => ({
  showActionSettings: true,
  showReminderSettings: true,
  showToAll: true,
  allowEditToAll: true,
  allowDeleteToAll: true,
  setReminder: false,
  reminderDate: new Date(now()),
  isRecurring: false,
});

/** A note that was not there before, as an action reads it back when its answer is lost. */
export const asAnswer = (notes: AdminNote) => ({ ...notes, notes });
