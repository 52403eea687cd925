import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';
import type { BadgeKind } from '@app/core/helpers/status.badge';
import { EClientRequestStatus } from '@app/domain/approvals/client.request';
import { dealExpired } from '@app/domain/marketplace/deal.text';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { isAgreed, isBidPaymentDue, paymentOf } from '@app/domain/marketplace/turn.rules';
import { type MarketplaceOffer, hasOtherPaid, isPaidByBoth, underlyingBid } from '@app/domain/orders/offer';
import type { OrderWithApproval } from '@app/domain/orders/held.order';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import { type Standing, isAbandoned, isOnHold, isPaidFor, isSettled, standingOf } from '@app/domain/orders/order.rules';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { conversionOf, isPartlyBack } from './movements/movement.rules';
import type { WalletMovement } from './movements/wallet.movement';

/** The state of a payment, as lists, badges and panels show it. */
export interface Outcome {
  /** "Completed" means that the recipient has the money. */
  word: string;
  /** Green only for "Completed". Red for problems, such as an order that's on hold, disputed or cancelled. */
  kind: BadgeKind;
  /** Whether the money was returned or never left, so that its amount is struck through. */
  isBack: boolean;
  /** The word that operators see instead, as they follow the client's money in and out. */
  atDesk?: string;
}

const told = (word: string, kind: BadgeKind, isBack = false): Outcome => ({ word, kind, isBack });

const completed = told('Completed', 'success');
const refunded = told('Refunded', 'info', true);
const partlyRefunded = told('Partly refunded', 'error');
const onHold = told('On hold', 'error');
const cancelled = told('Cancelled', 'error', true);
/** An operator archived the order after the client had paid, but before the money arrived. */
const cancelledPaid = told('Cancelled', 'error');
const expired = told('Expired', 'light', true);
const toBePaid = told('To be paid', 'warning');
const unfunded = told('Funds yet to be transferred to Lumra', 'warning');
const leaving: Outcome = { ...told('Transfer to recipient pending', 'info'), atDesk: 'Outward Pending' };
/** One side of a trade: this business has paid, the other one hasn't. */
const awaited = told('Awaiting the other business', 'info');
/** One side of a trade was refunded, which ended it. `fellThroughPaid` if this business has paid and isn't refunded yet. */
const fellThrough = told('Fell through', 'error', true);
const fellThroughPaid = told('Fell through', 'error');
/** The payment was requested. A colleague has to approve it, and then it may have to wait in a queue. */
const unapproved = told('Awaiting approval', 'warning');
const queued = told('Queued', 'info');
/** Reported as sent, but not received yet. */
const incoming = told('Awaiting incoming funds', 'warning');

/** Shows a state that isn't listed here under its own name. */
const unknown = (state?: string | null) => told(new EnumFormatterPipe().transform(state), 'error');

const orders = {
  placed: told('Beneficiary Details Missing', 'warning'),
  addressed: unfunded,
  traded: undefined,
  announced: { ...told('Funding source not confirmed', 'warning'), atDesk: 'Inward Pending' },
  missing: { ...told('Funds transferred have been disputed', 'error'), atDesk: 'Inward Disputed' },
  funded: leaving,
  returned: { ...told('Transfer to recipient disputed', 'error'), atDesk: 'Outward Disputed' },
  sent: completed,
  credited: completed,
  refunded,
  over: cancelled,
  unknown: undefined,
} satisfies Record<Standing, Outcome | undefined>;

function ofOrder(order: OrderWithApproval): Outcome {
  const { status, transactionState, isInternal, deliverToWallet, clientRequest, archive } = order;
  const standing = standingOf(order);
  if (standing === 'traded') return ofTrade({ ...order, exchangeLaterStatus: transactionState as ExchangeLaterStatus });
  if (standing === 'over' && transactionState === 'expired') return expired;
  if (isAbandoned(order)) return isPaidFor(order) ? cancelledPaid : cancelled;
  if (refundOf(order)?.left) return partlyRefunded;
  if (isOnHold(order)) return onHold;
  const isUnpaid = standing === 'placed' || standing === 'addressed';
  if (clientRequest && isUnpaid) return clientRequest.status === EClientRequestStatus.QUEUED ? queued : unapproved;
  if (isInternal && isUnpaid) return toBePaid;
  const bid = isInternal ? underlyingBid(order) : undefined;
  if (bid?.state === 'rejected' && !isSettled(order)) return fellThroughPaid;
  // Both wallets are credited as soon as both sides have paid.
  if (isInternal && standing === 'funded' && (deliverToWallet || (bid && !hasOtherPaid(order, bid)))) return awaited;
  // An archived order doesn't wait for a recipient.
  if (status === 'order_placed' && !archive && !isSettled(order)) return orders.placed;
  if (status === 'deposit_recorded' && standing === 'announced') return { ...orders.announced, word: incoming.word };
  return orders[standing] ?? unknown(transactionState || status);
}

const trades = {
  pending: told('Pending', 'light'),
  partial: told('Partial Complete', 'warning'),
  partial_complete: told('Partial Complete', 'warning'),
  incomplete: told('Incomplete', 'error'),
  complete: completed,
} satisfies Record<ExchangeLaterStatus, Outcome>;

