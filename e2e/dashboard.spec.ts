/*
 * Checks both dashboards against the sandbox's `world`, which the tests change before the page
 * loads or between two steps. Balances, subscriptions and refunds are written straight into it,
 * and entries in `world.faults` make chosen requests slow or fail. What the page shows is then
 * compared with those figures. Where a test continues after a change to `world`, it loads the page
 * again, retries a widget or switches the interface, so that the new data is fetched.
 */
import type { Page } from '@playwright/test';

import { refundPayout } from '../sandbox/world/refunds';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';

test('the new dashboard shows a busy company’s balances, latest transactions and remaining plan usage', async ({
  page,
  world,
}) => {
  await signIn(page, mara);
  await useNewInterface(page);
  // Two widgets fail and one is slow, but the others show.
  world.faults.push({ path: '/marketplace/orders', delay: 3000, times: 1 });
  // Kept in a variable so that exactly this fault can be lifted later. It has no `times`, unlike
  // the delay above, so it isn't limited to one request and a retry would go on failing.
  const ledgerFault = { path: '/transaction-history/e-wallet', status: 500, message: 'The ledger is resting.' };
  world.faults.push(ledgerFault, { path: '/cards-api/', status: 500, message: 'No cards today.' });
  await page.goto('/platform/dashboard');
  const wallets = page.getByRole('region', { name: 'Wallets' });
  await expect(wallets.getByText('62,480.35 GBP')).toBeVisible();
  // The page loader only appears after a moment.
  await page.waitForTimeout(1000);
  await expect(page.locator('.page-loader')).toHaveCount(0);
  const plan = page.getByRole('region', { name: 'Grow plan' });
  await expect(plan.getByText('46 of 60 left')).toBeVisible();
  // These orders are the slow response, so they show up after the other widgets. By then the check
  // above has made sure that they didn't hold up the whole page.
  await expect(
    page.getByRole('region', { name: 'Marketplace' }).getByRole('button', { name: /EUR to GBP/ }),
  ).toBeVisible();
  await expect(page.getByText('No cards today.')).toBeVisible();
  const latestTransactions = page.getByRole('region', { name: 'Latest transactions' });
  await expect(latestTransactions.getByText('The ledger is resting.')).toBeVisible();
  // `indexOf` finds the fault by identity, so the same object has to be in the list. The fault for
  // the cards stays in place.
  world.faults.splice(world.faults.indexOf(ledgerFault), 1);
  await latestTransactions.getByRole('button', { name: 'Try again' }).click();
  await expect(latestTransactions.getByRole('listitem')).toHaveCount(6);
  await expectAccessible(page);

  // The remaining wallets load when the list is scrolled.
  const otherWallets = wallets.getByRole('list', { name: 'Other wallets' });
  await expect(otherWallets.getByText('Swiss Franc')).toHaveCount(0);
  // Brings the end of the list into the window first, then scrolls the list's own content to the
  // bottom.
  await otherWallets.evaluate((list) => {
    list.scrollIntoView({ block: 'end' });
    list.scrollTo(0, list.scrollHeight);
  });
  await expect(otherWallets.getByText('Canadian Dollar')).toHaveCount(1);

  // Another business's trade opens for a bid, the client's own trade with its bids.
  const trades = page.getByRole('region', { name: 'Marketplace' });
  await trades.getByRole('button', { name: /EUR to GBP/ }).click();
  // Without `exact`, "Trade" would also match the dialog "Your trade", and opening the wrong one
  // would go unnoticed.
  await expect(page.getByRole('dialog', { name: 'Trade', exact: true })).toBeVisible();
  await page.keyboard.press('Escape');
  await trades.getByRole('button', { name: /Yours/ }).first().click();
  await expect(page.getByRole('dialog', { name: 'Your trade' })).toBeVisible();
});

