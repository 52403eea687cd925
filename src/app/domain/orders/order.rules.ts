import { hasOtherPaid, underlyingBid } from './offer';
import type { Order, OrderStatus, TransactionState } from './order';
import { refundOf } from './refund';

/** The state of an order and its money, worded to explain why an action is unavailable. */
const phaseTexts = {
  placed: 'This order has no recipient yet.',
  recipientAdded: 'This order has a recipient, and is waiting for its payment.',
  traded: 'Bids on this trade have been accepted.',
  paymentReported: 'This order has been paid, and its money is on the way to us.',
  payInDisputed: 'The payment for this order is disputed.',
  funded: 'This order has been paid already.',
  payoutDisputed: 'The payout of this order is disputed.',
  sent: 'This order has been paid out already.',
  credited: 'This order has reached the client’s wallet already.',
  refunded: 'This order has been refunded.',
  over: 'This order has ended.',
  /** The order is in a state that isn't known here. */
  unknown: 'We can’t tell yet where the money for this order is.',
};
export type OrderPhase = keyof typeof phaseTexts;
const AWAITS_APPROVAL = 'The payment for this order is waiting for a colleague’s approval.';

/** The order's phase by the state of its money. `null` means that the order's status decides. */
const phaseByState = {
  order_placed: null,
  pending: null,
  partial: 'traded',
  partial_complete: 'traded',
  incomplete: 'traded',
  complete: 'traded',
  inward_remittance_pending: 'paymentReported',
  inward_remittance_disputed: 'payInDisputed',
  inward_remittance_confirmed: 'funded',
  outward_remittance_disputed: 'payoutDisputed',
  outward_remittance_complete: 'sent',
  completed: 'sent',
  wallet_transfer_completed: 'credited',
  refunded: 'refunded',
  cancelled: 'over',
  expired: 'over',
} satisfies Record<TransactionState, OrderPhase | null>;
const phaseByStatus = {
  order_placed: 'placed',
  accepted_offer: 'placed',
  recipient_added: 'recipientAdded',
  deposit_recorded: 'paymentReported',
  cancelled: 'over',
} satisfies Record<OrderStatus, OrderPhase>;

/** Steps of an order that can be queued: the payment (for approval), the conversion and the payout (for a partner). */
export type QueuedStep = 'approval' | 'conversion' | 'payout';

