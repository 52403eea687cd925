/** How long someone may be idle, in seconds. */
export const SHORTEST_TIMEOUT = 30;
export const LONGEST_TIMEOUT = 32_400;
export const LONGEST_MFA_TIMEOUT = 360;

/**
 * A count of 0 gives an empty list, so the unit disappears when spread.
 */
const plural = (count: number, unit: string) => (count ? [`${count} ${unit}${count === 1 ? '' : 's'}`] : []);

/** Seconds as people say them. */
export function durationText(seconds: number): string {
  // 3,690 seconds give 1 hour, 1 minute and 30 seconds, while 0 gives an empty text.
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)];
  return [...plural(hours, 'hour'), ...plural(minutes, 'minute'), ...plural(seconds % 60, 'second')].join(' ');
}

/**
 * Accepts numeric text as well: '45' passes, '45.5' fails.
 */
export function isTimeout(value: unknown, longest = LONGEST_TIMEOUT): boolean {
  const seconds = Number(value);
  return Number.isInteger(seconds) && seconds >= SHORTEST_TIMEOUT && seconds <= longest;
}