test('a product is introduced once, and the dashboard warns if the plan is not paid', async ({ page, world }) => {
  const dollarWallet = world.money.wallets.find(
    ({ companyId, currency }) => companyId === 501 && currency.currencyName === 'USD',
  )!;
  // Set before signing in, so the first load of the dashboard already finds a balance below zero.
  // Balances are strings here.
  dollarWallet.balance = '-12.50';
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/dashboard');
  await expect(page.getByText('Your USD wallet is below zero.')).toBeVisible();
  await page.getByRole('link', { name: /^Convert/ }).click();
  await expect(page.getByRole('heading', { name: 'Change currencies at a live rate' })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Start converting' }).click();
  await expect(page).toHaveURL('/platform/convert-and-pay');
  // The introduction was completed above, so even its own address must now lead straight on to the
  // converter.
  await page.goto('/platform/intro/convert');
  await expect(page).toHaveURL('/platform/convert-and-pay');

  world.subscriptions['501'][0].status = 'pastDue';
  await page.goto('/platform/dashboard');
  await expect(page.getByText('The payment for your plan is past due.')).toBeVisible();
  // The wallet is still at -12.50, but the overdue plan takes the place of that warning. The check
  // above has to come first, since it shows that the new page has loaded.
  await expect(page.getByText('Your USD wallet is below zero.')).toHaveCount(0);
});

test('a company without any data is told so, and can add a wallet, in both interfaces', async ({ page, world }) => {
  // `splice(0)` empties each array in place, so anything that holds a reference to it sees it
  // empty too. Assigning new arrays would not reach such references.
  for (const list of [world.money.wallets, world.money.ledger, world.money.requests, world.money.orders, world.cards])
    list.splice(0);
  world.subscriptions = {};
  await signIn(page, mara);
  await expect(page.getByText('No wallets yet')).toBeVisible();
  await expect(page.getByText('No transactions yet')).toBeVisible();
  await expect(page.getByText('You aren’t on a plan yet.')).toBeVisible();
  await expectAccessible(page);
  await addWallet(page);
  // The classic interface has just added a wallet. It's removed again so that the new interface
  // also starts without one.
  world.money.wallets.splice(0);
  await page.getByRole('button', { name: 'Try it' }).click();
  await expect(page.getByText('No trades at the moment')).toBeVisible();
  await expect(page.getByText('No physical cards yet.')).toBeVisible();
  await expectAccessible(page);
  await addWallet(page);
});

/**
 * Works only while the company has no wallets, as it starts and ends with the message that says
 * so. The second button is looked up in the dialog because the one that opens it has the same
 * name.
 */
async function addWallet(page: Page): Promise<void> {
  await expect(page.getByText('No wallets yet')).toBeVisible();
  await page.getByRole('button', { name: 'Add wallet' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Add wallet' }).click();
  await expect(page.getByText('No wallets yet')).toHaveCount(0);
}

test('the classic dashboard shows the balance in the currency selected last', async ({ page, world }) => {
  await signIn(page, mara);
  const balance = page.getByRole('region', { name: 'Balance' });
  // The figure is shortened to thousands: 62,480.35 becomes 62.48K, and 81,214.75 below becomes
  // 81.21K.
  await expect(balance.getByText('62.48K')).toBeVisible();
  // If a balance fails to load, no other balance is shown for its currency.
  world.faults.push({ path: /wallets\/currencies\/2$/, status: 500, message: 'Not now', times: 1 });
  await balance.getByRole('button', { name: 'Currency GBP' }).click();
  await page.getByRole('option', { name: 'EUR' }).click();
  await expect(balance.getByText('Not now')).toBeVisible();
  // The pounds must be gone as soon as euros are selected, or the old figure would pass for a euro
  // balance.
  await expect(balance.getByText('62.48K')).toHaveCount(0);
  await balance.getByRole('button', { name: 'Try again' }).click();
  await expect(balance.getByText('81.21K')).toBeVisible();
  // Leaving the dashboard and coming back shows that the selection outlives the page itself.
  await balance.getByRole('link', { name: 'Wallets', exact: true }).click();
  await page.getByRole('link', { name: 'Dashboard', exact: true }).click();
  await expect(balance.getByText('81.21K')).toBeVisible();
  // Sending money starts with the selected currency.
  await page.getByRole('button', { name: 'Send money' }).click();
  await page.getByRole('menuitem', { name: 'Pay from a wallet From your EUR wallet' }).click();
  const payment = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await expect(payment.getByText('Available Balance: € 81,214.75')).toBeVisible();
  await payment.getByRole('radio', { name: /Oakline/ }).click();
  await expect(payment.getByRole('button', { name: 'Choose another' })).toBeVisible();
  await expectAccessible(page);
});

test('each refund of a payment opens its own details', async ({ page, world }) => {
  const { reference, currency } = world.money.requests.find((request) => request.reference === 'TO-704000')!;
  // Both refunds belong to one payment and start from the same reference, so the details can't be
  // told apart by that reference alone.
  for (const amount of [100, 25]) refundPayout(world, reference, amount, currency.id);
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/dashboard');
  // Two refunds of 100 and 25 with a plus sign, then the payment of 4,547.14 itself. `\s*` allows
  // for any spacing between sign, figure and currency.
  for (const amount of [/\+\s*100\.00\s*GBP/, /\+\s*25\.00\s*GBP/, /4,547\.14\s*GBP/]) {
    await page.getByRole('region', { name: 'Latest transactions' }).getByRole('button', { name: amount }).click();
    await expect(page.getByRole('dialog', { name: 'Transaction details' }).locator('br-amount')).toContainText(amount);
    // Closes the details, so that the next round can reach the list and finds only its own dialog.
    await page.keyboard.press('Escape');
  }
});
