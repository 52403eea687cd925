import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { readDate } from '@app/core/format/read.date';
import { now } from '@brio/now';
import type { BadgeKind } from '@app/core/helpers/status.badge';
import { EClientRequestStatus } from '@app/domain/approvals/client.request';
import { dealExpired } from '@app/domain/marketplace/deal.text';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { bidPaymentStatus, isAgreed, isBidPaymentDue } from '@app/domain/marketplace/turn.rules';
import { type MarketplaceOffer, hasOtherPaid, isPaidByBoth, underlyingBid } from '@app/domain/orders/offer';
import type { OrderWithApproval } from '@app/domain/orders/approval.lookup';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import {
  type OrderPhase,
  isAbandoned,
  isOnHold,
  isPaymentReported,
  isSettled,
  phaseOf,
} from '@app/domain/orders/order.rules';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { conversionOf, isPartlyRefunded } from './movements/movement.rules';
import type { WalletMovement } from './movements/wallet.movement';

/** The state of a payment, as lists, badges and panels show it. */
export interface Outcome {
  /** "Completed" means that the recipient has the money. */
  label: string;
  /** Green only for "Completed". Red for problems, such as an order that's on hold, disputed or cancelled. */
  kind: BadgeKind;
  /** Whether the money was returned or never left, so that its amount is struck through. */
  isStruckThrough: boolean;
  /** The word that operators see instead, as they follow the client's money in and out. */
  operatorLabel?: string;
}

const outcome = (label: string, kind: BadgeKind, isStruckThrough = false): Outcome => ({
  label,
  kind,
  isStruckThrough,
});

const completed = outcome('Completed', 'success');
const refunded = outcome('Refunded', 'info', true);
const partlyRefunded = outcome('Partly refunded', 'error');
const onHold = outcome('On hold', 'error');
const cancelled = outcome('Cancelled', 'error', true);
/** An operator archived the order after the client had paid, but before the money arrived. */
const cancelledAfterPayment = outcome('Cancelled', 'error');
const expired = outcome('Expired', 'light', true);
const toBePaid = outcome('To be paid', 'warning');
const unfunded = outcome('Funds yet to be transferred to Lumra', 'warning');
const payoutPending: Outcome = {
  ...outcome('Transfer to recipient pending', 'info'),
  operatorLabel: 'Outward Pending',
};
/** One side of a trade: this business has paid, the other one hasn't. */
const awaitingOtherBusiness = outcome('Awaiting the other business', 'info');
/** One side of a trade was refunded, which ended it. */
const fellThrough = outcome('Fell through', 'error', true);
/** The same, while this business has paid and isn't refunded yet. */
const fellThroughAfterPayment = outcome('Fell through', 'error');
/** The payment was requested. A colleague has to approve it, and then it may have to wait in a queue. */
const awaitingApproval = outcome('Awaiting approval', 'warning');
const queued = outcome('Queued', 'info');
/** Reported as sent, but not received yet. */
const awaitingFunds = outcome('Awaiting incoming funds', 'warning');

/** Shows a state that isn't listed here under its own name. */
const unknownOutcome = (state?: string | null) => outcome(new EnumFormatterPipe().transform(state), 'error');

const orderOutcomes = {
  placed: outcome('Beneficiary Details Missing', 'warning'),
  recipientAdded: unfunded,
  traded: undefined,
  paymentReported: { ...outcome('Funding source not confirmed', 'warning'), operatorLabel: 'Inward Pending' },
  payInDisputed: { ...outcome('Funds transferred have been disputed', 'error'), operatorLabel: 'Inward Disputed' },
  funded: payoutPending,
  payoutDisputed: { ...outcome('Transfer to recipient disputed', 'error'), operatorLabel: 'Outward Disputed' },
  sent: completed,
  credited: completed,
  refunded,
  over: cancelled,
  unknown: undefined,
} satisfies Record<OrderPhase, Outcome | undefined>;

function outcomeOfOrder(order: OrderWithApproval): Outcome {
  const { status, transactionState, isInternal, deliverToWallet, clientRequest, archive } = order;
  const phase = phaseOf(order);
  if (phase === 'traded')
    return outcomeOfTrade({ ...order, exchangeLaterStatus: transactionState as ExchangeLaterStatus });
  if (phase === 'over' && transactionState === 'expired') return expired;
  if (isAbandoned(order)) return isPaymentReported(order) ? cancelledAfterPayment : cancelled;
  if (refundOf(order)?.remaining) return partlyRefunded;
  if (isOnHold(order)) return onHold;
  const isUnpaid = phase === 'placed' || phase === 'recipientAdded';
  if (clientRequest && isUnpaid)
    return clientRequest.status === EClientRequestStatus.QUEUED ? queued : awaitingApproval;
  if (isInternal && isUnpaid) return toBePaid;
  const bid = isInternal ? underlyingBid(order) : undefined;
  if (bid?.state === 'rejected' && !isSettled(order)) return fellThroughAfterPayment;
  // Both wallets are credited as soon as both sides have paid.
  if (isInternal && phase === 'funded' && (deliverToWallet || (bid && !hasOtherPaid(order, bid))))
    return awaitingOtherBusiness;
  // An archived order doesn't wait for a recipient.
  if (status === 'order_placed' && !archive && !isSettled(order)) return orderOutcomes.placed;
  if (status === 'deposit_recorded' && phase === 'paymentReported')
    return { ...orderOutcomes.paymentReported, label: awaitingFunds.label };
  return orderOutcomes[phase] ?? unknownOutcome(transactionState || status);
}

const tradeOutcomes = {
  pending: outcome('Pending', 'light'),
  partial: outcome('Partial Complete', 'warning'),
  partial_complete: outcome('Partial Complete', 'warning'),
  incomplete: outcome('Incomplete', 'error'),
  complete: completed,
} satisfies Record<ExchangeLaterStatus, Outcome>;

