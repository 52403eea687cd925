/** Limits of the time-outs, in seconds. */
export const SHORTEST_TIMEOUT = 30;
export const LONGEST_TIMEOUT = 32_400;
export const LONGEST_MFA_TIMEOUT = 360;

/**
 * Both limits are inclusive. `null` converts to 0 and so fails, and text that isn't numeric
 * becomes NaN.
 */
export function isValidTimeout(value: unknown, longest = LONGEST_TIMEOUT): boolean {
  const seconds = Number(value);
  return Number.isInteger(seconds) && seconds >= SHORTEST_TIMEOUT && seconds <= longest;
}
