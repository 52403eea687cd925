/*
 * Builds sample orders for the generated clients and answers the operators' order queries.
 * createClientOrders turns each row of the sample table into a full order with its transactions
 * and audits, and returns the recipients it made so that the caller can store them with the
 * others. For a query, orderTestFor combines the requested filters into a single test, using
 * statusTest for the status lists, while newestFirst supplies the orders in sequence. Search texts
 * and sorted lists are cached in weak maps, which rely on order objects being kept and changed in
 * place.
 */
import { VENDOR_CONVERTED } from '../../src/app/admin/orders/settlement/escrow.methods';
import type { OrderStatus, TransactionState } from '../../src/app/domain/orders/order';
import { moneyOfOrder } from '../../src/app/domain/orders/money.location';
import { isAbandoned, isSettled } from '../../src/app/domain/orders/order.rules';
import { refundOf } from '../../src/app/domain/orders/refund';
import type { Recipient } from '../../src/app/domain/wallets/recipient';

import type { Money } from './money';
import type { Person } from './people';
import type { StoredOrder } from './transfers';

/**
 * In milliseconds, to turn the table's hours into timestamps.
 */
const HOUR = 60 * 60 * 1000;
/**
 * The company id that owns the platform's own accounts, as opposed to those of clients.
 */
const LUMRA_ID = 1;

/** Index of the business, sold, bought, amount, rate, hours ago, status, state, executed rate. */
const sampleOrders: [number, string, string, number, number, number, OrderStatus, TransactionState, number?][] = [
  [0, 'GBP', 'EUR', 25_000, 1.1642, 0.4, 'deposit_recorded', 'inward_remittance_pending'],
  [1, 'GBP', 'USD', 18_250, 1.3361, 0.8, 'deposit_recorded', 'inward_remittance_confirmed'],
  [3, 'GBP', 'EUR', 3_975, 1.1655, 1.6, 'deposit_recorded', 'inward_remittance_disputed'],
  [4, 'EUR', 'CHF', 64_000, 0.9201, 3, 'deposit_recorded', 'inward_remittance_confirmed', 0.9233],
  [7, 'EUR', 'GBP', 7_400, 0.8571, 5, 'deposit_recorded', 'outward_remittance_disputed', 0.8589],
  [9, 'GBP', 'PLN', 48_912, 4.9312, 8, 'recipient_added', 'order_placed'],
  [12, 'USD', 'EUR', 30_000, 0.8689, 12, 'deposit_recorded', 'inward_remittance_pending'],
  [15, 'GBP', 'EUR', 12_600, 1.1637, 26, 'deposit_recorded', 'outward_remittance_complete', 1.1671],
  [17, 'GBP', 'USD', 250_000, 1.3348, 31, 'deposit_recorded', 'outward_remittance_complete', 1.3374],
  // These have payouts in the queues.
  [20, 'GBP', 'EUR', 41_300, 1.1644, 28, 'deposit_recorded', 'inward_remittance_confirmed', 1.1672],
  [22, 'EUR', 'GBP', 16_750, 0.8577, 30, 'deposit_recorded', 'inward_remittance_confirmed', 0.8592],
  [25, 'USD', 'EUR', 92_000, 0.8693, 33, 'deposit_recorded', 'outward_remittance_complete', 0.8711],
  [27, 'GBP', 'USD', 8_640, 1.3352, 36, 'deposit_recorded', 'inward_remittance_confirmed', 1.3381],
  [29, 'EUR', 'CHF', 23_400, 0.9204, 40, 'deposit_recorded', 'inward_remittance_confirmed', 0.9227],
];

