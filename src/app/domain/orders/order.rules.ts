import { hasOtherPaid, underlyingBid } from './offer';
import type { Order, OrderStatus, TransactionState } from './order';
import { refundOf } from './refund';

/** The state of an order and its money, worded to explain why an action is unavailable. */
const standings = {
  placed: 'This order has no recipient yet.',
  addressed: 'This order has a recipient, and is waiting for its payment.',
  traded: 'Bids on this trade have been accepted.',
  announced: 'This order has been paid, and its money is on the way to us.',
  missing: 'The payment for this order is disputed.',
  funded: 'This order has been paid already.',
  returned: 'The payout of this order is disputed.',
  sent: 'This order has been paid out already.',
  credited: 'This order has reached the client’s wallet already.',
  refunded: 'This order has been refunded.',
  over: 'This order has ended.',
  /** The order is in a state that isn't known here. */
  unknown: 'We can’t tell yet where the money for this order is.',
};
export type Standing = keyof typeof standings;
const AWAITS_APPROVAL = 'The payment for this order is waiting for a colleague’s approval.';

/** The order's phase by the state of its money. `null` means that the order's status decides. */
const phaseByState = {
  order_placed: null,
  pending: null,
  partial: 'traded',
  partial_complete: 'traded',
  incomplete: 'traded',
  complete: 'traded',
  inward_remittance_pending: 'announced',
  inward_remittance_disputed: 'missing',
  inward_remittance_confirmed: 'funded',
  outward_remittance_disputed: 'returned',
  outward_remittance_complete: 'sent',
  completed: 'sent',
  wallet_transfer_completed: 'credited',
  refunded: 'refunded',
  cancelled: 'over',
  expired: 'over',
} satisfies Record<TransactionState, Standing | null>;
const phaseByStatus = {
  order_placed: 'placed',
  accepted_offer: 'placed',
  recipient_added: 'addressed',
  deposit_recorded: 'announced',
  cancelled: 'over',
} satisfies Record<OrderStatus, Standing>;

/** Steps of an order that can be queued: the payment (for approval), the conversion and the payout (for a partner). */
export type Waiting = 'approval' | 'conversion' | 'payout';

interface Rule {
  in: readonly Standing[];
  /** The queue would still carry out this step. */
  mustNotBeQueued?: Waiting;
  /** Trades pay nobody out until both sides have paid. */
  needsBothPayments?: boolean;
  /** Also allowed on an order that an operator has archived with the client's money. */
  evenIfArchived?: boolean;
  /** A trade is paid through a separate order for each accepted bid. */
  notForTrades?: boolean;
  /** Not allowed for one side of an agreed trade, as the other business may have paid. */
  notForTradeSides?: boolean;
}

/** The queued steps that block an action. A queued conversion also blocks the payout, which comes after it. */
const keptBackBy: Record<Waiting, readonly Waiting[]> = {
  approval: ['approval'],
  conversion: ['conversion'],
  payout: ['conversion', 'payout'],
};

const unpaidPhases: Standing[] = ['placed', 'addressed'];
/** Waiting for the payout, or with a disputed one. Only the transactions show whether the money is here: see `money.place.ts`. */
const payablePhases: Standing[] = ['funded', 'returned'];
const finishedPhases: Standing[] = ['sent', 'credited', 'refunded'];

/** The steps up to the client's payment, then what operators can do. */
const rules = {
  change: { in: ['placed'], mustNotBeQueued: 'approval' },
  address: { in: unpaidPhases, mustNotBeQueued: 'approval' },
  cancel: { in: unpaidPhases, mustNotBeQueued: 'approval', notForTradeSides: true },
  'give up': { in: unpaidPhases, mustNotBeQueued: 'approval' },
  /** Pays from a wallet and sets the recipient in one step. */
  'pay at once': { in: ['placed'], mustNotBeQueued: 'approval', notForTrades: true },
  pay: { in: ['addressed'], mustNotBeQueued: 'approval', notForTrades: true },

  'confirm pay-in': { in: ['announced', 'missing'] },
  'dispute pay-in': { in: ['announced', 'missing'] },
  convert: { in: payablePhases, mustNotBeQueued: 'conversion' },
  /** Converts with currency that was bought in advance. After the payout, this corrects the records. */
  'convert by hand': { in: [...payablePhases, 'sent', 'credited'], mustNotBeQueued: 'conversion' },
  'reset rates': { in: [...payablePhases, ...finishedPhases], mustNotBeQueued: 'payout' },
  'pay out': { in: payablePhases, mustNotBeQueued: 'payout', needsBothPayments: true },
  /** A bank can return a payout; money in the client's wallet belongs to the client. */
  'dispute payout': { in: ['funded', 'sent'], mustNotBeQueued: 'payout' },
  /** Refunds can be partial, with more to follow. */
  refund: { in: [...payablePhases, 'sent', 'refunded'], mustNotBeQueued: 'payout', evenIfArchived: true },
  archive: { in: Object.keys(standings) as Standing[], mustNotBeQueued: 'payout' },
} satisfies Record<string, Rule>;
export type OrderAction = keyof typeof rules;

/** Whether an order is on the marketplace, at the client's own rate. */
export const isTrade = ({
  isLiveRate,
  isInternal,
  exchangeLaterStatus,
}: Partial<Pick<Order, 'isLiveRate' | 'isInternal' | 'exchangeLaterStatus'>>): boolean =>
  !isInternal && (isLiveRate === false || !!exchangeLaterStatus);

