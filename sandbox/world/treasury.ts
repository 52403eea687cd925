/*
 * Builds the treasury's sample data in memory: accounts that clients pay into, custom rates,
 * ledger books, and operating and liquidity accounts. createTreasury takes the currencies and
 * people, passes them to the builders and returns their results in one object. The books take the
 * most work: createBooks picks an event, an amount, a currency pair and a client from the group's
 * index, and the event returns debit and credit lines that share a group id. Amounts and ids
 * follow from fixed arithmetic, so they repeat on each run, while timestamps count back from the
 * current time.
 */
import type { CurrencyRate } from '../../src/app/admin/treasury/custom-rates/currency.rates.service';
import { type LedgerAccount, type LedgerEntry, RegisterParam } from '../../src/app/admin/treasury/ledgers/ledger';
import type { Currency } from '../../src/app/domain/currencies/currency';
import type { Recipient } from '../../src/app/domain/wallets/recipient';

import { unitsPerDollar } from './money';
import type { Person } from './people';

const DAY = 24 * 60 * 60 * 1000;

/** The accounts that clients pay into, for their wallets and for their orders, each local and international. */
function createAccounts(currencies: Currency[]): Recipient[] {
  // One currency becomes four recipients, local and international for wallets and then the same
  // for exchange, which flatMap joins into a single list.
  return currencies.flatMap((currency) => {
    // Holds what the four accounts have in common. The currency is copied before its nationalId
    // label is replaced, so the caller's currency object keeps its own label.
    const account: Omit<Recipient, 'id'> = {
      isAccountActive: true,
      smartWalletEnabled: true,
      incoming_capability: 'local',
      rangeMinimumAmount: 0,
      rangeMaximumAmount: 0,
      representativeName: 'Lumra Client Money',
      beneficiaryEntityType: 'company',
      beneficiaryCompanyName: 'Lumra Client Money',
      bankName: 'Clearbank',
      accountNumber: '40020012',
      nationalId: '04-06-05',
      bankAddress: '4 Monkspath Hall Road',
      bankCity: 'Solihull',
      bankPostcode: 'B90 4FY',
      bankCountryCode: 'GB',
      beneficiaryAddress: '1 Quay House',
      beneficiaryCity: 'London',
      beneficiaryPostcode: 'E14 5HQ',
      beneficiaryCountryCode: 'GB',
      country: 'United Kingdom',
      customLabel: 'Client money',
      currencyId: currency.id,
      currency: { ...currency, nationalId: 'Sort Code' },
    };
    // These fields must be spread after those of the local account, or the local number and labels
    // would win. What isn't named here, such as the bank's address, stays the same for both.
    const international: Partial<Recipient> = {
      incoming_capability: 'international',
      accountNumber: 'GB94CLRB04060540020012',
      nationalId: 'CLRBGB22',
      currency: { ...currency, nationalId: 'BIC' },
    };
    // Steps of 10 leave room for the four suffixes, so whole, distinct currency ids can't collide.
    // Currency 3 gives 30031 and 30033 for wallets, and 30032 and 30034 for exchange.
    const id = 30_000 + currency.id * 10;
    return [
      { ...account, id: id + 1, fundType: 'wallets' },
      { ...account, ...international, id: id + 3, fundType: 'wallets' },
      { ...account, id: id + 2, fundType: 'exchange' },
      { ...account, ...international, id: id + 4, fundType: 'exchange' },
    ];
  });
}

/**
 * From, to, and how many units of the second currency one unit of the first buys. Newer rates come
 * first, as createRates dates them by position.
 */
const sampleRates: [string, string, number][] = [
  ['GBP', 'NGN', 1961.5],
  ['USD', 'NGN', 1468],
  ['EUR', 'NGN', 1684.3],
  ['GBP', 'KES', 172.55],
  ['USD', 'KES', 129.2],
  ['GBP', 'AED', 4.9055],
  ['USD', 'XAF', 571.6],
  ['EUR', 'XOF', 655.957],
  ['GBP', 'TZS', 3296.8],
  ['USD', 'UGX', 3590],
  ['GBP', 'ZAR', 23.27],
  ['EUR', 'CHF', 0.9228],
];

