/*
 * Computes the figures for the operators' dashboard, the statistics cards and the investors'
 * pages, and creates sample refused sign-ins. `accountOwners` chooses the people who count as
 * clients, and `clientGroups` and `startOfPeriod` supply the tests and cutoffs that the figures
 * share. Cards and trends are tables of functions by action, so just the requested one is
 * calculated, afresh from the world on each call. The one state kept here is the counter for
 * sign-in ids.
 */
import { startOfDay, subDays, subMonths } from 'date-fns';

import { EClientStatus } from '../../src/app/core/session/company';
import { EOnboardingVersion, EPlatformAccessType, type UserRecord } from '../../src/app/core/session/user.record';
import { fxAmount } from '../../src/app/domain/orders/order.amounts';
import type { Order, TransactionState } from '../../src/app/domain/orders/order';

import { fundingTypes } from './payment-approvals';
import type { Person } from './people';
import type { World } from '.';

/** The owners of companies' accounts, who represent clients in operators' lists. */
export const accountOwners = (world: World): UserRecord[] =>
  world.people
    .map(({ record }) => record)
    .filter(
      ({ accessType, roleName }) =>
        accessType === EPlatformAccessType.NORMAL_CLIENT && roleName === 'CLIENT_SUPER_ADMIN',
    );

/** The clients that each figure counts. The lists behind the figures use the same tests. */
export function clientGroups({ money, kycDocuments }: World) {
  const documentCountOf = ({ id }: UserRecord) => kycDocuments.filter(({ userRecordId }) => userRecordId === id).length;
  // Orders are linked to a client through the company, so owners of the same company share them.
  // Without a test, one order of any kind is enough.
  const hasOrder = ({ companyId }: UserRecord, matches: (order: Order) => boolean = () => true) =>
    money.orders.some((order) => order.companyId === companyId && matches(order));
  return {
    verified: ({ company }: UserRecord) => !!company?.isKYBDone,
    // A client without a company counts as unverified.
    unverified: ({ company }: UserRecord) => !company?.isKYBDone,
    traded: (client: UserRecord) => hasOrder(client),
    completed_exchange_now: (client: UserRecord) =>
      hasOrder(client, ({ transactionState }) => transactionState === 'outward_remittance_complete'),
    completed_exchange_later: (client: UserRecord) =>
      hasOrder(client, ({ exchangeLaterStatus }) => exchangeLaterStatus === 'complete'),
    // The four document groups don't overlap and cover every count: 0, then 1 to 2
    // (`atleastThreeDocs`), 3 to 6, and 7 or more. A client with 2 documents is in
    // `atleastThreeDocs`, one with 6 in `threeToSixDocuments`.
    moreThanSixDocuments: (client: UserRecord) => documentCountOf(client) > 6,
    threeToSixDocuments: (client: UserRecord) => documentCountOf(client) >= 3 && documentCountOf(client) <= 6,
    atleastThreeDocs: (client: UserRecord) => documentCountOf(client) > 0 && documentCountOf(client) < 3,
    noDocs: (client: UserRecord) => !documentCountOf(client),
  } satisfies Record<string, (client: UserRecord) => boolean>;
}

/** The start of a period, as the lists behind the figures calculate it. */
export function startOfPeriod(days = 'all'): number {
  // The key 30 means one calendar month, not 30 days. All starts are moved back to midnight, so 0
  // covers today from its beginning.
  const starts: Record<string, Date> = { 0: new Date(), 7: subDays(new Date(), 7), 30: subMonths(new Date(), 1) };
  // Other keys, 'all' among them, give 0, which as a time in milliseconds lies before any recent
  // date and so sets no real limit.
  return starts[days] ? startOfDay(starts[days]).getTime() : 0;
}

/**
 * Counts equal values in the order in which they first appear, and skips missing and empty ones.
 * For the field 'exchangeLaterStatus', the values 'partial', 'complete', 'partial' give an entry
 * for 'partial' with count 2 and one for 'complete' with count 1.
 */
const tally = <K extends string>(field: K, values: (string | undefined)[]) =>
  [...Map.groupBy(values.filter(Boolean), String)].map(
    ([value, group]) => ({ [field]: value, count: group.length }) as Record<K, string> & { count: number },
  );

/** Groups states like the operators' lists do: unpaid orders are pending too, and all completed ones count as one state. */
const countedState = ({ transactionState = 'order_placed' }: Order): TransactionState => {
  if (transactionState === 'order_placed') return 'inward_remittance_pending';
  const isCompleted = ['completed', 'wallet_transfer_completed'].includes(transactionState);
  return isCompleted ? 'outward_remittance_complete' : transactionState;
};

