/*
 * Checks that what one member of a company requests takes effect only after another member
 * approves it, and then only once. The requester and the approver work in separate browser
 * contexts, so both stay signed in at the same time. After each step, tests compare the page with
 * the shared `world`: balances, orders, the queue, and `reservedUsages`, which has to be empty
 * again when a request is done with. Some tests lose responses or change data between opening a
 * request and approving it, to see that no wrong or second payment follows. The helpers at the end
 * sign in and open requests.
 */
import type { Browser, Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { EUserStatus } from '../src/app/core/session/user.profile';
import { EClientRequestStatus } from '../src/app/domain/approvals/client.request';
import { payFromAccount } from './pay.from.account';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const emailOf = (name: string) => `${name}@northgate.example`;

test('a payment that one member requests is made once, after another member approves it', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  // The sandbox's own object, so its balance can be read at any time without asking the page.
  const [wallet] = world.money.wallets;
  await signInToNewInterface(page, 'tomas');
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const account = page.getByRole('dialog', { name: 'Account details' });
  await account.getByRole('button', { name: 'Pay from a wallet' }).click();
  const payment = page.getByRole('dialog', { name: 'Pay from a wallet' });
  // Typed with a comma, which the field has to accept as a thousands separator.
  await payment.getByLabel('You send', { exact: true }).fill('1,250.50');
  await payment.getByRole('button', { name: 'Continue' }).click();
  await payment
    .getByRole('radio', { name: /Tallow/ })
    .first()
    .click();
  await payment.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await payment.getByRole('button', { name: 'Send to bank account' }).click();
  // The response is lost, so the request is found in the queue.
  const approvalCount = world.approvals.length;
  // The back end stores the request, but the page doesn't hear of it. It has to find out by
  // itself, and must not ask twice.
  world.faults.push({ method: 'POST', path: '/profile/payments', loseResponse: true, times: 1 });
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(payment.getByText('Your payment is waiting for approval')).toBeVisible();
  // Exactly one request more than before, and no money has left the wallet yet.
  await expect.poll(() => [world.approvals.length, wallet.balance]).toEqual([approvalCount + 1, '62480.35']);
  // The requester can follow the request, but sees nothing that others have requested.
  await payment.getByRole('button', { name: 'Open the approval queue' }).click();
  await page.getByRole('row', { name: /1,250\.50/ }).click();
  await expect(
    page.getByText('You asked for this yourself, so a colleague has to approve or reject it.'),
  ).toBeVisible();
  // Rows of this other member exist for approvers, but must not be listed for the requester.
  await expect(page.getByRole('row', { name: /Owen/ })).toHaveCount(0);

  const approver = await startSession(browser, baseURL, 'priya');
  const panel = await openRequest(approver, /1,250\.50/);
  await expect(panel.getByText('Tomas Field')).toBeVisible();
  await expectAccessible(approver);
  await panel.getByRole('button', { name: 'Approve 1,250.50 GBP' }).click();
  // A wrong code comes first, to show that it approves nothing and that another can be typed in
  // its place.
  await approver.getByLabel('Digit 1').pressSequentially('999999');
  await expect(approver.getByText('This code is not right.')).toBeVisible();
  // Added after the wrong code, so that it's the approval itself whose response is lost.
  world.faults.push({ method: 'PATCH', path: '/client-requests/', loseResponse: true, times: 1 });
  await approver.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(approver.getByText('Request approved')).toBeVisible();
  await expect(approver.getByRole('row', { name: /1,250\.50/ })).toContainText('Approved');
  // 62,480.35 − 1,250.50 = 61,229.85, so the payment was made once. Nothing may stay reserved
  // afterwards.
  await expect.poll(() => [wallet.balance, world.reservedUsages.size]).toEqual(['61229.85', 0]);
});