function createRates(currencies: Currency[]): CurrencyRate[] {
  // Both codes of a sample rate must be among the currencies passed in. A missing one makes find
  // return undefined, and reading its id throws while the treasury is being built.
  const idOf = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!.id;
  // Ids run from 601 to 612. The first rate was updated 0.4 days ago, the second 3.7 days ago and
  // the last 36.7 days ago.
  return sampleRates.map(([from, to, overriddenRate], index) => ({
    id: 601 + index,
    currencyFromId: idOf(from),
    currencyToId: idOf(to),
    overriddenRate,
    updatedAt: new Date(Date.now() - (index * 3.3 + 0.4) * DAY).toISOString(),
  }));
}

/**
 * An event must supply these four fields and may add others. createBooks adds the id, user, group,
 * chain and time afterwards.
 */
type LedgerLine = Pick<LedgerEntry, 'transactionType' | 'register' | 'currency' | 'amount'> & Partial<LedgerEntry>;

const { AcP, CdP, LiqAc, LumSubFee, LumTxnFee, OpAc, VAT, Wlt } = RegisterParam;
/**
 * Takes the transaction type first, which gives the debit and credit helpers below. Events
 * calculate in whole cents, and only here are these divided by 100, so rounding can't unbalance a
 * group.
 */
const createLine =
  (transactionType: LedgerLine['transactionType']) =>
  (register: string, cents: number, currency: string, fields: Partial<LedgerEntry> = {}): LedgerLine => ({
    transactionType,
    register,
    currency,
    amount: cents / 100,
    ...fields,
  });
const [debit, credit] = [createLine('DEBIT'), createLine('CREDIT')];

/** The ledger entries for everyday events. */
const events: ((cents: number, from: string, to: string) => LedgerLine[])[] = [
  (cents, from) => {
    // The remainder is found by subtraction instead of being rounded by itself, so both credits
    // add up to the debit. For 120007 cents, the fee is 360 and 119647 go to LiqAc.
    const fee = Math.round(cents * 0.003);
    return [debit(Wlt, cents, from), credit(LumTxnFee, fee, from), credit(LiqAc, cents - fee, from)];
  },
  (cents, from, to) => {
    // Dividing the two per-dollar figures gives the units of the target currency for one unit of
    // the source currency.
    const marketFxRate = Number((unitsPerDollar[to] / unitsPerDollar[from]).toFixed(4));
    // The client gets 0.25% less than the market rate. At a market rate of 1.2, 100000 cents buy
    // 119700, so the fxRate below becomes 1.197.
    const boughtCents = Math.round(cents * marketFxRate * 0.9975);
    const conversion = {
      isConversionRequired: true,
      sourceCurrency: from,
      sourceAmount: cents / 100,
      marketFxRate,
      fxRate: Number((boughtCents / cents).toFixed(4)),
      usdEquivalentFxRate: Number((1 / unitsPerDollar[to]).toFixed(4)),
    };
    // Both lines are in the bought currency, so the group balances without converting. The source
    // amount and the rates are only on the debit line.
    return [debit(LiqAc, boughtCents, to, conversion), credit(Wlt, boughtCents, to)];
  },
  (cents, from) => [debit(OpAc, cents, from), credit(Wlt, cents, from)],
  () => [debit(Wlt, 5_900, 'GBP'), credit(LumSubFee, 4_917, 'GBP'), credit(VAT, 983, 'GBP')],
  (cents, from) => [debit(Wlt, Math.round(cents / 40), from), credit(CdP, Math.round(cents / 40), from)],
  (cents, _, to) => [debit(OpAc, cents * 4, to), credit(LiqAc, cents * 4, to)],
  (cents, from) => [debit(AcP, cents, from), credit(OpAc, cents, from)],
];
const pairs = [
  ['GBP', 'EUR'],
  ['EUR', 'GBP'],
  ['GBP', 'USD'],
  ['SEK', 'EUR'],
  ['USD', 'GBP'],
];

