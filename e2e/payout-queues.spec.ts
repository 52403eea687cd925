/*
 * Plays operators at a payout desk who approve, deny or undo payouts, alone or in groups. Each
 * test first arranges the sandbox's world object, for example by marking an order refunded, then
 * signs in, opens the manual queue and acts through the panel from openPayout or through the group
 * selection. One payment is spread over several records joined by a reference: the queued payout,
 * and the order or request it pays out. Tests change one record and check what the desk makes of
 * it, in the page and often in the world as well.
 */
import type { Page } from '@playwright/test';

import { completePayout } from '../sandbox/world/payment-approvals';
import { permissionEntries } from '../sandbox/world/people';
import type { StoredOrder } from '../sandbox/world/transfers';
import { expect, expectAccessible, signIn, test } from './test';

/**
 * The first operator has the rights these tests need from the start. The second is given hers
 * inside each test that uses her.
 */
const [idris, ines] = ['idris@lumra.example', 'ines@lumra.example'];
const deskPath = '/admin/transactions/exchange';

/**
 * The click lands on the reference text, away from the row's checkbox. The returned locator is
 * looked up anew at each use, so it doesn't wait for the panel by itself, and it keeps working
 * after a reload once the panel is open again.
 */
async function openPayout(page: Page, reference: string) {
  await page.getByRole('row', { name: reference }).getByText(reference).click();
  return page.getByRole('dialog').filter({ hasText: reference });
}

