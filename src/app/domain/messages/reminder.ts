import type { AdminNote } from '@app/domain/notes/notes.action';

/** Buckets of the operators' reminders. */
export enum EReminderType {
  UPCOMING = 'upcoming',
  TODAY = 'today',
  PAST = 'past',
}

export interface IReminder {
  id: number;
  isSeenByUser?: boolean;
  /** It has been sent at its time. */
  sentOnce?: boolean;
  /** The note that carries it. */
  notes?: AdminNote;
  /** The order that carries it, where no note does. */
  caseManagement?: { reference: string; subject?: string };
  /** When it is due; a note tells it in its settings. */
  date?: Date | string;
}
