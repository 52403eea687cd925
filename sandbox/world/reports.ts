import type { ReportPayload } from '../../src/app/domain/history/report.service';

import { holds } from '../routes/paged';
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
  asked: ReportPayload,
): MailedReport {
  const { type, email, whereQueryFilters, dateFilters } = asked;
  const { walletId, currencyId, accountReference, search } = whereQueryFilters as Record<
    string,
    string | number | undefined
  >;
  const { listAll, dateFrom, dateTo } = dateFilters;
  const isWithin = (moment: string) =>
    listAll || ((!dateFrom || Date.parse(moment) >= dateFrom) && (!dateTo || Date.parse(moment) <= dateTo));
  const isAsked = (given: unknown, own: unknown) => given === undefined || `${given}` === `${own}`;
  const wallets = money.wallets.filter((one) => one.companyId === companyId);
  const accounts = wallets.flatMap((wallet) =>
    (wallet.walletAccounts ?? [])
      .map(({ virtualAccount }) => ({ reference: `BA-${virtualAccount.id}`, wallet }))
      .filter(({ reference }) => isAsked(accountReference, reference)),
  );

  /** Oldest first, each with the wallet's balance after it. */
  const statement = (held: typeof wallets) =>
    held.flatMap(({ id, customReferenceLabel, currency }) =>
      money.ledger
        .filter((one) => one.walletId === id && isWithin(one.createdAt))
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
      statement(wallets.filter((one) => isAsked(walletId, one.id) && isAsked(currencyId, one.currencyId))),
    'Virtual Bank Account Statement': () => statement(accounts.map(({ wallet }) => wallet)),
    'Virtual Bank Accounts List': () =>
      accounts.map(({ reference, wallet }) => ({ reference, currency: wallet.currency.currencyName })),
    'Wallet Report': () =>
      wallets
        // Uses the same search as the list itself.
        .filter((one) => holds(one, `${search ?? ''}`))
        .map((one) => ({
          wallet: `${one.customReferenceLabel}`,
          currency: one.currency.currencyName,
          balance: one.balance,
        })),
    'Referral Report': () =>
      referrals
        .filter((one) => one.companyId === companyId)
        .map(({ name, email, status, createdAt }) => ({ name, email, status, invited: createdAt })),
    'Order Report': () =>
      money.orders
        .filter((one) => one.companyId === companyId && isWithin(one.createdAt))
        .map(({ reference, amountFrom, amountTo }) => ({ reference, amountFrom, amountTo })),
  };
  return { to: `${email}`, type, rows: writers[type]?.() ?? [] };
}