/** Orders of the generated clients in various states, and their recipients. */
export function createClientOrders(
  people: Person[],
  { currencies, recipients }: Pick<Money, 'currencies' | 'recipients'>,
) {
  // Filled as a side effect of the mapping below, one recipient for each order.
  const accounts: Recipient[] = [];
  // The code must be among the given currencies. The assertion only silences the type check, and a
  // missing one fails when its id is read.
  const currency = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!;
  const orders = sampleOrders.map(
    ([clientIndex, from, to, amountFrom, rate, hours, status, transactionState, executedRate], index): StoredOrder => {
      // Generated clients have consecutive record ids from 1001, so index 4 means record 1005. The
      // clients must have been created before, or this throws.
      const { record } = people.find(({ record }) => record.id === 1001 + clientIndex)!;
      // A payout goes to someone else's account in the bought currency, so the self accounts are
      // left out.
      const candidates = recipients.filter(
        (recipient) => recipient.currency?.currencyName === to && !recipient.isSelfAccount,
      );
      // The modulo spreads orders over the matching recipients. Each order gets a copy with its
      // own id and reference, so two orders that start from the same recipient don't share an
      // account. At least one candidate is needed: without one, the account would consist of
      // nothing but an id and a reference.
      const account = {
        ...candidates[index % candidates.length],
        id: 1901 + index,
        reference: `R-${63_100 + index * 7}`,
      };
      // The stored copy belongs to the client who placed the order, whoever owned the recipient it
      // was made from.
      accounts.push({ ...account, companyId: record.companyId });
      // Relative to the moment of creation, so the orders look recent whenever the world is built.
      // 0.4 hours means 24 minutes ago.
      const createdAt = new Date(Date.now() - hours * HOUR).toISOString();
      const escrowAccount = {
        representativeName: 'Lumra Client Escrow',
        bankName: 'Clearbank',
        accountNumber: '20790001',
      };
      // Rounded to two decimals: 3 975 at 1.1655 is 4 632.8625, which becomes 4 632.86. The agreed
      // rate is used, not the executed one.
      const amountTo = Math.round(amountFrom * rate * 100) / 100;
      // Only funded orders receive an inward transaction below. The row with the status
      // recipient_added has none.
      const isFunded = status === 'deposit_recorded';
      // True for every third order from the second on, that is for indexes 1, 4, 7, 10 and 13. The
      // other orders are paid from a bank.
      const isInitiatedFromWallet = index % 3 === 1;
      // The deposit, in the sold currency and for the full amount.
      const inward = {
        mode: 'user_to_escrow' as const,
        amount: amountFrom,
        isInitiatedFromWallet,
        transactionID: `TX-${880_412 + index * 31}`,
        gatewayTransactionID: `CLR-${27_300_118 + index * 977}`,
        createdAt,
        accountFrom: { bankName: ['Alder Bank', 'Northern Mutual', 'Quay & Co'][index % 3] },
        accountTo: escrowAccount,
      };
      // The payout, in the bought currency. It is attached only once the state is
      // outward_remittance_complete.
      const outward = {
        mode: 'escrow_to_user' as const,
        amount: amountTo,
        transactionID: `PO-${41_207 + index * 3}`,
        accountFrom: escrowAccount,
        accountTo: account,
        createdAt,
      };
      // The status, state and executed rate decide the history. The EUR to CHF order over 64 000,
      // for example, is funded and has an executed rate, so it gets a deposit and a
      // VENDOR_CONVERTED audit, but no payout. One timestamp serves the order and its whole
      // history. The user record is the client's own object, not a copy, so later changes to the
      // client show in the order.
      return {
        id: 3201 + index,
        reference: `EN-${73_281 + index * 3}`,
        status,
        transactionState,
        companyId: record.companyId,
        userRecordId: record.id,
        userRecord: record,
        currencyFrom: currency(from),
        currencyFromId: currency(from).id,
        currencyTo: currency(to),
        currencyToId: currency(to).id,
        amountFrom,
        amountTo,
        rate,
        executedRate,
        isLiveRate: true,
        deliverToWallet: false,
        depositAccount: account,
        depositAccountId: Number(account.id),
        accountTo: account,
        inwardTransactionConfirmedAt:
          isFunded && !transactionState.startsWith('inward_remittance_p') ? createdAt : null,
        transactions: [
          ...(isFunded ? [inward] : []),
          ...(transactionState === 'outward_remittance_complete' ? [outward] : []),
        ],
        audits: [
          ...(executedRate ? [{ subType: VENDOR_CONVERTED, createdAt }] : []),
          ...(transactionState === 'outward_remittance_complete'
            ? [{ subType: 'Acknowledge Outward Transfer', createdAt }]
            : []),
        ],
        isInitiatedFromWallet,
        createdAt,
        updatedAt: createdAt,
      };
    },
  );
  // The platform's own accounts, to which operators can withdraw.
  const platformAccounts = ['GBP', 'EUR'].map((code, index): Recipient => {
    // The platform's accounts are modelled on an existing self account in each currency, which
    // must therefore be among the recipients. Name, id, reference and owner are replaced, and the
    // rest is kept.
    const recipient = recipients.find(
      ({ currency, isSelfAccount }) => isSelfAccount && currency?.currencyName === code,
    )!;
    const name = { beneficiaryCompanyName: 'Lumra Treasury', representativeName: 'Lumra Treasury' };
    return { ...recipient, ...name, id: 1951 + index, reference: `R-${63_900 + index}`, companyId: LUMRA_ID };
  });
  // Client accounts have ids from 1901 and platform accounts from 1951. More than 50 sample orders
  // would make the two ranges collide.
  return { orders, accounts: [...accounts, ...platformAccounts] };
}

