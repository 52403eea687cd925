import { type Amount, amountText, round } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { isSameId } from '@app/core/lists/by.id';
import type { MarketplaceOffer, OfferState } from '@app/domain/orders/offer';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import { now } from '@brio/now';

export enum OrderOfferState {
  OFFERED = 'offered',
  ACCEPTED = 'accepted',
  REJECTED = 'rejected',
  PARTIALLY_ACCEPTED = 'partially_accepted',
  PARTIALLY_ACCEPTED_TO_CREATOR = 'partially_accepted_to_creator',
  PARTIALLY_ACCEPTED_TO_BIDDER = 'partially_accepted_to_bidder',
}

/** How far a bid has come. Bids on part of a trade settle like bids on all of it. */
const bidPhases = {
  pending: 'open',
  offered: 'open',
  accepted: 'agreed',
  partially_accepted: 'agreed',
  partially_accepted_to_creator: 'agreed',
  partially_accepted_to_bidder: 'agreed',
  completed: 'settled',
  rejected: 'rejected',
} satisfies Record<OfferState, string>;
type Bid = Pick<MarketplaceOffer, 'state'>;

export const isOpenBid = ({ state }: Bid): boolean => bidPhases[state] === 'open';
/** Whether both sides have agreed, but the bid isn't settled yet. */
export const isAgreed = ({ state }: Bid): boolean => bidPhases[state] === 'agreed';
export const isAccepted = (bid: Bid): boolean => isAgreed(bid) || bidPhases[bid.state] === 'settled';

/** Whether both sides had agreed, but one of them was refunded. */
export const hasFallenThrough = ({
  state,
  internalOrderForOwnerId,
}: Partial<Pick<MarketplaceOffer, 'state' | 'internalOrderForOwnerId'>>): boolean =>
  state === 'rejected' && !!internalOrderForOwnerId;

const canReceiveBids = {
  pending: true,
  partial: true,
  partial_complete: true,
  incomplete: false,
  complete: false,
} satisfies Record<ExchangeLaterStatus, boolean>;

/** Why a trade ended: as the badge of a bid that was still open, and as a sentence. */
const endTexts = {
  sold: ['Trade sold', 'All of this trade is sold.'],
  cancelled: ['Trade cancelled', 'This trade is cancelled.'],
  archived: ['Trade archived', 'This trade was taken off the marketplace.'],
  expired: ['Expired', 'This trade has expired.'],
} as const;
export type TradeEnd = keyof typeof endTexts;
type TradeEndFields = Partial<Pick<Order, 'exchangeLaterStatus' | 'archive' | 'isCancelled' | 'expiry'>>;

/** Why a trade ended; `undefined` while it's open, or if unknown. */
export function tradeEnd({ exchangeLaterStatus, archive, isCancelled, expiry }: TradeEndFields): TradeEnd | undefined {
  if (isCancelled) return 'cancelled';
  if (exchangeLaterStatus === 'complete') return 'sold';
  if (archive) return 'archived';
  return exchangeLaterStatus === 'incomplete' || readDate(expiry).getTime() <= now() ? 'expired' : undefined;
}

/** Whether a trade can still receive and make bids. */
export const isOpenTrade = (trade: Order): boolean =>
  !!trade.exchangeLaterStatus &&
  !!canReceiveBids[trade.exchangeLaterStatus] &&
  !tradeEnd(trade) &&
  readDate(trade.expiry).getTime() > now();

/** Why a trade can't sell an amount, or `undefined` if it can. All bids that it received or made share what's left of it. */
export function saleObstacle(order: Order, amount: Amount): string | undefined {
  const { reference, currencyFrom, pendingExchangeLaterAmountFrom: remaining } = order;
  if (!isOpenTrade(order)) return `The trade ${reference} has ended.`;
  if (round(amount) <= round(remaining)) return undefined;
  return `The trade ${reference} has only ${amountText(remaining, currencyFrom.currencyName)} left.`;
}

