/*
 * Exercises the recipient list: adding by IBAN, deleting with a code, searching, and recovering
 * from a failed load. Each test begins with `openRecipients`, which signs in and waits for the
 * list, and then works in dialogs. Results are checked on screen and, for adding and deleting, in
 * `world.money.recipients` too. The expected totals start from the 14 recipients that the sandbox
 * begins with, so changing its data affects them.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('a client adds a recipient by IBAN, and finds it in the list', async ({ page, world }) => {
  await openRecipients(page);
  await page.getByRole('button', { name: 'Add recipient' }).click();
  const panel = page.getByRole('dialog', { name: 'Add recipient' });
  const clickContinue = () => panel.getByRole('button', { name: 'Continue' }).click();
  await panel.getByRole('radio', { name: /^A company/ }).check();
  await chooseOption(page, 'Currency', 'EUR');
  // In euros, a payment abroad can be a local one. Choosing the bank's country switches to that.
  await panel.getByText('International payment').click();
  await expectAccessible(page);
  await clickContinue();
  // The next step opens with its first field focused and, as the line below checks, without
  // complaints about fields nobody has filled in yet.
  await expect(panel.getByLabel('Company name')).toBeFocused();
  await expect(panel.getByText('Enter the')).toHaveCount(0);
  await panel.getByLabel('Company name').fill('Rheinufer Handel GmbH');
  await chooseOption(page, 'Country of the bank', 'Germany');
  const iban = panel.getByRole('textbox', { name: 'IBAN' });
  // Only the last digit differs from the valid number below. An IBAN's check digits cover the
  // whole number, so 52 instead of 51 makes it invalid.
  await iban.fill('DE02 1203 0000 0000 2020 52');
  await clickContinue();
  await expect(panel.getByText(/This IBAN isn’t right/)).toBeVisible();
  await iban.fill('DE02 1203 0000 0000 2020 51');
  // Neither the BIC nor the bank's name was typed. Both have to be filled in from the IBAN.
  await expect(panel.getByRole('textbox', { name: 'SWIFT / BIC' })).toHaveValue('RHHADEFF');
  await expect(panel.getByLabel('Bank name')).toHaveValue('Rheinhafer Bank');
  await expectAccessible(page);
  await clickContinue();
  await panel.getByRole('button', { name: 'Add recipient' }).click();
  await enterCode(page, CODE);
  await expect(page.getByText('Account added successfully')).toBeVisible();
  await expect(page.getByRole('cell', { name: 'Open Rheinufer Handel GmbH' })).toBeVisible();
  // The new recipient is expected first in the list. Its number is stored without spaces, and the
  // mode is local although an international payment was picked, because the bank's country
  // switched it.
  await expect
    .poll(() => world.money.recipients[0])
    .toMatchObject({
      accountNumber: 'DE02120300000000202051',
      paymentMode: 'LOCAL',
      bankCity: 'Cologne',
    });
});

test('a deleted recipient disappears at once, and a wrong code deletes nothing', async ({ page, world }) => {
  await openRecipients(page);
  await page.getByRole('cell', { name: 'Open Tallow & Finch Studio' }).click();
  await expectAccessible(page);
  await page.getByRole('dialog').getByRole('button', { name: 'More for Tallow & Finch Studio' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog', { name: 'Delete recipient?' })).toContainText(
    'Payments to it that are waiting for a colleague’s approval can no longer be made. Others may still go out, so ask us before you pay again.',
  );
  await page.getByRole('button', { name: 'Delete recipient' }).click();
  // After a wrong code, recipient 902 has to remain and the dialog has to accept another attempt.
  await enterCode(page, '999999');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  await expect.poll(() => world.money.recipients.some(({ id }) => id === 902)).toBe(true);
  await enterCode(page, CODE);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('cell', { name: 'Open Tallow & Finch Studio' })).toBeHidden();
  // One of 14 is gone, and the first page is full again: ten recipients and the header make the 11
  // rows below.
  await expect(page.getByText('1 to 10 of 13')).toBeVisible();
  await expect(page.getByRole('row')).toHaveCount(11);
});

test('a search starts at the first page, and a list that fails to load recovers', async ({ page, world }) => {
  await openRecipients(page);
  // Leaves the first page, so that the range after the search shows whether it went back to the
  // start.
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText('11 to 14 of 14')).toBeVisible();
  // Added once the list is on screen, so the search is what runs into it. With `times: 1` it is
  // used up by that request, and trying again succeeds.
  world.faults.push({ path: '/profile/wallet/accounts', status: 500, message: 'The list is resting.', times: 1 });
  await page.getByLabel('Search recipients').fill('bank');
  await expect(page.getByText('The list is resting.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('1 to 10 of 14')).toBeVisible();
  await page.getByRole('tab', { name: 'My accounts' }).click();
  await expect(page.getByRole('cell', { name: 'Open Northgate Trading' })).toHaveCount(2);
});

/**
 * Waits for a known recipient, so callers can act on the list at once. The longer timeout leaves
 * room for a slow first load.
 */
async function openRecipients(page: Page): Promise<void> {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/beneficiaries');
  await expect(page.getByRole('cell', { name: 'Open Oakline Packaging GmbH' })).toBeVisible({ timeout: 30_000 });
}

/**
 * The field is looked up inside the dialog, but the options on the whole page, so only one list
 * may be open at a time. Typing the option's name narrows the list first.
 */
async function chooseOption(page: Page, label: string, option: string): Promise<void> {
  await page.getByRole('dialog').getByLabel(label, { exact: true }).click();
  await page.keyboard.type(option);
  // While the list is being filtered, another option may move under the pointer.
  await expect(page.getByRole('option').filter({ hasNotText: option })).toHaveCount(0);
  await page.getByRole('option', { name: option }).first().click();
}

/**
 * Names the dialog because the panel that asked for the code can still be open beneath it. As in
 * the sign-in tests, the last digit submits.
 */
async function enterCode(page: Page, code: string): Promise<void> {
  await page.getByRole('dialog', { name: 'Enter your code' }).getByLabel('Digit 1').pressSequentially(code);
}
