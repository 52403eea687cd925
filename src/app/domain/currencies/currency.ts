type Amount = number | string;

/** A currency as the back end lists it. Limits may be numbers or text. */
export interface Currency {
  id: number;
  /** The code, such as "GBP". */
  currencyName: string;
  countryName?: string;
  currencySymbol?: string;
  countryFlag?: string;
  /** Prefix for the references of payments in this currency. */
  referencePrefix?: string;
  /** What the currency's country calls a bank code, such as "Sort Code". */
  nationalId?: string;
  isPayinEnabled?: boolean;
  isPayoutEnabled?: boolean;
  /** False if the currency has no smaller unit. */
  isDecimal?: boolean;
  minimumTransactionAmount?: Amount | null;
  maximumTransactionAmount?: Amount | null;
  dailyLimit?: Amount | null;
  /** The charge on a conversion, as a percentage of the amount. */
  spreadRatePercent?: Amount | null;
  spreadRatePercentForMarketplace?: Amount | null;
  spreadRatePercentForWeekend?: Amount | null;
  priority?: Amount | null;
  /** Percentages of a marketplace trade and of a bid that are locked. */
  tradeLockedPercent?: Amount | null;
  offerLockedPercent?: Amount | null;
  /** Vendors for payouts in this currency, first choice first. */
  vendors?: string[] | null;
  isCardSupported?: boolean;
}

/** The number of decimals in this currency, wherever an amount is typed, calculated or sent. */
export function decimalsOf(currency: Pick<Currency, 'isDecimal'> | null | undefined): number {
  return currency?.isDecimal === false ? 0 : 2;
}
