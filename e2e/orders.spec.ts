/*
 * Plays a client's exchange orders through the browser, from booking and payment to the receipt,
 * including a deleted recipient, an expired offer, an interrupted upload and a cancellation.
 * `world` is the data behind the pages: the tests change its objects to set a scene, act on the
 * page, then check both the page and those same objects. A newly booked order is read from the
 * front of `world.money.orders`, once the page has shown that the booking went through.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, sendToOakline, signIn, test, useNewInterface } from './test';

/** Sells a thousand pounds at the live rate. */
async function bookOrder(page: Page): Promise<void> {
  // Booking takes two clicks: the second button's name goes on with an amount, and as the pattern
  // needs a digit after "Exchange ", "Exchange now" can't match it. This returns without waiting
  // for the order's page, so callers must wait for something on it before they read the order.
  await page.goto('/platform/order');
  await page.getByLabel('You sell', { exact: true }).fill('1,000');
  await page.getByRole('button', { name: 'Exchange now' }).click();
  await page.getByRole('button', { name: /^Exchange \d/ }).click();
}

test('an order is booked, sent to a recipient, paid from the wallet and followed to its receipt', async ({
  page,
  world,
}) => {
  // Looks the wallet up again on each call, so that the poll further down sees the balance as it
  // is then.
  const balance = () => world.money.wallets.find(({ id }) => id === 701)!.balance;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/order');
  await page.getByLabel('You sell', { exact: true }).fill('1,000.10');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Exchange now' }).click();
  await page.getByRole('button', { name: /^Exchange \d/ }).click();
  await expect(page).toHaveURL(/\/platform\/orders\/\d+$/);
  // The address ends in an order number only once the order exists, so the first entry is the one
  // just booked. Later steps follow and change this same object.
  const order = world.money.orders[0];
  await expect.poll(() => order).toMatchObject({ amountFrom: '1000.10', status: 'order_placed', isLiveRate: true });

  await sendToOakline(page);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);

  await page.getByRole('radio', { name: 'From my Lumra balance' }).check();
  await expectAccessible(page);
  // A double click must pay once. The balance expected below is 61480.25; a second payment of
  // 1000.10 would take it to 60480.15.
  await page.getByRole('button', { name: 'Pay 1,000.10 GBP' }).dblclick();
  await expect(page.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  await expect.poll(() => balance()).toBe('61480.25');

  // Nobody pays the money out in this test, so the order is marked as complete in the data, and
  // the page learns of it through the reload.
  Object.assign(order, { transactionState: 'outward_remittance_complete' });
  await page.getByRole('button', { name: 'Reload order' }).click();
  await expectAccessible(page);
  const receipt = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Download receipt' }).click();
  expect((await receipt).url()).toContain(`receipt-${order.reference}`);
});

test('an order whose recipient was deleted can only be paid once its money has somewhere to go', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  // The recipient is removed before the sign-in, so the page never gets to load it. The ids are
  // compared as numbers, because `!==` would call "12" and 12 different and then remove nobody.
  world.money.recipients = world.money.recipients.filter(({ id }) => Number(id) !== order.depositAccountId);
  await signIn(page, 'mara@northgate.example');
  await page.goto(`/platform/orders/${order.id}`);
  await expect(page.getByText(/The recipient of this order was deleted/)).toBeVisible();
  // A question is also absent while a page is still loading, so the notice about the recipient has
  // to be seen first.
  await expect(page.getByText('How will you pay?')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Cancel order' })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('radio', { name: 'Into my wallet' }).check();
  await page.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('radio', { name: 'From my Lumra balance' }).check();
  await page.getByRole('button', { name: /^Pay 6,400/ }).click();
  await expect.poll(() => order).toMatchObject({ status: 'deposit_recorded', deliverToWallet: true });
});

test('money for a recipient that was deleted after the payment is not shown as on its way', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48125')!;
  // The money has to be bound for a recipient, not for the wallet, and the id must belong to no
  // recipient.
  Object.assign(order, { deliverToWallet: false, depositAccountId: 999_999 });
  await signIn(page, 'mara@northgate.example');
  await page.goto(`/platform/orders/${order.id}`);
  await expect(page.getByText('This recipient was deleted, so your money may not get there.')).toBeVisible();
  await expect(page.getByText('in the process of transferring')).toHaveCount(0);
  await useNewInterface(page);
  await page.goto('/platform/transactions');
  await page.getByText(order.reference).first().click();
  await expect(page.getByRole('dialog').getByText('This recipient was deleted')).toBeVisible();
});

