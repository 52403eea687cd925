/*
 * Drives the operators' transaction pages in a browser while holding the simulated data in
 * `world`, whose records the tests read and change directly. Tests pick a seeded record, act
 * through the page, and then look at the page, the record or both. Changing a record while a panel
 * is open plays the part of a client or colleague who acts at the same time. Records are live
 * objects, so a wallet fetched at the start shows its new balance later.
 */
import { completeRequest } from '../sandbox/world/payment-approvals';
import { confirm, enterCode, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('a deposit is credited once, and the client receives it to the penny', async ({ page, world }) => {
  const deposit = world.money.requests.find(
    ({ type, state }) => type === 'account_to_wallet' && state === 'requested',
  )!;
  // Marks the payment as reported by the client. Without it, the panel would say that none was
  // reported yet, as the next test shows. It has to be set before the page loads the request.
  deposit.transaction = { amount: deposit.amount };
  const wallet = world.money.wallets.find(({ id }) => id === deposit.walletId)!;
  // Taken as a number now, because `wallet` is the live record and its balance changes during the
  // test.
  const balanceBefore = Number(wallet.balance);
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet');
  await page.getByRole('row', { name: deposit.reference }).click();
  const panel = page.getByRole('dialog', { name: 'Northgate Trading' });
  const transfer = panel.getByRole('button', { name: /^Transfer [\d,]+\.\d\d/ });
  // Without a transaction ID, this click only brings up the prompt for one. The same button leads
  // to the confirmation once the field is filled.
  await transfer.click();
  await expect(page.getByText("Enter the transaction ID present on vendor's statement")).toBeVisible();
  await panel.getByLabel('Transaction ID').fill('CLR-1');
  await expectAccessible(page);
  await transfer.click();
  await confirm(page, 'acknowledge request');
  await expect(page.getByText('Funds transfer request acknowledged')).toBeVisible();
  await expect(panel.getByText('Completed', { exact: true })).toBeVisible();
  await expect(transfer).toHaveCount(0);
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Completed requests are no longer among the requested ones.
  await expect(page.getByRole('row', { name: deposit.reference })).toHaveCount(0);
  // With 2 digits, `toBeCloseTo` allows less than half a penny of difference. That absorbs the
  // rounding of floating-point sums, but not a second credit, which would be off by the whole
  // deposit.
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore + Number(deposit.amount), 2);
});

test('a deposit says what it waits for, and is shown as completed if a colleague credits it at the same moment', async ({
  page,
  world,
}) => {
  const deposit = world.money.requests.find(
    ({ type, state }) => type === 'account_to_wallet' && state === 'requested',
  )!;
  await signIn(page, idris);
  // Loads the page anew on each call, so that the panel shows what was changed in `world` since
  // the last one.
  const open = async () => {
    await page.goto('/admin/transactions/wallet');
    await page.getByRole('row', { name: deposit.reference }).click();
  };
  await open();
  await expect(page.getByText('The client hasn’t reported a payment yet.')).toBeVisible();

  deposit.transaction = { amount: deposit.amount };
  await open();
  const panel = page.getByRole('dialog', { name: 'Northgate Trading' });
  await panel.getByLabel('Transaction ID').fill('CLR-2');
  const transfer = panel.getByRole('button', { name: /^Transfer [\d,]+\.\d\d/ });
  await transfer.click();
  // The colleague's completion happens when the browser sends its own acknowledgement, just before
  // that reaches the server. So the page still believes that the request is open, and it is the
  // server that finds it completed. The handler has to be in place before the confirmation below.
  await page.route('**/acknowledge', (route) => {
    completeRequest(world, deposit);
    return route.continue();
  });
  await enterCode(page.getByRole('dialog', { name: 'Acknowledge request?' }));
  await page.getByRole('dialog', { name: 'Acknowledge request?' }).locator('[data-main]').click();
  await expect(page.getByText('This request has been completed already.')).toBeVisible();
  await expect(panel.getByText('Completed', { exact: true })).toBeVisible();
  await expect(transfer).toHaveCount(0);
});

test('a beneficiary is approved, and leaves the pending ones', async ({ page, world }) => {
  const recipient = world.money.recipients.find(
    ({ beneficiaryCompanyName }) => beneficiaryCompanyName === 'Quayside Storage',
  )!;
  const name = recipient.beneficiaryCompanyName!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/beneficiaries');
  await page.getByRole('row', { name }).click();
  const panel = page.getByRole('dialog', { name });
  await expectAccessible(page);
  // The client changes the account in the meantime. What the operator hasn't seen isn't approved.
  recipient.accountNumber = '99990000';
  // This click still rests on the account number that the panel loaded, so it is refused and the
  // new number is shown. The second click, made with that number in view, goes through.
  await panel.getByRole('button', { name: 'Approve' }).click();
  await expect(panel.getByRole('alert')).toContainText('The client has changed this account: Account number was');
  await expect(panel.getByText('99990000')).toBeVisible();
  // Needs no polling, as the alert above shows that the refusal has arrived.
  expect(recipient.adminVerified).toBe('pending');
  await panel.getByRole('button', { name: 'Approve' }).click();
  await expect(page.getByText('Beneficiary Approved')).toBeVisible();
  await expect(page.getByRole('row', { name })).toHaveCount(0);
  await expect.poll(() => recipient.adminVerified).toBe('approved');
});