/** The accepted bids through which a trade settles: those on it, and those that it made on other trades. */
export const settlingBids = ({ offersDestined, offersSourced }: Order): MarketplaceOffer[] => [
  ...(offersDestined ?? []).filter((bid) => !!bid.internalOrderForOwnerId),
  ...(offersSourced ?? []).filter((bid) => !!bid.internalOrderForBidderId),
];

/** Whether a company made the bid. If not, it owns the order. */
export function isBidder(offer: MarketplaceOffer, companyId: number | string | undefined): boolean {
  return companyId !== undefined && isSameId(offer.userRecord?.companyId, companyId);
}

/** How far one side's payment for an accepted bid has come. */
export function bidPaymentStatus(offer: MarketplaceOffer, asBidder: boolean): 'due' | 'sent' | 'received' {
  const [isSent, hasArrived] = asBidder
    ? [offer.fundsSentByBidder, offer.fundsTransferredByBidder]
    : [offer.fundsSentByOwner, offer.fundsTransferredByOwner];
  return hasArrived ? 'received' : isSent ? 'sent' : 'due';
}

/** Whether one side still has to pay for an accepted bid. Once the other side is refunded, the trade is over. */
export function isBidPaymentDue(offer: MarketplaceOffer, asBidder: boolean): boolean {
  const orderId = asBidder ? offer.internalOrderForBidderId : offer.internalOrderForOwnerId;
  return !!orderId && bidPaymentStatus(offer, asBidder) === 'due' && isAgreed(offer) && !offer.isOnHold;
}

/** Whether a company still has to pay for bids on its own trade, or for bids made from that trade. */
export function isTradePaymentDue(order: Order, companyId: number | string | undefined): boolean {
  if (!isSameId(order.userRecord?.companyId, companyId)) return false;
  const { offersDestined, offersSourced } = order;
  return (
    !!offersDestined?.some((bid) => isBidPaymentDue(bid, false)) ||
    !!offersSourced?.some((bid) => isBidPaymentDue(bid, true))
  );
}

/** Whether a trade was sold, at least in part, through a bid that it made on another one. Only its own page has the payment. */
export const isSoldByOwnBid = ({ offersSourced }: Pick<Order, 'offersSourced'>): boolean =>
  !!offersSourced?.some((bid) => !!bid.internalOrderForBidderId && isAccepted(bid));

/** Whether a bid was made on this order, not by it on another one, where the rate is inverted. */
export const isBidOn = (order: Pick<Order, 'id'> | null, { destinationOrderId }: MarketplaceOffer): boolean =>
  isSameId(destinationOrderId, order?.id);

/** Why the trade of an unanswered bid ended. */
export const bidEnd = ({ state }: Partial<Bid>, trade: TradeEndFields | undefined): TradeEnd | undefined =>
  state && isOpenBid({ state }) && trade ? tradeEnd(trade) : undefined;

export const endLabel = (end: TradeEnd): string => endTexts[end][0];
export const endText = (end: TradeEnd): string => endTexts[end][1];

export interface Turn {
  canAccept: boolean;
  canNegotiate: boolean;
  /** Whether it's the other side's turn. */
  showWaitingMessage: boolean;
  /** Why nobody can answer the bid any more, although it's unanswered. */
  end?: string;
}

/** What one side can do now. While the bid's trade is open, only the back end decides whose turn it is. */
export function turnOf(offer: MarketplaceOffer, asBidder: boolean, trade: TradeEndFields | undefined): Turn {
  const end = bidEnd(offer, trade);
  const isOpen = offer.state === OrderOfferState.OFFERED && !end;
  const canAccept = isOpen && !!(asBidder ? offer.bidderCanAccept : offer.ownerCanAccept);
  const canNegotiate = isOpen && !!(asBidder ? offer.bidderCanNegotiate : offer.ownerCanNegotiate);
  const showWaitingMessage = isOpen && !canAccept && !canNegotiate;
  return {
    canAccept,
    canNegotiate,
    showWaitingMessage,
    ...(end && { end: `${endText(end)} Nobody can accept this bid any more.` }),
  };
}
