/*
 * Answers the back office's requests for dashboard figures, reminders, recent logins and reports
 * on wallets and referrals. Each handler reads the shared `world` when it is called and changes
 * nothing in it here. The wallet reports start from `walletsIn`, which joins wallets to their
 * owners, and then add locked amounts or ledger entries. Lists for the dashboard go through
 * `paged` and then `withLength`.
 */
import { endOfDay, isSameDay, startOfDay } from 'date-fns';
import { Hono } from 'hono';

import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EReminderType } from '../../src/app/domain/messages/reminder';
import type { Wallet } from '../../src/app/domain/wallets/wallet';

import type { World } from '../world';
import { lockedCents } from '../world/locks';
import { statesOf } from '../world/movements';
import type { LedgerEntry } from '../world/money';
import {
  cardFigures,
  investorFigures,
  investorTrend,
  accountOwners,
  platformStatistics,
  startOfPeriod,
} from '../world/statistics';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { paged } from './paged';
import { remindersFor } from './people';

/** How ledger entries are named in a wallet's log. */
const modes: Partial<Record<LedgerEntry['type'], string>> = {
  wallet_to_account: 'wallet_to_account',
  wallet_to_wallet: 'wallet_to_wallet',
};

/** The day that a browser names, in any time zone: "Fri Dec 25 2026 00:00:00 GMT+0100 (…)" means the 25th. */
const namedDay = (text = '') => new Date(text.slice(0, 15));

