/*
 * Creates the sample transfer requests and orders of one client. `createTransfers` derives a
 * request from every ledger entry and writes the chosen type, and sometimes the counterparty, back
 * to the entry so that both tell the same story, then adds a few fundings that have no entry.
 * `createOrders` expands a table of conversions into full orders. Times are counted back from now,
 * so the data looks recent whenever it is created.
 */
import type { Currency } from '../../src/app/domain/currencies/currency';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import type { TransferRequest, TransferState, TransferType } from '../../src/app/domain/wallets/transfer.request';
import type {
  ExchangeLaterStatus,
  Order,
  OrderStatus,
  OrderTransaction,
  TransactionState,
} from '../../src/app/domain/orders/order';
import type { Wallet } from '../../src/app/domain/wallets/wallet';

import type { LedgerEntry } from './money';

const DAY = 24 * 60 * 60 * 1000;
/**
 * Accepts fractions: 0.1 is 2.4 hours ago.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();
const userRecordOf = (companyId: number, companyName: string) => ({
  companyId,
  company: { id: companyId, companyName },
});
const northgate = userRecordOf(501, 'Northgate Trading');

/** Incoming money arrives by bank, from other clients and by card. */
const incomingTypes: TransferType[] = ['iban_to_wallet', 'wallet_to_wallet', 'iban_to_wallet', 'card_to_wallet'];

