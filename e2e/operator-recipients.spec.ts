/*
 * Drives an operator's browser through the life of an order's recipient: adding, editing and
 * deleting one, and being refused once a payout has been queued. The tests act through the page
 * but also read and rewrite the same `world` object directly, so a check on it shows what was
 * stored and not just what is displayed. Several tests open more windows before changing anything,
 * because the interesting cases arise when one window holds data that another has made outdated.
 * The helpers build on each other: open an order, open its edit panel and fill it, then save and
 * enter the code.
 */
import type { Browser, Page } from '@playwright/test';

import { openSession } from '../sandbox/routes/session';
import type { World } from '../sandbox/world';
import { byId } from '../sandbox/routes/paged';
import { completePayout } from '../sandbox/world/payment-approvals';
import { CODE } from '../sandbox/world/people';
import { choosePurpose } from './faults/actions/steps';
import { confirm, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';
/**
 * The helpers fall back to this order. A test about another order has to pass its reference to
 * both `orderOf` and `openOrder`.
 */
const reference = 'EN-73284';

const orderOf = ({ money }: World, orderReference = reference) =>
  money.orders.find((order) => order.reference === orderReference)!;
/**
 * Goes through the order's current `depositAccountId` on each call, so the result follows later
 * changes in the world. Once the recipient is deleted there is nothing to find, despite the `!`,
 * so a test that needs its id must read it beforehand.
 */
const recipientOf = (world: World) => byId(world.money.recipients, orderOf(world).depositAccountId)!;

// These tests edit and pay by hand, so no order may start out held by the routing queue.
test.beforeEach(({ world }) => world.routingQueue.clear());

async function openOrder(page: Page, orderReference = reference): Promise<void> {
  // The filter has to include completed orders, because one test opens its order again after the
  // payout has been completed.
  await page.goto('/admin/transactions/exchange?filter=all');
  await page.getByRole('row', { name: orderReference }).getByText(orderReference).click();
  // Waiting for the title keeps the next steps from acting before this order's panel is there.
  await expect(page.getByRole('dialog').getByText(`Order ${orderReference}`)).toBeVisible();
}

/** Opens the order in a second window with the same permissions. */
async function openAsColleague(browser: Browser, baseURL: string | undefined, world: World): Promise<Page> {
  // A separate context has its own sessionStorage, so the two windows keep separate sessions.
  const context = await browser.newContext({ baseURL });
  const { token } = openSession(
    world,
    world.people.find(({ record }) => record.profile?.email === idris)!,
  );
  // Init scripts run before the page's own scripts, so the token is in place when the application
  // starts. It is passed as an argument because the function runs in the browser and can't reach
  // variables of this process.
  await context.addInitScript((token) => sessionStorage.setItem('token', token), token);
  const page = await context.newPage();
  await openOrder(page);
  return page;
}

async function edit(page: Page, fields: Record<string, string>): Promise<void> {
  const panel = page.getByRole('dialog', { name: 'Edit recipient' });
  // `isVisible` answers at once without waiting, so a panel that is already open is kept and its
  // typed values survive. Otherwise the button opens it.
  if (!(await panel.isVisible())) await page.getByRole('button', { name: 'Edit recipient' }).click();
  // `fill` replaces a field's whole content, and fields that aren't named keep the values the
  // panel loaded.
  for (const [label, value] of Object.entries(fields)) await panel.getByLabel(label, { exact: true }).fill(value);
}

async function save(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Save changes' }).click();
  // The code is typed key by key from the first digit's box. Nothing here waits for the outcome,
  // since one caller expects a success message and another a refusal.
  await page.getByLabel('Digit 1').pressSequentially(CODE);
}

test('two operators edit an order’s recipient, and both changes are kept', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signIn(page, idris);
  await openOrder(page);
  // Both windows must load the order before either one saves. Otherwise the second save would
  // start from current data and prove nothing.
  const colleaguePage = await openAsColleague(browser, baseURL, world);
  await edit(page, { City: 'Hull' });
  await edit(colleaguePage, { 'A/c Number': '55500011' });
  // The colleague's save has to finish first, so that the operator's form still holds the old
  // account number when it is sent.
  await save(colleaguePage);
  await expect(colleaguePage.getByText('Your changes are saved.')).toBeVisible();
  await save(page);
  await expect(page.getByText('Your changes are saved.')).toBeVisible();
  // The number comes from the first save and the city from the second. If the second save wrote
  // its whole outdated form, the old number would be back.
  expect(recipientOf(world)).toMatchObject({ accountNumber: '55500011', beneficiaryCity: 'Hull' });
});