/** Counts orders by state: those at live rates by where their money is, others by how much of them is sold. */
export function orderCounts({ money }: World, since = 0) {
  // An order without a date parses to NaN, which fails the comparison, so it is left out even when
  // `since` is 0.
  const orders = money.orders.filter(({ createdAt = '', archive }) => !archive && Date.parse(createdAt) >= since);
  // The first list skips cancelled orders and those without a live rate. The second takes all
  // remaining orders and relies on `tally` to drop those without an `exchangeLaterStatus`.
  return {
    exchangeNowOrderCount: tally(
      'transactionState',
      orders.filter(({ isLiveRate, isCancelled }) => isLiveRate && !isCancelled).map(countedState),
    ),
    exchangeLaterOrderCount: tally(
      'exchangeLaterStatus',
      orders.map(({ exchangeLaterStatus }) => exchangeLaterStatus),
    ),
  };
}

export function platformStatistics(world: World) {
  const { orders, requests } = world.money;
  // Groups by id, because a Map compares objects by identity and equal currencies may be separate
  // objects. Archived orders are included here, unlike in `orderCounts`.
  const ordersByCurrency = Map.groupBy(orders, ({ currencyFrom }) => currencyFrom.id);
  return {
    ...orderCounts(world),
    // Both figures match the lists that the dashboard opens.
    waitingRequests: requests.filter(
      ({ archive, state, type }) => !archive && state === 'requested' && fundingTypes.includes(type),
    ).length,
    waitingUsers: accountOwners(world)
      .filter(({ onboardingData }) => onboardingData?.onboardingVersion !== EOnboardingVersion.V4)
      .filter(clientGroups(world).unverified).length,
    orderSummary: [...ordersByCurrency].map(([currencyFromId, currencyOrders]) => ({
      currencyFromId,
      amount: currencyOrders.reduce((sum, order) => sum + fxAmount(order), 0).toFixed(2),
    })),
  };
}

type Figures = Record<string, number | UserRecord[]>;

/** The figures of the statistics cards, by action. */
export function cardFigures(world: World, action: string, query: Record<string, string>): unknown {
  const since = startOfPeriod(query['days']);
  const isNew = query['showNewOnboarding'] === 'true';
  // Takes either the V4 clients or all the others, depending on `isNew`. A client with no joining
  // date is left out for every period, since NaN fails the comparison.
  const clients = accountOwners(world).filter(
    ({ onboardingData, profile }) =>
      (onboardingData?.onboardingVersion === EOnboardingVersion.V4) === isNew &&
      Date.parse(profile!.createdAt ?? '') >= since,
  );
  const groups = clientGroups(world);
  const count = (test: (client: UserRecord) => boolean) => clients.filter(test).length;
  const countInState = (state: string) => count(({ onboardingData }) => onboardingData?.onboardingState === state);
  // The keys are the actions that can be requested. Another action gives `undefined`.
  const cards: Record<string, () => Figures | object[]> = {
    'kyc-stats': () => ({ kycPending: count(groups.unverified), kycCompleted: count(groups.verified) }),
    'onboarding-state-stats': () => ({
      total: clients.length,
      completed: countInState('complete'),
      shufti: countInState('shufti_verification'),
      kyb: countInState('kyb_verification'),
      personal: countInState('personal_details'),
      business: countInState('business_details'),
      company: countInState('company_details'),
      email: countInState('email_verification'),
    }),
    'order-stats': () => orderCounts(world, since) as unknown as Figures,
    'referral-stats': () => {
      // Unlike the clients above, a referral without a date still counts when the period has no
      // start.
      const recent = world.referrals.filter(({ createdAt = '' }) => !since || Date.parse(createdAt) >= since);
      // The counts carry no status, so a reader must rely on their order: accepted first, then
      // pending.
      return ['accepted', 'pending'].map((countedStatus) => ({
        count: recent.filter(({ status }) => status === countedStatus).length,
      }));
    },
    'account-stats': () => ({
      onboarded: clients.length,
      verified: count(groups.verified),
      unverified: count(groups.unverified),
      traded: clients.filter(groups.traded),
      completedExchangeNow: clients.filter(groups.completed_exchange_now),
      completedExchangeLater: clients.filter(groups.completed_exchange_later),
    }),
    'document-stats': () => ({
      moreThanSixDocuments: count(groups.moreThanSixDocuments),
      noDocs: count(groups.noDocs),
      threeToSixDocuments: count(groups.threeToSixDocuments),
      atleastThreeDocs: count(groups.atleastThreeDocs),
    }),
    'transaction-stats': () => {
      // This card splits clients at one month ago and ignores the `days` filter.
      const start = subMonths(new Date(), 1).getTime();
      // Ledger entries know just their company, so joining dates are looked up by it. If a company
      // has several owners, the last one's date applies.
      const joiningDates = new Map(
        accountOwners(world).map(({ companyId, profile }) => [companyId, profile!.createdAt ?? '']),
      );
      const wantsNew = query['userType'] === 'new_user';
      // `>=` binds tighter than `===`, so this reads as "has joined recently" equals "new users
      // wanted". A company with no known joining date compares as false and belongs to the
      // existing users.
      const entries = world.money.ledger.filter(
        ({ companyId }) => Date.parse(joiningDates.get(companyId) ?? '') >= start === wantsNew,
      );
      // The first ten characters of the time are its date. In the result `createdAt` holds the
      // number of entries on that day, and days without entries are absent.
      return [...Map.groupBy(entries, ({ createdAt }) => createdAt.slice(0, 10))].map(([createdDate, dayEntries]) => ({
        createdDate,
        createdAt: dayEntries.length,
      }));
    },
  };
  return cards[action]?.();
}