/** The requests behind the ledger entries, and some that are waiting or disputed. */
export function createTransfers(ledger: LedgerEntry[], wallets: Wallet[], recipients: Recipient[]): TransferRequest[] {
  const ledgerRequests = ledger.map((entry, index) => {
    const isIncoming = Number(entry.amount) > 0;
    // Every entry must belong to one of the given wallets, because its currency is read below.
    const wallet = wallets.find(({ id }) => id === entry.walletId)!;
    // Incoming types rotate with the position in the ledger, so the entry at index 5 becomes a
    // 'wallet_to_wallet'. All outgoing money goes to an account.
    const type = isIncoming ? incomingTypes[index % incomingTypes.length] : 'wallet_to_account';
    // Changes the caller's ledger entry, not a copy.
    entry.type = type;
    // A copy, so that the user record isn't added to the wallet in the given list.
    const ownWallet = { ...wallet, userRecord: northgate };
    // The state stays 'requested' just for an outgoing entry whose wallet id divides by 4 and
    // whose own id divides by 100, such as entry 800 of wallet 8.
    const request: TransferRequest = {
      id: 10_000 + index,
      reference: entry.reference,
      companyId: 501,
      userRecord: northgate,
      type,
      // The newest payment of some wallets is still on its way.
      state: isIncoming || entry.walletId % 4 || entry.id % 100 ? 'completed' : 'requested',
      amount: Math.abs(Number(entry.amount)),
      currency: wallet.currency,
      currencyId: wallet.currencyId,
      wallet: ownWallet,
      walletId: wallet.id,
      createdAt: entry.createdAt,
    };
    // A payout that is still waiting has no acknowledgement yet.
    if (type === 'wallet_to_account' && request.state === 'completed')
      request.audits = [{ subType: 'Acknowledge Wallet Request', createdAt: entry.createdAt }];
    // Found by name, since the entry holds no recipient id. It stays undefined if no recipient has
    // that name.
    if (type === 'wallet_to_account')
      request.account = recipients.find(({ representativeName: name }) => name === entry.counterparty);
    if (type === 'iban_to_wallet')
      request.transactionSettlementResponse = { ultimateDebitorName: entry.counterparty ?? undefined };
    if (type === 'card_to_wallet') request.cardTopUpRequest = { hashedCardNumber: '411111******1111' };
    // The ledger's wallet is the receiver here, so it moves to `toWallet`, and `wallet` becomes
    // the sender's. The request's `walletId` then differs from that of its entry.
    if (type === 'wallet_to_wallet') {
      const sender = wallets.find(
        (candidate) => candidate.companyId === 611 && candidate.currencyId === wallet.currencyId,
      );
      // If the sender has no wallet in this currency, the id 9001 is used and the sending wallet
      // has no currency or balance.
      const { id: walletId = 9001 } = sender ?? {};
      entry.counterparty = 'Brightwater Foods';
      Object.assign(request, {
        toWallet: ownWallet,
        toWalletId: wallet.id,
        wallet: { ...sender, id: walletId, userRecord: userRecordOf(611, 'Brightwater Foods') },
        walletId,
      });
    }
    return request;
  });
  // Creates a request without a ledger entry. When it is completed, `completeRequest` therefore
  // finds none and moves the money then. Its small ids stay clear of those from the ledger, which
  // start at 10,000.
  const createFunding = (
    id: number,
    type: TransferType,
    state: TransferState,
    amount: number,
    wallet: Wallet,
    days: number,
  ): TransferRequest => ({
    id,
    reference: `TO-${39_000 + id}`,
    companyId: 501,
    userRecord: northgate,
    type,
    state,
    amount,
    currency: wallet.currency,
    currencyId: wallet.currencyId,
    wallet: { ...wallet, userRecord: northgate },
    walletId: wallet.id,
    purposeId: 27,
    createdAt: daysAgo(days),
  });
  // The list must have at least two wallets, and its order decides which ones get the fundings.
  const [mainWallet, payrollWallet] = wallets;
  // ISO times in UTC sort correctly as text, so comparing b with a puts the newest first. The sort
  // works on the new array and leaves the ledger's order alone.
  return [
    createFunding(1, 'account_to_wallet', 'requested', 4_200, mainWallet, 0.2),
    createFunding(2, 'card_to_wallet', 'requested', 350, mainWallet, 1.1),
    createFunding(3, 'account_to_wallet', 'requested', 18_000, payrollWallet, 2.4),
    createFunding(4, 'account_to_wallet', 'disputed', 990.5, mainWallet, 6.3),
    ...ledgerRequests,
  ].sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

/** Recent conversions: sold, bought, amount, rate, days ago, whether at the client's own rate, state. */
const sampleConversions: [string, string, number, number, number, boolean, TransactionState][] = [
  ['GBP', 'USD', 6_400, 1.3387, 0.1, false, 'order_placed'],
  ['GBP', 'EUR', 10_000, 1.1642, 0.4, false, 'outward_remittance_complete'],
  ['EUR', 'CHF', 2_750, 0.9312, 1.3, false, 'inward_remittance_pending'],
  ['USD', 'PLN', 25_000, 3.6918, 3.2, false, 'outward_remittance_complete'],
  ['EUR', 'GBP', 8_000, 0.8655, 5.1, true, 'partial'],
  ['CHF', 'GBP', 5_200, 0.9284, 7.4, false, 'inward_remittance_confirmed'],
  ['GBP', 'AED', 3_500, 4.8811, 9.6, false, 'cancelled'],
  ['PLN', 'EUR', 40_000, 0.2354, 14.3, false, 'outward_remittance_complete'],
  ['GBP', 'USD', 12_000, 1.3421, 20.8, true, 'complete'],
];
/** States in which the client's money hasn't arrived. */
const unfundedStates: TransactionState[] = ['order_placed', 'inward_remittance_pending', 'cancelled'];

export interface StoredOrder extends Order {
  /** The transfers for this order, in and out. */
  transactions?: OrderTransaction[];
}

export function createOrders(currencies: Currency[], recipients: Recipient[]): StoredOrder[] {
  // All currencies in the table must exist, because their ids are read without a check.
  const currency = (code: string) => currencies.find(({ currencyName }) => currencyName === code)!;
  // States that aren't listed here get the status 'deposit_recorded'.
  const statuses: Partial<Record<TransactionState, OrderStatus>> = {
    cancelled: 'cancelled',
    order_placed: 'recipient_added',
  };
  // Selling 6,400 at 1.3387 buys 8,567.68, rounded to cents. The table's state also serves as
  // `exchangeLaterStatus` for an order at the client's own rate; the others get `isLiveRate`
  // instead, which `orderCounts` uses to tell them apart. Money that has arrived is confirmed 0.05
  // days, or 72 minutes, after the order was created.
  const orders = sampleConversions.map(
    ([from, to, amountFrom, rate, days, isOwnRate, transactionState], index): StoredOrder => ({
      id: 3101 + index,
      reference: `${isOwnRate ? 'EL' : 'EN'}-${48_110 + index * 3}`,
      companyId: 501,
      userRecord: northgate,
      currencyFrom: currency(from),
      currencyFromId: currency(from).id,
      currencyTo: currency(to),
      currencyToId: currency(to).id,
      amountFrom,
      amountTo: Math.round(amountFrom * rate * 100) / 100,
      rate,
      deliverToWallet: true,
      isInitiatedFromWallet: false,
      isCancelled: transactionState === 'cancelled',
      status: statuses[transactionState] ?? 'deposit_recorded',
      transactionState,
      ...(isOwnRate ? { exchangeLaterStatus: transactionState as ExchangeLaterStatus } : { isLiveRate: true }),
      inwardTransactionConfirmedAt: unfundedStates.includes(transactionState) ? null : daysAgo(days - 0.05),
      createdAt: daysAgo(days),
      updatedAt: daysAgo(days),
    }),
  );
  const accountTo = recipients.find(({ representativeName: name }) => name === 'Harbour & Pine Inc.')!;
  // Makes the newest order the one that pays a recipient instead of a wallet. The recipient must
  // be in the given list, or reading its id fails.
  Object.assign(orders[0], { deliverToWallet: false, accountTo, depositAccountId: accountTo.id });
  return orders;
}