/** The outcome of one part of a trade, which was sold through an accepted bid. */
function ofBid(bid: MarketplaceOffer, asBidder: boolean, { deliverToWallet }: Order): Outcome {
  const payment = paymentOf(bid, asBidder);
  if (bid.state === 'rejected') return payment === 'due' ? fellThrough : fellThroughPaid;
  if (bid.isOnHold && isAgreed(bid)) return onHold;
  if (isBidPaymentDue(bid, asBidder)) return toBePaid;
  const isSent = ['completed', `partially_accepted_to_${asBidder ? 'bidder' : 'creator'}`].includes(bid.state);
  if (isSent) return completed;
  if (payment === 'sent') return incoming;
  if (!isPaidByBoth(bid)) return awaited;
  return deliverToWallet === false ? leaving : completed;
}

/** An order at the client's own rate: how much of it is sold and, once all of it is, what its parts are waiting for. */
function ofTrade(order: Order): Outcome {
  const { archive, expiry, offersDestined = [], offersSourced = [] } = order;
  if (standingOf(order) === 'over') return order.transactionState === 'expired' ? expired : cancelled;
  const parts = [
    ...offersDestined.filter((one) => !!one.internalOrderForOwnerId).map((one) => ofBid(one, false, order)),
    ...offersSourced.filter((one) => !!one.internalOrderForBidderId).map((one) => ofBid(one, true, order)),
  ];
  const fallen = parts.filter((one) => one === fellThrough || one === fellThroughPaid);
  const isAllFallen = parts.length > 0 && fallen.length === parts.length;
  const isPartly = order.exchangeLaterStatus?.startsWith('partial');
  const share = isPartly && isAllFallen ? 'pending' : order.exchangeLaterStatus;
  const open = parts.filter((one) => one !== completed && !fallen.includes(one));
  const urgent = open.find((one) => one === toBePaid || one === onHold) ?? open[0];
  // A partly sold trade is listed for its unsold remainder, which nobody pays for yet. Each sold part has its own row.
  if (urgent && share === 'complete') return urgent;
  const isSold = parts.includes(completed);
  if (archive) return told('Archived', 'dark', !!trades[share!] && share !== 'complete' && !isSold);
  if (isAllFallen && share === 'complete') return fallen.find(({ isBack }) => !isBack) ?? fellThrough;
  const hasEnded = readDate(expiry).getTime() <= now();
  if (hasEnded && share === 'pending') return expired;
  if (hasEnded && share !== 'complete') return trades.incomplete;
  return trades[share!] ?? unknown(share);
}

const requests = {
  requested: told('Requested', 'warning'),
  disputed: told('Disputed', 'error'),
  completed,
  refunded,
} satisfies Record<TransferState, Outcome>;

/** Operators can archive open requests. One that was already paid for is refunded, and then shown as such. */
function ofRequest(request: Partial<TransferRequest>): Outcome {
  const { state = 'requested', archive } = request;
  if (refundOfRequest(request)?.left) return partlyRefunded;
  if (archive && state !== 'refunded') return told('Archived', 'dark', state in requests && state !== 'completed');
  return requests[state] ?? unknown(state);
}

/** A payment as listed in its wallet. Once refunded, it's struck through, and the refund has its own row. */
function ofMovement(movement: WalletMovement): Outcome {
  const { status, isArchived, isCredited, mode } = movement;
  if (isArchived) return told('Archived', 'dark');
  const order = conversionOf(movement);
  // A payment for a trade waits for the other business, which may never pay.
  if (order?.isInternal && (status === 'requested' || status === 'disputed')) return ofOrder(order as Order);
  if (isPartlyBack(movement)) return partlyRefunded;
  if (status === 'refunded')
    return told(isCredited ? 'Refunded' : 'Reverted', 'info', !isCredited && mode !== 'refund');
  return (status && requests[status]) ?? told('', 'light');
}

const deals = {
  awaitingClientResponse: { ...told('Awaiting your answer', 'warning'), atDesk: 'Awaiting client response' },
  clientAccepted: toBePaid,
  outwardSettlementDone: toBePaid,
  inwardSettlementDone: told('Being paid out', 'info'),
  settled: completed,
  clientRejected: told('Rejected', 'error', true),
  expired,
} satisfies Record<OtcDealStatus, Outcome>;

const ofDeal = (deal: OtcDeal): Outcome =>
  dealExpired(deal) === 'Expired' ? expired : (deals[deal.status] ?? unknown(deal.status));

/** Turns the state of a payment, a conversion, a trade or a deal into the word that's shown for it. */
export function outcomeOf(record: Order | Partial<TransferRequest> | OtcDeal | WalletMovement): Outcome {
  if ('sellAmount' in record) return ofDeal(record);
  if ('mode' in record) return ofMovement(record);
  if ('state' in record) return ofRequest(record);
  const order = record as Order;
  return order.exchangeLaterStatus && !order.isInternal ? ofTrade(order) : ofOrder(order);
}
