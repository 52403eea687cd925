/*
 * Drives the classic e-wallet and bank account pages in a browser and compares what the screen
 * says with the simulated world behind it. Wallets taken from the world are live objects, so a
 * balance read after a click shows what that click did. The main wallet starts at 62,480.35 GBP
 * and the payroll one at 21,600.00 GBP, and the expected sums follow from these. A change to the
 * world, such as a fault or a new account status, has to be made before the click or page load
 * that should meet it.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

test('a statement for selected days is emailed, and matches the balance', async ({ page, world }) => {
  const wallet = world.money.wallets[0];
  await openWallets(page);
  await page.getByRole('cell', { name: 'Open Main account' }).first().click();
  const panel = page.getByRole('dialog', { name: 'Bank Account Details' });
  await expect(panel.getByText('62,480.35')).toBeVisible();
  // The gap between 62,480.35 and 59,480.35 is the 3,000.00 GBP that is locked.
  await expect(panel.getByText('59,480.35 GBP is available, the rest is locked.')).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Statement', exact: true }).click();

  const report = page.getByRole('dialog', { name: 'Wallet Statement' });
  await report.getByText('Specific days').click();
  await report.getByRole('button', { name: 'Open calendar for Dates' }).click();
  await page.getByRole('button', { name: 'This Month' }).click();
  await report.getByRole('button', { name: 'Request report' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText('Your report will be generated and sent to email once ready')).toBeVisible();

  // The report is read at once, without polling, so the confirmation above has to be awaited
  // first.
  const [{ to, rows }] = world.reports;
  expect(to).toContain('northgate.example');
  // At least two rows are needed, since the sum below leaves out the first one.
  expect(rows.length).toBeGreaterThan(1);
  expect(rows.length).toBeLessThan(18);
  expect(rows.at(-1)!['balance']).toBe(wallet.balance);
  // The first row gives the starting balance, so its own amount stays out of the sum. With a first
  // balance of 100.00 and later amounts of 50 and -20, the last balance would have to be 130.00.
  const netChange = rows.slice(1).reduce((sum, row) => sum + Number(row['amount']), 0);
  // Adding amounts as floating-point numbers can leave a tiny error, so the two sides need only
  // agree to within half a penny.
  expect(Number(rows[0]['balance']) + netChange).toBeCloseTo(Number(wallet.balance), 2);
});

test('a wallet’s menu leads to the history of that wallet', async ({ page }) => {
  await openWallets(page);
  await page.getByRole('button', { name: 'More for Payroll' }).click();
  await page.getByRole('menuitem', { name: 'Transactions' }).click();
  await expect(page.getByRole('tab', { name: 'E Wallets' })).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByText('Wallet: Payroll')).toBeVisible();
  // The pattern takes in any TO- reference, not just the expected ones, so that a row of another
  // wallet is found and then fails in the loop.
  const references = page.getByRole('cell', { name: /^TO-\d+/ });
  // allInnerTexts doesn't wait: on a table that is still empty, the loop would run zero times and
  // pass.
  await expect(references.first()).toBeVisible();
  for (const text of await references.allInnerTexts()) expect(text).toMatch(/^TO-702/);
  await expectAccessible(page);

  await page.getByRole('row').nth(1).click();
  await expect(page.getByRole('dialog', { name: 'Transaction details' })).toBeVisible();
});

test('a bank account shows its balance, details and transactions', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/bank-accounts');
  // A locator is looked up again at each use, so this one still works after the page loads again
  // further down.
  const row = page.getByRole('row', { name: /Payroll/ });
  await expect(row).toBeVisible();
  await expectAccessible(page);
  const path = /bank-accounts\/.*\/balance/;
  // Limited to one failure, so the first request for the balance gets a 500 and the retry gets
  // through.
  world.faults.push({ path, status: 500, times: 1 });
  await row.getByRole('button', { name: 'Show balance' }).click();
  await row.getByRole('button', { name: 'Try again' }).click();
  await expect(row).toContainText('21,600.00');

  await row.getByRole('cell', { name: 'Open Northgate Trading Payroll' }).click();
  const panel = page.getByRole('dialog', { name: 'Payroll' });
  await expect(panel.getByText('21,600.00')).toBeVisible();
  await expect(panel.getByText('20794498').first()).toBeVisible();
  await expect(panel.getByRole('button', { name: 'To a recipient' })).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Transactions' }).click();
  await expect(page.getByRole('tab', { name: 'Bank Accounts' })).toHaveAttribute('aria-selected', 'true');
  await expect(
    page
      .getByRole('table', { name: 'Transactions' })
      .getByText(/^WR-702/)
      .first(),
  ).toBeVisible();

  // Nobody should pay into or out of an account that is closed, or in a state that isn't known here.
  const { virtualAccount } = world.money.wallets.find(({ customReferenceLabel }) => customReferenceLabel === 'Payroll')!
    .walletAccounts![0];
  for (const [status, statusLabel, explanation] of [
    ['CLOSED', 'Closed', 'This account is closed'],
    ['UNDER_REVIEW', 'Under Review', 'We can’t tell yet whether this account takes payments.'],
  ]) {
    // The cast only satisfies the type checker; on the second round the stored value is still
    // UNDER_REVIEW.
    virtualAccount.status = status as 'CLOSED';
    // The status has changed in the world only, so the page has to load again to show it.
    await page.goto('/platform/bank-accounts');
    await expect(row).toContainText(statusLabel);
    await row.getByRole('button', { name: 'More for Northgate Trading Payroll' }).click();
    // A list of texts must match in number and order too, so an extra item for paying in or out
    // would fail here.
    await expect(page.getByRole('menuitem')).toHaveText(['Transactions', 'Statement']);
    await page.keyboard.press('Escape');
    await row.getByRole('cell', { name: 'Open Northgate Trading Payroll' }).click();
    // Waiting for the explanation shows that the panel has its content. Without it, the counts of
    // zero below could pass on a panel that is still loading.
    await expect(panel.getByText(explanation)).toBeVisible();
    await expect(panel.getByText('20794498')).toHaveCount(0);
    await expect(panel.getByRole('button', { name: 'To a recipient' })).toHaveCount(0);
  }
});

test('a conversion started at a wallet is paid from it, even if another wallet is the default for its currency', async ({
  page,
  world,
}) => {
  const [main, payroll] = world.money.wallets;
  await openWallets(page);
  await page.getByRole('button', { name: 'More for Payroll' }).click();
  await page.getByRole('menuitem', { name: 'Convert into another wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Convert between wallets' });
  await panel.getByLabel('You send', { exact: true }).fill('1000');
  await panel.getByRole('button', { name: 'Continue' }).click();
  // Payroll alone pays: 21,600.00 - 1,000 = 20,600.00, while the main wallet keeps its 62,480.35.
  // Comparing both together catches money taken from the wrong one.
  await expect.poll(() => [main.balance, payroll.balance]).toEqual(['62480.35', '20600.00']);
});

test('an order started at a bank account is paid from that account', async ({ page, world }) => {
  const [main, payroll] = world.money.wallets;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/bank-accounts');
  await page.getByRole('cell', { name: 'Open Northgate Trading Payroll' }).click();
  await page
    .getByRole('dialog', { name: 'Payroll' })
    .getByRole('button', { name: /Lumra rate/ })
    .click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel.getByLabel('You send', { exact: true }).fill('1000');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: /^Exchange \d/ }).click();
  await panel.getByRole('radio', { name: 'Into my wallet' }).check();
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByRole('button', { name: 'Continue' }).click();
  // The test doesn't pick an account here. That this one is already checked shows that the account
  // from the start was carried through the order.
  await expect(panel.getByRole('radio', { name: /^Northgate Trading Payroll, 21,600.00 GBP/ })).toBeChecked();
  await panel.getByRole('button', { name: 'Pay 1,000.00 GBP' }).click();
  await expect.poll(() => [main.balance, payroll.balance]).toEqual(['62480.35', '20600.00']);
});

test('money can be moved from a bank account into the wallet, unless it’s already there', async ({ page, world }) => {
  const [main, payroll] = world.money.wallets;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/bank-accounts');
  await page.getByRole('cell', { name: 'Open Northgate Trading Payroll' }).click();
  await page.getByRole('dialog', { name: 'Payroll' }).getByRole('button', { name: 'Into my wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a bank account' });
  await panel.getByLabel('You send', { exact: true }).fill('600');
  await panel.getByRole('button', { name: 'Request transfer' }).click();
  await expect(page.getByText("Transfer request submitted. It's under processing.")).toBeVisible();
  // The 600 moves across: 62,480.35 + 600 = 63,080.35 and 21,600.00 - 600 = 21,000.00.
  expect([main.balance, payroll.balance]).toEqual(['63080.35', '21000.00']);
  expect(world.money.requests[0]).toMatchObject({ type: 'bank_account_to_wallet', state: 'completed' });
  await page.keyboard.press('Escape');
  // Names match by substring, so this one also fits the payroll account's cell. first() picks the
  // main account, which has to be listed above it.
  await page.getByRole('cell', { name: 'Open Northgate Trading' }).first().click();
  const mainAccountPanel = page.getByRole('dialog', { name: 'Northgate Trading' });
  // Seeing this button first proves that the panel is drawn, so that the absence checked next
  // means something.
  await expect(mainAccountPanel.getByRole('button', { name: 'To a recipient' })).toBeVisible();
  await expect(mainAccountPanel.getByRole('button', { name: 'Into my wallet' })).toHaveCount(0);
});

/**
 * Signs in and opens the page in one go, so a test that needs a changed world at load has to
 * change it before calling this.
 */
async function openWallets(page: Page): Promise<void> {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/e-wallets');
}
