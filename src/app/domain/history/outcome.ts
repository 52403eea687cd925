import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';
import type { BadgeKind } from '@app/core/helpers/status.badge';
import { EClientRequestStatus } from '@app/domain/approvals/client.request';
import { dealExpired } from '@app/domain/marketplace/deal.text';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { isAgreed, isBidPaymentDue, paymentOf } from '@app/domain/marketplace/turn.rules';
import { type MarketplaceOffer, hasOtherPaid, isPaidByBoth, settledBy } from '@app/domain/orders/offer';
import type { HeldOrder } from '@app/domain/orders/held.order';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import { type Standing, isAbandoned, isOnHold, isPaidFor, isSettled, standingOf } from '@app/domain/orders/order.rules';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { conversionOf, isPartlyBack } from './movements/movement.rules';
import type { WalletMovement } from './movements/wallet.movement';

/** What has become of money, as every list, badge and panel tells it. */
export interface Outcome {
  /** "Completed" means that who should have the money has it. */
  word: string;
  /** Green only then. Red while Lumra keeps the money back, or once nothing comes of it. */
  kind: BadgeKind;
  /** The money is back, or has never left: its amount is struck through. */
  isBack: boolean;
  /** What operators call it, who see the client's money come in and go out. */
  atDesk?: string;
}

const told = (word: string, kind: BadgeKind, isBack = false): Outcome => ({ word, kind, isBack });

const completed = told('Completed', 'success');
const refunded = told('Refunded', 'info', true);
const partlyRefunded = told('Partly refunded', 'error');
const onHold = told('On hold', 'error');
const cancelled = told('Cancelled', 'error', true);
/** The client has paid, and an operator has put it away before that has arrived. */
const cancelledPaid = told('Cancelled', 'error');
const expired = told('Expired', 'light', true);
const toBePaid = told('To be paid', 'warning');
const unfunded = told('Funds yet to be transferred to Lumra', 'warning');
const leaving: Outcome = { ...told('Transfer to recipient pending', 'info'), atDesk: 'Outward Pending' };
/** Of a trade: this side has paid, the other one has not. */
const awaited = told('Awaiting the other business', 'info');
/** Its other side has got its money back. What this one has paid is back only once it is refunded. */
const fellThrough = told('Fell through', 'error', true);
const fellThroughPaid = told('Fell through', 'error');
/** It has been asked for. A colleague decides about it, and then it may have to wait for its turn. */
const unapproved = told('Awaiting approval', 'warning');
const queued = told('Queued', 'info');
/** It is said to be on its way. */
const incoming = told('Awaiting incoming funds', 'warning');

/** A state without a name here is shown as it is. */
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

function ofOrder(order: HeldOrder): Outcome {
  const { status, transactionState, isInternal, deliverToWallet, clientRequest } = order;
  const standing = standingOf(order);
  if (standing === 'traded') return ofTrade({ ...order, exchangeLaterStatus: transactionState as ExchangeLaterStatus });
  if (standing === 'over' && transactionState === 'expired') return expired;
  if (isAbandoned(order)) return isPaidFor(order) ? cancelledPaid : cancelled;
  if (refundOf(order)?.left) return partlyRefunded;
  if (isOnHold(order)) return onHold;
  const isUnpaid = standing === 'placed' || standing === 'addressed';
  if (clientRequest && isUnpaid) return clientRequest.status === EClientRequestStatus.QUEUED ? queued : unapproved;
  if (isInternal && isUnpaid) return toBePaid;
  const bid = isInternal ? settledBy(order) : undefined;
  if (bid?.state === 'rejected' && !isSettled(order)) return fellThroughPaid;
  // Both wallets are credited as soon as both sides have paid.
  if (isInternal && standing === 'funded' && (deliverToWallet || (bid && !hasOtherPaid(order, bid)))) return awaited;
  if (status === 'order_placed' && !isSettled(order)) return orders.placed;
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

/** What has become of the part of a trade that an accepted bid has sold. */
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

/** An order at the client's own rate: how far it is sold, and once all is, what its parts wait for. */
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
  // Until then it is listed with the rest, for which nobody pays yet: each part that is sold has a line of its own.
  if (urgent && share === 'complete') return urgent;
  const isSold = parts.includes(completed);
  if (archive) return told('Archived', 'dark', share !== 'complete' && !isSold);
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

/** An operator puts a request away that no money has come for. What was paid for it is refunded. */
function ofRequest(request: Partial<TransferRequest>): Outcome {
  const { state = 'requested', archive } = request;
  if (refundOfRequest(request)?.left) return partlyRefunded;
  if (archive && state !== 'refunded') return told('Archived', 'dark', state !== 'completed');
  return requests[state] ?? unknown(state);
}

/** What a payment looks like in the wallet: once it is given back, it is struck through, and the refund stands apart. */
function ofMovement(movement: WalletMovement): Outcome {
  const { status, isArchived, isCredited, mode } = movement;
  if (isArchived) return told('Archived', 'dark');
  const order = conversionOf(movement);
  // What was paid for a trade waits for the other business, which may never pay.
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

/** The one place that turns the state of a payment, a conversion, a trade or a deal into a word. */
export function outcomeOf(record: Order | Partial<TransferRequest> | OtcDeal | WalletMovement): Outcome {
  if ('sellAmount' in record) return ofDeal(record);
  if ('mode' in record) return ofMovement(record);
  if ('state' in record) return ofRequest(record);
  const order = record as Order;
  return order.exchangeLaterStatus && !order.isInternal ? ofTrade(order) : ofOrder(order);
}
