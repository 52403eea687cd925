/*
 * Drives currency trends through the browser, first on its own page in the new interface, then in
 * the dialog of the classic one. The tests act as a user would, and plant entries in
 * `world.faults` to make a single request go wrong. The first also reads `world.currencyAlerts`,
 * to compare what the page reports with what was stored. Steps build on each other: the alert that
 * is changed or deleted is the one created earlier in the same test.
 */
import type { Page } from '@playwright/test';

import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';

/**
 * The side is matched exactly, because a role name otherwise matches any part of a label. The
 * option is looked up on the whole page, so the search has to leave a single option containing the
 * code.
 */
async function chooseCurrency(page: Page, side: 'From' | 'To', code: string): Promise<void> {
  await page.getByRole('group', { name: side, exact: true }).getByRole('button').click();
  await page.getByLabel('Search currencies').fill(code);
  await page.getByRole('option', { name: code }).click();
}

test('a favourite pair survives a reload, and an alert is created, changed and deleted', async ({ page, world }) => {
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/currency-trends');
  await page.getByRole('button', { name: 'Convert with Lumra' }).click();
  await expect(page.getByText('Choose a currency.')).toBeVisible();
  await chooseCurrency(page, 'From', 'EUR');
  await chooseCurrency(page, 'To', 'SEK');
  await expect(page.getByRole('img', { name: /^EUR to SEK, from [\d.]+ on / })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Add to favourites' }).click();
  // A locator is resolved anew at each use, so this one still works after the reload below.
  const favourites = page.getByRole('region', { name: 'Favourites' });
  await expect(favourites.getByRole('button', { name: /EUR to SEK/ })).toBeVisible();
  await page.reload();
  await favourites.getByRole('button', { name: /EUR to SEK/ }).click();
  await expect(page.getByRole('button', { name: 'Convert EUR to SEK with Lumra' })).toBeEnabled();

  await page.getByRole('button', { name: 'Create alert' }).click();
  const newAlert = page.getByRole('dialog', { name: 'Create alert' });
  await newAlert.getByLabel('Low rate').fill('9.5');
  await newAlert.getByLabel('High rate').fill('11.25');
  await newAlert.getByLabel('How often').click();
  await page.getByRole('option', { name: 'Every 3 months' }).click();
  // The first POST loses its response. The page must still report success, and the list must grow
  // from three alerts to four, not five, so a second attempt may not store a second alert.
  world.faults.push({ method: 'POST', path: '/currency-alert', loseResponse: true, times: 1 });
  await newAlert.getByRole('button', { name: 'Create alert' }).click();
  await expect(page.getByText('Alert added.')).toBeVisible();
  await expect.poll(() => world.currencyAlerts).toHaveLength(4);
  await expect
    .poll(() => world.currencyAlerts[0])
    .toMatchObject({ pair: ['EUR', 'SEK'], low: 9.5, high: 11.25, frequency: '3 months' });

  await page.getByRole('button', { name: 'Manage alerts' }).click();
  const alerts = page.getByRole('dialog', { name: 'Rate alerts' });
  await alerts.getByRole('button', { name: 'Change the alert for EUR to SEK' }).click();
  // 9 is under the low rate of 9.5, so the alert can't be saved. 12 is above it and makes the same
  // form valid again.
  await alerts.getByLabel('High rate').fill('9');
  await expect(alerts.getByRole('button', { name: 'Save alert' })).toBeDisabled();
  await alerts.getByLabel('High rate').fill('12');
  await alerts.getByRole('button', { name: 'Save alert' }).click();
  await expect(alerts.getByText('high 12.0000')).toBeVisible();
  await alerts.getByRole('button', { name: 'Delete the alert for EUR to SEK' }).click();
  await alerts.getByRole('button', { name: 'Delete alert' }).click();
  await expect(alerts.getByText('EUR to SEK')).toHaveCount(0);
  await expect.poll(() => world.currencyAlerts).toHaveLength(3);
});

test('the classic panel keeps the details of a refused alert, and a deleted alert stays deleted', async ({
  page,
  world,
}) => {
  await signIn(page, mara);
  await page.getByRole('button', { name: 'Currency trends' }).click();
  const panel = page.getByRole('dialog', { name: 'Currency trends' });
  // Absence is checked in this tab only, because the panel also has a EUR to PLN button that has
  // nothing to do with alerts.
  const alerts = panel.getByRole('tabpanel', { name: 'Alerts' });
  await panel.getByRole('button', { name: /^EUR to PLN/ }).click();
  await expect(panel.getByRole('img', { name: /^EUR to PLN/ })).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('tab', { name: 'Alerts' }).click();
  await panel.getByRole('button', { name: 'New alert' }).click();
  await panel.getByLabel('Low rate').fill('1.1');
  await panel.getByLabel('High rate').fill('1.2');
  world.faults.push({ method: 'POST', path: '/currency-alert', status: 400, message: 'Not today', times: 1 });
  await panel.getByRole('button', { name: 'Create alert' }).click();
  await expect(page.getByText('Not today')).toBeVisible();
  // The refusal applied once, so this second click succeeds. Nothing is typed in between, which
  // proves that the form kept 1.1 and 1.2.
  await panel.getByRole('button', { name: 'Create alert' }).click();
  await expect(panel.getByText('Low 1.1000, high 1.2000 · Daily')).toBeVisible();
  await expect(panel.getByLabel('Low rate')).toHaveValue('');

  await panel.getByRole('button', { name: 'Delete the alert for EUR to PLN' }).click();
  await page.getByRole('button', { name: 'Delete alert' }).click();
  await expect(alerts.getByText('EUR to PLN')).toHaveCount(0);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Currency trends' }).click();
  await panel.getByRole('tab', { name: 'Alerts' }).click();
  // Waits for another alert first. Without it, the next check would pass on a list that hasn't
  // loaded yet.
  await expect(alerts.getByText('USD to GBP')).toBeVisible();
  await expect(alerts.getByText('EUR to PLN')).toHaveCount(0);
});
