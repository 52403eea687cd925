import type { CurrencyAlert } from '../../src/app/domain/currencies/currency.alert.service';

/** What belongs to a user: a favourite pair or a rate alert. */
interface Owned {
  id: number;
  /** The id of the user's record. */
  ownerId: number;
}

type Pair = readonly [from: string, to: string];

/** Newest first. */
export const createFavouritePairs = (): (Owned & { pair: Pair })[] =>
  (
    [
      ['GBP', 'EUR'],
      ['USD', 'GBP'],
      ['EUR', 'PLN'],
      ['GBP', 'CHF'],
    ] as const
  ).map((pair, index) => ({ id: 71 + index, ownerId: 101, pair }));

export const popularPairs: Pair[] = [
  ['GBP', 'USD'],
  ['GBP', 'EUR'],
  ['EUR', 'USD'],
  ['USD', 'NGN'],
  ['GBP', 'AED'],
];

export type StoredAlert = Owned & Omit<CurrencyAlert, 'currencyFrom' | 'currencyTo'> & { pair: Pair };

/** Newest first. */
export const createAlerts = (): StoredAlert[] => [
  { id: 81, ownerId: 101, pair: ['GBP', 'EUR'], low: 1.14, high: 1.18, frequency: 'Daily' },
  { id: 82, ownerId: 101, pair: ['USD', 'GBP'], low: 0.73, high: 0.77, frequency: '1 week' },
  { id: 83, ownerId: 101, pair: ['EUR', 'PLN'], low: 4.15, high: 4.35, frequency: '3 month' },
];
