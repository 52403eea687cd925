import type { Order } from './order';
import { type OrderAction, orderObstacle } from './order.rules';

const order = (transactionState?: Order['transactionState'], fields: Partial<Order> = {}) =>
  ({ status: 'deposit_recorded', transactionState, ...fields }) as Order;
const confirmed = order('inward_remittance_confirmed');
const sent = order('outward_remittance_complete', { deliverToWallet: false });
const posted = order('pending', { status: 'recipient_added', isLiveRate: false });
const credited = order('outward_remittance_complete', { deliverToWallet: true });

it.each<[OrderAction, Order, object, string]>([
  ['address', order('order_placed', { status: 'recipient_added' }), {}, ''],
  ['address', order('inward_remittance_pending'), {}, 'has been paid'],
  ['change', order('partial', { status: 'order_placed' }), {}, 'Bids on this trade'],
  // Each accepted bid on a trade has an order of its own to pay.
  ['pay', posted, {}, 'once a business has taken it'],
  ['pay', { ...posted, isInternal: true }, {}, ''],
  ['give up', posted, {}, ''],
  ['give up', confirmed, {}, 'paid already'],
  // What a colleague has yet to approve stays as it was asked for.
  ['change', order('order_placed', { status: 'order_placed' }), { queued: 'approval' }, 'colleague’s approval'],
  ['pay', order('order_placed', { status: 'recipient_added' }), { queued: 'approval' }, 'colleague’s approval'],
  ['archive', order('order_placed', { status: 'recipient_added' }), { queued: 'approval' }, ''],
  ['confirm pay-in', confirmed, {}, 'paid already'],
  ['convert', order('refunded'), {}, 'refunded'],
  ['convert', confirmed, { queued: 'payout' }, ''],
  ['convert', confirmed, { queued: 'conversion' }, 'conversion of this order waits'],
  ['convert', sent, {}, 'paid out already'],
  ['convert by hand', sent, {}, ''],
  ['pay out', confirmed, { queued: 'conversion' }, 'conversion of this order waits'],
  ['pay out', confirmed, { queued: 'payout' }, 'payout of this order waits'],
  ['pay out', { ...confirmed, archive: true }, {}, 'recovered first'],
  // What has left to a bank can come back; what is in the client's wallet stays there.
  ['dispute payout', sent, {}, ''],
  ['dispute payout', credited, {}, 'client’s wallet'],
  ['refund', sent, {}, ''],
  ['refund', credited, {}, 'client’s wallet'],
  ['refund', order('refunded'), {}, ''],
  ['archive', credited, {}, ''],
  ['pay out', confirmed, { otherSide: order('inward_remittance_pending') }, 'has not paid yet'],
  ['pay out', confirmed, { otherSide: confirmed }, ''],
  ['pay out', confirmed, { otherSide: order('refunded') }, 'got its money back'],
])('keeps back to %s an order: %o, %o', (action, one, around, words) => {
  const obstacle = orderObstacle(one, action, around) ?? '';
  expect(words ? obstacle : !obstacle).toEqual(words ? expect.stringContaining(words) : true);
});
