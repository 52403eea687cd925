import type { MarketplaceOffer, OfferState } from '@app/domain/orders/offer';
import type { ExchangeLaterStatus, Order } from '@app/domain/orders/order';
import type { UserRecord } from '@app/core/session/user.record';
import { isSameId } from '@app/core/lists/by.id';
import { type TimeLeft, timeLeft } from './time.left';
import {
  bidEnd,
  endLabel,
  hasFallenThrough,
  isTradePaymentDue,
  isAgreed,
  isBidder,
  isBidPaymentDue,
} from './turn.rules';

/** A posted order, as lists show it to the current viewer. */
export interface MarketplaceOrder extends Order, TimeLeft {
  isOwn: boolean;
  /** Whether a bid was accepted that the viewer's company still has to pay for. */
  isToBePaid: boolean;
}

export function toMarketplaceOrder(
  order: Order,
  viewer: UserRecord | null | undefined,
  inDays = false,
): MarketplaceOrder {
  const isOwn = !!viewer?.company && isSameId(order.userRecord?.companyId, viewer.company.id);
  return {
    ...order,
    isOwn,
    isToBePaid: isTradePaymentDue(order, viewer?.company?.id),
    get expiredIn() {
      return timeLeft(order.expiry, inDays).expiredIn;
    },
    get expireInMin() {
      return timeLeft(order.expiry, inDays).expireInMin;
    },
  };
}

export interface TradeBadge {
  /** A badge style of the control kit. */
  class: 'secondary' | 'warning' | 'primary' | 'success' | 'default';
  message: string;
}

const toBePaid: TradeBadge = { class: 'warning', message: 'To be paid' };
const onHold: TradeBadge = { class: 'warning', message: 'On hold' };
const fellThrough: TradeBadge = { class: 'default', message: 'Fell through' };

/** The number of bids on an order, unless a payment is due. */
export function orderStatus({
  offersDestined = [],
  isToBePaid,
}: Pick<Order, 'offersDestined'> & Partial<Pick<MarketplaceOrder, 'isToBePaid'>>): TradeBadge {
  if (isToBePaid) return toBePaid;
  const count = offersDestined.length;
  return { class: 'secondary', message: `${count} ${count === 1 ? 'Offer' : 'Offers'}` };
}

const pending: TradeBadge = { class: 'warning', message: 'Bid Pending' };
const partlyAccepted: TradeBadge = { class: 'success', message: 'Partially Accepted' };
const offerStates = {
  pending,
  partial: pending,
  partial_complete: pending,
  incomplete: pending,
  complete: pending,
  accepted: { class: 'primary', message: 'Accepted' },
  // One side may already have its money.
  partially_accepted: partlyAccepted,
  partially_accepted_to_creator: partlyAccepted,
  partially_accepted_to_bidder: partlyAccepted,
  completed: { class: 'success', message: 'Completed' },
  offered: { class: 'secondary', message: 'Offered' },
  rejected: { class: 'default', message: 'Rejected' },
} satisfies Record<OfferState | ExchangeLaterStatus, TradeBadge>;

/** The badge of a bid on a trade. */
export function offerStatus(offer: MarketplaceOffer, trade: Order | undefined): TradeBadge {
  if (hasFallenThrough(offer)) return fellThrough;
  const end = bidEnd(offer, trade);
  if (end) return { class: 'default', message: endLabel(end) };
  return offerStates[(offer.exchangeLaterStatus || offer.state)!] ?? pending;
}

/** The badge of a bid that the viewer's company has made or received. */
export function ownOfferStatus(
  offer: MarketplaceOffer,
  companyId: number | string | undefined,
  trade: Order | undefined,
): TradeBadge {
  if (offer.isOnHold && isAgreed(offer)) return onHold;
  return isBidPaymentDue(offer, isBidder(offer, companyId))
    ? toBePaid
    : offerStatus({ ...offer, exchangeLaterStatus: undefined }, trade);
}

/** The badge of a bid in its order's panel, where an accepted bid stands out. */
export function offerStatusInOrder(offer: MarketplaceOffer, trade: Order | undefined): TradeBadge {
  const badge = offerStatus(offer, trade);
  return badge.message === 'Accepted' ? { ...badge, class: 'success' } : badge;
}
