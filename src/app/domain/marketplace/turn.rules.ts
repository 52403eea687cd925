import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { isSameId } from '@app/core/lists/by.id';

export enum OrderOfferState {
  OFFERED = 'offered',
  ACCEPTED = 'accepted',
  REJECTED = 'rejected',
  PARTIALLY_ACCEPTED = 'partially_accepted',
  PARTIALLY_ACCEPTED_TO_CREATOR = 'partially_accepted_to_creator',
  PARTIALLY_ACCEPTED_TO_BIDDER = 'partially_accepted_to_bidder',
}

export interface Turn {
  canAccept: boolean;
  canNegotiate: boolean;
  /** It is the other side's turn. */
  showWaitingMessage: boolean;
}

/** Whether a company has made the bid; else it owns the order. */
export function isBidder(offer: MarketplaceOffer, companyId: number | string | undefined): boolean {
  return companyId !== undefined && isSameId(offer.userRecord?.companyId, companyId);
}

/** What a side may do now. The back end alone decides whose turn it is. */
export function turnOf(offer: MarketplaceOffer, asBidder: boolean): Turn {
  const isOpen = offer.state === OrderOfferState.OFFERED;
  const canAccept = isOpen && !!(asBidder ? offer.bidderCanAccept : offer.ownerCanAccept);
  const canNegotiate = isOpen && !!(asBidder ? offer.bidderCanNegotiate : offer.ownerCanNegotiate);
  return { canAccept, canNegotiate, showWaitingMessage: isOpen && !canAccept && !canNegotiate };
}
