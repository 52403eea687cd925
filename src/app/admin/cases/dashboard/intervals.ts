import { subDays } from 'date-fns';
import { now, today } from '@brio/now';

export const intervals = ['Today', 'Yesterday', 'This Week', 'This Month', 'This Quarter', 'This Year'] as const;
export type Interval = (typeof intervals)[number];

const back: Record<Exclude<Interval, 'Today'>, number> = {
  Yesterday: 1,
  'This Week': 7,
  'This Month': 30,
  'This Quarter': 91,
  'This Year': 365,
};

/** The stretch that ends now. Only "Today" begins with its day; the others go back by whole days. */
export function rangeOf(interval: Interval): { from: string; to: string } {
  const to = new Date(now());
  const from = interval === 'Today' ? today() : subDays(to, back[interval]);
  return { from: from.toISOString(), to: to.toISOString() };
}

/** "1 d 2 h 5 min 3 s", without the parts before the first that counts. */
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