interface MonthEntry {
  month: number;
  year: number;
  /**
   * Text for revenue, where `toFixed` keeps two decimals, and a number in the other trends.
   */
  count: number | string;
}

/**
 * `getMonth` counts from zero, so 1 is added to make January 1.
 */
const monthOf = (moment: string) => {
  const date = new Date(moment);
  return { month: date.getMonth() + 1, year: date.getFullYear() };
};

/** The trends that investors see, with an entry for each event or a total for each month. */
export function investorTrend(world: World, action: string, from: number, to: number): unknown {
  // Both ends are included. A missing date is never within the range, so `splitNewAndExisting`
  // puts a client without one among the existing users.
  const isWithin = (moment = '') => Date.parse(moment) >= from && Date.parse(moment) <= to;
  const clients = accountOwners(world);
  const isNew = ({ profile }: UserRecord) => isWithin(profile?.createdAt);
  // Sorting the texts first puts the months in order, since a Map keeps its groups in order of
  // first appearance. Two moments in February and one in January give January with 1, then
  // February with 2. Months without moments are absent.
  const byMonth = (moments: string[]): MonthEntry[] =>
    [...Map.groupBy(moments.toSorted(), (moment) => moment.slice(0, 7))].map(([, monthMoments]) => ({
      ...monthOf(monthMoments[0]),
      count: monthMoments.length,
    }));
  // Here new means that the client joined between `from` and `to`. Each client is in exactly one
  // of the two lists.
  const splitNewAndExisting = (trendOf: (users: UserRecord[]) => MonthEntry[]) => ({
    newUsers: trendOf(clients.filter(isNew)),
    existingUsers: trendOf(clients.filter((client) => !isNew(client))),
  });
  const ledgerEntriesOf = (users: UserRecord[]) => {
    // The set keeps a company's entries from being searched for once per owner and makes the
    // lookup quick.
    const companies = new Set(users.map(({ companyId }) => companyId));
    return world.money.ledger.filter(({ companyId, createdAt }) => companies.has(companyId) && isWithin(createdAt));
  };
  const trends: Record<string, () => unknown> = {
    'signup-trend': () => byMonth(clients.filter(isNew).map(({ profile }) => profile!.createdAt!)),
    'active-user-trend': () =>
      splitNewAndExisting((users) => {
        // Joins month and company into one key, such as '2025-01 501', so that the set below
        // counts a company once a month however many entries it has.
        const activeMonths = ledgerEntriesOf(users).map(
          ({ companyId, createdAt }) => `${createdAt.slice(0, 7)} ${companyId}`,
        );
        // Gives an entry of 1 for each active company and month, not a total. The first seven
        // characters of the key are the month again.
        return [...new Set(activeMonths)].toSorted().map((entry) => ({ ...monthOf(entry.slice(0, 7)), count: 1 }));
      }),
    'transaction-trend': () =>
      splitNewAndExisting((users) => byMonth(ledgerEntriesOf(users).map(({ createdAt }) => createdAt))),
    // Payments bring in 0.3 percent of their amount.
    'revenue-trend': () =>
      splitNewAndExisting((users) => {
        // Outgoing money has a negative amount, so this keeps payments and drops deposits. The sum
        // below subtracts the amounts to become positive: -1000 and -500 make 1500, which gives
        // '4.50'.
        const payments = ledgerEntriesOf(users).filter(({ amount }) => Number(amount) < 0);
        // The groups follow the order of the ledger, so they are sorted by month afterwards.
        return [...Map.groupBy(payments, ({ createdAt }) => createdAt.slice(0, 7))]
          .toSorted(([a], [b]) => a.localeCompare(b))
          .map(([, monthPayments]) => ({
            ...monthOf(monthPayments[0].createdAt),
            count: (monthPayments.reduce((sum, { amount }) => sum - Number(amount), 0) * 0.003).toFixed(2),
          }));
      }),
    'churn-trend': () =>
      splitNewAndExisting((users) =>
        users
          .filter(({ company }) => [EClientStatus.INACTIVE, EClientStatus.DELETED].includes(company!.status!))
          .filter(({ profile }) => isWithin(profile?.lastLoginAt))
          .map(({ profile }) => ({ ...monthOf(profile!.lastLoginAt!), count: 1 })),
      ),
  };
  return trends[action]?.();
}

