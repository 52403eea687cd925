/*
 * Pins down which step an order waits for, and how the result of a step is combined with the order
 * on screen. The first part is a table of order fields, whether the offers were seen, and the
 * expected step. The second follows one placed order through three different results.
 */
import type { Order } from '@app/domain/orders/order';
import { afterStep, stepOf } from './order.step';

/**
 * The defaults describe an order at a live rate, so each case names just the fields that matter to
 * it. The cast allows for the fields that are left out.
 */
const order = (fields: object) => ({ id: 7, amountFrom: 100, isLiveRate: true, ...fields }) as Order;
const [later, earlier] = [1, -1].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());

// Expiry counts for orders at the client's own rate: a live one that is past it still waits for
// payment. Once a deposit is recorded, the step is tracking, even if the order has expired, was
// refunded or is archived. An internal order is paid directly instead of becoming a trade.
it.each([
  [{ status: 'order_placed' }, false, 'recipient'],
  [{ status: 'order_placed', isLiveRate: false, expiry: later }, false, 'offers'],
  [{ status: 'order_placed', isLiveRate: false, expiry: later }, true, 'recipient'],
  [{ status: 'order_placed', isLiveRate: false, expiry: earlier }, true, 'expired'],
  [{ status: 'recipient_added', expiry: earlier }, false, 'payment'],
  [{ status: 'recipient_added', isLiveRate: false, isInternal: true }, false, 'payment'],
  // The money of a trade moves through the bids on it.
  [{ status: 'recipient_added', isLiveRate: false, expiry: later }, true, 'trade'],
  [{ status: 'recipient_added', transactionState: 'partial', isLiveRate: false, expiry: earlier }, true, 'trade'],
  [{ status: 'order_placed', transactionState: 'complete', isLiveRate: false, expiry: later }, false, 'trade'],
  [{ status: 'deposit_recorded', isLiveRate: false, expiry: earlier }, false, 'tracking'],
  [{ status: 'deposit_recorded', transactionState: 'refunded' }, false, 'tracking'],
  [{ status: 'deposit_recorded', archive: true }, false, 'tracking'],
  [{ status: 'order_placed', transactionState: 'expired' }, false, 'expired'],
  [{ status: 'recipient_added', isCancelled: true }, false, 'cancelled'],
  [{ status: 'recipient_added', archive: true }, false, 'cancelled'],
  // The other side of the trade may have paid.
  [{ status: 'recipient_added', archive: true, isInternal: true }, false, 'on hold'],
])('%j with the offers seen (%s) waits for: %s', (fields, seen, step) =>
  expect(stepOf(order(fields), seen)).toBe(step),
);

it('merges what a step has changed, or takes the whole order once the platform has moved on', () => {
  const original = order({ status: 'order_placed', amountFrom: '100' });
  // The reference differs from the original on purpose: it is missing from the expected result,
  // because only certain fields are merged.
  const changes = { status: 'recipient_added', overageFee: '0', amountFrom: '100.00', reference: 'EN-1' };
  // The comparison ignores properties that are undefined, so it passes whether or not isCancelled
  // is present on the result.
  expect(afterStep(original, order(changes))).toEqual({
    ...original,
    amountFrom: '100.00',
    overageFee: '0',
    status: 'recipient_added',
    isCancelled: undefined,
  });
  // Has no overage fee, and then its amount of 5 must not replace the original '100', although the
  // status is taken over.
  const withoutFee = order({
    status: 'deposit_recorded',
    transactionState: 'inward_remittance_pending',
    amountFrom: 5,
  });
  expect(afterStep(original, withoutFee)).toMatchObject({ amountFrom: '100', status: 'deposit_recorded' });
  // Differs from the previous result in its confirmed state, which makes the whole order replace
  // the original, including the reference that a merge leaves out.
  const completed = order({
    status: 'deposit_recorded',
    transactionState: 'inward_remittance_confirmed',
    reference: 'EN-1',
  });
  expect(afterStep(original, completed)).toEqual(completed);
});
