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

/** A bid on an order, with its terms as they are negotiated. */
export interface MarketplaceOffer {
  id: number;
  reference?: string;
  state: OfferState;
  /** What the bidder delivers, in the currency that the order buys. */
  amount: number;
  /** What the bidder receives for it. */
  amountTo?: number;
  /** In the order's terms. */
  rate: number;
  originalRate?: number;
  originalAmount?: number;
  fee?: number;
  companyId?: number;
  userRecordId?: number;
  userRecord?: Partial<UserRecord>;
  recipientUserRecordId?: number;
  destinationOrderId: number;
  /** The bidder's own order from which it was made. */
  sourceOrderId?: number;
  destinationOrder?: Order;
  exchangeLaterStatus?: ExchangeLaterStatus;
  /** Whose turn it is. */
  bidderCanAccept?: boolean;
  bidderCanNegotiate?: boolean;
  ownerCanAccept?: boolean;
  ownerCanNegotiate?: boolean;
  /** What this side has not opened yet. */
  activityForBidder?: boolean;
  activityForOwner?: boolean;
  /** A side has told of its payment, which may still be on its way. */
  fundsSentByBidder?: boolean;
  fundsSentByOwner?: boolean;
  /** It is here. Once it is back with its side, it is neither. */
  fundsTransferredByBidder?: boolean;
  fundsTransferredByOwner?: boolean;
  /** The orders through which each side settles an accepted bid. */
  internalOrderForBidderId?: number;
  internalOrderForOwnerId?: number;
  /** Operators have archived one of these two: nobody pays meanwhile. */
  isOnHold?: boolean;
  updatedAt?: string;
}

/** The bid that an order settles for one side, where the order tells of it. */
export const settledBy = ({
  id,
  offersDestined = [],
  offersSourced = [],
}: Partial<Pick<Order, 'id' | 'offersDestined' | 'offersSourced'>>): MarketplaceOffer | undefined =>
  offersDestined.find((one) => isSameId(one.internalOrderForOwnerId, id)) ??
  offersSourced.find((one) => isSameId(one.internalOrderForBidderId, id));

/** Whether the other business has paid for a bid that an order settles. */
export const hasOtherPaid = ({ id }: Partial<Pick<Order, 'id'>>, bid: MarketplaceOffer): boolean =>
  !!(isSameId(bid.internalOrderForOwnerId, id) ? bid.fundsTransferredByBidder : bid.fundsTransferredByOwner);

/** Whether the money of both sides is here, so that each can be paid. */
export const isPaidByBoth = ({
  fundsTransferredByBidder,
  fundsTransferredByOwner,
}: Pick<MarketplaceOffer, 'fundsTransferredByBidder' | 'fundsTransferredByOwner'>): boolean =>
  !!fundsTransferredByBidder && !!fundsTransferredByOwner;

export const termsOf = ({ state, amount, rate }: MarketplaceOffer) => [state, Number(amount), Number(rate)];

/** What an answer rests on: the terms of a bid, and whose turn it is. */
export const answerBasis = (offer: MarketplaceOffer) => [
  ...termsOf(offer),
  ...[!!offer.bidderCanAccept, !!offer.ownerCanAccept],
];

/** A bid as it is placed, in the terms of `MarketplaceOffer`. */
export interface BidRequest {
  amount: number;
  /** 0 leaves it to the back end. */
  amountTo: number;
  rate: number;
  originalRate: number;
  originalAmount: number;
  destinationOrderId: Seen<number>;
  sourceOrderId?: number;
  fee?: number;
}

/** What the sides of a bid write to each other. */
export interface OfferMessage {
  id: number;
  message: string;
  senderUserRecordId?: number;
  senderUserRecord?: Partial<UserRecord>;
  createdAt?: string;
}
