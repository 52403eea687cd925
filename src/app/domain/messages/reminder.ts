import type { AdminNote } from '@app/domain/notes/notes.action';

/** The groups in which operators' reminders are listed. */
export enum EReminderType {
  UPCOMING = 'upcoming',
  TODAY = 'today',
  PAST = 'past',
}

export interface IReminder {
  id: number;
  isSeenByUser?: boolean;
  /** Whether the reminder has been sent. */
  sentOnce?: boolean;
  /** The note that the reminder belongs to. */
  notes?: AdminNote;
  /** The order that the reminder belongs to, if it has no note. */
  caseManagement?: { reference: string; subject?: string };
  /** When the reminder is due. Notes have this in their settings instead. */
  date?: Date | string;
}