/**
 * Spreads small seeds over eight hex digits, the same on each run. Seeds must stay below about 3.3
 * million, as larger products exceed the integers that a number holds exactly. The largest seed
 * here is 100.
 */
const hex = (seed: number) => ((seed * 2_654_435_761) % 2 ** 32).toString(16).padStart(8, '0');

/** Newest first. Each group balances, and groups share a chain in pairs. */
function createBooks(people: Person[]): LedgerEntry[] {
  // At least one person's company must have passed isKYBDone. With an empty list, the index below
  // is NaN and reading the client's record throws.
  const clients = people.filter(({ record }) => record.company?.isKYBDone).slice(0, 14);
  return Array.from({ length: 90 }, (_, index) => {
    // Gives 120007 cents for the first group and 48271 more for each one after it. The remainder
    // would only start over at index 100, beyond these 90 groups.
    const cents = ((index * 48_271 + 7) % 4_790_001) + 120_000;
    const [from, to] = pairs[index % pairs.length];
    // Steps of 1.7, rounded down, move on by one or two events, so neighbouring groups differ. The
    // first indexes are 0, 1, 3, 5, 6 and 1.
    const eventIndex = Math.floor(index * 1.7) % events.length;
    const groupTxnId = hex(index + 11);
    const chain = hex(Math.floor(index / 2) + 5);
    // With 14 clients, steps of 5 pick 0, 5, 10, 1, 6 and so on, which reaches all of them. Groups
    // are 0.31 days apart, going back about 27.6 days.
    const shared = {
      userId: clients[(index * 5) % clients.length].record.id,
      groupTxnId,
      chainCode: `${chain}-4c1d-4e0a-9b7e-${chain}a1c3`,
      createdAt: new Date(Date.now() - (index * 0.31 + 0.05) * DAY).toISOString(),
    };
    // Ids fall from group to group, as the dates do: the first group has 2000, 2001 and so on, the
    // last starts at 1110. A group may have at most 10 lines before its ids run into those of the
    // group before it.
    return events[eventIndex](cents, from, to).map((line, lineIndex) => ({
      ...line,
      ...shared,
      id: (200 - index) * 10 + lineIndex,
    }));
  }).flat();
}

const operatingAccounts: [string, string, string][] = [
  ['Lumra Operating', 'Clearbank', 'GBP'],
  ['Lumra Payroll', 'Clearbank', 'GBP'],
  ['Lumra Operating', 'Banking Circle', 'EUR'],
  ['Lumra Operating', 'Banking Circle', 'USD'],
];
const liquidityAccounts: [string, string, string][] = [
  ['Aldgate FX settlement', 'Aldgate FX', 'GBP'],
  ['Aldgate FX settlement', 'Aldgate FX', 'USD'],
  ['Meridian Treasury margin', 'Meridian Treasury', 'EUR'],
  ['Corvo Markets settlement', 'Corvo Markets', 'EUR'],
];

/**
 * Takes name, bank and currency. The first id also shifts the account numbers, so the two lists
 * don't overlap: 411 starts at 20792877 and 451 at 20793157, each going up by 113.
 */
const createLedgerAccounts = (firstId: number, accounts: [string, string, string][]): LedgerAccount[] =>
  accounts.map(([name, bankName, currency], index) => ({
    id: firstId + index,
    name,
    bankName,
    currency,
    accountNumber: `${20_790_000 + firstId * 7 + index * 113}`,
  }));

/** What the treasury manages besides deals and liquidity. */
export function createTreasury(currencies: Currency[], people: Person[]) {
  return {
    accounts: createAccounts(currencies),
    rates: createRates(currencies),
    /** Newest first. */
    books: createBooks(people),
    operatingAccounts: createLedgerAccounts(411, operatingAccounts),
    liquidityAccounts: createLedgerAccounts(451, liquidityAccounts),
  };
}
