/*
 * Turns lists of records into CSV text and hands it to the browser as a file. A column list
 * supplies both the header line and the cells of each row, so the two stay in step. Exports with
 * fixed columns are functions prepared once by a shared factory, while the wallet reports build
 * their column lists per call, because the currencies vary. All of them end in the same method,
 * which writes the text and starts the download.
 */
import * as columns from './csv.columns';
import { type Cell, csv } from '@app/core/format/csv.writer';
import { downloadFile } from '@app/core/requests/download.file';

/** An entry of a wallet's log. */
interface WalletLog {
  amount?: number | string;
  status?: string;
  mode?: string;
  isCredited?: boolean;
  currency?: { currencyName?: string };
}

/** A company in wallet reports, with balances by currency or with transactions. */
export interface WalletReportEntry {
  email?: string;
  companyName?: string;
  country?: string;
  transactions?: WalletLog[];
  /**
   * The type is unknown because an index signature must also cover the named string and array
   * fields above.
   */
  [currency: string]: unknown;
}
export type WalletReport = readonly WalletReportEntry[];

/**
 * These modes count as money in, whatever isCredited says.
 */
const CREDITS = ['wallet_topup', 'referral_order_bonus', 'account_to_wallet'];
/**
 * These modes count as money out, even if isCredited is set.
 */
const DEBITS = ['wallet_deduction', 'user_to_escrow', 'wallet_to_account'];

const headersOf = (list: columns.Column[]) => list.map(([header]) => header);
const rowOf = (record: unknown, list: columns.Column[]) => list.map((column) => columns.cellOf(record, column));

/**
 * CSVUtils is read only when the returned function runs. The factory itself is called while that
 * object is still being built, so reading it any earlier would throw.
 */
const createDownload = (list: columns.Column[]) => (records: readonly unknown[], fileName: string) =>
  CSVUtils.downloadAsCSV(
    headersOf(list),
    records.map((record) => rowOf(record, list)),
    fileName,
  );

/**
 * A top-up of 25 EUR gives "(+) 25 EUR [completed]". Missing parts become empty text, but the
 * spaces and brackets stay.
 */
function transactionText(log: WalletLog): string {
  const { amount, currency, status } = log;
  return `${CSVUtils.symbol(log)} ${amount ?? ''} ${currency?.currencyName ?? ''} [${status ?? ''}]`;
}

/** Saves reports as CSV files. */
export const CSVUtils = {
  // Headers and cells are matched by position alone, so callers must build both in the same order.
  downloadAsCSV: (headers: readonly string[], rows: readonly (readonly Cell[])[], fileName: string) =>
    downloadFile(new Blob([csv(headers, rows)], { type: 'text/csv' }), fileName),

  downloadCreditsAsCSV: createDownload(columns.credits),
  downloadRecipientsAsCSV: createDownload(columns.recipients),
  downloadWalletsAsCSV: createDownload(columns.wallets),
  downloadRequestsAsCSV: createDownload(columns.requests),
  downloadProfilesAsCSV: createDownload(columns.profiles),
  dowloadClearbankTransactionsAsCSV: createDownload(columns.bankTransactions),
  /** Expects the transactions as the first element of a list. */
  dowloadFincrimeClearbankTransactionsAsCSV: ([transactions]: readonly (readonly unknown[])[], fileName: string) =>
    createDownload(columns.bankTransactionsWithCounterparty)(transactions, fileName),
  downloadExchangeNowOrdersAsCSV: createDownload(columns.exchangeNowOrders),
  downloadOrdersAsCSV: createDownload(columns.orders),
  downloadWithdrawalsAsCSV: createDownload(columns.withdrawals),
  dowloadLiquidityTopUps: createDownload(columns.liquidityTopUps),
  downloadReferralReportAsCSV: createDownload(columns.referrals),
  downloadWebsiteNotificationAsCSV: createDownload(columns.websiteNotifications),
  downloadAuditLogsAsCSV: createDownload(columns.auditLogs),

  downloadWalletReportAsCSV(wallets: WalletReport, fileName: string, currencyNames: readonly string[]): void {
    // Two columns per currency, kept side by side: EUR and USD give EUR - Balance, EUR - Locked
    // Balance, USD - Balance, USD - Locked Balance.
    const balances = currencyNames.flatMap((name): columns.Column[] => [
      [`${name} - Balance`, `${name}.balance`],
      [`${name} - Locked Balance`, `${name}.lockedBalance`],
    ]);
    createDownload([...columns.walletCompany, ...balances])(wallets, fileName);
  },

  downloadWalletLogReportAsCSV(wallets: WalletReport, fileName: string, currencyNames: readonly string[]): void {
    const balances = currencyNames.map((name): columns.Column => [`${name} - Balance`, `${name}.balance`]);
    createDownload([...columns.walletCompany, ...balances])(wallets, fileName);
  },

  /** Rows aren't padded to the length of the longest one. */
  downloadDailyTransactionsAsCSV(wallets: WalletReport, fileName: string): void {
    // The widest entry sets the number of transaction headers: entries with 1 and 3 transactions
    // give 3. The 0 covers an empty report, for which Math.max would return -Infinity.
    const length = Math.max(0, ...wallets.map(({ transactions }) => transactions?.length ?? 0));
    const transactionHeaders = Array.from({ length }, (_, index) => `Transaction: ${index + 1}`);
    const rows = wallets.map((entry) => [
      ...rowOf(entry, columns.walletCompany),
      ...(entry.transactions ?? []).map(transactionText),
    ]);
    CSVUtils.downloadAsCSV([...headersOf(columns.walletCompany), ...transactionHeaders], rows, fileName);
  },

  /** Returns "(+)" if a log entry adds money to the wallet, otherwise "(-)". */
  symbol({ mode = '', isCredited }: WalletLog): string {
    // The mode outranks the flag: user_to_escrow with isCredited gives "(-)", and wallet_topup
    // without it gives "(+)". The flag decides only for modes in neither list, including a missing
    // one.
    return CREDITS.includes(mode) || (isCredited && !DEBITS.includes(mode)) ? '(+)' : '(-)';
  },
};
