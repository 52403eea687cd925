export type CurrencyClass = 'g7' | 'exotic';
export type TradeSource = 'bookTrade' | 'newTrade' | 'orderDetails' | 'myOrderDetails' | 'myBidDetails';

export class MarketplaceConstants {
  /** Choices for how long a trade stays open, in hours. */
  static readonly EXPIRY_TIME_VALUES = [2, 4, 8, 24, 36, 48].map((value) => ({ name: `${value} hours`, value }));

  static readonly CUSTOM_CURRENCY_LIST: readonly { name: string; type: CurrencyClass }[] = [
    ...['USD', 'GBP', 'EUR', 'CAD', 'AED', 'AUD'].map((name) => ({ name, type: 'g7' as const })),
    ...['CHF', 'NOK', 'NGN', 'KES', 'XAF', 'XOF', 'TZS', 'UGX'].map((name) => ({ name, type: 'exotic' as const })),
  ];

  /** Excluded from the favourite currencies. */
  static readonly DISABLED_CURRENCY: readonly string[] = ['GHS'];
  static readonly DEFAULT_FAV_CURRENCIES: readonly string[] = ['NGN', 'KES', 'XOF', 'XAF', 'TZS', 'UGX'];

  /** The screens where the terms of a trade or a bid are entered. */
  static readonly SOURCE_UTILS = {
    bookTrade: 'bookTrade',
    newTrade: 'newTrade',
    orderDetails: 'orderDetails',
    myOrderDetails: 'myOrderDetails',
    myBidDetails: 'myBidDetails',
  } as const satisfies Record<TradeSource, TradeSource>;

  /** The screens for a trade's owner, and those for a bidder. */
  static readonly TRADE_COMPONENTS: readonly TradeSource[] = ['bookTrade', 'newTrade', 'myOrderDetails'];
  static readonly OFFER_COMPONENTS: readonly TradeSource[] = ['orderDetails', 'myBidDetails'];
}
