/*
 * Follows money in and out of wallets through the classic panels: funding by transfer or card,
 * conversions, orders and withdrawals, including refusals, expiry and lost responses. Helpers at
 * the end bring the browser to a common starting point, and two of them return the open panel for
 * the test to go on with. The tests then check the screen against the live balances, orders and
 * requests of the simulated world. Faults and settings have to be in place before the step that
 * should run into them, which for a setting read at load means before the helper is called.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

test('money is added by bank transfer', async ({ page, world }) => {
  // The helper has already submitted the form, so the panel is now at the step that shows where to
  // send the money.
  const panel = await submitFundingForm(page, 'Bank transfer');
  await expect(panel.getByText('40020012')).toBeVisible();
  await expectAccessible(page);
  await panel.getByLabel('Account holder').fill('Northgate Trading');
  await panel.getByLabel('Account number or IBAN').fill('55779911');
  await panel.getByLabel('Bank', { exact: true }).fill('Barclays');
  await panel.getByLabel('Country of the bank').click();
  // The keys go to whatever has focus, so the click on the country field has to come first.
  await page.keyboard.type('United Kingdom');
  await page.getByRole('option', { name: 'United Kingdom' }).click();
  // Two clicks in quick succession, as from an impatient user, still have to end at the processing
  // message.
  await panel.getByRole('button', { name: 'I have sent the money' }).dblclick();
  await expect(panel.getByText('Lumra is processing your request')).toBeVisible();
  // The request is polled because it may reach the world after the screen has changed. Its own
  // amount and that of its transaction both have to be 250; other fields are ignored.
  await expect
    .poll(() => world.money.requests[0])
    .toMatchObject({
      type: 'account_to_wallet',
      amount: 250,
      transaction: { amount: 250 },
    });
});

test('money is added by card after a first card was refused', async ({ page, world }) => {
  const [wallet] = world.money.wallets;
  const panel = await submitFundingForm(page, 'Card');
  await panel.getByRole('button', { name: 'Change billing address' }).first().click();
  await panel.getByRole('button', { name: 'Save address' }).click();
  await panel.getByText('New card', { exact: true }).click();
  await expect(panel.getByLabel('Street')).toHaveValue('');
  // Merely choosing a new card must not bring up this message, as nothing has been sent yet.
  await expect(panel.getByText('Your card’s bank asks for this.')).toHaveCount(0);
  await panel.getByText('Saved card', { exact: true }).click();
  await panel.getByRole('button', { name: 'Continue to payment' }).click();
  // The frame is looked up at each use, so the same variable serves each new attempt, even if the
  // card form is loaded again.
  const card = panel.frameLocator('iframe');
  // This number leads to a refusal, and the next one further down to an outcome that stays
  // unknown. The two have to be told apart on the screen.
  await card.getByLabel('Card number').fill('4000000000000002');
  await card.getByRole('button', { name: 'Pay now' }).click();
  const step = panel.getByRole('listitem').filter({ hasText: 'Card payment' });
  await expect(step).toContainText('failed');
  await panel.getByRole('button', { name: 'Try again' }).click();
  // A refused card must leave the balance where it started.
  await expect.poll(() => wallet.balance).toBe('62480.35');
  await panel.getByRole('button', { name: 'Continue to payment' }).click();
  await card.getByLabel('Card number').fill('4000000000000068');
  await card.getByRole('button', { name: 'Pay now' }).click();
  await expect(panel.getByText('We do not know yet whether your card was charged.')).toBeVisible();
  // textContent is read once without retrying, so the message above is awaited first. A payment
  // whose outcome is unknown must not be called failed, as the card may have been charged.
  expect(await step.textContent()).not.toContain('failed');
  await expect(panel.getByText('No money has arrived.')).toBeVisible();
  await panel.getByRole('button', { name: 'Try again' }).click();
  await panel.getByRole('button', { name: 'Continue to payment' }).click();
  await card.getByRole('button', { name: 'Pay now' }).click();
  await expect(panel.getByText('62,730.35')).toBeVisible();
  // Three attempts add the money once: 62,480.35 + 250 = 62,730.35.
  await expect.poll(() => wallet.balance).toBe('62730.35');
});

test('a conversion needs a new rate once its own has expired, and then continues', async ({ page, world }) => {
  // The fake clock has to be in place before the page loads, or the page's timers would run on
  // real time and runFor could not move them.
  await page.clock.install();
  await openRecipient(page);
  await page.getByRole('button', { name: 'Send at the Lumra rate' }).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel.getByLabel('You send', { exact: true }).fill('1000');
  await expect(panel.getByRole('button', { name: 'Continue' })).toBeEnabled();
  await expectAccessible(page);
  // Fires the timers of 31 seconds without waiting for them, which is enough for the rate to run
  // out.
  await page.clock.runFor(31_000);
  await expect(panel.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await panel.getByRole('button', { name: 'Get a new rate' }).click();
  await panel.getByRole('button', { name: 'Continue' }).click();
  // Counted just before the order is placed, so that the check below proves that this click adds
  // exactly one.
  const orderCount = world.money.orders.length;
  await page.getByRole('button', { name: /^Exchange \d/ }).click();
  await expect(panel.getByRole('listitem').filter({ hasText: 'Recipient' })).toHaveAttribute('aria-current', 'step');
  await expect.poll(() => world.money.orders.length).toBe(orderCount + 1);
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByRole('listitem').filter({ hasText: 'Payment' })).toHaveAttribute('aria-current', 'step');
});

test('an order is cancelled only after a question, and its panel says so', async ({ page, world }) => {
  await openRecipient(page);
  await page.getByRole('button', { name: 'Send at the Lumra rate' }).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel.getByLabel('You send', { exact: true }).fill('1000');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: /^Exchange \d/ }).click();
  // Closing the panel says that the order stays.
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await expect(page.getByRole('dialog', { name: 'Finish this payment later?' })).toContainText(/Order EN-\d+ stays/);
  // Going back here must keep the panel and its order, because the steps below carry on in it.
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await panel.getByRole('button', { name: 'Cancel order' }).click();
  // The question is declined once and then asked again, which shows that declining leaves the
  // order open to be cancelled.
  await page.getByRole('button', { name: 'Keep order' }).click();
  await panel.getByRole('button', { name: 'Cancel order' }).click();
  const question = page.getByRole('dialog', { name: 'Cancel this order?' });
  // A phrase has to be typed as well, so one stray click can't cancel the order.
  await question.getByRole('textbox').fill('cancel this order');
  // The panel has a button of the same name, hence the lookup inside the question.
  await question.getByRole('button', { name: 'Cancel order' }).click();
  await expect(panel.getByText('This order is cancelled')).toBeVisible();
  await expect.poll(() => world.money.orders[0].status).toBe('cancelled');
  await panel.getByRole('button', { name: 'Done' }).click();
  await expect(panel).toBeHidden();
});

test('a conversion between wallets takes the money from the wallet it names, and is then complete', async ({
  page,
  world,
}) => {
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('button', { name: 'Quick actions' }).click();
  await page.getByRole('option', { name: 'Convert between wallets' }).click();
  const panel = page.getByRole('dialog', { name: 'Convert between wallets' });
  // The panel offers the available amount, 59,480.35, and not the full balance of 62,480.35, part
  // of which is locked.
  await expect(panel.getByText('£ 59,480.35 in Main account')).toBeVisible();
  await panel.getByLabel('You send', { exact: true }).fill('100');
  // Without exact, the name would also match longer ones that contain the word Convert.
  await panel.getByRole('button', { name: 'Convert', exact: true }).click();
  await expect(page.getByText('Funds conversion request acknowledged')).toBeVisible();
  // The full balance goes down by the amount sent: 62,480.35 - 100 = 62,380.35.
  await expect.poll(() => world.money.wallets[0].balance).toBe('62380.35');
  await page.goto('/platform/history');
  await page.getByRole('row', { name: new RegExp(world.money.orders[0].reference) }).click();
  await expect(page.getByText('Funds have been transferred to your wallet')).toBeVisible();
});

test('a withdrawal is paid once, despite a refused code and a lost response', async ({ page, world }) => {
  const panel = await startWithdrawal(page, world);
  const codeDialog = page.getByRole('dialog', { name: 'Enter your code' });
  await panel.getByRole('button', { name: 'Send 1,250.50 GBP' }).click();
  await codeDialog.getByLabel('Digit 1').pressSequentially('999999');
  await expect(codeDialog.getByText('This code is not right.')).toBeVisible();
  // A refused code must not move any money.
  await expect.poll(() => world.money.wallets[0].balance).toBe('62480.35');
  // Added only now, so that the one lost response falls on the attempt with the right code.
  world.faults.push({ method: 'POST', path: '/refund', loseResponse: true, times: 1 });
  await codeDialog.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText('Fund withdraw request raised successfully')).toBeVisible();
  await expect(panel).toBeHidden();
  // Paid once, 62,480.35 - 1,250.50 leaves 61,229.85. If the lost response led to a second
  // payment, it would be 59,979.35.
  await expect.poll(() => world.money.wallets[0].balance).toBe('61229.85');
});

test('a currency without decimals only accepts whole amounts', async ({ page, world }) => {
  // Changed before the helper opens the page. The helper then enters 1250.50, which is the amount
  // that has to be turned down.
  world.money.wallets[0].currency.isDecimal = false;
  const panel = await startWithdrawal(page, world);
  await expect(panel.getByText('Enter a whole number.')).toBeVisible();
  await panel.getByLabel('You send', { exact: true }).fill('1250');
  // Only the input is limited to whole numbers; the button still writes the amount with two
  // decimals.
  await expect(panel.getByRole('button', { name: 'Send 1,250.00 GBP' })).toBeEnabled();
});

test('a cancelled withdrawal releases the plan usage that it has reserved', async ({ page, world }) => {
  const panel = await startWithdrawal(page, world);
  // Listening starts before the click and is awaited after it. Started later, it could miss a
  // request that had already gone out.
  const releaseRequest = page.waitForRequest((request) => request.method() === 'DELETE');
  await panel.getByRole('button', { name: 'Cancel' }).click();
  expect((await releaseRequest).url()).toMatch(/usage/);
});

test('on a phone, a notice covers neither a panel’s buttons nor the end of a page', async ({ page, world }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // This fault has no limit on how often it strikes, and it brings up the notice that the test
  // needs on the screen.
  world.faults.push({ path: '/profile/document-types', status: 500 });
  await openRecipient(page);
  await page.getByRole('button', { name: 'Pay from a wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await panel.getByLabel('You send', { exact: true }).fill('12.50');
  const notice = page.getByText(/The purposes of payment could not be loaded|Something went wrong/);
  await expect(notice).toBeVisible();
  // A trial click runs the checks of a real one, including whether something else covers the
  // button, but doesn't press it. So no payment is sent.
  await panel.getByRole('button', { name: 'Send 12.50 GBP' }).click({ trial: true });
  await panel.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Next page' }).click({ trial: true });
  // Confirms that the notice was still there for the checks above; had it gone, they would have
  // proved nothing.
  await expect(notice).toBeVisible();
});

/** Starts from a payment, where the classic panel opens for the paying wallet. */
async function submitFundingForm(page: Page, method: 'Bank transfer' | 'Card') {
  // An init script runs before the page's own scripts on each load, so the setting is there when
  // the app starts. It has to be added before signing in.
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-and-pay');
  await page.getByRole('button', { name: 'Add money' }).click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await panel.getByLabel('Amount').fill('250');
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  // force skips the checks on whether the radio button can be clicked, such as whether another
  // element covers it.
  await panel.getByRole('radio', { name: method }).check({ force: true });
  await panel.getByRole('button', { name: 'Add money' }).dblclick();
  return panel;
}

/**
 * Leaves the browser with the recipient chosen, from where the tests start a payment. Sets the
 * same browser setting as the funding helper, again before signing in. A world changed before this
 * call is the one that the pages load.
 */
async function openRecipient(page: Page): Promise<void> {
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/beneficiaries');
  await page.getByRole('tab', { name: 'My Recipients' }).click();
  await page.getByText('Tallow & Finch Studio').click();
}

/** Starts a payout that needs a code and reserves plan usage, as there's no team to approve it. */
async function startWithdrawal(page: Page, world: { companiesWithoutTeam: Set<number> }) {
  // Has to come before the pages load, so that the whole payout is treated as one without
  // approvers.
  world.companiesWithoutTeam.add(501);
  await openRecipient(page);
  await page.getByRole('button', { name: 'Pay from a wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  // The tests build on this amount: it is the sum withdrawn in one, and the fraction that gets
  // refused in another.
  await panel.getByLabel('You send', { exact: true }).fill('1250.50');
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await expect(panel.getByLabel('Payment reference')).not.toHaveValue('');
  return panel;
}
