/*
 * Builds a report from the in-memory world as the rows its reader would get. The request's filters
 * and dates first become small test functions, which narrow the company's wallets, accounts,
 * ledger entries and orders. A table then maps report types to functions that make the rows, and
 * just the one for the requested type runs.
 */
import type { ReportPayload } from '../../src/app/domain/history/report.service';

import { containsText } from '../routes/paged';
import type { World } from '.';

/** A report as its reader gets it by email. */
export interface MailedReport {
  to: string;
  type: string;
  rows: Record<string, string | number | undefined>[];
}

/** Writes the requested report about a company. */
export function writeReport(
  { money, referrals }: World,
  companyId: number | undefined,
  request: ReportPayload,
): MailedReport {
  const { type, email, whereQueryFilters, dateFilters } = request;
  const { walletId, currencyId, accountReference, search } = whereQueryFilters as Record<
    string,
    string | number | undefined
  >;
  const { listAll, dateFrom, dateTo } = dateFilters;
  // Both bounds are included and compared in milliseconds. A missing or zero bound leaves that
  // side open, and `listAll` overrides both.
  const isInPeriod = (moment: string) =>
    listAll || ((!dateFrom || Date.parse(moment) >= dateFrom) && (!dateTo || Date.parse(moment) <= dateTo));
  // Compares as text, so the filter '7' matches the number 7. Just `undefined` means "no filter":
  // `null` or an empty text is compared like other values.
  const matchesFilter = (filter: unknown, value: unknown) => filter === undefined || `${filter}` === `${value}`;
  const wallets = money.wallets.filter((wallet) => wallet.companyId === companyId);
  // Keeps the wallet beside its account, because the writers below need the wallet's currency and
  // entries. The reference is built here, so the filter 'BA-12' finds the virtual account with id
  // 12.
  const accounts = wallets.flatMap((wallet) =>
    (wallet.walletAccounts ?? [])
      .map(({ virtualAccount }) => ({ reference: `BA-${virtualAccount.id}`, wallet }))
      .filter(({ reference }) => matchesFilter(accountReference, reference)),
  );

  /** Oldest first, each with the wallet's balance after it. */
  const statement = (selectedWallets: typeof wallets) =>
    selectedWallets.flatMap(({ id, customReferenceLabel, currency }) =>
      money.ledger
        .filter((entry) => entry.walletId === id && isInPeriod(entry.createdAt))
        .toReversed()
        .map(({ createdAt, reference, counterparty, amount, balance }) => ({
          date: createdAt,
          wallet: `${customReferenceLabel}`,
          currency: currency.currencyName,
          reference,
          details: counterparty ?? '',
          amount,
          balance,
        })),
    );
  const writers: Record<string, () => MailedReport['rows']> = {
    'Wallet Statement': () =>
      statement(
        wallets.filter((wallet) => matchesFilter(walletId, wallet.id) && matchesFilter(currencyId, wallet.currencyId)),
      ),
    'Virtual Bank Account Statement': () => statement(accounts.map(({ wallet }) => wallet)),
    'Virtual Bank Accounts List': () =>
      accounts.map(({ reference, wallet }) => ({ reference, currency: wallet.currency.currencyName })),
    'Wallet Report': () =>
      wallets
        // Uses the same search as the list itself.
        .filter((wallet) => containsText(wallet, `${search ?? ''}`))
        .map((wallet) => ({
          wallet: `${wallet.customReferenceLabel}`,
          currency: wallet.currency.currencyName,
          balance: wallet.balance,
        })),
    'Referral Report': () =>
      referrals
        .filter((referral) => referral.companyId === companyId)
        .map(({ name, email, status, createdAt }) => ({ name, email, status, invited: createdAt })),
    'Order Report': () =>
      money.orders
        .filter((order) => order.companyId === companyId && isInPeriod(order.createdAt))
        .map(({ reference, amountFrom, amountTo }) => ({ reference, amountFrom, amountTo })),
  };
  // A type without a writer gives a report with no rows instead of an error.
  return { to: `${email}`, type, rows: writers[type]?.() ?? [] };
}
