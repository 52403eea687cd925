import { type Amount, fixed, readAmount, round, subtract } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';

/** What of an order is converted, once the plan's fee is taken, as plain text. */
export function fxAmount({ amountFrom, overageFee }: Pick<Order, 'amountFrom' | 'overageFee'>): string {
  return `${round(subtract(amountFrom, readAmount(overageFee) || 0))}`;
}

/** What the client pays, with the fee that its plan asks for a payment. */
export function totalOf(amountFrom: Amount, overageFee?: Amount): string {
  return fixed(readAmount(amountFrom) + (readAmount(overageFee) || 0));
}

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
