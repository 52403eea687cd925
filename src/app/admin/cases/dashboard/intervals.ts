import { subDays } from 'date-fns';
import { now, today } from '@brio/now';

export const intervals = ['Today', 'Yesterday', 'This Week', 'This Month', 'This Quarter', 'This Year'] as const;
export type Interval = (typeof intervals)[number];

const daysBack: Record<Exclude<Interval, 'Today'>, number> = {
  Yesterday: 1,
  'This Week': 7,
  'This Month': 30,
  'This Quarter': 91,
  'This Year': 365,
};

/** The period that ends now. "Today" starts at midnight, the others a number of whole days ago. */
export function rangeOf(interval: Interval): { from: string; to: string } {
  const to = new Date(now());
  const from = interval === 'Today' ? today() : subDays(to, daysBack[interval]);
  return { from: from.toISOString(), to: to.toISOString() };
}

/** Formats a duration as "1 d 2 h 5 min 3 s", without leading zero parts. */
export function durationText(seconds: number): string {
  const parts: [number, string][] = [
    [Math.floor(seconds / 86_400), 'd'],
    [Math.floor((seconds % 86_400) / 3600), 'h'],
    [Math.floor((seconds % 3600) / 60), 'min'],
    [Math.round((seconds % 60) * 10) / 10, 's'],
  ];
  const first = parts.findIndex(([amount]) => amount);
  return parts
    .slice(first < 0 ? -1 : first)
    .map(([amount, unit]) => `${amount} ${unit}`)
    .join(' ');
}
