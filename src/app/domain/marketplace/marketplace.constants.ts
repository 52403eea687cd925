export type CurrencyClass = 'g7' | 'exotic';
export type TradeSource = 'bookTrade' | 'newTrade' | 'orderDetails' | 'myOrderDetails' | 'myBidDetails';

/** The fixed vocabulary of the marketplace. */
export class MarketplaceConstants {
  /** How long a trade stays open, in hours. */
  static readonly EXPIRY_TIME_VALUES = [2, 4, 8, 24, 36, 48].map((value) => ({ name: `${value} hours`, value }));

  static readonly CUSTOM_CURRENCY_LIST: readonly { name: string; type: CurrencyClass }[] = [
    ...['USD', 'GBP', 'EUR', 'CAD', 'AED', 'AUD'].map((name) => ({ name, type: 'g7' as const })),
    ...['CHF', 'NOK', 'NGN', 'KES', 'XAF', 'XOF', 'TZS', 'UGX'].map((name) => ({ name, type: 'exotic' as const })),
  ];

  /** Never a favourite. */
  static readonly DISABLED_CURRENCY: readonly string[] = ['GHS'];
  static readonly DEFAULT_FAV_CURRENCIES: readonly string[] = ['NGN', 'KES', 'XOF', 'XAF', 'TZS', 'UGX'];

  /** The screens on which a trade or a bid is made up. */
  static readonly SOURCE_UTILS = {
    bookTrade: 'bookTrade',
    newTrade: 'newTrade',
    orderDetails: 'orderDetails',
    myOrderDetails: 'myOrderDetails',
    myBidDetails: 'myBidDetails',
  } as const satisfies Record<TradeSource, TradeSource>;

  /** Those of a trade's owner, and those of a bidder. */
  static readonly TRADE_COMPONENTS: readonly TradeSource[] = ['bookTrade', 'newTrade', 'myOrderDetails'];
  static readonly OFFER_COMPONENTS: readonly TradeSource[] = ['orderDetails', 'myBidDetails'];
}
