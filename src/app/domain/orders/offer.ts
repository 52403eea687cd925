import { isSameId } from '@app/core/lists/by.id';
import type { Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { ExchangeLaterStatus, Order } from './order';

export type OfferState =
  | 'pending'
  | 'offered'
  | 'accepted'
  | 'partially_accepted'
  | 'partially_accepted_to_creator'
  | 'partially_accepted_to_bidder'
  | 'rejected'
  | 'completed';

/** A bid on an order, with the terms as currently negotiated. */
export interface MarketplaceOffer {
  id: number;
  reference?: string;
  state: OfferState;
  /** What the bidder delivers, in the currency that the order buys. */
  amount: number;
  /** What the bidder receives in return. */
  amountTo?: number;
  /** Units of the currency that the order buys, per unit it sells. */
  rate: number;
  originalRate?: number;
  originalAmount?: number;
  fee?: number;
  companyId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  recipientUserRecordId?: number;
  destinationOrderId: number;
  /** The bidder's own order that the bid was made from. */
  sourceOrderId?: number;
  destinationOrder?: Order;
  exchangeLaterStatus?: ExchangeLaterStatus;
  /** Whose turn it is to accept or negotiate. */
  bidderCanAccept?: boolean;
  bidderCanNegotiate?: boolean;
  ownerCanAccept?: boolean;
  ownerCanNegotiate?: boolean;
  /** Whether a side has news on the bid that it hasn't opened yet. */
  activityForBidder?: boolean;
  activityForOwner?: boolean;
  /** Whether a side has reported its payment, which may still be on its way. */
  fundsSentByBidder?: boolean;
  fundsSentByOwner?: boolean;
  /** Whether the payment has arrived. Once refunded in full, it counts as neither sent nor transferred. */
  fundsTransferredByBidder?: boolean;
  fundsTransferredByOwner?: boolean;
  /** The orders through which each side settles an accepted bid. */
  internalOrderForBidderId?: number;
  internalOrderForOwnerId?: number;
  /** Operators have archived one of these two orders, so nobody pays for now. */
  isOnHold?: boolean;
  updatedAt?: string;
}

/** The bid that an order settles for one side, if the order includes it. */
export const underlyingBid = ({
  id,
  offersDestined = [],
  offersSourced = [],
}: Partial<Pick<Order, 'id' | 'offersDestined' | 'offersSourced'>>): MarketplaceOffer | undefined =>
  offersDestined.find((bid) => isSameId(bid.internalOrderForOwnerId, id)) ??
  offersSourced.find((bid) => isSameId(bid.internalOrderForBidderId, id));

/** Whether the other business has paid for the bid that an order settles. */
export const hasOtherPaid = ({ id }: Partial<Pick<Order, 'id'>>, bid: MarketplaceOffer): boolean =>
  !!(isSameId(bid.internalOrderForOwnerId, id) ? bid.fundsTransferredByBidder : bid.fundsTransferredByOwner);

/** Whether the money of both sides has arrived, so that each can be paid out. */
export const isPaidByBoth = ({
  fundsTransferredByBidder,
  fundsTransferredByOwner,
}: Pick<MarketplaceOffer, 'fundsTransferredByBidder' | 'fundsTransferredByOwner'>): boolean =>
  !!fundsTransferredByBidder && !!fundsTransferredByOwner;

export const termsOf = ({ state, amount, rate }: MarketplaceOffer) => [state, Number(amount), Number(rate)];

/** What a reply to a bid depends on: its terms, and whose turn it is. */
export const termsAndTurnOf = (offer: MarketplaceOffer) => [
  ...termsOf(offer),
  ...[!!offer.bidderCanAccept, !!offer.ownerCanAccept],
];

/** A new bid. The fields mean the same as in `MarketplaceOffer`. */
export interface BidRequest {
  amount: number;
  /** 0 lets the back end calculate the amount. */
  amountTo: number;
  rate: number;
  originalRate: number;
  originalAmount: number;
  destinationOrderId: Seen<number>;
  sourceOrderId?: number;
  fee?: number;
}

/** A message between the two sides of a bid. */
export interface OfferMessage {
  id: number;
  message: string;
  senderUserRecordId?: number;
  senderUserRecord?: Partial<UserRecord>;
  createdAt?: string;
}