/** Growth in percent. */
const growth = (now: number, before: number) => (before ? Math.round(((now - before) / before) * 1000) / 10 : 0);

/**
 * Works out the totals and averages over the whole ledger, with no period to choose. The rounding
 * is left to the end, so that the averages start from the exact revenue.
 */
export function investorFigures(world: World) {
  const clients = accountOwners(world);
  const { ledger } = world.money;
  const monthAgo = subMonths(new Date(), 1).getTime();
  const yearAgo = subMonths(new Date(), 12).getTime();
  // A client without a joining date isn't counted here and therefore appears among the new users.
  const joinedBefore = (moment: number) =>
    clients.filter(({ profile }) => Date.parse(profile!.createdAt ?? '') < moment).length;
  // Counts the months that have entries, not those that have passed. The 1 for an empty ledger
  // avoids dividing by zero, as it does for the active companies below.
  const months = new Set(ledger.map(({ createdAt }) => createdAt.slice(0, 7))).size || 1;
  // Counts distinct companies. The end is excluded, so an entry made exactly at `monthAgo` belongs
  // to the later window and isn't counted in both.
  const activeWithin = (from: number, to: number) =>
    new Set(
      ledger
        .filter(({ createdAt }) => Date.parse(createdAt) >= from && Date.parse(createdAt) < to)
        .map(({ companyId }) => companyId),
    ).size;
  const activeCompanies = activeWithin(0, Date.now()) || 1;
  // `Math.max` turns incoming money into 0: an amount of -1000 adds 3 and one of 1000 adds
  // nothing.
  const revenue = ledger.reduce((sum, { amount }) => sum + Math.max(0, -Number(amount)) * 0.003, 0);
  return {
    totalUsers: clients.length,
    newUsersLastMonth: clients.length - joinedBefore(monthAgo),
    totalTransactions: ledger.length,
    totalRevenue: Math.round(revenue * 100) / 100,
    currenciesTraded: new Set(world.money.orders.map(({ currencyFrom }) => currencyFrom.id)).size,
    activeUserCAGR: growth(activeWithin(monthAgo, Date.now()), activeWithin(0, monthAgo)),
    newUserCAGR: growth(clients.length, joinedBefore(yearAgo)),
    avgMonthlyTransactionPerUser: Math.round((ledger.length / months / activeCompanies) * 10) / 10,
    avgMonthlyRevenuePerUser: Math.round((revenue / months / activeCompanies) * 100) / 100,
    avgCAC: 214,
  };
}

/**
 * Shared by all callers and not reset with a new world, so ids stay unique while the module is
 * loaded. The first is 7001.
 */
let lastLoginId = 7000;

/**
 * The id must be raised before the address is made, because the address's last two parts come from
 * it: 7001 gives 1 and 7. Without a person, `userRecord` is undefined, which marks an unknown
 * email.
 */
export const refusedLogin = (email: string, person?: Person, createdAt = new Date().toISOString()) => ({
  id: ++lastLoginId,
  email,
  createdAt,
  ipAddress: `185.14.${lastLoginId % 250}.${(lastLoginId * 7) % 250}`,
  userRecord: person && {
    reference: person.record.company?.reference,
    role: person.record.accessType,
    showNewOnboarding: !!person.record.onboardingData?.showNewOnboarding,
    profile: person.record.profile,
    company: person.record.company,
  },
});

/** Refused sign-ins of clients and of unknown people. */
export const createRefusedLogins = (people: Person[]) =>
  Array.from({ length: 23 }, (_, index) => {
    // The gaps widen with the index, newest first: 2, 4, 10 and 20 hours ago, up to 970 hours, or
    // about 40 days, for the last one.
    const createdAt = new Date(Date.now() - (index * index + 1) * 3_600_000 * 2).toISOString();
    // Applies to the indexes 3, 11 and 19.
    if (index % 8 === 3) return refusedLogin(`office${index}@unknown.example`, undefined, createdAt);
    // Steps through the people by 11 and wraps around at the end, so neighbouring sign-ins tend to
    // differ. The list must not be empty, or there is no record to read.
    const person = people[(index * 11) % people.length];
    return refusedLogin(person.record.profile!.email!, person, createdAt);
  });
