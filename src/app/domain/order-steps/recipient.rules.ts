import { type Amount, readAmount } from '@app/core/format/amount';

/** In per cent; from here on the client may take the new rate. */
const NOTABLE = 0.35;

/** Whether the live rate has left the one that an order was booked at. */
export function hasRateMoved(booked: Amount, live: Amount): boolean {
  const [old, now] = [readAmount(booked), readAmount(live)];
  // Binary fractions leave a little over.
  return (Math.abs(now - old) / now) * 100 - NOTABLE > 1e-9;
}

/** What banks take as the reference of a payment. */
export function referenceProblem(reference: string): string {
  if (/[^a-z0-9 ]/i.test(reference)) return 'Use letters, digits and spaces only.';
  return reference.length > 35 ? 'Use 35 characters at most.' : '';
}
