/*
 * Turns wallets and wallet log entries into report rows, one per company. Each of the row
 * functions fills a new Companies and returns its rows, so no state is kept between reports. Two
 * of them add up balances per currency, and dailyRows collects transactions instead. The start of
 * the referral week is worked out separately from the date alone.
 */
import { startOfDay, subDays } from 'date-fns';

import { add } from '@app/core/format/amount';
import type { UserRecord } from '@app/core/session/user.record';
import type { WalletReport, WalletReportEntry } from '@app/domain/exports/csv.utils';
import type { OwnedWallet, WalletLog } from './reports.service';
import { today } from '@brio/now';

interface Balance {
  balance: number;
  lockedBalance?: number;
}

/** One entry per company, in order of appearance. Several companies may share an email address. */
class Companies {
  private readonly entries = new Map<unknown, WalletReportEntry>();

  get rows(): WalletReport {
    return [...this.entries.values()];
  }

  entryFor({ company, companyId }: UserRecord): WalletReportEntry {
    const { id = companyId, email, companyName, country } = company!;
    // An id of 0 is a valid key. The email address is used only if there is no id, because
    // companies that share an address would otherwise be merged.
    const key = id ?? email;
    const existing = this.entries.get(key) ?? {};
    // Each call stores a new object, so changes must go to the entry returned last. The email
    // address and country come from the newest record, while the first known company name is kept.
    const entry = { ...existing, email, companyName: existing.companyName ?? companyName, country };
    this.entries.set(key, entry);
    return entry;
  }

  /** Adds to the existing amounts, as a company may have several wallets in one currency. */
  add({ currency, userRecord }: OwnedWallet, amounts: { balance: Amount; lockedBalance?: Amount }): void {
    const entry = this.entryFor(userRecord);
    const existing = entry[currency.currencyName] as Balance | undefined;
    entry[currency.currencyName] = {
      balance: add(existing?.balance ?? 0, amounts.balance),
      ...('lockedBalance' in amounts && {
        lockedBalance: add(existing?.lockedBalance ?? 0, amounts.lockedBalance ?? 0),
      }),
    } satisfies Balance;
  }
}

type Amount = number | string;

export function walletRows(
  wallets: readonly OwnedWallet[],
  lockedAmounts: readonly { walletId: Amount; amount: Amount }[],
): WalletReport {
  const companies = new Companies();
  for (const wallet of wallets) {
    // Ids may be numbers or text, so both are compared as text and 3 matches '3'. A wallet without
    // a locked amount gets 0, which keeps the field in its row.
    const lockedBalance = lockedAmounts.find(({ walletId }) => `${walletId}` === `${wallet.id}`)?.amount ?? 0;
    companies.add(wallet, { balance: wallet.balance ?? 0, lockedBalance });
  }
  return companies.rows;
}

/** The last log entry of a wallet has its final balance. */
export function walletLogRows(logs: readonly WalletLog[]): WalletReport {
  const companies = new Companies();
  // A Map keeps the last value for a key, so the logs must come oldest first. Balances 7 and then
  // 8 for one wallet leave 8.
  const last = new Map(logs.map((log) => [`${log.wallet.id}`, log]));
  for (const { wallet, updatedBalance = 0 } of last.values()) companies.add(wallet, { balance: updatedBalance });
  return companies.rows;
}

export function dailyRows(logs: readonly WalletLog[]): WalletReport {
  const companies = new Companies();
  for (const { wallet, ...log } of logs) {
    const { currencyId, currency, balance } = wallet;
    const entry = companies.entryFor(wallet.userRecord);
    // The wallet is reduced to three fields, which leaves the client's record out of each
    // transaction.
    entry.transactions = [...(entry.transactions ?? []), { currencyId, currency, balance, ...log } as object];
  }
  return companies.rows;
}

/** Referral weeks start on Thursday. */
export function latestThursday(day = today()): Date {
  // Counts the days since Thursday: Thursday is day 4 and gives 0, Wednesday is 3 and gives 6,
  // Sunday is 0 and gives 3.
  return startOfDay(subDays(day, (day.getDay() + 3) % 7));
}
