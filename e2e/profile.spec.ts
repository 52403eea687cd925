/*
 * Walks through the pages under the profile: a client's inbox, the details that the company has
 * submitted, and the export of messages from the website. Notifications and records are changed in
 * `world` before the page that shows them is opened. Where a click starts a download or opens a
 * file, the test begins to wait for it before clicking.
 */
import { readFile } from 'node:fs/promises';

import { EOnboardingVersion } from '../src/app/core/session/user.record';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('a client reads the inbox, and finds an earlier message', async ({ page, world }) => {
  const newest = world.notifications.find(({ emailSubject }) => emailSubject === 'Approve a payment')!;
  // Adds 35 copies, 9000 to 9034, which differ only in id and subject. With those already there
  // the list comes to 60.
  for (let id = 9000; id < 9035; id++)
    world.notifications.push({ ...newest, id, emailSubject: `Earlier message ${id}` });
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/profile/inbox');
  const list = page.locator('inbox-list');
  await list.getByRole('button', { name: /Approve a payment/ }).click();
  await expect(page.getByText(/Jonas Reid asks you/)).toBeVisible();
  await expectAccessible(page);
  // More messages than the back end returns at once.
  await expect(async () => {
    // Showing the last entry makes the list fetch more. The short timeout lets a failed try scroll
    // again soon, until all 60 are there.
    await list.getByRole('button').last().scrollIntoViewIfNeeded();
    await expect(list.getByRole('button')).toHaveCount(60, { timeout: 500 });
  }).toPass();
  await page.getByLabel('Search messages').fill('New device');
  await expect(list.getByRole('button')).toHaveCount(1);
});

test('a client looks at what the company has submitted', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('button', { name: /^Profile/ }).click();
  await page.getByRole('menuitem', { name: 'Company details' }).click();
  await expect(page.getByRole('button', { name: /Business information/ })).toHaveCount(0);
  await page.getByRole('button', { name: /Business documents/ }).click();
  // Listens before the click, or the response could arrive unnoticed. Listening on the context
  // instead of the page also covers a file that opens in another tab.
  const file = page.context().waitForEvent('response', (response) => response.url().includes('/files/shareholders'));
  await page.getByRole('button', { name: 'Open Register of shareholders' }).click();
  expect((await file).headers()['content-type']).toBe('application/pdf');

  await page.goto('/profile/details/shareholder-information');
  await page.getByRole('button', { name: /Alder Holdings/ }).click();
  await expect(page.getByText('07115520')).toBeVisible();
  await page.goto('/profile/details/business-questionnaire');
  await expect(page.getByText('Germany, Poland, Kenya')).toBeVisible();
  await expectAccessible(page);

  // Clients who joined earlier must not read that nothing was submitted.
  world.people[0].record.onboardingData!.onboardingVersion = EOnboardingVersion.V3;
  for (const address of ['/profile/details/business-documents', '/profile/details']) {
    await page.goto(address);
    await expect(page.getByText('We keep these details elsewhere')).toBeVisible();
  }
});

test('an operator exports messages that strangers wrote on the website, which clients can’t see', async ({
  page,
  world,
}) => {
  // A spreadsheet would run a cell that starts with `=` as a formula. The export must put an
  // apostrophe in front, so `=1+1` is expected as `'=1+1` further down.
  world.notifications.find(({ fromWebsite }) => fromWebsite)!.websiteNotificationDetails!.subject = '=1+1';
  await signIn(page, 'idris@lumra.example');
  await page.goto('/profile/website-notifications');
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();
  expect((await download).suggestedFilename()).toBe('Website Notifications.csv');
  // `path()` waits until the download has finished, so the file is complete when it is read.
  const lines = (await readFile(await (await download).path(), 'utf8')).split('\r\n');
  expect(lines).toHaveLength(3);
  expect(lines[1]).toContain(`"Lunde Sjømat AS","per@lunde.example","+47 22 12 34 56"`);
  expect(lines[1]).toContain(`"'=1+1"`);

  // Empties what the tab has stored about the operator, so that the client signs in afresh.
  await page.evaluate(() => sessionStorage.clear());
  await signIn(page, 'mara@northgate.example');
  await page.goto('/profile/website-notifications');
  await expect(page.getByRole('button', { name: 'Export' })).toHaveCount(0);
});