/** The figures of the back office, and the data of its reports. */
export function statisticsRoutes(world: World) {
  const ownerOf = ({ companyId }: Wallet) => accountOwners(world).find((owner) => owner.companyId === companyId);
  // Takes currency ids as comma-separated text, such as "1,3", and keeps the wallets in those
  // currencies; without the parameter it keeps all currencies. Wallets whose company isn't among
  // the account owners are dropped, so every wallet returned has a `userRecord`.
  const walletsIn = (ids?: string) => {
    const currencyIds = ids?.split(',');
    return world.money.wallets
      .filter(({ currencyId }) => !currencyIds || currencyIds.includes(`${currencyId}`))
      .map((wallet) => ({ ...wallet, userRecord: ownerOf(wallet) }))
      .filter(({ userRecord }) => !!userRecord);
  };
  /** Adds the length of the page, without which the dashboard takes the total for 0. */
  const withLength = <T>({ items, metadata }: { items: T[]; metadata: { total: number } }) => ({
    items,
    metadata: { ...metadata, length: items.length },
  });

  return new Hono<WithCaller>()
    .get(office.statistics, (c) => c.json(platformStatistics(world)))
    .get(office.incorrectLogins, (c) => c.json(withLength(paged(c, world.refusedLogins))))

    .get(agreedOperatorEndpoints.statistics.reminders, (c) => {
      // Today runs from the first to the last millisecond of the day in the server's time zone.
      const [start, end] = [startOfDay(new Date()).getTime(), endOfDay(new Date()).getTime()];
      // Both limits belong to today: a reminder due exactly at midnight this morning is for today,
      // one a millisecond earlier is past.
      const bucketOf = (moment: number) =>
        moment < start ? EReminderType.PAST : moment > end ? EReminderType.UPCOMING : EReminderType.TODAY;
      const reminders = remindersFor(world, c.get('caller').record.id).filter(({ date, notes }) => {
        // A reminder's own date wins over the one in its notes. With neither, the 0 stands for the
        // start of 1970, so the reminder counts as past.
        const due = new Date(date ?? notes?.settings?.reminderDate ?? 0).getTime();
        return bucketOf(due) === (c.req.query('type') ?? EReminderType.TODAY);
      });
      return c.json(withLength(paged(c, reminders)));
    })
    .get(agreedOperatorEndpoints.statistics.clientLogins, (c) => {
      const since = startOfPeriod(c.req.query('days'));
      // A client who has never logged in gives NaN here, which fails the comparison, so `profile!`
      // holds in the steps after it. The newest logins come first; they are compared as text,
      // which needs timestamps in one format.
      const clients = accountOwners(world)
        .filter(({ profile }) => Date.parse(profile?.lastLoginAt ?? '') >= since)
        .toSorted((a, b) => `${b.profile!.lastLoginAt}`.localeCompare(`${a.profile!.lastLoginAt}`))
        .map((userRecord) => ({ id: userRecord.id, createdAt: userRecord.profile!.lastLoginAt, userRecord }));
      return c.json(withLength(paged(c, clients)));
    })
    .get(agreedOperatorEndpoints.statistics.dashboard, (c) => {
      // The action in the path picks the figures, and an empty result from `cardFigures` becomes a
      // 404.
      const items = cardFigures(world, c.req.param('action'), c.req.query());
      return items ? c.json({ items }) : refuse(404, 'There are no such figures.');
    })

    .get(agreedOperatorEndpoints.statistics.investor, (c) => c.json(investorFigures(world)))
    .get(agreedOperatorEndpoints.statistics.investorChart, (c) => {
      const { dateFrom, dateTo } = c.req.query();
      // Browsers add the name of the time zone after the offset.
      const parseDate = (text: string | undefined, fallback: number) =>
        text ? Date.parse(text.replace(/ \(.*\)$/, '')) : fallback;
      // Without dates the trend runs from the start of 1970 until now.
      const data = investorTrend(world, c.req.param('action'), parseDate(dateFrom, 0), parseDate(dateTo, Date.now()));
      return data ? c.json({ data }) : refuse(404, 'There is no such trend.');
    })

    .get(agreedOperatorEndpoints.reports.wallets, (c) => {
      const wallets = walletsIn(c.req.query('currencies'));
      // Cents become text with two decimals, so 1250 gives "12.50".
      const locked = wallets.map(({ id }) => ({ walletId: id, amount: (lockedCents(world, id) / 100).toFixed(2) }));
      // "0.00" turns into the number 0 and is filtered out, so only wallets with something locked
      // are in `lockedBalance`, while `wallet` has all of them.
      return c.json({ wallet: wallets, lockedBalance: locked.filter(({ amount }) => Number(amount)) });
    })
    .get(agreedOperatorEndpoints.reports.walletLogs, (c) => {
      const { selectedDate = '', showOnlyActiveWallets, currencies } = c.req.query();
      // Entries of the whole chosen day still count. Without a date this is NaN, no entry passes
      // the comparison and the log is empty.
      const end = endOfDay(namedDay(selectedDate)).getTime();
      // Query values are text, so only the exact word "true" hides archived wallets.
      const wallets = walletsIn(currencies).filter(
        (wallet) => showOnlyActiveWallets !== 'true' || !wallet['isArchived'],
      );
      // Each wallet adds at most its last three entries up to that day, the oldest of them first.
      // A wallet without entries adds nothing.
      return c.json({
        walletLogs: wallets.flatMap((wallet) =>
          world.money.ledger
            .filter(({ walletId, createdAt }) => walletId === wallet.id && Date.parse(createdAt) <= end)
            .toSorted((a, b) => a.createdAt.localeCompare(b.createdAt))
            .slice(-3)
            .map(({ balance }) => ({ updatedBalance: balance, wallet })),
        ),
      });
    })
    .get(agreedOperatorEndpoints.reports.dailyWallets, (c) => {
      const day = namedDay(c.req.query('selectedDate'));
      // Serves both to skip entries of wallets without an owner and to attach the wallet to each
      // entry that stays.
      const walletsById = new Map(walletsIn().map((wallet) => [wallet.id, wallet]));
      // The sign of the amount moves into `isCredited`: "-12.50" is reported as "12.50" with
      // `isCredited` false. Its mode is then `wallet_deduction`, unless `modes` has a name for the
      // entry's type.
      return c.json({
        walletLogs: world.money.ledger
          .filter(({ walletId, createdAt }) => walletsById.has(walletId) && isSameDay(new Date(createdAt), day))
          .map((entry) => ({ ...entry, status: statesOf(world, [entry])[0] }))
          .map(({ walletId, amount, status, type }) => ({
            amount: amount.replace('-', ''),
            status,
            isCredited: !amount.startsWith('-'),
            mode: modes[type] ?? (amount.startsWith('-') ? 'wallet_deduction' : 'wallet_topup'),
            wallet: walletsById.get(walletId),
          })),
      });
    })
    .get(agreedOperatorEndpoints.reports.referrals, (c) => c.json({ referrals: world.referrals }))
    .post(agreedOperatorEndpoints.reports.referrals, async (c) => {
      const { lastThursdayDate } = await c.req.json();
      // A referral without a creation date parses to NaN and is left out.
      const since = Date.parse(lastThursdayDate);
      return c.json({
        referrals: world.referrals.filter(({ createdAt = '' }) => Date.parse(createdAt) >= since),
      });
    });
}