test('new requests appear when the queue is opened again, and when its menu entry is clicked', async ({
  page,
  world,
}) => {
  // Takes all requests out of the queue in place and keeps the first two, to put them back one at
  // a time.
  const [first, second] = world.approvals.splice(0);
  await signInToNewInterface(page, 'priya');
  await page.goto('/platform/approval-queue');
  await expect(page.getByText('Nothing is waiting for approval')).toBeVisible();
  const menuEntry = page.getByRole('link', { name: 'Approval Queue' });
  await page.getByRole('link', { name: 'Recipients', exact: true }).click();
  world.approvals.push(first);
  await menuEntry.click();
  // The headings are a row too, so 2 rows mean one request.
  await expect(page.getByRole('row')).toHaveCount(2);
  world.approvals.push(second);
  // The queue is already open, so this click doesn't change the page. It has to load the list
  // again all the same.
  await menuEntry.click();
  await expect(page.getByRole('row')).toHaveCount(3);
});

test('what operators have switched off for a company is unavailable on each page that offers it, with the reason', async ({
  page,
  world,
}) => {
  const switchedOff = { bankOutDisabled: true, blockB2BTransfer: true, blockBeneficiary: true };
  // Each person's record has its own settings, so all are changed, and before anybody signs in.
  for (const { record } of world.people) Object.assign(record.companySettings!, switchedOff);
  const reason = /Switched off for your company/;
  await signIn(page, emailOf('mara'));
  const panel = await openRequest(page, /Tallow & Finch/);
  await expect(panel.getByText(reason)).toBeVisible();
  // Approving would carry out what is switched off. Rejecting pays nothing, so it stays possible.
  await expect(panel.getByRole('button', { name: /^Approve/ })).toHaveCount(0);
  await expect(panel.getByRole('button', { name: 'Reject' })).toBeVisible();

  await useNewInterface(page);
  await page.goto('/platform/marketplace');
  await expect(page.getByText(reason)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Post trade' })).toBeDisabled();
  await page.goto('/platform/marketplace/deals');
  await page.getByRole('row', { name: /46,740/ }).click();
  // Deals are made with Lumra's own desk, not with another business.
  await expect(page.getByRole('button', { name: 'Accept deal' })).toBeEnabled();
  await expect(page.getByRole('dialog').getByText(reason)).toHaveCount(0);
  await expectAccessible(page);
  await page.goto('/platform/beneficiaries');
  await expect(page.getByText(reason).first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Add recipient' }).first()).toBeDisabled();
});

test('a payment is rejected, and nothing is paid or used up', async ({ page, world }) => {
  await signIn(page, emailOf('mara'));
  const panel = await openRequest(page, /Tallow & Finch/);
  await expect(panel.getByText('46 local payments')).toBeVisible();
  // Opening a request reserves its part of the usage, and closing it has to give that back. Both
  // are polled because the page tells the back end on its own time.
  await expect.poll(() => world.reservedUsages.size).toBe(1);
  await page.keyboard.press('Escape');
  await expect.poll(() => world.reservedUsages.size).toBe(0);

  const { record } = world.people.find((person) => person.record.profile?.email === emailOf('tomas'))!;
  // The requester is blocked while the request is waiting. It can still be decided on, but the
  // panel has to mention it.
  record.profile!.status = EUserStatus.BLOCKED;
  // The returned panel isn't needed: `panel` is a locator, which finds the newly opened dialog as
  // well.
  await openRequest(page, /Tallow & Finch/);
  await expect(panel.getByText('Tomas Field, who can no longer sign in')).toBeVisible();
  await panel.getByRole('button', { name: 'Reject' }).click();
  await page.getByRole('button', { name: 'Reject request' }).click();
  await expect(page.getByText('Request rejected')).toBeVisible();
  await expect(panel).toBeHidden();
  await expect(page.getByRole('row', { name: /Tallow & Finch/ })).toContainText('Rejected');
  // The balance is untouched, and the reservation made by opening the request is gone.
  await expect.poll(() => [world.money.wallets[0].balance, world.reservedUsages.size]).toEqual(['62480.35', 0]);
});

test('if two members approve at the same moment, one of them learns that it’s already done', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signInToNewInterface(page, 'mara');
  const members = [page, await startSession(browser, baseURL, 'priya')];
  for (const member of members) {
    const panel = await openRequest(member, /Tallow & Finch/);
    await panel.getByRole('button', { name: 'Approve 4,280.00 GBP' }).click();
    // The code is left unfinished in both windows, so that what remains can be typed in both at
    // once.
    await member.getByLabel('Digit 1').pressSequentially(CODE.slice(0, 5));
  }
  // Completing the code is what sends the approval, so both leave at nearly the same moment. Which
  // of them comes first is open, and the checks below allow for either.
  await Promise.all(members.map((member) => member.keyboard.type(CODE.slice(5))));
  // The slower member learns this from the request, which is read again, or from the back end.
  const notices = members.map((member) =>
    member.getByText(/^Request approved$|A colleague has approved this request already|someone updated this request/),
  );
  // Each member must get one of the three notices before the texts are compared.
  await Promise.all(notices.map((notice) => expect(notice).toBeVisible()));
  const texts = await Promise.all(notices.map((notice) => notice.innerText()));
  // Exactly one member may be told that the approval was theirs. The anchors in the pattern keep
  // longer texts from passing for it.
  expect(texts.filter((text) => text === 'Request approved')).toHaveLength(1);
  for (const member of members) {
    // The slower member still has the request open, in its current state.
    await expect(member.getByRole('button', { name: /^Approve / })).toHaveCount(0);
    await member.keyboard.press('Escape');
    await expect(member.getByRole('row', { name: /Tallow & Finch/ })).toContainText('Approved');
  }
  await expect.poll(() => world.reservedUsages.size).toBe(0);
  // 62,480.35 − 4,280.00 = 58,200.35. Two payments would have left 53,920.35.
  await expect.poll(() => world.money.wallets[0].balance).toBe('58200.35');
});

test('if a payment’s recipient has changed since the request, the change is shown before anything is paid', async ({
  page,
  world,
}) => {
  const recipient = world.money.recipients.find(
    ({ representativeName }) => representativeName === 'Tallow & Finch Studio',
  )!;
  // Kept apart, because the recipient itself is changed below and the message has to name the old
  // number.
  const accountNumber = recipient.accountNumber!;
  await signIn(page, emailOf('priya'));
  const panel = await openRequest(page, /Tallow & Finch/);
  await expect(panel.getByText(accountNumber)).toBeVisible();
  // Changed behind the open panel, which still shows the old number when the approval is sent.
  recipient.accountNumber = '99990000';
  const approve = async () => {
    await panel.getByRole('button', { name: 'Approve 4,280.00 GBP' }).click();
    await page.getByLabel('Digit 1').pressSequentially(CODE);
  };
  await approve();
  // The first approval is refused and names what has changed. The panel then shows the new number,
  // so the second approval is given with that number on screen.
  await expect(page.getByText(`nothing was paid. Account number was ${accountNumber}. Check it again`)).toBeVisible();
  await expect(panel.getByText('99990000')).toBeVisible();
  // Read right after the refusal is shown. A balance that had already dropped would mean that the
  // check came after the payment.
  expect(world.money.wallets[0].balance).toBe('62480.35');
  await approve();
  await expect(page.getByText('Request approved')).toBeVisible();
  expect([world.money.wallets[0].balance, world.reservedUsages.size]).toEqual(['58200.35', 0]);
});

test('a payment whose recipient was deleted can only be rejected', async ({ page, world }) => {
  await signIn(page, emailOf('priya'));
  const panel = await openRequest(page, /Tallow & Finch/);
  const approveButton = panel.getByRole('button', { name: 'Approve 4,280.00 GBP' });
  // Approving is possible at first, so its disappearance below is due to the deletion.
  await expect(approveButton).toBeEnabled();
  // Deleted while the panel is open, so the page can only learn of it when the approval is sent.
  world.money.recipients = world.money.recipients.filter(
    ({ representativeName }) => !/^Tallow/.test(representativeName!),
  );
  await approveButton.click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByText(/This recipient was deleted/)).toBeVisible();
  await expect(approveButton).toHaveCount(0);
  await expect(panel.getByRole('button', { name: 'Reject' })).toBeVisible();
  expect(world.money.wallets[0].balance).toBe('62480.35');
});

