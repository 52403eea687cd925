/*
 * Exercises the order desk where its data moves under the operator's hands: a colleague changes an
 * order, the routing queue takes it, or the second side of a trade pays. The usual pattern is to
 * load the page, change `world` behind it, and check that the next action notices the change and
 * leaves the stored order alone. The tests of own-rate orders go on from a bid to the two orders
 * that accepting it creates, one for each side, and to the rule that both have to be paid before
 * the transfer. Stored objects are held by reference, so later checks see what the page's requests
 * did to them.
 */
import type { Page } from '@playwright/test';

import { refundPayout } from '../sandbox/world/refunds';
import { confirm, expect, expectAccessible, signIn, test, useNewInterface } from './test';

const idris = 'idris@lumra.example';

/** Opens an order from the current list. */
const openOrder = (page: Page, reference: string) =>
  page
    .getByRole('row', { name: new RegExp(reference) })
    .getByText(reference)
    .click();

test('an order that a colleague has changed is not disputed before the change is shown', async ({ page, world }) => {
  // This is the stored object, so changing it below changes what the page gets from its next
  // request.
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73281')!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange');
  await openOrder(page, 'EN-73281');
  // The page must have loaded the old state before the order changes, or there would be nothing
  // outdated to act on.
  await expect(page.getByRole('button', { name: /^Acknowledge/ })).toBeVisible();
  // Stands in for the colleague. The page isn't told here and still offers the actions of the
  // earlier state.
  Object.assign(order, { transactionState: 'inward_remittance_confirmed', updatedAt: new Date().toISOString() });
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Dispute pay-in' }).click();
  await expect(page.getByText('Looks like someone updated this order recently')).toBeVisible();
  // Several buttons in this dialog can match "Close", so the last one is taken.
  await page
    .getByRole('dialog', { name: 'Please note' })
    .getByRole('button', { name: 'Close', exact: true })
    .last()
    .click();
  // After the message is closed, the panel shows the colleague's state, and the polled check below
  // makes sure that no dispute has replaced it.
  await expect(page.getByRole('dialog').getByText('Outward Pending')).toBeVisible();
  await expect.poll(() => order.transactionState).toBe('inward_remittance_confirmed');
});

test('an order that the routing queue has taken in the meantime is not converted by hand', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73284')!;
  // With its entry gone from the queue, the order can be quoted and converted by hand.
  world.routingQueue.delete(order.reference);
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange');
  await openOrder(page, 'EN-73284');
  await page.getByRole('button', { name: 'Get Quote' }).click();
  await expect(page.getByText('holds the rate for')).toBeVisible();
  // The focus doesn't move to the missing bank, which is only needed later, for the payout.
  await expect(page.getByRole('button', { name: 'Get Quote' })).toBeFocused();
  await page.getByRole('button', { name: 'Convert 18,250.00 GBP' }).click();
  // The entry returns after the convert button was clicked but before the confirmation. A check
  // made only when the page loads or the button is clicked would miss it.
  world.routingQueue.set(order.reference, { fxQueued: true, paymentQueued: true });
  await confirm(page, 'convert the funds now');
  await expect(page.getByText('Looks like someone updated this order recently')).toBeVisible();
  await expect(page.getByText('The routing queue converts this order.')).toBeVisible();
  // An order that wasn't converted may hold null or no rate at all, and both pass.
  expect(order.executedRate).toBeFalsy();
});

test('an assigned order says to whom, and is listed among the assigned ones', async ({ page, world }) => {
  const { id } = world.people.find(({ record }) => record.profile?.email === idris)!.record;
  // Added before the page loads, because the list is filtered by who an order is assigned to.
  world.schedules.push({ id: 701, entityType: 'order', reference: 'EN-73284', assignedToUserId: id });
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?filter=assignedToMe');
  // The header counts as a row, so two rows mean exactly one order.
  await expect(page.getByRole('table').getByRole('row')).toHaveCount(2);
  await openOrder(page, 'EN-73284');
  await page.getByRole('tab', { name: 'Follow-up' }).click();
  await expect(page.getByText('Assigned to Idris Vance')).toBeVisible();
  await page.getByRole('button', { name: 'Assign', exact: true }).click();
  await page.getByRole('button', { name: 'Unassign' }).click();
  await expect(page.getByText('Nothing planned')).toBeVisible();
  await page.getByRole('button', { name: 'Close panel' }).click();
  // The list drops the order without being loaded again by the test, since it no longer meets the
  // filter.
  await expect(page.getByRole('row', { name: /EN-73284/ })).toHaveCount(0);
});

test('taking an order out of the routing queue appears in its history at once', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange');
  await openOrder(page, 'EN-73284');
  await page.getByRole('tab', { name: 'Follow-up' }).click();
  // The history has to be seen empty first. The entry that appears later must then have arrived
  // while the tab was open.
  await expect(page.getByText('Changes to this record appear here.')).toBeVisible();
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Take out of the queue' }).click();
  await page.getByRole('button', { name: 'Take conversion out' }).click();
  await expect(page.getByText('Taken Out Of Queue', { exact: true })).toBeVisible();
  // The order keeps its place in the queue. Only the conversion is switched off, and the payout is
  // still left to the queue.
  expect(world.routingQueue.get('EN-73284')).toEqual({ fxQueued: false, paymentQueued: true });
});

