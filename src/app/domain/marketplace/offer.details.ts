import { amountText } from '@app/core/format/amount';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { rateText } from '@app/domain/currencies/rate.text';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

/** The terms of a bid beside those of its order. */
export function offerDetails(offer: MarketplaceOffer): DetailRow[] {
  const order = offer.destinationOrder;
  if (!order) return [];
  return [
    { key: 'Selling', value: amountText(offer.amountTo, order.currencyFrom.currencyName) },
    { key: 'Buying', value: amountText(offer.amount, order.currencyTo.currencyName) },
    { key: 'Offered Rate', value: rateText(offer.rate, order) },
    { key: 'Original Rate', value: rateText(offer.originalRate, order) },
  ];
}