test('a payout that two operators approve goes out once, and the second operator is told', async ({
  page,
  world,
  browser,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73308')!;
  const payout = world.paymentApprovals.find(({ reference }) => reference === order.reference)!;
  // Both operators now point to the same permissions, so a refusal of the second approval can't
  // come from a difference in rights.
  world.people.find(({ record }) => record.profile?.email === ines)!.record.permissions = world.people.find(
    ({ record }) => record.profile?.email === idris,
  )!.record.permissions;
  await signIn(page, idris);
  // A page of its own context keeps the two sessions apart. Its base address comes from the first
  // page, which therefore has to be signed in already: a blank page has no usable origin.
  const inesPage = await browser.newPage({ baseURL: new URL(page.url()).origin });
  await signIn(inesPage, ines);
  await page.goto(`${deskPath}?tab=manual`);
  await inesPage.goto(`${deskPath}?tab=manual`);
  await expect(page.getByRole('row', { name: order.reference })).toBeVisible();
  await expectAccessible(page);
  // Both panels are open before anyone approves, so the second operator acts on a state that is
  // about to become outdated.
  const [idrisPanel, inesPanel] = [
    await openPayout(page, order.reference),
    await openPayout(inesPage, order.reference),
  ];
  const approveButton = { name: 'Approve 48,089.72 EUR' };
  await expect(inesPanel.getByRole('button', approveButton)).toBeVisible();
  await expectAccessible(page);

  await idrisPanel.getByRole('button', approveButton).click();
  await expect(page.getByText('Payout approved')).toBeVisible();
  await expect(page.getByRole('row', { name: order.reference })).toHaveCount(0);
  // The focus moves to the next payout.
  await expect(page.locator('tbody [data-open]:focus')).toHaveCount(1);

  // This panel was opened while the payout was still waiting. The click must lead to a notice and
  // the current status, not to a second payout.
  await inesPanel.getByRole('button', approveButton).click();
  await expect(inesPage.getByText(/someone updated this payout/)).toBeVisible();
  await expect(inesPanel.getByText('Processing')).toBeVisible();
  await expect(inesPanel.getByRole('button', approveButton)).toHaveCount(0);
  await inesPage.close();

  // The sandbox completes the payout directly, standing in for the bank's side of it.
  completePayout(world, payout);
  // The force option skips Playwright's checks that the radio button itself is visible and can
  // receive the click.
  await page.getByRole('radio', { name: 'Completed' }).check({ force: true });
  await expect(page.getByRole('row', { name: order.reference })).toContainText('Completed');
  // Exactly one outgoing transaction proves that two approvals didn't pay twice.
  await expect.poll(() => order.transactions?.filter(({ mode }) => mode === 'escrow_to_user')).toHaveLength(1);
  await expect.poll(() => order.transactionState).toBe('outward_remittance_complete');
});

test('a payout to a rejected recipient can’t be approved, and the operator is told if the client has lost access', async ({
  page,
  world,
}) => {
  const payout = world.paymentApprovals.find(({ reference }) => reference === 'EN-73308')!;
  const account = world.money.recipients.find(({ id }) => id === payout.account.id)!;
  const { companyId } = world.money.orders.find(({ reference }) => reference === payout.reference)!;
  // Everyone in the client's company is blocked. Each record gets a new company object, so the
  // change doesn't depend on whether colleagues share one.
  for (const { record } of world.people)
    if (record.companyId === companyId) record.company = { ...record.company!, status: 'BLOCKED' as never };
  account.adminVerified = 'rejected';
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  const panel = await openPayout(page, payout.reference);
  const approve = panel.getByRole('button', { name: 'Approve 48,089.72 EUR' });
  await expect(panel.getByText('This account has to be approved before it is paid.')).toBeVisible();
  await expect(panel.getByText(/has lost its access/)).toBeVisible();
  await expect(approve).toBeDisabled();
  await expectAccessible(page);
  // Only the recipient is put right; the company stays blocked. The approval that follows shows
  // that lost access is reported but doesn't stop a payout, whereas a rejected recipient does.
  account.adminVerified = 'approved';
  await page.reload();
  await openPayout(page, payout.reference);
  // The button was located before the reload, and resolves to the one in the reopened panel.
  await approve.click();
  await expect.poll(() => payout.status).toBe('processing');
});

test('an operator who pays by hand can copy the client’s payment reference', async ({ page, world }) => {
  // One payout belongs to an order and the other to a request, and the desk has to find the
  // client's text in either kind of record.
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73308')!;
  const request = world.money.requests.find(({ reference }) => reference === 'TO-52394')!;
  order.customPaymentReference = 'Invoice 20659';
  request.customPaymentReference = 'Invoice 7';
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  for (const { reference, customPaymentReference } of [order, request]) {
    const panel = await openPayout(page, reference);
    await expect(panel.getByText(customPaymentReference!, { exact: true })).toBeVisible();
    await expect(panel.getByRole('button', { name: 'Copy Payment reference' })).toBeVisible();
    // The panel is closed so that the next row can be opened.
    await page.keyboard.press('Escape');
  }
  // The fault is added only now, so the order could be read in the loop above. With a 500 the
  // panel still opens and says what it couldn't read.
  world.faults.push({ method: 'GET', path: `/orders/${order.id}`, status: 500 });
  await expect((await openPayout(page, order.reference)).getByText('Could not be read')).toBeVisible();
});

test('a disputed payout stays on hold in its queue, with the reason', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73308')!;
  const request = world.money.requests.find(({ reference }) => reference === 'TO-52394')!;
  // Orders and requests keep their dispute in different fields, transactionState and state, but
  // the desk has to treat both alike.
  Object.assign(order, { transactionState: 'outward_remittance_disputed' });
  Object.assign(request, { state: 'disputed' });
  await signIn(page, idris);
  for (const { reference } of [order, request]) {
    await page.goto(`${deskPath}?tab=manual`);
    const panel = await openPayout(page, reference);
    await expect(panel.getByText('This payment is disputed. It’s on hold until that is settled.')).toBeVisible();
    await expect(panel.getByRole('button', { name: /^Approve/ })).toBeDisabled();
    // The hold applies to paying out only, so denying stays possible.
    await expect(panel.getByRole('button', { name: 'Deny payout' })).toBeEnabled();
  }
});

