/*
 * Tests the row functions and the start of the referral week. The three wallets belong to two
 * companies with one email address, so the rows stay apart only if they are grouped by id.
 */
import type { UserRecord } from '@app/core/session/user.record';
import { dailyRows, latestThursday, walletLogRows, walletRows } from './report.rows';
import type { OwnedWallet } from './reports.service';

/**
 * The position is the company id, so company a has id 0. That also tests that 0 is treated as an
 * id.
 */
const ids = ['a', 'b'];
/** Both companies have the same accountant, whose email address they give. */
const company = (name: string) =>
  ({ company: { id: ids.indexOf(name), email: 'books@x.example', companyName: name, country: 'GB' } }) as UserRecord;
const wallet = (id: number, name: string, currencyName: string, balance: string) =>
  ({ id, balance, currency: { currencyName }, userRecord: company(name) }) as OwnedWallet;

describe('a report', () => {
  const wallets = [wallet(1, 'a', 'GBP', '10.10'), wallet(2, 'b', 'GBP', '5'), wallet(3, 'a', 'GBP', '0.20')];

  it("adds up a company's wallets in one currency", () => {
    const companyFields = { email: 'books@x.example', country: 'GB' };
    // Plain addition of 10.1 and 0.2 gives 10.299999999999999, so this passes only with
    // decimal-aware sums. The locked amount has the wallet id as text and must still match wallet
    // 3.
    expect(walletRows(wallets, [{ walletId: '3', amount: '0.10' }])).toEqual([
      { ...companyFields, companyName: 'a', GBP: { balance: 10.3, lockedBalance: 0.1 } },
      { ...companyFields, companyName: 'b', GBP: { balance: 5, lockedBalance: 0 } },
    ]);
  });

  it('uses the last log entry of each wallet', () => {
    const logs = [7, 8].map((updatedBalance) => ({ updatedBalance, wallet: wallets[0] }));
    // Wallet 1 ends at 8 and wallet 3 at 1, both of company a, which makes 9. Adding every entry
    // would give 16.
    const rows = walletLogRows([...logs, { updatedBalance: 1, wallet: wallets[2] }]);
    expect(rows[0]['GBP']).toEqual({ balance: 9 });
  });

  it('groups transactions by company', () => {
    const rows = dailyRows(wallets.map((ownedWallet) => ({ amount: 3, wallet: ownedWallet })));
    expect(rows.map(({ transactions }) => transactions?.length)).toEqual([2, 1]);
  });

  // Months count from 0, so 11 is December. The times of 9:00 show that the result goes back to
  // midnight.
  it.each([
    ['Thursday', new Date(2026, 11, 24, 9), new Date(2026, 11, 24)],
    ['Wednesday', new Date(2026, 11, 23, 9), new Date(2026, 11, 17)],
    ['Sunday', new Date(2026, 11, 27, 9), new Date(2026, 11, 24)],
  ])('starts the referral week on the latest Thursday if today is a %s', (_, now, thursday) =>
    expect(latestThursday(now)).toEqual(thursday),
  );
});
