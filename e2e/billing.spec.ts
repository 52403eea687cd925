/*
 * Drives the subscription and invoice pages in a browser, signed in as a client. The first two
 * tests check the pages against `world.subscriptions[501]`, the list the sandbox keeps, and the
 * second also rewrites that list while the page is open. What the browser shows and what the list
 * holds must therefore agree after a navigation, without a new sign-in. The last test stays in the
 * browser and follows one invoice from the filter to its download.
 */
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('a plan is upgraded at once and downgraded later, and the page says what it costs', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('link', { name: 'Subscriptions' }).click();
  await page.getByRole('listitem').filter({ hasText: 'Scale' }).getByRole('button', { name: 'Upgrade' }).click();
  const question = page.getByRole('dialog');
  await expect(question).toContainText('199.00 USD a month. We’ll charge it today');
  await question.getByRole('button', { name: 'Change to Scale' }).click();
  await expect(page.getByText('You have successfully switched to the Scale plan')).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'Your Current Plan' })).toContainText('Scale');

  // The upgrade above ran before this switch and the downgrade runs after it, so one subscription
  // passes through both interfaces.
  await useNewInterface(page);
  await page.goto('/profile/settings');
  await page.getByRole('button', { name: 'Subscription' }).click();
  await page.getByRole('tab', { name: 'Start' }).click();
  await page.getByRole('button', { name: 'Downgrade' }).click();
  const panel = page.getByRole('dialog');
  await expect(panel).toContainText('You’ll keep Scale until the end of the billing period.');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Change to Start' }).click();
  // The pattern pins just the leading 01 of the date, so the rest may differ with the day of the
  // run.
  await expect(page.getByText(/Your plan changes to Start on 01/)).toBeVisible();
  await expect(page.getByRole('tab', { name: 'Scale', selected: true })).toBeVisible();
  // A downgrade adds a second entry and leaves the current plan first, whereas replacing the entry
  // would end the paid period early.
  await expect.poll(() => world.subscriptions[501].map(({ planId }) => planId)).toEqual(['plan-scale', 'plan-start']);
});

test('a plan that operators assign or change in the meantime shows on the next page', async ({ page, world }) => {
  // Keeps the seeded subscription, so that it can be put back once the empty state has been seen.
  const [subscription] = world.subscriptions[501];
  world.subscriptions[501] = [];
  await signIn(page, 'mara@northgate.example');
  await expect(page.getByText('You aren’t on a plan yet.')).toBeVisible();
  world.subscriptions[501] = [subscription];
  await page.getByRole('button', { name: 'See plans' }).click();
  await expect(page.getByRole('listitem').filter({ hasText: 'Your Current Plan' })).toContainText('Grow');
  // The copy gets its own id and leaves the seeded object unchanged.
  world.subscriptions[501] = [{ ...subscription, id: 'changed', planId: 'plan-scale' }];
  await page.getByRole('link', { name: 'Billing' }).click();
  await expect(page.getByText('199.00 USD a month')).toBeVisible();
});

test('an invoice is found by date and downloaded', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('link', { name: 'Billing' }).click();
  await expect(page.getByText('46 of 60 left')).toBeVisible();
  await page.getByRole('tab', { name: 'Invoices' }).click();
  await expect(page.getByRole('row')).toHaveCount(11);
  await page.getByRole('button', { name: 'Date' }).click();
  await page.getByRole('button', { name: 'This Month' }).click();
  // The header counts as a row, so 2 means one invoice. The download below needs that, because a
  // click fails when its locator matches several buttons.
  await expect(page.getByRole('row')).toHaveCount(2);
  await expectAccessible(page);

  // The wait starts before the click, or a fast response could be missed. It listens on the whole
  // context, so a response that arrives in a new tab counts too.
  const invoiceResponse = page
    .context()
    .waitForEvent('response', (response) => response.url().includes('/files/invoice-'));
  await page.getByRole('button', { name: /^Download INV/ }).click();
  expect((await invoiceResponse).headers()['content-type']).toBe('application/pdf');

  await expect(page.getByText('Unpaid invoices are taken from your USD wallet.')).toBeVisible();
  await page.getByRole('button', { name: 'Add money' }).click();
  await expect(page.getByRole('dialog')).toContainText('USD');
});
