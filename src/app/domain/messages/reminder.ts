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
  notes?: { settings?: { showToAll?: boolean }; authorUserRecordId?: number; [field: string]: unknown };
  [field: string]: unknown;
}