test('a payout of a refunded order can’t be approved, and denying a payout says what comes next', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73308')!;
  Object.assign(order, { transactionState: 'refunded' });
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  await page.getByLabel('Select all').check();
  await page.getByRole('button', { name: 'Approve 4 payouts' }).click();
  // Four payouts are selected, but the refunded order is left out: 4 - 1 = 3. The question has to
  // name the one that stays behind.
  const question = page.getByRole('dialog', { name: 'Approve 3 payouts?' });
  await expect(question).toContainText('EN-73308 stays in the queue: this order has been refunded.');
  // Backing out approves nothing, which keeps the payouts in the queue for the steps below.
  await question.getByRole('button', { name: 'Keep waiting' }).click();

  const refundedPanel = await openPayout(page, 'EN-73308');
  await expect(refundedPanel.getByText('This order has been refunded.')).toBeVisible();
  await expect(refundedPanel.getByRole('button', { name: /^Approve/ })).toBeDisabled();
  await refundedPanel.getByRole('button', { name: 'Close' }).click();

  const waitingPanel = await openPayout(page, 'TO-52394');
  const denyQuestion = page.getByRole('dialog', { name: 'Deny this payout?' });
  // Until the request has been read, the question makes no claims about it.
  await expect(waitingPanel.getByRole('button', { name: /^Approve/ })).toBeEnabled();
  await waitingPanel.getByRole('button', { name: 'Deny payout' }).click();
  await expect(denyQuestion).toContainText(
    'TO-52394 stays open: pay it out there in another way, or refund the client.',
  );
  await expectAccessible(page);
  await denyQuestion.getByRole('button', { name: 'Deny payout' }).click();
  await expect(page.getByText('Payout denied')).toBeVisible();
  // Denying closes the question and the panel under it.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('row', { name: 'TO-52394' })).toHaveCount(0);
  // The newest log entry comes first. Fields other than these two are ignored by the comparison.
  expect(world.auditLogs[0]).toMatchObject({ subType: 'Payout Denied', reference: 'TO-52394' });

  // The refunded order was never approved, so its own page has to explain why the payout is still
  // queued.
  await page.goto(`${deskPath}?filter=refunded`);
  await openPayout(page, 'EN-73308');
  await expect(
    page.getByText('is still in its queue, but cannot be approved. This order has been refunded.'),
  ).toBeVisible();
});

test('an operator approving a payout that was made before is told when, for a single payout and for several', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73308') as StoredOrder;
  // Noon UTC is still 5 March in zones from UTC-12 up to just below UTC+12, so the date in the
  // warning hardly depends on where the test runs.
  const createdAt = '2026-03-05T12:00:00Z';
  // A new array is built, which also works for an order that has no transactions yet.
  order.transactions = [...(order.transactions ?? []), { mode: 'escrow_to_user', amount: order.amountTo, createdAt }];
  const warning = 'This was paid out on 05 Mar 2026. Make sure that the money has come back.';
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  const panel = await openPayout(page, 'EN-73308');
  await expect(panel.getByText(warning)).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByLabel('Select all').check();
  await page.getByRole('button', { name: 'Approve 4 payouts' }).click();
  // Unlike a refund, an earlier payout only brings a warning: all 4 selected payouts stay in the
  // group, and the affected one is named.
  await expect(page.getByRole('dialog', { name: /^Approve all 4/ })).toContainText(`EN-73308: ${warning}`);
});

