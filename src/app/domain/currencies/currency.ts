type Amount = number | string;

/** A currency as the back end lists it. Limits may come as numbers or as their text. */
export interface Currency {
  id: number;
  /** The three-letter code. */
  currencyName: string;
  countryName?: string;
  currencySymbol?: string;
  countryFlag?: string;
  /** Begins the references of payments in it. */
  referencePrefix?: string;
  /** What its country calls the code of a bank, such as "Sort Code". */
  nationalId?: string;
  isPayinEnabled?: boolean;
  isPayoutEnabled?: boolean;
  /** False for a currency without smaller units. */
  isDecimal?: boolean;
  minimumTransactionAmount?: Amount | null;
  maximumTransactionAmount?: Amount | null;
  dailyLimit?: Amount | null;
  /** What is charged on a conversion, in per cent of the amount. */
  spreadRatePercent?: Amount | null;
  spreadRatePercentForMarketplace?: Amount | null;
  spreadRatePercentForWeekend?: Amount | null;
  priority?: Amount | null;
  /** What of a marketplace trade and of a bid is held back. */
  tradeLockedPercent?: Amount | null;
  offerLockedPercent?: Amount | null;
  /** Those that pay out in it, the first choice first. */
  vendors?: string[] | null;
  isCardSupported?: boolean;
}

/** How many decimals an amount in it has, wherever one is typed, calculated or sent. */
export function decimalsOf(currency: Pick<Currency, 'isDecimal'> | null | undefined): number {
  return currency?.isDecimal === false ? 0 : 2;
}
