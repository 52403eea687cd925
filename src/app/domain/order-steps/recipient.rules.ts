import { type Amount, readAmount } from '@app/core/format/amount';

/** The client can switch to the new rate if it differs by more than this percentage. */
const MIN_CHANGE_PERCENT = 0.35;

/** Whether the live rate differs noticeably from the one that an order was booked at. */
export function hasRateMoved(booked: Amount, live: Amount): boolean {
  const [bookedRate, liveRate] = [readAmount(booked), readAmount(live)];
  // Allows for floating-point errors.
  return (Math.abs(liveRate - bookedRate) / liveRate) * 100 - MIN_CHANGE_PERCENT > 1e-9;
}

/** Why banks wouldn't accept a payment reference; empty if they would. */
export function referenceProblem(reference: string): string {
  if (/[^a-z0-9 ]/i.test(reference)) return 'Use letters, digits and spaces only.';
  return reference.length > 35 ? 'Use 35 characters at most.' : '';
}
