import { amountText } from '@app/core/format/amount';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { rateText } from '@app/domain/currencies/rate.text';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

/** The terms of a bid and the order's original rate, from the point of view of the bidder or the owner. */
export function offerDetails(offer: MarketplaceOffer, isBidder: boolean): DetailRow[] {
  const order = offer.destinationOrder;
  if (!order) return [];
  const sides = [
    amountText(offer.amountTo, order.currencyFrom.currencyName),
    amountText(offer.amount, order.currencyTo.currencyName),
  ];
  const [sold, bought] = isBidder ? sides.reverse() : sides;
  return [
    { key: 'Selling', value: sold },
    { key: 'Buying', value: bought },
    { key: 'Offered Rate', value: rateText(offer.rate, order) },
    { key: 'Original Rate', value: rateText(offer.originalRate, order) },
  ];
}