type Judged = Pick<Order, 'status' | 'transactionState'> &
  Partial<
    Pick<Order, 'isCancelled' | 'deliverToWallet' | 'archive' | 'refunds' | 'executedRate'> &
      Pick<Order, 'amountFrom' | 'amountTo' | 'currencyFrom' | 'currencyTo'>
  > &
  Parameters<typeof underlyingBid>[0] &
  Parameters<typeof isTrade>[0];

/** What the order itself doesn't show. */
export interface OrderSurroundings {
  queued?: Waiting;
  /** The order through which the other business of a trade pays. Without it, the bid shows whether that business has paid. */
  otherSide?: Judged;
}

export function standingOf({ status, transactionState, isCancelled, deliverToWallet }: Judged): Standing {
  if (isCancelled || status === 'cancelled') return 'over';
  const phase = transactionState ? phaseByState[transactionState] : null;
  if (phase === null) return phaseByStatus[status] ?? 'unknown';
  return phase === 'sent' && deliverToWallet ? 'credited' : (phase ?? 'unknown');
}

/** The order's phase as a sentence. */
export const orderStanding = (order: Judged): string => standings[standingOf(order)];

/** Why an action isn't possible, or `undefined` if it is. */
export function orderObstacle(order: Judged, action: OrderAction, context: OrderSurroundings = {}): string | undefined {
  const {
    in: allowedPhases,
    mustNotBeQueued,
    needsBothPayments,
    evenIfArchived,
    notForTrades,
    notForTradeSides,
  }: Rule = rules[action];
  const { queued, otherSide } = context;
  const phase = standingOf(order);
  if (order.archive && !evenIfArchived) return 'This order was archived. It has to be recovered first.';
  const isFullyRefunded = phase === 'refunded' && refundOf(order)?.left === '';
  if (!allowedPhases.includes(phase) || (action === 'refund' && isFullyRefunded)) return standings[phase];
  if (notForTrades && isTrade(order)) return 'This trade can’t be paid until a business has taken it.';
  if (notForTradeSides && order.isInternal)
    return 'This order is one side of a trade that both businesses have agreed on.';
  if (queued && mustNotBeQueued && keptBackBy[mustNotBeQueued].includes(queued))
    return queued === 'approval' ? AWAITS_APPROVAL : `The ${queued} of this order is waiting in a queue.`;
  const bid = order.isInternal && !otherSide ? underlyingBid(order) : undefined;
  if (!needsBothPayments || !(otherSide || bid)) return undefined;
  if (bid ? bid.state === 'rejected' : standingOf(otherSide!) === 'refunded')
    return 'The other business has been refunded: this trade will no longer be settled.';
  const hasPaid = bid ? hasOtherPaid(order, bid) : isPayInReceived(otherSide!);
  return hasPaid ? undefined : 'The other business of this trade has not paid yet.';
}

/** Whether the client's payment can be confirmed or disputed. */
export const isPayInPending = (order: Judged): boolean => !orderObstacle(order, 'confirm pay-in');

export const isReadyForPayout = (order: Judged): boolean => !orderObstacle(order, 'pay out');

/** Whether the client has reported the payment, or the order is already past that step. */
export const isPaidFor = (order: Judged): boolean =>
  ['announced', 'missing', ...payablePhases, ...finishedPhases].includes(standingOf(order));

/** Whether the client's money has been received, so that there is a payout to show. */
export const isPayInReceived = (order: Judged): boolean =>
  [...payablePhases, ...finishedPhases].includes(standingOf(order));

/** Whether the client has paid, and the money has neither reached the recipient nor been refunded in full. */
export const hasOpenMoney = (order: Judged): boolean =>
  payablePhases.includes(standingOf(order)) || !!refundOf(order)?.left;

/**
 * Whether an operator has archived the order while its money is open, so that it can be resumed or refunded. This includes one
 * side of a trade, since the other side may have paid.
 */
export const isOnHold = (order: Judged): boolean =>
  !!order.archive && (hasOpenMoney(order) || (!!order.isInternal && standingOf(order) !== 'over' && !isSettled(order)));

/**
 * Whether the order has ended without a result. Operators also archive settled orders, which don't count. Neither do archived
 * orders in an unknown state, as their money may have arrived.
 */
export const isAbandoned = (order: Judged): boolean =>
  standingOf(order) === 'over' ||
  (!!order.archive && standingOf(order) !== 'unknown' && !isSettled(order) && !isOnHold(order));

/** Whether the money has reached the recipient. */
export const isPaidOut = (order: Judged): boolean => ['sent', 'credited'].includes(standingOf(order));

/** Whether nothing is left to convert or pay out. */
export const isSettled = (order: Judged): boolean => finishedPhases.includes(standingOf(order));

/** Whether the money of an order at the live rate has to go to a bank account. */
export const isBankPayout = ({
  status,
  isLiveRate,
  isInitiatedFromWallet,
  deliverToWallet,
}: Pick<Order, 'status' | 'isLiveRate' | 'isInitiatedFromWallet' | 'deliverToWallet'>): boolean =>
  !!isLiveRate && status === 'deposit_recorded' && isInitiatedFromWallet != null && deliverToWallet === false;