test('the actions for a request stay at the bottom, however far its panel is scrolled', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/transactions/wallet');
  await page.getByRole('row').nth(1).click();
  const actions = page.getByRole('dialog').getByRole('group', { name: 'Actions' });
  for (const width of [1440, 390]) {
    await page.setViewportSize({ width, height: 700 });
    for (const part of [page.getByText('Nothing planned'), page.getByText('Requested').first()]) {
      await part.scrollIntoViewIfNeeded();
      // The lower edge of the actions must meet that of the window: a group 64 pixels high, for
      // example, has to start at 636 to give 700. Rounding evens out fractions of a pixel, and
      // polling waits until the layout has settled.
      await expect.poll(() => actions.boundingBox().then((box) => Math.round(box!.y + box!.height))).toBe(700);
    }
  }
});

test('a top-up that an operator requests for a client is made once, even if the response is lost', async ({
  page,
  world,
}) => {
  // Filters afresh on each call. An amount of '1234.50' counts as well, since it is compared as a
  // number.
  const topUps = () => world.money.requests.filter(({ amount }) => Number(amount) === 1234.5);
  await signIn(page, idris);
  await page.goto('/admin/onboarding/profile/501?companyId=501');
  await page.getByRole('tab', { name: 'Account Details' }).click();
  await page.getByRole('button', { name: 'Add money' }).click();
  const panel = page.getByRole('dialog', { name: 'Northgate Trading' });
  await panel.getByLabel('Wallet').click();
  await page.getByRole('option', { name: /Tax reserve/ }).click();
  await panel.getByRole('button', { name: 'Pay in another way' }).click();
  await panel.getByLabel('Amount').fill('1234,5');
  await panel.getByRole('combobox', { name: /purpose/i }).click();
  await page.getByRole('option').first().click();
  // The server handles the request, but the browser never gets the answer. With `times: 1` the
  // next request to this path is answered normally, so a repeated attempt that created another
  // top-up would make two.
  world.faults.push({ method: 'POST', path: '/wallet/add-funds', loseResponse: true, times: 1 });
  await panel.getByRole('button', { name: 'Add money' }).click();
  await expect(panel.getByRole('button', { name: 'Record the transfer' })).toBeVisible();
  await expect(panel.getByRole('heading', { name: "The client's account" })).toBeVisible();
  expect(topUps()).toHaveLength(1);
});

test('a transfer between two businesses names both of them and their wallets', async ({ page, world }) => {
  const { reference } = world.money.requests.find(({ type }) => type === 'wallet_to_wallet')!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=wallet-to-wallet');
  await page.getByRole('row', { name: reference }).click();
  const panel = page.getByRole('dialog', { name: 'Northgate Trading' });
  await expect(panel.getByText('Brightwater Foods, Main account')).toBeVisible();
  await expect(panel.getByText('Northgate Trading, Suppliers')).toBeVisible();
});

test('a disputed freeze can still be returned', async ({ page, world }) => {
  const freeze = world.money.requests.find(({ type, state }) => type === 'freeze' && state === 'requested')!;
  // Such requests contain the record of their wallet, but not its ID.
  Object.assign(freeze, { walletId: undefined });
  await signIn(page, idris);
  await page.goto(`/admin/transactions/wallet?tab=wallet-freeze&reference=${freeze.reference}`);
  await page.getByRole('row', { name: freeze.reference }).click();
  await page.getByRole('button', { name: 'Stop this request' }).click();
  await page.getByRole('menuitem', { name: 'Dispute request' }).click();
  await confirm(page, 'dispute request');
  await expect(page.getByText('Funds transfer request disputed')).toBeVisible();
  await page.getByRole('button', { name: 'Return 15,000.00 GBP' }).click();
  await confirm(page, 'return freeze amount');
  await expect.poll(() => freeze.state).toBe('refunded');
});

test('a deleted top-up leaves the client’s list, and the operator is told that its money will not be credited', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const topUp = world.money.requests.find(({ reference }) => reference === 'TO-39001')!;
  // Opens a separate browser context, so that client and operator stay signed in side by side.
  const client = await browser.newPage({ baseURL });
  await signIn(client, 'mara@northgate.example');
  await client.goto('/platform/e-wallets/pending-requests');
  const row = client.getByRole('row', { name: /4,200\.00/ });
  await expect(row).toBeVisible();
  await signIn(page, idris);
  await page.goto(`/admin/transactions/wallet?reference=${topUp.reference}`);
  await page.getByRole('row', { name: topUp.reference }).click();
  await page.getByRole('button', { name: 'Stop this request' }).click();
  await page.getByRole('menuitem', { name: 'Delete request' }).click();
  await expect(page.getByText('Money that arrives for it will not be credited to anyone.')).toBeVisible();
  await confirm(page, 'delete request');
  await expect.poll(() => topUp.archive).toBe(true);
  await client.reload();
  // Waits until the reloaded list has rows. On a page that is still empty, the absence of the row
  // below would prove nothing.
  await expect(client.getByRole('row').nth(1)).toBeVisible();
  await expect(row).toHaveCount(0);
  await client.close();
});