test('an order paid from a balance waits for a colleague’s approval, and doesn’t change in the meantime', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const [wallet] = world.money.wallets;
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  await signIn(page, emailOf('tomas'));
  await page.goto(`/platform/orders/${order.id}`);
  await page.getByText('From my Lumra balance').click();
  // What can be spent is shown, not the balance of 62,480.35, part of which is locked.
  await expect(page.getByText('Main account, 59,480.35 GBP')).toBeVisible();
  // The response is lost, so the request is found in the queue.
  world.faults.push({ method: 'POST', path: '/transactions', loseResponse: true, times: 1 });
  await page.getByRole('button', { name: 'Pay 6,400.00 GBP' }).click();
  await expect(page.getByText('Your payment is waiting for approval')).toBeVisible();
  await expectAccessible(page);
  // Neither the money nor the order has moved while the request is waiting.
  expect([wallet.balance, order.status]).toEqual(['62480.35', 'recipient_added']);

  // The same is shown whenever the order is opened again, to colleagues too.
  await page.reload();
  await expect(page.getByText('Your payment is waiting for approval')).toBeVisible();
  // Approved payments can be queued as well, and must not be made again.
  const [request] = world.approvals;
  // Set by hand, to show the order with a request that is approved but not yet paid. It's put back
  // below, because the approver needs an open request.
  request.status = EClientRequestStatus.QUEUED;
  await page.reload();
  await expect(page.getByText('Your payment is approved')).toBeVisible();
  request.status = EClientRequestStatus.REQUESTED;
  // A context of its own, so the requester stays signed in on `page`, which is used again at the
  // end.
  const approver = await (await browser.newContext({ baseURL })).newPage();
  await signIn(approver, emailOf('mara'));
  await approver.goto('/platform/transactions');
  await expect(approver.getByRole('row', { name: /EN-48110/ })).toContainText('Awaiting approval');
  await approver.getByRole('row', { name: /EN-48110/ }).click();
  await expect(approver.getByRole('dialog').getByText('Your payment is waiting for approval')).toBeVisible();
  await approver.getByRole('button', { name: 'Open the approval queue' }).click();

  // Even if a back end has let the order change, no other amount than the one on screen is paid.
  const panel = approver.getByRole('dialog', { name: 'Convert And Pay' });
  await approver.getByRole('row', { name: /6,400\.00/ }).click();
  await expect(panel.getByText('8,567.68 USD')).toBeVisible();
  // Sends the approval from the panel that is still open. It's called four times, and only the
  // last may succeed.
  const approve = async () => {
    await panel.getByRole('button', { name: 'Approve 6,400.00 GBP' }).click();
    await approver.getByLabel('Digit 1').pressSequentially(CODE);
  };
  // The order is spoilt in one way at a time and restored before the next. That way each message
  // can be traced to one cause: another amount, a cancelled order, an archived order.
  order.amountFrom = 20_000;
  await approve();
  await expect(approver.getByText('The order has changed since this payment was requested.')).toBeVisible();
  // The refusal must come before any money is taken.
  expect(wallet.balance).toBe('62480.35');
  order.amountFrom = 6_400;
  order.isCancelled = true;
  await approve();
  await expect(approver.getByText('This order has ended. This request was not approved')).toBeVisible();
  order.isCancelled = false;
  order.archive = true;
  await approve();
  await expect(approver.getByText('This order was archived. This request was not approved')).toBeVisible();
  order.archive = false;
  // The requester's list is loaded now, before the approval that succeeds, so that it's out of
  // date when the order is opened from it.
  await page.goto('/platform/transactions');
  const orderRow = page.getByRole('row', { name: /EN-48110/ });
  await expect(orderRow).toContainText('Awaiting approval');
  await approve();
  await expect(approver.getByText('Request approved')).toBeVisible();
  // 62,480.35 − 6,400.00 = 56,080.35. The order moves on together with the payment, so both are
  // checked at once.
  expect([wallet.balance, order.status]).toEqual(['56080.35', 'deposit_recorded']);

  // The requester's list was loaded before the approval, and must not ask for the money again.
  await orderRow.click();
  await expect(page.getByRole('heading', { name: 'Where your money is' })).toBeVisible();
});