test('an order at the client’s own rate shows who wants the opposite, and expires', async ({ page, world }) => {
  // Comes before the pages are opened, so that their timers run on a clock that can be moved.
  // `Date.now()` in the test itself keeps the real time.
  await page.clock.install();
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/order');
  await page.getByRole('switch', { name: 'Exchange later, at my own rate' }).check();
  await page.getByLabel('You sell', { exact: true }).fill('2,000');
  await page.getByLabel('Your rate', { exact: true }).fill('1.25');
  const nextWeek = new Date(Date.now() + 7 * 24 * 60 * 60 * 1000).toLocaleDateString('en-GB');
  await page.getByRole('textbox', { name: 'Expiry date' }).fill(nextWeek);
  // Longer than the platform's own rate is valid.
  await page.clock.runFor(31_000);
  await page.getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Post order' }).click();
  await expect(page.getByText('Sells 24,000.00 EUR for 20,668.80 GBP')).toBeVisible();
  await expectAccessible(page);
  const order = world.money.orders[0];
  // 2,000 at a rate of 1.25 makes 2500, and all of it is still pending.
  await expect.poll(() => order).toMatchObject({ rate: 1.25, isLiveRate: false, pendingExchangeLaterAmountTo: 2500 });

  // One second ago by the test's clock is also past for the page, whose clock was moved 31 seconds
  // ahead.
  order.expiry = new Date(Date.now() - 1000).toISOString();
  await page.getByRole('button', { name: 'Reload order' }).click();
  await expect(page.getByText('This order has expired')).toBeVisible();
  await page.getByRole('button', { name: 'Place it again' }).click();
  await expect(page.getByLabel('Your rate', { exact: true })).toHaveValue('1.25');
});

test('leaving an order during an upload asks for no code, and the page says that nothing was done', async ({
  page,
  world,
}) => {
  await signIn(page, 'mara@northgate.example');
  await bookOrder(page);
  await sendToOakline(page);
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'invoice.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  // Holds the upload for 1.5 seconds, so that the client can leave by the menu while it runs. The
  // delay must be set before the clicks that follow.
  world.faults.push({ method: 'PUT', path: '/files/', delay: 1500 });
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByRole('link', { name: 'Team' }).click();
  const { reference, status } = world.money.orders[0];
  await expect(page.getByText(`You left order ${reference} before this began, so nothing was done.`)).toBeVisible();
  await expect(page.getByLabel('Digit 1')).toHaveCount(0);
  expect(status).toBe('order_placed');
});

test('the menu opens an empty form, and an order is changed only after a question that names it', async ({
  page,
  world,
}) => {
  await signIn(page, 'mara@northgate.example');
  const amount = page.getByLabel('You sell', { exact: true });
  // Waits until the order's amount is in the form, so that the next step doesn't act on a form
  // that is still being filled. The pattern accepts "1,000" and "1,000.00" alike.
  const goBackToForm = async () => {
    await page.getByRole('button', { name: 'Back', exact: true }).click();
    await expect(amount).toHaveValue(/^1,000/);
  };
  await bookOrder(page);
  await goBackToForm();
  const order = world.money.orders[0];
  await amount.fill('500');
  await page.getByRole('button', { name: 'Save order' }).click();
  const question = page.getByRole('dialog', { name: `Change order ${order.reference}?` });
  await expect(question).toContainText(/for 500\.00 GBP.*for 1,000\.00 GBP/);
  await expectAccessible(page);
  await question.getByRole('button', { name: 'Keep order' }).click();
  await page.getByRole('link', { name: 'Exchange Now' }).click();
  await expect(amount).toHaveValue('');
  await expect(page.getByRole('button', { name: 'Exchange now' })).toBeVisible();

  // Once the order is cancelled, the browser's history no longer brings back its details.
  await page.goBack();
  await goBackToForm();
  await page.getByRole('button', { name: 'Save order' }).click();
  // Answers one change of the order with null. The pattern matches a path that ends in the order's
  // number, so longer paths below it are not touched, and `times: 1` leaves later requests alone.
  world.faults.push({ method: 'PUT', path: /orders\/\d+$/, respondWithNull: true, times: 1 });
  await question.getByRole('button', { name: 'Save order' }).click();
  await page.getByRole('button', { name: 'Cancel order' }).click();
  await page.getByRole('dialog').getByRole('textbox').fill('cancel this order');
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel order' }).click();
  await expect(amount).toHaveValue('');
  await expect(page.getByRole('button', { name: 'Exchange now' })).toBeVisible();
  // The 500 was typed but never confirmed, so the cancelled order keeps its first amount.
  expect(order).toMatchObject({ status: 'cancelled', amountFrom: '1000' });
});