test('an operator deletes an order’s recipient, and is told where the money can still go', async ({ page, world }) => {
  // Kept now, because the order no longer leads to a recipient after the deletion.
  const { id } = recipientOf(world);
  const queuedPayout = world.paymentApprovals.find((payout) => payout.reference === 'TO-52394')!;
  await signIn(page, idris);
  await openOrder(page);
  await page.getByRole('button', { name: 'Delete recipient' }).click();
  const question = page.getByRole('dialog', { name: 'Delete recipient?' });
  await expect(question).toContainText(`for order ${reference} can then no longer be made to it from here.`);
  await expect(question).toContainText('Others may still go out, so check before you pay again.');
  await question.locator('[data-main]').click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText('Account removed successfully')).toBeVisible();
  // The recipient is really gone from the world, so the page can offer only the transfer to the
  // wallet, and no further attempt at the payout.
  expect(byId(world.money.recipients, id)).toBeUndefined();
  await expect(page.getByText(/This recipient was deleted.* Transfer the money to the client’s wallet/)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: /^Transfer .* to wallet$/ })).toBeEnabled();

  // Removes the queued payout's recipient directly in the world, so the payout stays behind and
  // points to an account that no longer exists. The page is loaded afterwards and has to cope with
  // that.
  world.money.recipients = world.money.recipients.filter((recipient) => recipient.id !== queuedPayout.account.id);
  await page.goto('/admin/transactions/exchange?tab=manual');
  await page.getByRole('row', { name: queuedPayout.reference }).getByText(queuedPayout.reference).click();
  await expect(page.getByText(/This recipient was deleted.* Deny this payout/)).toBeVisible();
  await expect(page.getByRole('button', { name: /^Approve/ })).toBeDisabled();
  await page.getByRole('button', { name: 'Deny payout' }).click();
  await expect(page.getByText('stays open: refund the client there.')).toBeVisible();
  // The denied payout and the wallet payment share a reference. Denying the first leaves the
  // second open, so its own page must explain why approval is impossible.
  await page.goto(`/admin/transactions/wallet?tab=wallet-payments&reference=${queuedPayout.reference}`);
  await page.getByRole('row', { name: queuedPayout.reference }).click();
  await expect(
    page.getByText('is still in its queue, but cannot be approved. The recipient was deleted.'),
  ).toBeVisible();
  await expect(page.getByText(/awaits approval/i)).toHaveCount(0);
});

test('once a payout is queued, its recipient can’t be changed, and the account that was paid is shown', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const oldNumber = recipientOf(world).accountNumber!;
  // Only the last four digits are matched, which also works where the page shortens the number.
  const [oldDigits, newNumber] = [new RegExp(oldNumber.slice(-4)), '55500011'];
  await signIn(page, idris);
  await openOrder(page);
  // Both windows load while the recipient can still be changed. One gets a filled form before the
  // payout is queued, and the other tries to open the form only afterwards.
  const [editingPage, latePage] = [
    await openAsColleague(browser, baseURL, world),
    await openAsColleague(browser, baseURL, world),
  ];
  await edit(editingPage, { 'A/c Number': newNumber });

  await page.getByRole('combobox', { name: 'Pay through' }).click();
  await page.getByRole('option', { name: 'Banking Circle', exact: true }).click();
  await page.getByRole('button', { name: /^Queue payout of/ }).click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* waits for Banking Circle/)).toBeVisible();

  // This window still shows the edit button from before the payout. Clicking it must lead to the
  // explanation instead of the form.
  await latePage.getByRole('button', { name: 'Edit recipient' }).click();
  await expect(latePage.getByText(/the recipient’s account as it was when queued/)).toBeVisible();
  await expect(latePage.getByRole('dialog', { name: 'Edit recipient' })).toHaveCount(0);
  // The form was already open, so here the refusal has to come on saving. The stored number must
  // stay as it was.
  await save(editingPage);
  await expect(editingPage.getByText(/the recipient’s account as it was when queued/)).toBeVisible();
  expect(recipientOf(world).accountNumber).toBe(oldNumber);

  // Clients can still change the recipient in their own list, but the order shows where its money went.
  recipientOf(world).accountNumber = newNumber;
  // By now the recipient holds 55500011, while the payout was queued with the old number.
  // Completing it in this order makes the two differ, so showing the recipient's current number
  // would fail the check below.
  completePayout(
    world,
    world.paymentApprovals.find((payout) => payout.reference === reference)!,
  );
  await openOrder(page);
  await expect(page.getByRole('dialog').getByText('Completed', { exact: true })).toBeVisible();
  await expect(page.locator('app-account-detail')).toContainText(oldDigits);
  await expect(page.getByRole('button', { name: 'Edit recipient' })).toHaveCount(0);
});