test('bids on an order at the client’s own rate are managed at the order desk', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?tab=later&filter=all');
  await openOrder(page, 'EL-51203');
  const panel = page.getByRole('dialog');
  await expect(panel.getByLabel('All awaiting an answer')).toBeVisible();
  await panel.getByLabel('All awaiting an answer').check();
  // The number in the button's name counts the selected bids, so ticking the box for all must have
  // selected exactly one.
  await expect(panel.getByRole('button', { name: 'Accept 1 selected' })).toBeEnabled();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Accept 1 selected' }).click();
  await confirm(page, 'Accept this bid');
  await expect(page.getByText('The bid has been accepted')).toBeVisible();
  // The bid now shows its outcome and the orders of both sides.
  await expect(panel.getByText('Partially Accepted')).toBeVisible();
  // Two buttons are expected, one for the order of each side.
  await expect(panel.getByRole('button', { name: /^Order of the b/ })).toHaveCount(2);

  // A message about one side's order appears there, and nowhere else.
  const side = panel.locator('app-offer-admin');
  await side.getByRole('button', { name: 'Order of the bidder' }).click();
  await expect(side.getByText('Messages about this order appear here.')).toBeVisible();
  await side.getByRole('button', { name: 'Write to client' }).click();
  const messagePanel = page.getByRole('dialog', { name: 'New message' });
  await messagePanel.getByLabel('Subject').pressSequentially('Your payment for the trade');
  await messagePanel.getByRole('textbox', { name: 'Message' }).pressSequentially('Please send it today.');
  // Searching for a template doesn't replace what was typed.
  await messagePanel.getByLabel('Template').pressSequentially('call');
  await expect(page.getByRole('option', { name: 'Call to verify' })).toBeVisible();
  // Moves the focus out of the template field without choosing an option, so the subject typed
  // before has to be the one that is sent.
  await messagePanel.getByLabel('Subject').click();
  await messagePanel.getByRole('button', { name: 'Send message' }).click();
  await page.getByRole('button', { name: 'Send this message' }).click();
  await expect(side.getByText('Your payment for the trade')).toBeVisible();
  // The trade's panel also contains the part for one side. A count of one over the whole panel
  // therefore means that the message isn't repeated outside that part.
  await expect(panel.getByText('Your payment for the trade')).toHaveCount(1);
  await expect(page.getByText(/Only clients may do this|permission/)).toHaveCount(0);
});

test('a trade that only one side has paid is not transferred, and asks for nothing once that money was refunded', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const trade = world.money.orders.find(({ reference }) => reference === 'EL-51203')!;
  // Sets both remaining amounts of the trade, so that a bid for 20,000.00 GBP can take all that is
  // left.
  Object.assign(trade, { pendingExchangeLaterAmountFrom: 20_000, pendingExchangeLaterAmountTo: 23_440 });
  const euroWallet = world.money.wallets.find(({ companyId, currency }) => companyId === 611 && currency.id === 2)!;
  // The bidder has to pay 23,290.00 EUR and the wallet holds 4,000.00, which is 19,290.00 short.
  // The bidder's side therefore stays unpaid after the bid is accepted.
  Object.assign(euroWallet, { balance: '4000.00' });
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?tab=later&filter=all');
  await openOrder(page, 'EL-51203');
  const panel = page.getByRole('dialog');
  // The exact name keeps this from also matching the button that accepts the selected bids.
  await panel.getByRole('button', { name: 'Accept', exact: true }).click();
  const acceptQuestion = page.getByRole('dialog', { name: 'Accept this bid?' });
  await expect(acceptQuestion).toContainText('Brightwater Foods pays 23,290.00 EUR and gets 20,000.00 GBP.');
  await confirm(page, 'Accept this bid');
  // The acceptance has to be stored before the page is loaded again, or the reload could overtake
  // it.
  await expect.poll(() => world.offers.find(({ id }) => id === 6001)?.state).toBe('accepted');
  await page.goto('/admin/transactions/exchange?tab=later&filter=all');
  await openOrder(page, 'EL-51203');
  await expect(panel.getByText('Both businesses have to pay first')).toBeVisible();
  await expect(panel.getByRole('button', { name: 'Transfer', exact: true })).toBeDisabled();

  // The offer is what links the trade to the owner's new order, so this lookup works only after
  // the bid has been accepted.
  const ownerOrder = world.money.orders.find(
    ({ id }) => id === world.offers.find((offer) => offer.id === 6001)!.internalOrderForOwnerId,
  )!;
  // The client signs in within a separate context, which leaves the operator's session untouched.
  const irisPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(irisPage, 'iris@brightwater.example');
  await useNewInterface(irisPage);
  await irisPage.goto('/platform/marketplace/my-bids');
  await irisPage.getByRole('row', { name: /23,290\.00/ }).click();
  // Seen before the other side is archived, so that its disappearance later means something.
  await expect(irisPage.getByText('To be paid').first()).toBeVisible();

  // Once an operator archives one side, nobody is asked to pay for the other.
  await panel.getByRole('button', { name: /^B-/ }).click();
  await panel.getByRole('button', { name: 'Order of the bidder' }).click();
  // The trade and the bidder's order inside it can both have this button. The last one belongs to
  // the inner order.
  await panel.getByRole('button', { name: 'Stop this order' }).last().click();
  await page.getByRole('menuitem', { name: 'Archive order' }).click();
  const question = page.getByRole('dialog', { name: /^Archive IN-/ });
  await expect(question.getByText(/Lumra still holds 20,000\.00 GBP for Northgate/)).toBeVisible();
  await question.getByRole('button', { name: 'Archive order' }).click();
  // The client's page isn't reloaded at this point, so the warning has to reach it while it is
  // open.
  await expect(irisPage.getByText(/Please don’t pay for it/)).toBeVisible();
  await expect(irisPage.getByText('To be paid')).toHaveCount(0);

  // Returns the owner's whole 20,000 directly in the world, so the client's page is reloaded to
  // show the result.
  refundPayout(world, ownerOrder.reference, 20_000, ownerOrder.currencyFrom.id, 20_000);
  await irisPage.reload();
  await irisPage.getByRole('row', { name: /23,290\.00/ }).click();
  await expect(irisPage.getByText('The other business has been refunded. There is nothing to pay.')).toBeVisible();
  // The refund went to the other business. The bidder's page must neither list it as hers nor ask
  // her for money.
  await expect(irisPage.getByText('Refund', { exact: true })).toHaveCount(0);
  await expect(irisPage.getByText('To be paid')).toHaveCount(0);
});

