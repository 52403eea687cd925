/*
 * Checks the operators' figures, reports and reminders against their source. Each test signs in as
 * the same operator and compares what a page shows with the list behind it, with a downloaded file
 * or with the sandbox's `world`. The reminder tests also act on what they open, and expect the
 * dashboard to follow.
 */
import { readFile } from 'node:fs/promises';

import { accountOwners } from '../sandbox/world/statistics';
import { expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('the figures for a period match the list behind them', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/analytics/platform-stats');
  const card = page.getByRole('region', { name: 'User conversion' });
  await card.getByText('All', { exact: true }).click();
  await card.getByRole('switch').click();
  // `innerText` below reads only once, so the new figures must have arrived by then.
  await expect(card.locator('[aria-busy=true]')).toHaveCount(0);
  const unverified = card.getByRole('button', { name: /Unverified/ });
  // Removes all but the digits, so "1,204" becomes 1204.
  const count = Number((await unverified.innerText()).replace(/\D/g, ''));
  // Also rules out a missing figure, since an empty text would become 0.
  expect(count).toBeGreaterThan(10);
  await expectAccessible(page);
  await unverified.click();
  await expect(page.getByText(`of ${count}`, { exact: false }).first()).toBeVisible();
});

test('a report contains the wallets’ current balances', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/analytics/reports');
  await page.getByText('Client balances').click();
  await page.getByRole('button', { name: 'None' }).click();
  await page.getByLabel('Currencies').click();
  await page.getByRole('option', { name: 'GBP' }).click();
  await page.keyboard.press('Escape');
  // Starts to wait before the click, or a fast download could be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download report' }).click();
  const [headers, ...rows] = (await readFile(await (await download).path(), 'utf8')).split('\r\n');
  // "None" has cleared the currencies and GBP was chosen again, so there is one pair of columns.
  expect(headers).toBe('Email,Company,Country,GBP - Balance,GBP - Locked Balance');

  const { companyId, company } = accountOwners(world).find(
    ({ company }) => company?.companyName === 'Northgate Trading',
  )!;
  const poundWallets = world.money.wallets.filter(
    (wallet) => wallet.companyId === companyId && wallet.currency.currencyName === 'GBP',
  );
  // Added up in whole pence, so 62480.35 counts as 6248035 and no rounding errors build up.
  const totalBalance = poundWallets.reduce((sum, { balance }) => sum + Math.round(Number(balance) * 100), 0) / 100;
  const row = rows.find((line) => line.startsWith(company!.email!))!;
  // The balance is the last column but one. Counting from the end, a comma in a company's name
  // doesn't matter.
  expect(Number(row.split(',').at(-2))).toBe(totalBalance);
  await expect(page.getByText('Wallet Report.csv is in your downloads.')).toBeVisible();
});

test('a reminder opens its note, and counts as seen', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/dashboard');
  const reminder = page.getByRole('button', { name: /Call Hollis & Wren/ });
  // Attached is enough, as the text may be meant for screen readers only.
  await expect(reminder.getByText('Not seen yet')).toBeAttached();
  await expectAccessible(page);
  await reminder.click();
  const note = page.getByRole('dialog');
  await expect(note).toContainText('Call Hollis & Wren about their missing certificate');
  await note.getByRole('button', { name: 'Close panel' }).click();
  await expect(reminder.getByText('Not seen yet')).toHaveCount(0);

  await reminder.click();
  await note.getByRole('button', { name: 'Edit' }).click();
  // The note stays, but without its reminder it has to leave the dashboard.
  await note.getByRole('checkbox', { name: 'Set a reminder for this note' }).uncheck();
  await note.getByRole('button', { name: 'Save note' }).click();
  await expect(reminder).toHaveCount(0);
});

test('a reminder about an order opens that order, and the figures reflect what was done there', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  await page.getByRole('button', { name: /Has the bank answered/ }).click();
  const order = page.getByRole('dialog', { name: 'Alderbrook Provisions' });
  await expect(order).toContainText('EN-73281');
  await order.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Archive order' }).click();
  // The confirmation has a button of the same name as the menu entry, so it's looked up within its
  // dialog.
  await page.getByRole('dialog', { name: 'Archive EN-73281?' }).getByRole('button', { name: 'Archive order' }).click();
  await expect(order).toContainText('Archived');
  await order.getByRole('button', { name: 'Close panel' }).click();
  // The figure must be up to date when the order closes, without a reload.
  await expect(page.getByRole('link', { name: 'Exchange Now, pending, 13' })).toBeVisible();
  await expect(page.getByRole('button', { name: /Has the bank answered/ }).getByText('Not seen yet')).toHaveCount(0);
  // The reminder about an order is the one with `caseManagement`. Opening the order is enough to
  // mark it as seen.
  await expect.poll(() => world.reminders.find(({ caseManagement }) => caseManagement)?.isSeenByUser).toBe(true);
});