/** The outcome of one part of a trade, which was sold through an accepted bid. */
function outcomeOfBid(bid: MarketplaceOffer, asBidder: boolean, { deliverToWallet }: Order): Outcome {
  const payment = bidPaymentStatus(bid, asBidder);
  if (bid.state === 'rejected') return payment === 'due' ? fellThrough : fellThroughAfterPayment;
  if (bid.isOnHold && isAgreed(bid)) return onHold;
  if (isBidPaymentDue(bid, asBidder)) return toBePaid;
  const isPaidOut = ['completed', `partially_accepted_to_${asBidder ? 'bidder' : 'creator'}`].includes(bid.state);
  if (isPaidOut) return completed;
  if (payment === 'sent') return awaitingFunds;
  if (!isPaidByBoth(bid)) return awaitingOtherBusiness;
  return deliverToWallet === false ? payoutPending : completed;
}

/** An order at the client's own rate: how much of it is sold and, once all of it is, what its parts are waiting for. */
function outcomeOfTrade(order: Order): Outcome {
  const { archive, expiry, offersDestined = [], offersSourced = [] } = order;
  if (phaseOf(order) === 'over') return order.transactionState === 'expired' ? expired : cancelled;
  const parts = [
    ...offersDestined.filter((bid) => !!bid.internalOrderForOwnerId).map((bid) => outcomeOfBid(bid, false, order)),
    ...offersSourced.filter((bid) => !!bid.internalOrderForBidderId).map((bid) => outcomeOfBid(bid, true, order)),
  ];
  const fellThroughParts = parts.filter((part) => part === fellThrough || part === fellThroughAfterPayment);
  const haveAllFallenThrough = parts.length > 0 && fellThroughParts.length === parts.length;
  const isPartlySold = order.exchangeLaterStatus?.startsWith('partial');
  const saleStatus = isPartlySold && haveAllFallenThrough ? 'pending' : order.exchangeLaterStatus;
  const openParts = parts.filter((part) => part !== completed && !fellThroughParts.includes(part));
  const mostUrgent = openParts.find((part) => part === toBePaid || part === onHold) ?? openParts[0];
  // A partly sold trade is listed for its unsold remainder, which nobody pays for yet. Each sold part has its own row.
  if (mostUrgent && saleStatus === 'complete') return mostUrgent;
  const hasCompletedPart = parts.includes(completed);
  if (archive)
    return outcome('Archived', 'dark', !!tradeOutcomes[saleStatus!] && saleStatus !== 'complete' && !hasCompletedPart);
  if (haveAllFallenThrough && saleStatus === 'complete')
    return fellThroughParts.find(({ isStruckThrough }) => !isStruckThrough) ?? fellThrough;
  const hasEnded = readDate(expiry).getTime() <= now();
  if (hasEnded && saleStatus === 'pending') return expired;
  if (hasEnded && saleStatus !== 'complete') return tradeOutcomes.incomplete;
  return tradeOutcomes[saleStatus!] ?? unknownOutcome(saleStatus);
}

const requestOutcomes = {
  requested: outcome('Requested', 'warning'),
  disputed: outcome('Disputed', 'error'),
  completed,
  refunded,
} satisfies Record<TransferState, Outcome>;

/** Operators can archive open requests. One that was already paid for is refunded, and then shown as such. */
function outcomeOfRequest(request: Partial<TransferRequest>): Outcome {
  const { state = 'requested', archive } = request;
  if (refundOfRequest(request)?.remaining) return partlyRefunded;
  if (archive && state !== 'refunded')
    return outcome('Archived', 'dark', state in requestOutcomes && state !== 'completed');
  return requestOutcomes[state] ?? unknownOutcome(state);
}

/** A payment as listed in its wallet. Once refunded, it's struck through, and the refund has its own row. */
function outcomeOfMovement(movement: WalletMovement): Outcome {
  const { status, isArchived, isCredited, mode } = movement;
  if (isArchived) return outcome('Archived', 'dark');
  const order = conversionOf(movement);
  // A payment for a trade waits for the other business, which may never pay.
  if (order?.isInternal && (status === 'requested' || status === 'disputed')) return outcomeOfOrder(order as Order);
  if (isPartlyRefunded(movement)) return partlyRefunded;
  if (status === 'refunded')
    return outcome(isCredited ? 'Refunded' : 'Reverted', 'info', !isCredited && mode !== 'refund');
  return (status && requestOutcomes[status]) ?? outcome('', 'light');
}

const dealOutcomes = {
  awaitingClientResponse: { ...outcome('Awaiting your answer', 'warning'), operatorLabel: 'Awaiting client response' },
  clientAccepted: toBePaid,
  outwardSettlementDone: toBePaid,
  inwardSettlementDone: outcome('Being paid out', 'info'),
  settled: completed,
  clientRejected: outcome('Rejected', 'error', true),
  expired,
} satisfies Record<OtcDealStatus, Outcome>;

const outcomeOfDeal = (deal: OtcDeal): Outcome =>
  dealExpired(deal) === 'Expired' ? expired : (dealOutcomes[deal.status] ?? unknownOutcome(deal.status));

/** Turns the state of a payment, a conversion, a trade or a deal into the word that's shown for it. */
export function outcomeOf(record: Order | Partial<TransferRequest> | OtcDeal | WalletMovement): Outcome {
  if ('sellAmount' in record) return outcomeOfDeal(record);
  if ('mode' in record) return outcomeOfMovement(record);
  if ('state' in record) return outcomeOfRequest(record);
  const order = record as Order;
  return order.exchangeLaterStatus && !order.isInternal ? outcomeOfTrade(order) : outcomeOfOrder(order);
}