test('both sides of a trade can be paid out once the second payment is confirmed, even from an older list', async ({
  page,
  world,
}) => {
  const euroWallet = world.money.wallets.find(({ companyId, currency }) => companyId === 611 && currency.id === 2)!;
  // As the wallet can't cover the bidder's amount, the second payment stays open and can be
  // recorded by hand below.
  Object.assign(euroWallet, { balance: '4000.00' });
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?tab=later&filter=all');
  await openOrder(page, 'EL-51203');
  const panel = page.getByRole('dialog');
  await panel.getByRole('button', { name: 'Accept', exact: true }).click();
  await confirm(page, 'Accept this bid');
  await expect(panel.getByText('Both businesses have to pay first')).toBeVisible();
  const bid = world.offers.find(({ id }) => id === 6001)!;
  const bidderOrder = world.money.orders.find(({ id }) => id === bid.internalOrderForBidderId)!;
  // Paying the order's full `amountFrom` makes the recorded payment match what the order asks for.
  const payment = { mode: 'user_to_escrow', amount: bidderOrder.amountFrom };
  // Status, state and transaction are set together, so the order looks like one whose money has
  // been reported but not yet acknowledged.
  Object.assign(bidderOrder, {
    status: 'deposit_recorded',
    transactionState: 'inward_remittance_pending',
    transactions: [payment],
  });
  // The page must not rely on pushed events.
  world.sockets.clear();
  // Closes the panel without reloading the page, so the order is opened again from the list loaded
  // earlier.
  await page.keyboard.press('Escape');
  await openOrder(page, 'EL-51203');
  await panel.getByRole('button', { name: /^B-/ }).click();
  await panel.getByRole('button', { name: 'Order of the bidder' }).click();
  await panel.getByRole('button', { name: /^Acknowledge/ }).click();
  await confirm(page, 'acknowledge');
  // Acknowledging the second payment removes the notice and enables the transfer, although the
  // list behind the panel is older than the payment.
  await expect(panel.getByText('Both businesses have to pay first')).toHaveCount(0);
  await expect(panel.getByRole('button', { name: 'Transfer', exact: true })).toBeEnabled();

  // The list's data about the bid may be outdated.
  Object.assign(bid, { fundsTransferredByBidder: false });
  // Only the stored bid was changed, while the panel last showed both sides as paid. If the notice
  // returns on reopening, the panel has read the bid again.
  await page.keyboard.press('Escape');
  await openOrder(page, 'EL-51203');
  await expect(panel.getByText('Both businesses have to pay first')).toBeVisible();
});

test('a client is told that a payout is on its way, and the payout can still be disputed', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange');
  await openOrder(page, 'EN-73290');
  await page.getByRole('button', { name: 'Acknowledge to client' }).click();
  await confirm(page, 'acknowledge outward transfer details');
  await expect(page.getByText('The client was told that it is on its way.')).toBeVisible();
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Dispute payout' }).click();
  // The test ends at the dialog and doesn't submit the dispute. It shows only that telling the
  // client doesn't take this way out away.
  await expect(page.getByRole('dialog', { name: /dispute outward funds request/i })).toBeVisible();
});
