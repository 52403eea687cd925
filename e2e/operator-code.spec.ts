/*
 * Checks when an operator has to enter an authenticator code before money moves, and what happens
 * if the back end refuses one. `askToQueue` brings the page to the open question about a payout,
 * and the tests answer it with a wrong, a right or an outdated code. Refusals by the back end are
 * simulated with a single 403, so the next attempt reaches the normal answer.
 */
import type { Page } from '@playwright/test';

import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { confirm, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

/**
 * Empties the routing queue, then opens the payout of EN-73293 up to its confirmation and leaves
 * that unanswered. The caller has to be signed in. The returned locators are evaluated at each
 * use, so they stay valid when the dialog closes and opens again.
 */
async function askToQueue(page: Page, world: World) {
  world.routingQueue.clear();
  await page.goto('/admin/transactions/exchange');
  await page.getByRole('row', { name: /EN-73293/ }).click();
  await page.getByRole('combobox', { name: 'Pay through' }).click();
  await page.getByRole('option', { name: 'Banking Circle', exact: true }).click();
  await page.getByRole('button', { name: 'Queue payout of 6,342.54 GBP' }).click();
  const question = page.getByRole('dialog', { name: 'Submit outward transfer details?' });
  return { question, queueButton: question.getByRole('button', { name: 'Queue payout of 6,342.54 GBP' }) };
}

test('an open session isn’t enough for a payout: it takes a code, which then stays valid for a while', async ({
  page,
  world,
}) => {
  const countQueued = () => world.paymentApprovals.filter(({ reference }) => reference === 'EN-73293').length;
  await signIn(page, idris);
  const { question, queueButton } = await askToQueue(page, world);
  await expect(queueButton).toBeDisabled();
  await expectAccessible(page);
  await question.getByLabel('Digit 1').pressSequentially('999999');
  await queueButton.click();
  await expect(question.getByText('This code is not right. Enter the one that your app shows now.')).toBeVisible();
  // After a wrong code, the first box has the focus and the button is disabled again, so the next
  // code can be typed at once.
  await expect(question.getByLabel('Digit 1')).toBeFocused();
  await expect(queueButton).toBeDisabled();
  await expect(page.getByRole('dialog', { name: 'Authenticator code' })).toHaveCount(0);
  expect(countQueued()).toBe(0);

  // Typed without choosing a field, so this works only because of the focus checked above.
  await page.keyboard.type(CODE);
  await page.keyboard.press('Enter');
  await expect(page.getByText(/This payout of .* waits for Banking Circle/)).toBeVisible();
  expect(countQueued()).toBe(1);
  await expect(page.getByText('Code valid 15 min')).toBeVisible();

  await page.getByRole('button', { name: 'Close panel' }).click();
  await page.getByRole('row', { name: /EN-73290/ }).click();
  await page.getByRole('combobox', { name: 'Sent from' }).click();
  await page.getByRole('option', { name: 'CLR', exact: true }).click();
  await page.getByRole('button', { name: 'Queue payout of 58,886.40 CHF' }).click();
  // The second payout is queued with no code typed, within the time for which the first one
  // counts.
  await question.getByRole('button', { name: 'Queue payout of 58,886.40 CHF' }).click();
  await expect(page.getByText(/This payout of .* awaits approval/)).toBeVisible();
});

test('if the back end wants another code, the question stays open, and the same click works afterwards', async ({
  page,
  world,
}) => {
  await signIn(page, idris);
  const { question, queueButton } = await askToQueue(page, world);
  await question.getByLabel('Digit 1').pressSequentially(CODE);
  // The code itself is right, but the request is refused once. The panel then verifies a code
  // again, and the first question must still be open behind it.
  world.faults.push({ method: 'POST', path: '/admin/payment-approval', status: 403, message: 'Too old.', times: 1 });
  await queueButton.click();
  const panel = page.getByRole('dialog', { name: 'Authenticator code' });
  await panel.getByRole('button', { name: 'Verify code' }).click();
  await panel.getByRole('button', { name: 'Close' }).click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* waits for Banking Circle/)).toBeVisible();
});

test('a forced debit whose code is too old starts again at its deal', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/treasury/otc-deals');
  await page.getByRole('row', { name: /TC-2298/ }).click();
  await page.getByRole('button', { name: /^Debit/ }).click();
  await confirm(page, 'debit this client');
  const forceQuestion = page.getByRole('dialog', { name: 'Not enough money in the wallet' });
  await forceQuestion.waitFor();
  // Added only when the second question is open, so that the first debit can't use it up.
  world.faults.push({ method: 'POST', path: '/inwardSettle', status: 403, message: 'Too old.', times: 1 });
  await forceQuestion.getByRole('button', { name: /^Debit/ }).click();
  await expect(page.getByText('Too old.')).toBeVisible();
  await expect(forceQuestion).toHaveCount(0);
});

test('an operator without an authenticator is led to its setup', async ({ page, world }) => {
  const operator = world.people.find(({ record }) => record.profile?.email === idris)!;
  // Emptied before signing in, so that the page never sees an authenticator for this operator.
  operator.record.profileSettings = {};
  await signIn(page, idris);
  const { question } = await askToQueue(page, world);
  await question.getByRole('link', { name: 'Set it up in your settings' }).click();
  await expect(page.getByText('Scan the code with an authenticator app')).toBeVisible();
});
