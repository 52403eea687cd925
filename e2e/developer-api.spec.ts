/*
 * Follows API keys and webhooks from the settings page to their effect outside the browser. One
 * test calls the client API with the created key, and another starts a small HTTP server that
 * receives the webhook's calls. The remaining one changes a key in `world` while the page waits
 * for a code. Changes to keys, addresses and webhooks are confirmed with a one-time code, so
 * `enterCode` follows each of them.
 */
import type { Page } from '@playwright/test';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

/**
 * Sends the digits as separate key presses, starting at the first box. `fill` would put the whole
 * code into that box instead.
 */
const enterCode = (page: Page, code = CODE) => page.getByLabel('Digit 1').pressSequentially(code);

async function openApi(page: Page): Promise<void> {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/profile/settings');
  await page.getByRole('button', { name: 'Lumra API' }).click();
}

test('an API key is created, used from an allowed address, switched off and refused', async ({ page, baseURL }) => {
  await openApi(page);
  await page.getByRole('button', { name: 'Create API key' }).click();
  await enterCode(page);
  const secret = await page.getByText(/^lmr_/).innerText();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Done' }).click();
  // Calls the API from the test process, not from the page, so the key is the only credential
  // sent. The expected status goes from 403 without an allowed address to 200, and to 401 once the
  // key is off.
  const callApi = async () =>
    (await fetch(`${baseURL}/client-api/wallets`, { headers: { 'X-API-Key': secret } })).status;
  expect(await callApi()).toBe(403);

  await page.getByRole('tab', { name: 'Certification' }).click();
  await page.getByText('IPs Whitelisting').click();
  await page.getByRole('button', { name: 'Add address' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('IP address').fill('127.0.0');
  await panel.getByRole('button', { name: 'Add address' }).click();
  await expect(panel.getByText('Invalid IP Address')).toBeVisible();
  // The sandbox runs locally, so this is the address that `callApi` comes from.
  await panel.getByLabel('IP address').fill('127.0.0.1');
  await panel.getByRole('button', { name: 'Add address' }).click();
  await enterCode(page);
  await expect(page.getByRole('row', { name: '127.0.0.1' })).toBeVisible();
  expect(await callApi()).toBe(200);

  await page.getByRole('tab', { name: 'API keys' }).click();
  await page.getByRole('button', { name: 'More for key 7303' }).click();
  await page.getByRole('menuitem', { name: 'Switch off' }).click();
  // A wrong code must leave the dialog open: the right one is typed next without choosing "Switch
  // off" again.
  await enterCode(page, '999999');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  await enterCode(page);
  await expect(page.getByRole('row', { name: '7303' })).toContainText('Inactive');
  expect(await callApi()).toBe(401);
});

test('an API key that was suspended in the meantime is not reported as switched on', async ({ page, world }) => {
  const [key] = world.apiClients;
  key.status = 'inactive';
  await openApi(page);
  await page.getByRole('button', { name: `More for key ${key.id}` }).click();
  await page.getByRole('menuitem', { name: 'Switch on' }).click();
  // The page has already offered "Switch on" for an inactive key and now waits for the code.
  // Changing the status any earlier would test a different case.
  Object.assign(key, { status: 'suspended' });
  await enterCode(page);
  await expect(page.getByText(/someone updated this key recently/)).toBeVisible();
  await expect(page.getByText('Api key status changed.')).toHaveCount(0);
});

test('a webhook fails, then works, and the log lists both calls', async ({ page, world }) => {
  const received: string[] = [];
  let isUp = false;
  const server = createServer((request, response) => {
    request.on('data', (part) => received.push(`${part}`));
    request.on('end', () => response.writeHead(isUp ? 200 : 500).end(isUp ? 'Thanks' : 'Out of order'));
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system pick a free port. It's known only once the server listens, and
  // `server.address()` needs it below.
  await new Promise((resolve) => server.once('listening', resolve));

  await openApi(page);
  await page.getByRole('tab', { name: 'Webhooks' }).click();
  await page.getByRole('row', { name: /A beneficiary changes/ }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Call this address').check();
  await panel.getByRole('button', { name: 'Save webhook' }).click();
  await expect(panel.getByText('Enter webhook url')).toBeVisible();
  await panel
    .getByLabel('Address', { exact: true })
    .fill(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  await panel.getByRole('button', { name: 'Save webhook' }).click();
  await enterCode(page);
  await expect(page.getByRole('row', { name: /A beneficiary changes/ })).toContainText('On');

  /** Changes a recipient's status, as an operator's review does. */
  const changeStatus = async (status: 'approved' | 'rejected') => {
    world.money.recipients[0].adminVerified = status;
    // Sent with the page's own session, after the change and before the refresh, so the log is
    // read last.
    await page.request.post('/api/profile/notifications/seen');
    await page.getByRole('button', { name: 'Refresh' }).click();
  };
  await page.getByRole('tab', { name: 'Webhook log' }).click();
  await changeStatus('rejected');
  // Row 0 is the header. The locator is resolved at each use, so after the second change it points
  // to the newer call.
  const newestCall = page.getByRole('row').nth(1);
  await expect(newestCall).toContainText('Status 500');
  isUp = true;
  await changeStatus('approved');
  await expect(newestCall).toContainText('Status 200');
  await page.getByRole('combobox', { name: 'Calls' }).click();
  await page.getByRole('option', { name: 'Failed' }).click();
  // With only failed calls listed, the first row is the older call again, the one answered with
  // "Out of order".
  await newestCall.click();
  await expect(page.getByRole('dialog')).toContainText('Out of order');
  await expectAccessible(page);
  // Exactly two bodies in this order also means that the failed call wasn't sent a second time by
  // then.
  expect(received.map((body) => JSON.parse(body).status)).toEqual(['rejected', 'approved']);
  server.close();
});
