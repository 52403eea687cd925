/*
 * Checks both label functions against tables of orders and the labels they should get. Several
 * orders match more than one rule, so the tables also pin down which rule wins, and each ends with
 * an order that no rule recognises.
 */
import { exchangeLaterStatus, orderStatusMessage } from './order.labels';

// The first order is both cancelled and refunded, and "Cancelled" has to win. Text and badge are
// expected to share one tone throughout.
it.each([
  [{ isCancelled: true, transactionState: 'refunded' }, 'Cancelled', 'danger'],
  [{ status: 'order_placed', transactionState: 'refunded' }, 'Refunded', 'success'],
  [
    { status: 'order_placed', transactionState: 'outward_remittance_complete' },
    'Funds transferred to the recipient',
    'success',
  ],
  [{ status: 'order_placed', transactionState: 'inward_remittance_pending' }, 'Beneficiary Details Missing', 'warning'],
  [
    { status: 'deposit_recorded', transactionState: 'inward_remittance_pending' },
    'Awaiting incoming funds confirmation',
    'warning',
  ],
  [
    { status: 'recipient_added', transactionState: 'inward_remittance_pending' },
    'Funding source not confirmed',
    'warning',
  ],
  [
    { status: 'deposit_recorded', transactionState: 'inward_remittance_confirmed' },
    'Transfer to recipient pending',
    'info',
  ],
  [
    { status: 'deposit_recorded', transactionState: 'outward_remittance_disputed' },
    'Transfer to recipient disputed',
    'danger',
  ],
  [{ status: 'recipient_added' }, '', 'danger'],
] as const)('an order with %j is "%s"', (order, message, tone) =>
  expect(orderStatusMessage(order)).toEqual({ message, class: tone, bgColor: tone }),
);

// Only the message and the badge's tone are compared, because the text may have another: "Pending"
// has gray text on a secondary badge.
it.each([
  [{ exchangeLaterStatus: 'complete', archive: true }, 'Archived', 'secondary'],
  [{ exchangeLaterStatus: 'partial' }, 'Partial Complete', 'warning'],
  [{ exchangeLaterStatus: 'pending' }, 'Pending', 'secondary'],
  [{}, '', 'danger'],
] as const)('a trade with %j is "%s"', (order, message, bgColor) =>
  expect(exchangeLaterStatus(order)).toMatchObject({ message, bgColor }),
);
