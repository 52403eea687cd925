/*
 * Expands short sample rows into the full OTC deals that a new world starts with, working out ids,
 * rates, settlement dates and any recorded profit from each row. Ages count back from the moment
 * of the call, so the deals look equally recent whenever a sandbox starts.
 */
import type { OtcDeal, OtcDealStatus } from '../../src/app/domain/marketplace/otc.state';

const DAY = 24 * 60 * 60 * 1000;
const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();
/** Settlements are dated to midnight. */
const midnight = (days: number) => `${daysAgo(days).slice(0, 10)}T00:00:00.000Z`;

/** Company, sold, bought, status, days ago, whether its profit is recorded. */
const sampleDeals: [number, [number, string], [number, string], OtcDealStatus, number, boolean?][] = [
  [501, [40_000, 'GBP'], [46_740, 'EUR'], 'awaitingClientResponse', 0],
  [501, [250_000, 'GBP'], [335_450, 'USD'], 'settled', 11.5, true],
  [501, [90_000, 'EUR'], [77_940, 'GBP'], 'expired', 17.2],
  [611, [60_000, 'EUR'], [51_660, 'GBP'], 'clientAccepted', 0.1],
  [611, [45_000, 'GBP'], [60_435, 'USD'], 'inwardSettlementDone', 1.2],
  [611, [80_000, 'USD'], [69_720, 'EUR'], 'outwardSettlementDone', 2.1, true],
  [2002, [75_000, 'GBP'], [87_540, 'EUR'], 'clientRejected', 3.4],
  [2004, [320_000, 'EUR'], [275_840, 'GBP'], 'settled', 4.6, true],
  [2005, [1_200_000, 'SEK'], [109_980, 'EUR'], 'settled', 6.3],
  [2008, [64_000, 'GBP'], [315_950, 'PLN'], 'expired', 8.8],
  [2010, [500_000, 'USD'], [374_200, 'GBP'], 'settled', 9.7, true],
  [2013, [38_000, 'CHF'], [35_510, 'GBP'], 'settled', 13.1, true],
  [2016, [150_000, 'GBP'], [201_350, 'USD'], 'clientRejected', 15.5],
];

/** Large conversions at a rate agreed between the treasury desk and a client. */
export function createDeals(): OtcDeal[] {
  return sampleDeals.map(([companyId, sold, bought, status, days, isPnlRecorded = false], index) => {
    // An open deal counts as created just now and gets 240 minutes to expire. Other statuses, even
    // `clientAccepted`, get 30.
    const isOpen = status === 'awaitingClientResponse';
    // A closed deal is created 0.1 days, or 2.4 hours, before its last change: 11.5 in the row
    // means created 11.6 days ago and modified 11.5 days ago.
    const createdAt = daysAgo(isOpen ? 0 : days + 0.1);
    // Ids fall as the rows go down, from TC-2303 to TC-2291 for the thirteenth, so a row inserted
    // above others renumbers those below it.
    const id = `TC-${2_303 - index}`;
    // The rate is units sold per unit bought: 40,000 GBP for 46,740 EUR gives about 0.856.
    // Spreading `false` adds nothing, so deals without recorded profit have no `pnl` key.
    return {
      id,
      referenceId: id,
      companyId: `${companyId}`,
      sellAmount: { amount: sold[0], currency: sold[1] },
      buyAmount: { amount: bought[0], currency: bought[1] },
      sellToBuyFxRate: sold[0] / bought[0],
      status,
      expirationPeriodMins: isOpen ? 240 : 30,
      inwardSettlementTime: { date: midnight(days), hint: 'T+0' },
      outwardSettlementTime: { date: midnight(days - 1), hint: 'T+1' },
      isPnlRecorded,
      ...(isPnlRecorded && {
        pnl: {
          tradeAmount: { amount: bought[0], currency: bought[1] },
          marketAmount: { amount: Math.round(bought[0] * 1.0035), currency: bought[1] },
          comments: 'Covered with Aldgate FX.',
        },
      }),
      lumraAccountId: '',
      comments: '',
      logs: [{ at: createdAt, text: 'Deal created', by: 'Leila Haddad' }],
      createdAt,
      modifiedAt: isOpen ? createdAt : daysAgo(days),
    };
  });
}
