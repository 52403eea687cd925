/*
 * Checks which step titles, current step and progress `trackerOf` gives for orders and for
 * wallet-style requests. Orders go in as the first argument; requests go in as the second, with
 * null in the order's place.
 */
import { trackerOf } from './order-tracker.component';

it.each([
  [{ isLiveRate: true, transactionState: 'inward_remittance_pending' }, 'Inward Pending', 0],
  [{ isLiveRate: true, transactionState: 'inward_remittance_confirmed' }, 'Inward Complete', 33],
  [{ isLiveRate: true, transactionState: 'outward_remittance_complete' }, 'Outward Complete', 67],
  [{ isLiveRate: true, transactionState: 'refunded' }, 'Refunded', 67],
  [{ exchangeLaterStatus: 'pending' }, 'Order Pending', 0],
  [{ exchangeLaterStatus: 'partial_complete' }, 'Order Processing', 33],
  [{ exchangeLaterStatus: 'complete' }, 'Order Complete', 67],
  [{ isInternal: true, transactionState: 'inward_remittance_confirmed' }, 'Order Processing', 33],
  [{ isInternal: true, transactionState: 'outward_remittance_complete' }, 'Order Complete', 67],
])('shows an order with %o at the step "%s"', (order, title, percent) => {
  const { titles, step, progress } = trackerOf(order as never);
  // Progress is rounded first, so a fractional result still matches the whole percentages of the
  // table.
  expect([titles[step], Math.round(progress)]).toEqual([title, percent]);
});

it('a request has two steps', () => {
  expect(trackerOf(null, { state: 'completed' })).toMatchObject({ step: 1, titles: ['Requested', 'Completed'] });
  // A disputed request stays at the first step.
  expect(trackerOf(null, { state: 'disputed' })).toMatchObject({ step: 0, progress: 0 });
  // A refund takes over the title of the last step instead of adding a third one.
  expect(trackerOf(null, { state: 'refunded' })).toMatchObject({ step: 1, titles: ['Requested', 'Refunded'] });
});
