import { type Amount, amountText, fixed, readAmount } from '@app/core/format/amount';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

type Pair = Pick<Order, 'currencyFrom' | 'currencyTo'>;

/** "1 GBP = 1.17 EUR". Where two decimals would show nothing, there are ten. */
export function rateText(rate: Amount, { currencyFrom, currencyTo }: Pair, decimals = 2): string {
  const number = readAmount(rate) || 0;
  const figure = fixed(number, number && Math.abs(number) < 0.01 ? 10 : decimals);
  return `1 ${currencyFrom.currencyName} = ${figure} ${currencyTo.currencyName}`;
}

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