test('the desk says what a queued payout waits for, and leads to it however long ago it was queued', async ({
  page,
  world,
}) => {
  // Six days is 518,400,000 ms.
  const longAgo = new Date(Date.now() - 6 * 24 * 60 * 60 * 1000).toISOString();
  const findPayout = (reference: string) => world.paymentApprovals.find((payout) => payout.reference === reference)!;
  // One payout is already approved and waits for someone to pay it by hand; the other is left to a
  // vendor. The desk has to tell these apart and still show both in the queue.
  Object.assign(findPayout('TO-52394'), { createdAt: longAgo, status: 'processing' });
  Object.assign(findPayout('TO-52401'), { createdAt: longAgo, vendor: 'Banking Circle' });
  await signIn(page, idris);
  for (const [reference, text] of [
    ['TO-52394', /was approved, and has yet to be paid by hand/],
    ['TO-52401', /waits for Banking Circle, which picks it up automatically/],
  ] as const) {
    await page.goto(`/admin/transactions/wallet?tab=wallet-payments&reference=${reference}`);
    await page.getByRole('row', { name: reference }).click();
    const panel = page.getByRole('dialog').first();
    await expect(panel.getByText(text).first()).toBeVisible();
    await panel.getByRole('button', { name: 'Open the queue' }).click();
    await expect(page.getByRole('row', { name: reference })).toBeVisible();
    // The link has to lead to the queue itself, with no panel left open over it.
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
});

test('only selected payouts are approved, and an approval can be undone', async ({ page, world }) => {
  const statusOf = (reference: string) =>
    world.paymentApprovals.find((payout) => payout.reference === reference)?.status;
  // The fraud mark doesn't take the payout out of the group. It's still one of the three approved
  // below, but the question points it out.
  world.money.frauds.set('EN-73311', { percentage: 80, loss: 'client', reason: 'fraud' });
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  await page.getByLabel('Select all').check();
  await page.getByRole('row', { name: 'TO-52394' }).getByRole('checkbox').uncheck();
  await page.getByRole('button', { name: 'Approve 3 payouts' }).click();
  const question = page.getByRole('dialog', { name: 'Approve 3 payouts?' });
  // Amounts are added per currency. EN-73308 is 48,089.72 EUR and another payout brings 19,480.00
  // EUR, which makes 67,569.72; the third is in GBP and stands apart.
  await expect(question).toContainText('67,569.72 EUR and 14,366.48 GBP');
  await expect(question).toContainText('Marked as fraud: EN-73311.');
  await expectAccessible(page);
  await question.getByRole('button', { name: 'Approve 3 payouts' }).click();
  await expect(page.getByText('3 payouts approved')).toBeVisible();
  // The header and the one payout that was left unchecked.
  await expect(page.getByRole('row')).toHaveCount(2);
  expect(['TO-52394', 'EN-73308', 'EN-73311', 'TO-52401'].map(statusOf)).toEqual([
    'pending',
    'processing',
    'processing',
    'processing',
  ]);

  // Approved payouts have left the waiting list, so the filter is widened to reach one again.
  await page.getByText('All', { exact: true }).click();
  const panel = await openPayout(page, 'EN-73308');
  await panel.getByRole('button', { name: 'Undo approval' }).click();
  await expect(page.getByText('Awaiting approval again')).toBeVisible();
  await expect(page.getByRole('row', { name: 'EN-73308' })).toContainText('Pending');
});

test('when payouts are approved together, the refused ones are named with the reason', async ({ page, world }) => {
  // Two of the four approvals are answered with a conflict, matched by the reference in the
  // request's address. The other two must go through regardless: 4 - 2 = 2.
  for (const path of ['reference=TO-52394', 'reference=EN-73311'])
    world.faults.push({ method: 'PATCH', path, status: 409, message: 'The bank is closed.' });
  await signIn(page, idris);
  await page.goto(`${deskPath}?tab=manual`);
  await page.getByLabel('Select all').check();
  await page.getByRole('button', { name: 'Approve 4 payouts' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Approve 4 payouts' }).click();
  await expect(page.getByText('2 payouts approved')).toBeVisible();
  // The refused payouts may be named in either order, but they share one sentence because the
  // reason is the same.
  const reason = /(TO-52394 and EN-73311|EN-73311 and TO-52394): The bank is closed\./;
  const refusalNotice = page.getByRole('status').filter({ hasText: reason });
  await expect(refusalNotice).toBeVisible();
  await expectAccessible(page);
  await refusalNotice.getByRole('button', { name: 'Close' }).click();
  await expect(refusalNotice).toHaveCount(0);
});

test('an operator who may only approve payouts runs into no refusal, and is told about a refunded order', async ({
  page,
  world,
}) => {
  // Her permissions are replaced, not extended, so Manual Payments is the one area she is given
  // here.
  world.people.find(({ record }) => record.profile?.email === ines)!.record.permissions = permissionEntries(
    'write',
    'Approver',
    ['Manual Payments'],
  );
  Object.assign(
    world.money.orders.find(({ reference }) => reference === 'EN-73308')!,
    { transactionState: 'refunded' },
  );
  await signIn(page, ines);
  await page.goto(`${deskPath}?tab=manual`);
  const refusedUrls: string[] = [];
  // Addresses answered with status 418 are collected from here on, so the listener has to be in
  // place before the first panel opens.
  page.on('response', (response) => response.status() === 418 && refusedUrls.push(response.url()));
  // The client's payment reference is in the request, which this operator may not read.
  await expect((await openPayout(page, 'TO-52394')).getByText('Could not be read')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByLabel('Select all').check();
  await page.getByRole('button', { name: 'Approve 4 payouts' }).click();
  // The pattern leaves the number open; the button below settles that it's three, without the
  // refunded order.
  const question = page.getByRole('dialog', { name: /^Approve .*\?$/ });
  await expect(question).toContainText('EN-73308 stays in the queue: this order has been refunded.');
  await question.getByRole('button', { name: 'Approve 3 payouts' }).click();
  await expect(page.getByText('3 payouts approved')).toBeVisible();
  // The panel reported above that something could not be read, yet no response had status 418. The
  // desk has to say so without sending a request that would be turned down.
  expect(refusedUrls).toEqual([]);
});