test('a payment from a bank account also waits for a colleague’s approval, and is then listed as pending', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  await signIn(page, emailOf('tomas'));
  const payment = await payFromAccount(page, '2,345.67');
  await expect(payment.getByText('Your payment is waiting for approval')).toBeVisible();
  // The bank must not have been asked for anything before the approval.
  expect(world.money.accountTransfers).toEqual([]);

  const approver = await startSession(browser, baseURL, 'priya');
  await approver.goto('/platform/approval-queue');
  await approver.getByRole('row', { name: /2,345\.67/ }).click();
  await approver.getByRole('button', { name: 'Approve 2,345.67 GBP' }).click();
  await approver.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(approver.getByText('Request approved')).toBeVisible();
  // Compared with the empty list above, this transfer can only come from the approval.
  expect(world.money.accountTransfers).toHaveLength(1);
  // Back in the requester's session, where the approved payment is listed as pending under its
  // recipient.
  await page.goto('/platform/e-wallets/pending-requests');
  await expect(page.getByRole('row', { name: /2,345\.67/ })).toContainText('Tallow & Finch Studio');
});

test('a new wallet is opened once a colleague has approved it', async ({ page, world, browser, baseURL }) => {
  await signInToNewInterface(page, 'tomas');
  await page.goto('/platform/e-wallets');
  // The first button opens a dialog, and the one of the same name inside it sends the request.
  await page.getByRole('button', { name: 'Add wallet' }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Add wallet' }).click();
  await expect(page.getByText('Request to add wallet submitted successfully')).toBeVisible();
  const walletCount = world.money.wallets.length;

  const approver = await startSession(browser, baseURL, 'mara');
  await approver.goto('/platform/approval-queue');
  await approver.getByRole('row', { name: /Add Wallet/ }).click();
  await approver.getByRole('button', { name: 'Approve', exact: true }).click();
  await approver.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(approver.getByText('Request approved')).toBeVisible();
  // Polled, since the wallet may be added a moment after the approval is confirmed.
  await expect.poll(() => world.money.wallets.length).toBe(walletCount + 1);
});

test('the queue can be filtered and searched, and starts at its first page again', async ({ page, world }) => {
  const [first] = world.approvals;
  // Twelve copies of one request, told apart by their ids, bring the queue to 20, which is two
  // full pages of 10.
  for (let id = 1; id <= 12; id++) world.approvals.push({ ...first, id });
  await signInToNewInterface(page, 'mara');
  await page.goto('/platform/approval-queue');
  await page.getByRole('button', { name: 'Page 2' }).click();
  await expect(page.getByText('11 to 20 of 20')).toBeVisible();
  await page.getByText('Rejected', { exact: true }).first().click();
  await expect(page.getByRole('row', { name: /Oakline/ })).toBeVisible();
  await page.getByRole('link', { name: 'Recipients' }).click();
  // The queue must really have been left before it's opened again, or there would be nothing to
  // reset.
  await page.waitForURL(/beneficiaries/);
  await page.getByRole('link', { name: 'Approval Queue' }).click();
  // Neither page 2 nor the filter for rejected requests has survived, as all 20 are listed from
  // the start.
  await expect(page.getByText('1 to 10 of 20')).toBeVisible();
  // Nothing matches this text, so the list is empty and has to offer a way back.
  await page.getByLabel('Search requests').fill('nobody');
  await page.getByRole('button', { name: 'Clear filters' }).click();
  await expect(page.getByRole('row', { name: /Tallow/ }).first()).toBeVisible();
});

/**
 * The interface is chosen after signing in, as in the other tests, and before any page of it is
 * opened.
 */
async function signInToNewInterface(page: Page, name: string): Promise<void> {
  await signIn(page, emailOf(name));
  await useNewInterface(page);
}

/**
 * Signs a further member in without touching the page of the test. A new context shares no cookies
 * with it, and it gets the same `baseURL` so that relative addresses lead to the same sandbox.
 */
async function startSession(browser: Browser, baseURL: string | undefined, name: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  await signInToNewInterface(page, name);
  return page;
}

/**
 * Loads the queue anew, so it also works when a request is open already or the data has changed.
 * It opens the first row that matches. The returned locator only fits payments from a wallet, so
 * tests of other requests click the row themselves.
 */
async function openRequest(page: Page, name: RegExp) {
  await page.goto('/platform/approval-queue');
  await page.getByRole('row', { name }).first().click();
  return page.getByRole('dialog', { name: 'Wallet Withdrawal' });
}
