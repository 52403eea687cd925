/*
 * Checks that amounts and payment requests on screen follow the sandbox's state, even when it
 * changes after a page was loaded. The first test moves money through the interface and compares
 * the figures in two tabs. Several others wait until a request is listed, change it directly in
 * `world.money`, and then open the outdated row. That order matters: a change made before the list
 * had loaded would leave nothing outdated to test.
 */
import { CODE } from '../sandbox/world/people';
import { expect, signIn, test, useNewInterface } from './test';

test('after a payment, every balance on screen is up to date, in the other tab too', async ({ page, context }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  // Waiting has to start before the tab is opened, or the event could be missed. The promise is
  // awaited only afterwards.
  const tabPromise = context.waitForEvent('page');
  // `void` drops the window object that `open` returns, so `evaluate` has no such result to hand
  // back.
  await page.evaluate(() => void window.open('/platform/e-wallets'));
  const otherTab = await tabPromise;
  // Proves that the other tab has loaded the old balance. It is never reloaded, so the new figure
  // at the end can only come from an update.
  await expect(otherTab.getByRole('row', { name: /Main account/ })).toContainText('62,480.35');
  await page.getByText('Ends 4471').click();
  const account = page.getByRole('dialog', { name: 'Account details' });
  await account.getByRole('button', { name: 'Pay from a wallet' }).click();
  const payment = page.getByRole('dialog', { name: 'Pay from a wallet' });
  // Chosen to leave a round figure: 62,480.35 less 2,480.35 is 60,000.00.
  await payment.getByLabel('You send', { exact: true }).fill('2480.35');
  await payment.getByRole('button', { name: 'Continue' }).click();
  await payment
    .getByRole('radio', { name: /Tallow/ })
    .first()
    .click();
  await payment.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await payment.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await payment.getByRole('button', { name: 'New transfer' }).click();
  // One penny more than the new balance. The amount available is 3,000.00 lower than that balance,
  // and it has to be up to date as well.
  await payment.getByLabel('You send', { exact: true }).fill('60000.01');
  await expect(payment.getByText('This wallet has 57,000.00 GBP available.')).toBeVisible();
  await payment.getByRole('button', { name: 'Close panel' }).click();
  // A transfer that has been started is only abandoned after a confirmation.
  await page.getByRole('button', { name: 'Leave', exact: true }).click();
  await expect(account.getByText('60,000.00')).toBeVisible();
  // Rows are counted from zero, so this is the second one.
  await expect(account.getByRole('row').nth(1)).toContainText('2,480.35');
  await account.getByRole('button', { name: 'Close panel' }).click();
  for (const tab of [page, otherTab])
    await expect(tab.getByRole('row', { name: /Main account/ })).toContainText('60,000.00');
});

// Declares one test per interface. The classic one is what a user gets when `useNewInterface`
// isn't called.
for (const isNew of [true, false])
  test(`resuming a card payment shows what the card will be charged, in the ${isNew ? 'new' : 'classic'} interface`, async ({
    page,
  }) => {
    await signIn(page, 'mara@northgate.example');
    if (isNew) await useNewInterface(page);
    await page.goto('/platform/e-wallets/pending-requests');
    await page.getByText('TO-39002').click();
    const panel = page.getByRole('dialog', { name: 'Add money' });
    await expect(panel.getByRole('button', { name: 'Continue to payment' })).toBeVisible();
    await expect(panel.getByText('358.75 GBP')).toBeVisible();
  });

test('a request that was paid elsewhere is not charged again', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Pending requests').click();
  await expect(page.getByText('TO-39002')).toBeVisible();
  const request = world.money.requests.find(({ reference }) => reference === 'TO-39002')!;
  const wallet = world.money.wallets.find(({ id }) => id === request.walletId)!;
  request.state = 'completed';
  // The balance is kept as a string. Both values are converted before adding, since joining '10'
  // and '5' would give '105', and the sum is turned back into a string.
  wallet.balance = `${Number(wallet.balance) + Number(request.amount)}`;
  await page.getByText('TO-39002').click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await expect(panel.getByText('Your card was charged')).toBeVisible();
  await panel.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByText('TO-39002')).toBeHidden();
});

// Two pages with two requests each make four tests, and the path and reference in the title keep
// their names distinct.
for (const [path, reference] of [
  ['/platform/e-wallets/pending-requests', 'TO-39001'],
  ['/platform/e-wallets/pending-requests', 'TO-39002'],
  ['/platform/history/all', 'TO-39001'],
  ['/platform/history/all', 'TO-39002'],
])
  test(`no money is requested for ${reference}, deleted after ${path} was loaded`, async ({ page, world }) => {
    await signIn(page, 'mara@northgate.example');
    await useNewInterface(page);
    await page.goto(path);
    await expect(page.getByText(reference)).toBeVisible();
    // The row is still on screen after this, so the panel has to find out for itself that the
    // request is gone.
    world.money.requests.find((request) => request.reference === reference)!.archive = true;
    await page.getByText(reference).click();
    const panel = page.getByRole('dialog', { name: 'Add money' });
    await expect(panel.getByText('Please don’t send money for it.')).toBeVisible();
  });

test('a disputed card payment is not shown as one that was never charged', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets/pending-requests');
  await expect(page.getByText('TO-39002')).toBeVisible();
  world.money.requests.find(({ reference }) => reference === 'TO-39002')!.state = 'disputed';
  await page.getByText('TO-39002').click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await expect(panel.getByText('We could not match this payment yet')).toBeVisible();
  // This also holds while the text doesn't exist yet, so it comes after the message that shows the
  // panel has loaded.
  await expect(panel.getByText('not charged')).toBeHidden();
});