/**
 * The keys are compared with the requested name letter by letter, so respelling one here would
 * leave its list empty. The undefined under inward_transfer_pending catches orders that have no
 * transaction state yet.
 */
const statesByFilter: Record<string, (TransactionState | undefined)[]> = {
  completed: ['outward_remittance_complete', 'completed', 'wallet_transfer_completed'],
  refunded: ['refunded'],
  disputed: ['inward_remittance_disputed', 'outward_remittance_disputed'],
  inward_transfer_pending: [undefined, 'order_placed'],
  inward_transfer_disputed: ['inward_remittance_disputed'],
  inward_acknowledement_pending: ['inward_remittance_pending'],
  outward_transfer_pending: ['inward_remittance_confirmed'],
  outward_transfer_disputed: ['outward_remittance_disputed'],
};
/**
 * These are compared with the result of marketplaceStatusOf instead of the transaction state.
 */
const marketplaceStatusesByFilter: Record<string, string[]> = {
  marketplace_pending: ['pending'],
  marketplace_partial: ['partial', 'partial_complete'],
  marketplace_completed: ['complete'],
  marketplace_incomplete: ['incomplete'],
};

/**
 * Orders in these states leave the pending list, except for those whose remainder is still on the
 * platform after a partial refund.
 */
const finalStates = new Set<string | undefined>([
  ...statesByFilter['completed'],
  ...statesByFilter['refunded'],
  'cancelled',
  'expired',
]);
/**
 * Keyed by the order object, so an entry can be freed along with its order. The text isn't
 * computed again, so the searched values of an order shouldn't change after the first search.
 */
const searchTexts = new WeakMap<StoredOrder, string>();

/** The text that a search looks through. */
function searchTextOf(order: StoredOrder): string {
  const { reference, userRecord, amountFrom, amountTo, accountTo } = order;
  const cachedText = searchTexts.get(order);
  if (cachedText) return cachedText;
  // Missing values become empty text when joined. The first sample order gives "en-73281
  // alderbrook provisions 25000 29105" followed by the recipient's name. Amounts have no
  // separators, so a search for 25,000 doesn't match that amount.
  const searchedValues = [
    reference,
    userRecord?.company?.companyName,
    amountFrom,
    amountTo,
    accountTo?.representativeName,
  ];
  // Lower case, to match the search words that orderTestFor also converts.
  const text = searchedValues.join(' ').toLowerCase();
  searchTexts.set(order, text);
  return text;
}

/** An order's status on the marketplace. One that settles part of a trade is pending until it is settled or abandoned. */
function marketplaceStatusOf(order: StoredOrder): string | undefined {
  // Orders that aren't internal carry their marketplace status themselves. It may be undefined,
  // and then no marketplace list includes them.
  if (!order.isInternal) return order.exchangeLaterStatus;
  return isSettled(order) ? 'complete' : isAbandoned(order) ? 'incomplete' : 'pending';
}

/** Whether the rest of a partly refunded order is still waiting here. It isn't if it was already paid out. */
const hasRemainderOnPlatform = (order: StoredOrder) =>
  !!refundOf(order)?.remaining && !!moneyOfOrder(order, order.transactions ?? []).onPlatform;

/** Returns a test for one of the operators' lists, named after a status or a group of pending orders. */
function statusTest(name = 'all'): (order: StoredOrder) => boolean {
  // The only list that mixes archived orders with the others. All the later tests exclude them,
  // apart from the archived list itself.
  if (name === 'all') return () => true;
  if (name === 'archived') return ({ archive }) => !!archive;
  if (name === 'pending')
    return (order) =>
      !order.archive &&
      !order.isCancelled &&
      (!finalStates.has(order.transactionState) || hasRemainderOnPlatform(order));
  // The client was told that the payout is on its way.
  if (name === 'outward_acknowledged') return ({ archive, outwardAcknowledge }) => !archive && !!outwardAcknowledge;
  // This must come before the lookup below, as it reads the order's status instead of its
  // transaction state. The sample order with the status recipient_added and the state order_placed
  // isn't in this list, but it is in inward_transfer_pending.
  if (name === 'order_placed') return ({ archive, status }) => !archive && status === name;
  // Built once for each test instead of once for each order. A name that is in neither table gives
  // an empty set, so its list has no orders.
  const matching = new Set<string | undefined>(marketplaceStatusesByFilter[name] ?? statesByFilter[name]);
  return name in marketplaceStatusesByFilter
    ? (order) => !order.archive && matching.has(marketplaceStatusOf(order))
    : ({ archive, transactionState }) => !archive && matching.has(transactionState);
}