interface Rule {
  phases: readonly OrderPhase[];
  /** The queue would still carry out this step. */
  mustNotBeQueued?: QueuedStep;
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
const blockedBy: Record<QueuedStep, readonly QueuedStep[]> = {
  approval: ['approval'],
  conversion: ['conversion'],
  payout: ['conversion', 'payout'],
};

const unpaidPhases: OrderPhase[] = ['placed', 'recipientAdded'];
/** Waiting for the payout, or with a disputed one. Only the transactions show whether the money is here: `money.location.ts`. */
const payoutDuePhases: OrderPhase[] = ['funded', 'payoutDisputed'];
const finishedPhases: OrderPhase[] = ['sent', 'credited', 'refunded'];

/** The steps up to the client's payment, then what operators can do. */
const rules = {
  change: { phases: ['placed'], mustNotBeQueued: 'approval' },
  'set recipient': { phases: unpaidPhases, mustNotBeQueued: 'approval' },
  cancel: { phases: unpaidPhases, mustNotBeQueued: 'approval', notForTradeSides: true },
  'give up': { phases: unpaidPhases, mustNotBeQueued: 'approval' },
  /** Pays from a wallet and sets the recipient in one step. */
  'pay at once': { phases: ['placed'], mustNotBeQueued: 'approval', notForTrades: true },
  pay: { phases: ['recipientAdded'], mustNotBeQueued: 'approval', notForTrades: true },

  'confirm pay-in': { phases: ['paymentReported', 'payInDisputed'] },
  'dispute pay-in': { phases: ['paymentReported', 'payInDisputed'] },
  convert: { phases: payoutDuePhases, mustNotBeQueued: 'conversion' },
  /** Converts with currency that was bought in advance. After the payout, this corrects the records. */
  'convert by hand': { phases: [...payoutDuePhases, 'sent', 'credited'], mustNotBeQueued: 'conversion' },
  'reset rates': { phases: [...payoutDuePhases, ...finishedPhases], mustNotBeQueued: 'payout' },
  'pay out': { phases: payoutDuePhases, mustNotBeQueued: 'payout', needsBothPayments: true },
  /** A bank can return a payout; money in the client's wallet belongs to the client. */
  'dispute payout': { phases: ['funded', 'sent'], mustNotBeQueued: 'payout' },
  /** Refunds can be partial, with more to follow. */
  refund: { phases: [...payoutDuePhases, 'sent', 'refunded'], mustNotBeQueued: 'payout', evenIfArchived: true },
  archive: { phases: Object.keys(phaseTexts) as OrderPhase[], mustNotBeQueued: 'payout' },
} satisfies Record<string, Rule>;
export type OrderAction = keyof typeof rules;

/** Whether an order is on the marketplace, at the client's own rate. */
export const isTrade = ({
  isLiveRate,
  isInternal,
  exchangeLaterStatus,
}: Partial<Pick<Order, 'isLiveRate' | 'isInternal' | 'exchangeLaterStatus'>>): boolean =>
  !isInternal && (isLiveRate === false || !!exchangeLaterStatus);

type OrderFields = Pick<Order, 'status' | 'transactionState'> &
  Partial<
    Pick<Order, 'isCancelled' | 'deliverToWallet' | 'archive' | 'refunds' | 'executedRate'> &
      Pick<Order, 'amountFrom' | 'amountTo' | 'currencyFrom' | 'currencyTo'>
  > &
  Parameters<typeof underlyingBid>[0] &
  Parameters<typeof isTrade>[0];

/** What the order itself doesn't show. */
export interface OrderContext {
  queued?: QueuedStep;
  /** The order through which the other business of a trade pays. Without it, the bid shows whether that business has paid. */
  otherSide?: OrderFields;
}

export function phaseOf({ status, transactionState, isCancelled, deliverToWallet }: OrderFields): OrderPhase {
  if (isCancelled || status === 'cancelled') return 'over';
  const phase = transactionState ? phaseByState[transactionState] : null;
  if (phase === null) return phaseByStatus[status] ?? 'unknown';
  return phase === 'sent' && deliverToWallet ? 'credited' : (phase ?? 'unknown');
}

/** The order's phase as a sentence. */
export const orderPhaseText = (order: OrderFields): string => phaseTexts[phaseOf(order)];

/** Why an action isn't possible, or `undefined` if it is. */
export function orderObstacle(order: OrderFields, action: OrderAction, context: OrderContext = {}): string | undefined {
  const {
    phases: allowedPhases,
    mustNotBeQueued,
    needsBothPayments,
    evenIfArchived,
    notForTrades,
    notForTradeSides,
  }: Rule = rules[action];
  const { queued, otherSide } = context;
  const phase = phaseOf(order);
  if (order.archive && !evenIfArchived) return 'This order was archived. It has to be recovered first.';
  const isFullyRefunded = phase === 'refunded' && refundOf(order)?.remaining === '';
  if (!allowedPhases.includes(phase) || (action === 'refund' && isFullyRefunded)) return phaseTexts[phase];
  if (notForTrades && isTrade(order)) return 'This trade can’t be paid until a business has taken it.';
  if (notForTradeSides && order.isInternal)
    return 'This order is one side of a trade that both businesses have agreed on.';
  if (queued && mustNotBeQueued && blockedBy[mustNotBeQueued].includes(queued))
    return queued === 'approval' ? AWAITS_APPROVAL : `The ${queued} of this order is waiting in a queue.`;
  const bid = order.isInternal && !otherSide ? underlyingBid(order) : undefined;
  if (!needsBothPayments || !(otherSide || bid)) return undefined;
  if (bid ? bid.state === 'rejected' : phaseOf(otherSide!) === 'refunded')
    return 'The other business has been refunded: this trade will no longer be settled.';
  const hasPaid = bid ? hasOtherPaid(order, bid) : isPayInReceived(otherSide!);
  return hasPaid ? undefined : 'The other business of this trade has not paid yet.';
}

/** Whether the client's payment can be confirmed or disputed. */
export const isPayInPending = (order: OrderFields): boolean => !orderObstacle(order, 'confirm pay-in');

export const isReadyForPayout = (order: OrderFields): boolean => !orderObstacle(order, 'pay out');

/** Whether the client has reported the payment, or the order is already past that step. */
export const isPaymentReported = (order: OrderFields): boolean =>
  ['paymentReported', 'payInDisputed', ...payoutDuePhases, ...finishedPhases].includes(phaseOf(order));

/** Whether the client's money has been received, so that there is a payout to show. */
export const isPayInReceived = (order: OrderFields): boolean =>
  [...payoutDuePhases, ...finishedPhases].includes(phaseOf(order));

/** Whether the client has paid, and the money has neither reached the recipient nor been refunded in full. */
export const hasOpenMoney = (order: OrderFields): boolean =>
  payoutDuePhases.includes(phaseOf(order)) || !!refundOf(order)?.remaining;

/**
 * Whether an operator has archived the order while its money is open, so that it can be resumed or refunded. This includes one
 * side of a trade, since the other side may have paid.
 */
export const isOnHold = (order: OrderFields): boolean =>
  !!order.archive && (hasOpenMoney(order) || (!!order.isInternal && phaseOf(order) !== 'over' && !isSettled(order)));

/**
 * Whether the order has ended without a result. Operators also archive settled orders, which don't count. Neither do archived
 * orders in an unknown state, as their money may have arrived.
 */
export const isAbandoned = (order: OrderFields): boolean =>
  phaseOf(order) === 'over' ||
  (!!order.archive && phaseOf(order) !== 'unknown' && !isSettled(order) && !isOnHold(order));

/** Whether the money has reached the recipient. */
export const isPaidOut = (order: OrderFields): boolean => ['sent', 'credited'].includes(phaseOf(order));

/** Whether nothing is left to convert or pay out. */
export const isSettled = (order: OrderFields): boolean => finishedPhases.includes(phaseOf(order));

/** Whether the money of an order at the live rate has to go to a bank account. */
export const isBankPayout = ({
  status,
  isLiveRate,
  isInitiatedFromWallet,
  deliverToWallet,
}: Pick<Order, 'status' | 'isLiveRate' | 'isInitiatedFromWallet' | 'deliverToWallet'>): boolean =>
  !!isLiveRate && status === 'deposit_recorded' && isInitiatedFromWallet != null && deliverToWallet === false;
