/*
 * Covers the classic list of recipients: searching, opening and exporting it, recovering from a
 * failed load, and a company that may not pay out. The tests share one helper that signs in and
 * opens the list, so faults and company settings are put into the world before it runs.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

async function openRecipients(page: Page): Promise<void> {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/beneficiaries');
  await page.getByRole('tab', { name: 'My Recipients' }).click();
}

test('a client finds a recipient, sees what can be done with it, and exports the list', async ({ page }) => {
  await openRecipients(page);
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText('Quayside Storage')).toBeVisible();
  // The search starts from page 2, so it also has to work when the list isn't on its first page.
  await page.getByLabel('Search recipients').fill('tallow');
  // Two rows are the header and the one match.
  await expect(page.getByRole('row')).toHaveCount(2);
  await expectAccessible(page);

  await page.getByText('Tallow & Finch Studio').click();
  const panel = page.getByRole('dialog', { name: 'Tallow & Finch Studio' });
  await expect(panel.getByText('31926819')).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Pay from a wallet' }).click();
  // Until the first panel has gone, the lookup of a dialog without a name below could match two of
  // them.
  await expect(panel).toBeHidden();
  await page.getByRole('dialog').getByRole('button', { name: 'Close panel' }).click();

  await page.getByRole('button', { name: 'Export' }).click();
  const report = page.getByRole('dialog', { name: 'Recipient Report' });
  // The search term has to carry over, so that the report covers the same recipients as the list.
  await expect(report.getByText('tallow')).toBeVisible();
  await report.getByRole('button', { name: 'Request report' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText('Your report will be generated and sent to email once ready')).toBeVisible();
});

test('a list that fails to load says why, and recovers', async ({ page, world }) => {
  // No limit is set on this fault, so loading keeps failing until the fault is removed.
  world.faults.push({ path: '/profile/wallet/accounts', status: 500, message: 'The vault is being counted.' });
  await openRecipients(page);
  const retry = page.getByRole('button', { name: 'Try again' });
  await expect(retry).toBeVisible();
  await expect(page.getByText('The vault is being counted.').first()).toBeVisible();
  // Empties the array in place. The world keeps the same array, now without faults, so the retry
  // can succeed.
  world.faults.length = 0;
  await retry.click();
  await expect(page.getByText('Oakline Packaging GmbH')).toBeVisible();
});

test('a company whose payouts are switched off cannot start one', async ({ page, world }) => {
  // Set on the company of each person before signing in, so it holds for whoever the helper signs
  // in as.
  for (const { record } of world.people) Object.assign(record.companySettings!, { bankOutDisabled: true });
  await openRecipients(page);
  await page.getByText('Tallow & Finch Studio').click();
  const panel = page.getByRole('dialog', { name: 'Tallow & Finch Studio' });
  await expect(panel.getByRole('button', { name: 'Send at the Lumra rate' })).toBeDisabled();
  await expect(panel.getByRole('button', { name: 'Pay from a bank account' })).toBeDisabled();
  await expect(panel.getByRole('button', { name: 'Pay from a wallet' })).toBeDisabled();
  // One explanation for each of the three disabled buttons.
  await expect(panel.getByText('Switched off for your company')).toHaveCount(3);
});
