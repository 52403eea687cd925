import type { ScheduleRecord } from '@app/domain/people/operator.records';
import { now } from '@brio/now';

export const snoozeTypes = [
  { name: '30 Minutes', value: 30 },
  { name: '1 Hour', value: 60 },
  { name: '3 Hour', value: 180 },
  { name: '6 Hour', value: 360 },
  { name: '1 Day', value: 1440 },
  { name: '3 Days', value: 4320 },
  { name: '1 Week', value: 10080 },
];

/** What is planned for a record. The length of a snooze isn't stored, so it's calculated from two timestamps. */
export function planOf(record?: ScheduleRecord | null): { kind: 'scheduled' | 'snooze' | null; minutes: number } {
  const { scheduleType, scheduledOn, updatedAt } = record ?? {};
  const duration = Math.abs(Date.parse(scheduledOn ?? '') - Date.parse(updatedAt ?? ''));
  if (!scheduleType || !(duration > 0)) return { kind: null, minutes: 0 };
  return { kind: scheduleType, minutes: Math.round(duration / 60_000) };
}

/** Returns 9:00 on the given day, but at least an hour from now. */
export function morningOf(day: Date): Date {
  const morning = new Date(day);
  morning.setHours(9, 0, 0, 0);
  return new Date(Math.max(morning.getTime(), now() + 60 * 60 * 1000));
}

/** Whether a list of orders or requests is filtered by follow-up, so that opening a record may change the list. */
export const isFollowUpFilter = (status?: string | null) => status === 'assignedToMe' || status === 'scheduled';

/** Text for such a list when it's empty. It says what the list contains, as there may be other follow-ups of colleagues. */
export function emptyFollowUpsText(status: string | null | undefined, itemLabel: string): string | undefined {
  if (status === 'assignedToMe') return `${itemLabel} assigned to you or your team appear here.`;
  return status === 'scheduled' ? `${itemLabel} that are scheduled or snoozed appear here.` : undefined;
}
