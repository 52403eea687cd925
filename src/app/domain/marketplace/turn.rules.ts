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

/** How far a bid has come. What took a part of a trade settles like what took it all. */
const bidStandings = {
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

export const isOpenBid = ({ state }: Bid): boolean => bidStandings[state] === 'open';
/** Both sides have agreed, and it is not settled yet. */
export const isAgreed = ({ state }: Bid): boolean => bidStandings[state] === 'agreed';
export const isAccepted = (bid: Bid): boolean => isAgreed(bid) || bidStandings[bid.state] === 'settled';

/** Both sides had agreed, and one of them has got its money back. */
export const hasFallenThrough = ({
  state,
  internalOrderForOwnerId,
}: Partial<Pick<MarketplaceOffer, 'state' | 'internalOrderForOwnerId'>>): boolean =>
  state === 'rejected' && !!internalOrderForOwnerId;

const hasRest = {
  pending: true,
  partial: true,
  partial_complete: true,
  incomplete: false,
  complete: false,
} satisfies Record<ExchangeLaterStatus, boolean>;

/** What has ended a trade: as the badge of a bid that was still open, and in words. */
const ends = {
  sold: ['Trade sold', 'All of this trade is sold.'],
  cancelled: ['Trade cancelled', 'This trade is cancelled.'],
  archived: ['Trade archived', 'This trade was taken off the marketplace.'],
  expired: ['Expired', 'This trade has expired.'],
} as const;
export type TradeEnd = keyof typeof ends;
type Ending = Partial<Pick<Order, 'exchangeLaterStatus' | 'archive' | 'isCancelled' | 'expiry'>>;

/** What has ended a trade; nothing while it goes on, or where that is not known. */
export function tradeEnd({ exchangeLaterStatus, archive, isCancelled, expiry }: Ending): TradeEnd | undefined {
  if (isCancelled) return 'cancelled';
  if (exchangeLaterStatus === 'complete') return 'sold';
  if (archive) return 'archived';
  return exchangeLaterStatus === 'incomplete' || readDate(expiry).getTime() <= now() ? 'expired' : undefined;
}

/** Whether a trade still takes bids, and makes them. */
export const isOpenTrade = (trade: Order): boolean =>
  !!trade.exchangeLaterStatus &&
  !!hasRest[trade.exchangeLaterStatus] &&
  !tradeEnd(trade) &&
  readDate(trade.expiry).getTime() > now();

/** What keeps a trade from selling an amount, in words: it has it once, however many bids it has got and made. */
export function saleObstacle(order: Order, amount: Amount): string | undefined {
  const { reference, currencyFrom, pendingExchangeLaterAmountFrom: left } = order;
  if (!isOpenTrade(order)) return `The trade ${reference} has ended.`;
  if (round(amount) <= round(left)) return undefined;
  return `The trade ${reference} has only ${amountText(left, currencyFrom.currencyName)} left.`;
}

/** The accepted bids through which a trade settles: those on it, and those that it has made on others. */
export const settlingBids = ({ offersDestined, offersSourced }: Order): MarketplaceOffer[] => [
  ...(offersDestined ?? []).filter((one) => !!one.internalOrderForOwnerId),
  ...(offersSourced ?? []).filter((one) => !!one.internalOrderForBidderId),
];

/** Whether a company has made the bid; else it owns the order. */
export function isBidder(offer: MarketplaceOffer, companyId: number | string | undefined): boolean {
  return companyId !== undefined && isSameId(offer.userRecord?.companyId, companyId);
}

/** How far the payment of a side for an accepted bid has come. */
export function paymentOf(offer: MarketplaceOffer, asBidder: boolean): 'due' | 'sent' | 'here' {
  const [isSent, isHere] = asBidder
    ? [offer.fundsSentByBidder, offer.fundsTransferredByBidder]
    : [offer.fundsSentByOwner, offer.fundsTransferredByOwner];
  return isHere ? 'here' : isSent ? 'sent' : 'due';
}

/** Whether a side has yet to pay for an accepted bid. Once the other has its money back, the trade is over. */
export function isBidPaymentDue(offer: MarketplaceOffer, asBidder: boolean): boolean {
  const order = asBidder ? offer.internalOrderForBidderId : offer.internalOrderForOwnerId;
  return !!order && paymentOf(offer, asBidder) === 'due' && isAgreed(offer) && !offer.isOnHold;
}

/** Whether a company has yet to pay for bids on its own trade, or for those that it has made from there. */
export function isTradePaymentDue(order: Order, companyId: number | string | undefined): boolean {
  if (!isSameId(order.userRecord?.companyId, companyId)) return false;
  const { offersDestined, offersSourced } = order;
  return (
    !!offersDestined?.some((one) => isBidPaymentDue(one, false)) ||
    !!offersSourced?.some((one) => isBidPaymentDue(one, true))
  );
}

/** Whether a trade is sold, or a part of it, by a bid that it has made on another one: its own page alone has the payment. */
export const isSoldByOwnBid = ({ offersSourced }: Pick<Order, 'offersSourced'>): boolean =>
  !!offersSourced?.some((one) => !!one.internalOrderForBidderId && isAccepted(one));

/** Made on this order, not by it on another one, where its rate reads the other way round. */
export const isBidOn = (order: Pick<Order, 'id'> | null, { destinationOrderId }: MarketplaceOffer): boolean =>
  isSameId(destinationOrderId, order?.id);

/** What has ended the trade of a bid that nobody has answered. */
export const bidEnd = ({ state }: Partial<Bid>, trade: Ending | undefined): TradeEnd | undefined =>
  state && isOpenBid({ state }) && trade ? tradeEnd(trade) : undefined;

export const endBadge = (end: TradeEnd): string => ends[end][0];
export const endText = (end: TradeEnd): string => ends[end][1];

export interface Turn {
  canAccept: boolean;
  canNegotiate: boolean;
  /** It is the other side's turn. */
  showWaitingMessage: boolean;
  /** Why it is nobody's turn any more, although the bid was not answered. */
  end?: string;
}

/**
 * What a side may do now. The back end alone decides whose turn it is, for as long as the trade goes on that the bid is
 * on.
 */
export function turnOf(offer: MarketplaceOffer, asBidder: boolean, trade: Ending | undefined): Turn {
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
