/*
 * Builds the sandbox's sample treasury data from fixed tables and a given list of currencies.
 * Providers are made first because each top-up holds a reference to its provider as well as the
 * id. Channels are then the product of processors, delivered currencies and two types, 24 in all.
 * The usage map starts empty, and each call returns new records.
 */
import type {
  FxChannelRecord,
  FxProcessorRecord,
  LiquidityProviderRecord,
  LiquidityTopUpRecord,
  TopUpType,
} from '../../src/app/admin/treasury/liquidity.service';
import type { Currency } from '../../src/app/domain/currencies/currency';

/**
 * Milliseconds in a day. Sample ages are multiples of it, so 0.2 means 4.8 hours ago.
 */
const DAY = 24 * 60 * 60 * 1000;

export type StoredTopUp = LiquidityTopUpRecord & { type: TopUpType };

const providerNames = ['Aldgate FX', 'Meridian Treasury', 'Corvo Markets'];
/** Provider, paid in, bought, amount paid, deal rate, sell rate, share left, days ago, how it was bought. */
const sampleTopUps: [number, string, string, number, number, number, number, number, TopUpType][] = [
  [1, 'GBP', 'USD', 400_000, 1.3372, 1.3391, 0.62, 0.2, 'Manual'],
  [2, 'GBP', 'USD', 150_000, 1.3368, 1.3388, 1, 1.1, 'Manual'],
  [1, 'GBP', 'EUR', 250_000, 1.1668, 1.1689, 0.4, 1.4, 'Manual'],
  [3, 'EUR', 'CHF', 90_000, 0.9228, 0.9244, 1, 2.3, 'Manual'],
  [2, 'CHF', 'GBP', 120_000, 0.9341, 0.9359, 0.85, 3.2, 'Manual'],
  [1, 'USD', 'PLN', 60_000, 3.7052, 3.7115, 0, 4.6, 'Manual'],
  [3, 'GBP', 'EUR', 80_000, 1.1671, 1.1684, 0.7, 0.6, 'Auto'],
  [3, 'EUR', 'USD', 110_000, 1.1462, 1.1481, 0.3, 2.7, 'Auto'],
];

/**
 * Spreading these terms copies only the top level, so all channels share the same arrays. Replace
 * an array to change one channel, because a push would change every one.
 */
const channelTerms: Omit<FxChannelRecord, 'id' | 'fxProcessorId' | 'type' | 'deliveringCurrency'> = {
  enabled: 1,
  enableCurrency: true,
  marginInBP: 12,
  settlementDays: 1,
  startTime: '08:00',
  cutoffTime: '16:30',
  maximumAmount: 500_000,
  originatingCurrencies: ['GBP', 'EUR'],
  countryRestrictions: [],
  industryRestrictions: [],
  destinationCountryRestriction: [],
};

/** The providers that sell the platform currency in advance, and the processors that convert for it. */
export function createLiquidity(currencies: Currency[]) {
  // A sample code that is missing from `currencies` gives undefined here, and reading its `id`
  // then throws.
  const currency = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!;
  // Ids follow the order of the names from 1, and the sample top-ups refer to them by number, so
  // reordering the names reassigns the top-ups.
  const providers: LiquidityProviderRecord[] = providerNames.map((providerName, index) => ({
    id: index + 1,
    providerName,
  }));
  const topUps: StoredTopUp[] = sampleTopUps.map(
    ([providerId, from, to, paid, dealRate, sellRate, shareLeft, days, type], index) => {
      // Whole units of the bought currency: 400,000 at 1.3372 gives 534,880, and a share of 0.62
      // leaves 331,626 of it.
      const topUpAmount = Math.round(paid * dealRate);
      return {
        id: 81 + index,
        providerId,
        provider: providers[providerId - 1],
        currencyFromId: currency(from).id,
        currencyToId: currency(to).id,
        currencyFrom: currency(from),
        currencyTo: currency(to),
        topUpAmountFrom: paid,
        topUpAmount,
        dealRate,
        sellRate,
        allocation: 'Exchange Now',
        reference: `LQ-${7_410 + index * 3}`,
        tradeReference: `TD-${90_233 + index * 17}`,
        remainingAmount: Math.round(topUpAmount * shareLeft),
        createdAt: new Date(Date.now() - days * DAY).toISOString(),
        type,
      };
    },
  );
  const processors: FxProcessorRecord[] = ['Currency Cloud', 'Banking Circle', 'Corpay'].map((name, index) => ({
    id: index + 1,
    name,
  }));
  // Ids combine the three positions: processor 2, PLN and payout give 200 + 20 + 1 = 221. The
  // margin comes after the spread to replace the default, so PLN gets 8 + 2 * 4 = 16.
  const channels: FxChannelRecord[] = processors.flatMap(({ id }) =>
    ['EUR', 'USD', 'PLN', 'SEK'].flatMap((deliveringCurrency, index) =>
      ['exchange', 'payout'].map((type, typeIndex) => ({
        ...channelTerms,
        id: id * 100 + index * 10 + typeIndex,
        fxProcessorId: id,
        type,
        deliveringCurrency,
        marginInBP: 8 + index * 4,
      })),
    ),
  );
  /** `usageByOrder` contains what each order took from which top-up, by the order's reference. */
  return {
    providers,
    topUps,
    processors,
    channels,
    usageByOrder: new Map<string, { topUp: StoredTopUp; amount: number }>(),
  };
}
