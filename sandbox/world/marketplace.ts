import type { Currency } from '../../src/app/domain/currencies/currency';
import type { MarketplaceOffer, OfferMessage } from '../../src/app/domain/orders/offer';
import type { Order } from '../../src/app/domain/orders/order';

const posted: [string, string, string, number, number][] = [
  ['Brightwater Foods', 'EUR', 'GBP', 24_000, 0.8612],
  ['Kestrel Retail Group', 'USD', 'EUR', 60_000, 0.8741],
  ['Dunmore Logistics', 'GBP', 'USD', 15_500, 1.3388],
  ['Harbour & Pine Inc.', 'USD', 'GBP', 32_000, 0.7502],
  ['Atelier Bonnard', 'EUR', 'CHF', 9_800, 0.9227],
];

interface PlacedOffer extends MarketplaceOffer {
  messages?: OfferMessage[];
}

/** Orders that other businesses have posted at their own rate. */
export function createMarketplace(currencies: Currency[]) {
  const currency = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!;
  const listings: Order[] = posted.map(([companyName, from, to, amountFrom, rate], index) => ({
    id: 4001 + index,
    reference: `EL-${51_200 + index}`,
    companyId: 620 + index,
    userRecord: { companyId: 620 + index, company: { id: 620 + index, companyName } },
    currencyFrom: currency(from),
    currencyTo: currency(to),
    amountFrom,
    amountTo: Math.round(amountFrom * rate * 100) / 100,
    pendingExchangeLaterAmountFrom: amountFrom,
    pendingExchangeLaterAmountTo: Math.round(amountFrom * rate * 100) / 100,
    rate,
    status: 'order_placed',
    expiry: new Date(Date.now() + (index + 2) * 24 * 60 * 60 * 1000).toISOString(),
    createdAt: new Date(Date.now() - index * 3 * 60 * 60 * 1000).toISOString(),
    updatedAt: new Date(Date.now() - index * 3 * 60 * 60 * 1000).toISOString(),
  }));
  return { listings, offers: [] as PlacedOffer[] };
}