/**
 * An order paid from a wallet and delivered to a bank gives wallet_in_bank_out. The queries use
 * the same spelling.
 */
const modeOf = ({ isInitiatedFromWallet, deliverToWallet }: StoredOrder) =>
  `${isInitiatedFromWallet ? 'wallet' : 'bank'}_in_${deliverToWallet ? 'wallet' : 'bank'}_out`;

/**
 * Keyed by the stored array itself, so a copy of that array would be sorted anew.
 */
const sortedOrders = new WeakMap<StoredOrder[], StoredOrder[]>();

/** Orders keep their creation date and are never removed, so only new ones make it necessary to sort again. */
export function newestFirst(orders: StoredOrder[]): StoredOrder[] {
  const cachedOrders = sortedOrders.get(orders);
  // Only the length is compared, so replacing an order in the array by another object would go
  // unnoticed. The cached list is handed out without copying, and callers mustn't reorder it or
  // add to it.
  if (cachedOrders?.length === orders.length) return cachedOrders;
  // ISO timestamps in UTC sort as text in the order of time. The stored array keeps its own
  // sequence, and orders with equal timestamps stay in that sequence.
  const list = orders.toSorted((a, b) => (a.createdAt < b.createdAt ? 1 : a.createdAt > b.createdAt ? -1 : 0));
  sortedOrders.set(orders, list);
  return list;
}

/** Returns a test for the orders that an operator requests. Unset filters are skipped, as there may be many orders. */
export function orderTestFor(query: Record<string, string>): (order: StoredOrder) => boolean {
  const { filter, nestedFilter, marketplace, mode, modeFilters = 'all', dateFrom, dateTo } = query;
  const text = (query['searchQuery'] ?? '').trim().toLowerCase();
  // The only value of mode that has an effect. For the other combinations, modeFilters takes the
  // mode's name directly.
  const requiredMode = mode === 'wallet-to-wallet' ? 'wallet_in_wallet_out' : undefined;
  // A list such as "1,2" becomes a set of the numbers 1 and 2. The conversion matters, since a set
  // of texts wouldn't contain a numeric currency id. Empty or missing lists stay falsy and add no
  // test.
  const [soldIds, boughtIds] = [query['currencyFromIds'], query['currencyToIds']].map(
    (ids) => ids && new Set(ids.split(',').map(Number)),
  );
  // The query sends milliseconds as text, and the orders hold ISO text, so the bounds are
  // converted once instead of every order's date. "0" is a non-empty text and gives
  // 1970-01-01T00:00:00.000Z. Text that isn't a number throws a RangeError here. Both bounds are
  // inclusive.
  const [from, to] = [dateFrom, dateTo].map((time) => time && new Date(Number(time)).toISOString());
  // Each entry is a test or a falsy value where the filter isn't set. For marketplace, "true" asks
  // for orders without a live rate, and any other non-empty value for those with one. A missing
  // filter reaches statusTest as undefined and becomes "all". The text search comes last, so it
  // only runs on orders that passed the rest.
  const tests: (((order: StoredOrder) => boolean) | '' | false | undefined)[] = [
    marketplace && (({ isLiveRate }) => (marketplace === 'true') === !isLiveRate),
    // The archived filter is nested in the pending one, which excludes archived orders.
    filter !== 'all' && nestedFilter !== 'archived' && statusTest(filter),
    nestedFilter && statusTest(nestedFilter),
    requiredMode && ((order) => modeOf(order) === requiredMode),
    modeFilters !== 'all' && ((order) => modeOf(order) === modeFilters),
    soldIds && (({ currencyFrom }) => soldIds.has(currencyFrom.id)),
    boughtIds && (({ currencyTo }) => boughtIds.has(currencyTo.id)),
    from && (({ createdAt }) => createdAt >= from),
    to && (({ createdAt }) => createdAt <= to),
    text && ((order) => searchTextOf(order).includes(text)),
  ];
  const activeTests = tests.filter((test) => !!test);
  // An order has to pass every active test, and the first failure ends the check.
  return (order) => activeTests.every((test) => test(order));
}
