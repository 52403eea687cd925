import { hasOtherPaid, settledBy } from './offer';
import type { Order, OrderStatus, TransactionState } from './order';
import { refundOf } from './refund';

/** Where an order and its money are, as it is told to whom this keeps from something. */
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
  /** In a state that has no name here. */
  unknown: 'We can’t tell yet where the money of this order is.',
};
export type Standing = keyof typeof standings;
const HELD = 'The payment for this order is waiting for a colleague’s approval.';

/** While its money says nothing, its status does. */
const byState = {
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
const byStatus = {
  order_placed: 'placed',
  accepted_offer: 'placed',
  recipient_added: 'addressed',
  deposit_recorded: 'announced',
  cancelled: 'over',
} satisfies Record<OrderStatus, Standing>;

/** What of an order can wait: the client's payment for a colleague, then the conversion and the payout for a partner. */
export type Waiting = 'approval' | 'conversion' | 'payout';

interface Rule {
  in: readonly Standing[];
  /** What may not wait meanwhile, as it would be done all the same. */
  unqueued?: Waiting;
  /** Nobody is paid by a trade before both sides have paid for it. */
  isTwoSided?: boolean;
  /** Also while an operator has put the order away with the client's money. */
  evenArchived?: boolean;
  /** A trade is paid through an order for each bid on it that is accepted. */
  notOfTrades?: boolean;
  /** Not to one side of an agreed trade: the other business may have paid. */
  notOfSides?: boolean;
}

/** The conversion comes before the payout. */
const keptBackBy: Record<Waiting, readonly Waiting[]> = {
  approval: ['approval'],
  conversion: ['conversion'],
  payout: ['conversion', 'payout'],
};

const unpaid: Standing[] = ['placed', 'addressed'];
/** To be paid out, or disputed since. Whether the money is here, only its movements tell: see `money.place.ts`. */
const payable: Standing[] = ['funded', 'returned'];
const done: Standing[] = ['sent', 'credited', 'refunded'];

/** What clients can do with an order until they have paid for it, and operators from then on. */
const rules = {
  change: { in: ['placed'], unqueued: 'approval' },
  address: { in: unpaid, unqueued: 'approval' },
  cancel: { in: unpaid, unqueued: 'approval', notOfSides: true },
  'give up': { in: unpaid, unqueued: 'approval' },
  /** From a wallet, with the recipient in one step. */
  'pay at once': { in: ['placed'], unqueued: 'approval', notOfTrades: true },
  pay: { in: ['addressed'], unqueued: 'approval', notOfTrades: true },

  'confirm pay-in': { in: ['announced', 'missing'] },
  'dispute pay-in': { in: ['announced', 'missing'] },
  convert: { in: payable, unqueued: 'conversion' },
  /** Out of what was bought ahead. Once it is paid out, this corrects what was written down. */
  'convert by hand': { in: [...payable, 'sent', 'credited'], unqueued: 'conversion' },
  'reset rates': { in: [...payable, ...done], unqueued: 'payout' },
  'pay out': { in: payable, unqueued: 'payout', isTwoSided: true },
  /** Money that has left to a bank can come back; in the client's wallet it is hers. */
  'dispute payout': { in: ['funded', 'sent'], unqueued: 'payout' },
  /** In part, and then more of it. */
  refund: { in: [...payable, 'sent', 'refunded'], unqueued: 'payout', evenArchived: true },
  archive: { in: Object.keys(standings) as Standing[], unqueued: 'payout' },
} satisfies Record<string, Rule>;
export type OrderAction = keyof typeof rules;

/** Whether an order at the client's own rate stands on the marketplace. */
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
  Parameters<typeof settledBy>[0] &
  Parameters<typeof isTrade>[0];

/** What an order does not tell of itself. */
export interface OrderSurroundings {
  queued?: Waiting;
  /** The order through which the other business of a trade pays; else the bid tells of it. */
  otherSide?: Judged;
}

export function standingOf({ status, transactionState, isCancelled, deliverToWallet }: Judged): Standing {
  if (isCancelled || status === 'cancelled') return 'over';
  const standing = transactionState ? byState[transactionState] : null;
  if (standing === null) return byStatus[status] ?? 'unknown';
  return standing === 'sent' && deliverToWallet ? 'credited' : (standing ?? 'unknown');
}

/** The same in words. */
export const orderStanding = (order: Judged): string => standings[standingOf(order)];

/** What keeps an action back, in words; nothing where it can be done. */
export function orderObstacle(order: Judged, action: OrderAction, around: OrderSurroundings = {}): string | undefined {
  const { in: possible, unqueued, isTwoSided, evenArchived, notOfTrades, notOfSides }: Rule = rules[action];
  const { queued, otherSide } = around;
  const standing = standingOf(order);
  if (order.archive && !evenArchived) return 'This order was archived. It has to be recovered first.';
  const isAllBack = standing === 'refunded' && refundOf(order)?.left === '';
  if (!possible.includes(standing) || (action === 'refund' && isAllBack)) return standings[standing];
  if (notOfTrades && isTrade(order)) return 'This trade is paid when a business takes it.';
  if (notOfSides && order.isInternal) return 'This order is one side of a trade that both businesses have agreed on.';
  if (queued && unqueued && keptBackBy[unqueued].includes(queued))
    return queued === 'approval' ? HELD : `The ${queued} of this order is waiting in a queue.`;
  const bid = order.isInternal && !otherSide ? settledBy(order) : undefined;
  if (!isTwoSided || !(otherSide || bid)) return undefined;
  if (bid ? bid.state === 'rejected' : standingOf(otherSide!) === 'refunded')
    return 'The other business has been refunded: this trade will no longer be settled.';
  const hasPaid = bid ? hasOtherPaid(order, bid) : isPayInReceived(otherSide!);
  return hasPaid ? undefined : 'The other business of this trade has not paid yet.';
}

/** Whether the client's money is to be confirmed or disputed. */
export const isPayInPending = (order: Judged): boolean => !orderObstacle(order, 'confirm pay-in');

/** Whether the order can be paid out now. */
export const isReadyForPayout = (order: Judged): boolean => !orderObstacle(order, 'pay out');

/** Whether the client has told of its payment, or the platform has gone on from there. */
export const isPaidFor = (order: Judged): boolean =>
  ['announced', 'missing', ...payable, ...done].includes(standingOf(order));

/** Whether the client's money has been here, so that there is a payout to show. */
export const isPayInReceived = (order: Judged): boolean => [...payable, ...done].includes(standingOf(order));

/** Whether the client has paid, and her money has neither reached who should have it nor gone back as a whole. */
export const hasOpenMoney = (order: Judged): boolean => payable.includes(standingOf(order)) || !!refundOf(order)?.left;

/**
 * Whether an operator has put the order away with its money open: it can go on, or come back. So can one side of a trade,
 * since the other may have paid.
 */
export const isOnHold = (order: Judged): boolean =>
  !!order.archive && (hasOpenMoney(order) || (!!order.isInternal && standingOf(order) !== 'over' && !isSettled(order)));

/** Whether nothing comes of an order any more. Operators also archive orders that are done: these stay done. */
export const isAbandoned = (order: Judged): boolean =>
  standingOf(order) === 'over' || (!!order.archive && !isSettled(order) && !isOnHold(order));

/** Whether its money has reached who should have it. */
export const isPaidOut = (order: Judged): boolean => ['sent', 'credited'].includes(standingOf(order));

/** Whether nothing is left to convert or to pay. */
export const isSettled = (order: Judged): boolean => done.includes(standingOf(order));

/** Whether the money of an order at the live rate must leave to a bank account. */
export const isBankPayout = ({
  status,
  isLiveRate,
  isInitiatedFromWallet,
  deliverToWallet,
}: Pick<Order, 'status' | 'isLiveRate' | 'isInitiatedFromWallet' | 'deliverToWallet'>): boolean =>
  !!isLiveRate && status === 'deposit_recorded' && isInitiatedFromWallet != null && deliverToWallet === false;