test('an operator chooses a bank recipient for a client’s order, and the page says whose accounts they are', async ({
  page,
  world,
}) => {
  const mara = world.people.find(({ record }) => record.profile?.email === 'mara@northgate.example')!.record;
  // `Object.assign` changes the stored order itself and returns it, so `order.status` can be
  // watched later. The fields are reset together to describe a placed order without payments or a
  // recipient.
  const order = Object.assign(orderOf(world, 'EN-73281'), {
    companyId: mara.companyId,
    userRecordId: mara.id,
    userRecord: mara,
    transactions: [],
    status: 'order_placed',
    transactionState: 'order_placed',
    accountTo: null,
    depositAccount: null,
    depositAccountId: undefined,
    isInitiatedFromWallet: false,
  });
  await signIn(page, idris);
  await openOrder(page, order.reference);
  await page.getByRole('button', { name: 'Add the recipient for the client' }).click();
  await expect(page.getByRole('radio', { name: 'Into the client’s wallet' })).toBeVisible();
  // The operator acts for somebody else, so "my" or "your" would name the wrong owner. The word
  // boundaries leave longer words alone.
  await expect(page.getByText(/\b(my|your)\b/i)).toHaveCount(0);
  // `force` skips the check that nothing covers the input, which a styled radio button could fail.
  await page.getByRole('radio', { name: 'The client’s accounts' }).check({ force: true });
  await expect(page.getByRole('radio', { name: /Northgate Trading/ }).first()).toBeVisible();
  await page.getByRole('radio', { name: 'The client’s recipients' }).check({ force: true });
  await page
    .getByRole('radio', { name: /Oakline/ })
    .first()
    .click();
  await choosePurpose(page, page);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  // Entering the last digit doesn't wait for the order to be stored, so the status is polled.
  await expect.poll(() => order.status).toBe('recipient_added');
  expect(orderOf(world, order.reference).accountTo?.companyId).toBe(mara.companyId);
});

test('operators get no buttons for what only clients can do, and the page says so where they would look for them', async ({
  page,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page
    .getByRole('row', { name: /Northgate/ })
    .first()
    .click();
  // A locator is resolved at each use, so this one also finds the panel on the second page below.
  const panel = page.getByRole('dialog');
  // Waiting for a button that must exist shows that the panel has loaded. Without it, the count of
  // zero below would also hold for an empty panel.
  await expect(panel.getByRole('button', { name: 'Withdraw' })).toBeVisible();
  await expect(panel.getByRole('button', { name: 'Exchange' })).toHaveCount(0);

  await page.goto('/admin/onboarding/profile?tab=clients');
  await page.getByRole('searchbox', { name: 'Search all clients' }).fill('Brightwater');
  await page.getByRole('button', { name: 'Notes on Brightwater Foods' }).click();
  await panel.getByText('User Details', { exact: true }).click();
  await panel.getByRole('tab', { name: 'Profiles' }).click();
  await expect(panel.getByText(/This client has no team yet/)).toBeVisible();
  await expect(panel.getByRole('button', { name: 'Add member' })).toHaveCount(0);
});

test('a wallet’s payout goes to a recipient of the same client, which an operator can edit', async ({
  page,
  world,
}) => {
  const { requests, recipients } = world.money;
  // Picks requests whose recipient can't be found or belongs to another company. Requests without
  // an account are left out.
  const misdirectedRequests = requests.filter(
    ({ account, companyId }) => account && byId(recipients, account.id)?.companyId !== companyId,
  );
  // Comparing references instead of a count makes a failure name the requests concerned.
  expect(misdirectedRequests.map((request) => request.reference)).toEqual([]);
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=wallet-payments&reference=TO-52345');
  await page.getByRole('row', { name: 'TO-52345' }).click();
  await edit(page, { City: 'Hull' });
  await save(page);
  await expect(page.getByText('Your changes are saved.')).toBeVisible();
});
