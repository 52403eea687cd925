/*
 * Refunds orders and wallet payouts as an operator, and checks what the operator, the client and
 * the stored records then show. The helpers at the top open the refund panel, choose a reason and
 * answer the confirmation, and `refund` runs them in that order. Tests that need a colleague's
 * action write it straight into the record in `world`, at a chosen moment between the page's own
 * requests. Such an entry moves no money, so these tests take it out again at the end.
 */
import type { Locator, Page } from '@playwright/test';

import type { StoredOrder } from '../sandbox/world/transfers';
import { confirm, expect, signIn, test, useNewInterface } from './test';

const idris = 'idris@lumra.example';
const mara = 'mara@northgate.example';

async function openRefund(page: Page, reference: string): Promise<Locator> {
  await page.getByRole('button', { name: /^Stop this/ }).click();
  await page.getByRole('menuitem', { name: 'Refund client' }).click();
  // The order's own panel is a dialog too and may contain the same text, so the last match is
  // taken, which is the one opened most recently.
  return page
    .getByRole('dialog')
    .filter({ hasText: `Refund ${reference}` })
    .last();
}

async function chooseReason(page: Page, panel: Locator): Promise<void> {
  await panel.getByRole('combobox', { name: 'Reason' }).click();
  // The option is looked up in the whole page and not in the panel, so it's found even if the list
  // is drawn outside the panel.
  await page.getByRole('option', { name: 'Account closed' }).click();
}

/**
 * Two clicks are needed: the panel's button opens a question whose name ends with a question mark,
 * and that dialog's button sends the refund.
 */
async function confirmRefund(page: Page, panel: Locator): Promise<void> {
  await panel.getByRole('button', { name: /^Refund / }).click();
  await page
    .getByRole('dialog', { name: /^Refund .*\?$/ })
    .getByRole('button', { name: /^Refund/ })
    .click();
}

/**
 * Does a whole refund that is expected to succeed. The wait for the panel to close at the end
 * matters, because callers go on to read the page behind it. Tests that expect a refusal call the
 * three steps themselves, since the panel then stays open.
 */
async function refund(page: Page, reference: string, amount: string): Promise<void> {
  const panel = await openRefund(page, reference);
  await panel.getByLabel('Amount').fill(amount);
  await chooseReason(page, panel);
  await confirmRefund(page, panel);
  await expect(panel).toBeHidden();
}

/**
 * Starts with a page load, so the order is read anew from the back end. The filter has to fit the
 * order's state: an archived one is looked up with 'archived'.
 */
async function openOrder(page: Page, filter = 'pending'): Promise<void> {
  await page.goto(`/admin/transactions/exchange?filter=${filter}&reference=EN-48125`);
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page
    .getByRole('row', { name: /EN-48125/ })
    .getByText('EN-48125')
    .click();
}

/**
 * Balances are strings with decimals, so sums are compared in whole cents. The rounding absorbs
 * binary fractions: 1.15 * 100 gives 114.99999999999999, which becomes 115.
 */
const cents = (amount: unknown) => Math.round(Number(amount) * 100);

test('after a partial refund, both sides see what was returned, and the rest can follow', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48125') as StoredOrder;
  const wallet = world.money.wallets.find(
    ({ companyId, currencyId }) => companyId === 501 && currencyId === order.currencyFromId,
  )!;
  // Taken before the first refund, because the last check compares the balance with this value
  // plus both refunds.
  const centsBefore = cents(wallet.balance);
  await signIn(page, idris);
  await openOrder(page);
  await refund(page, 'EN-48125', '200');
  const orderPanel = page.getByRole('dialog').first();
  await expect(orderPanel.getByText('Partly refunded').first()).toBeVisible();
  await expect(orderPanel.getByText('5,000.00 CHF')).toBeVisible();
  // An order that has been refunded in part offers no way to pay out the rest.
  await expect(page.getByRole('button', { name: /^(Queue payout|Pay out|Transfer)/ })).toHaveCount(0);

  // The client gets a browser context of their own, so that signing in doesn't replace the
  // operator's session in `page`.
  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, mara);
  await useNewInterface(client);
  await client.goto('/platform/history/convert');
  const row = client.getByRole('row', { name: /EN-48125/ });
  await expect(row).toContainText('Partly refunded');
  await row.click();
  await expect(client.getByText(/refunded 200\.00 CHF into your wallet/)).toBeVisible();

  // The order is still listed as pending, and what was refunded before can't be refunded again.
  await openOrder(page);
  const panel = await openRefund(page, 'EN-48125');
  // The panel suggests what is left: 5,200.00 less the 200.00 refunded above. One cent more,
  // 5,000.01, is therefore too much, although the order was larger than that.
  await expect(panel.getByLabel('Amount')).toHaveValue(/^5,?000\.00$/);
  await panel.getByLabel('Amount').fill('5000.01');
  await expect(panel.getByText('Refund Amount greater than transaction amount')).toBeVisible();
  await panel.getByRole('button', { name: 'Cancel' }).click();
  await refund(page, 'EN-48125', '5000');
  await expect(orderPanel.getByText('Partly refunded')).toHaveCount(0);
  await page.getByRole('button', { name: /^Stop this/ }).click();
  // Waiting for this item shows that the menu is open. Without it, the missing refund item below
  // would also pass with a closed menu.
  await expect(page.getByRole('menuitem', { name: 'Archive order' })).toBeVisible();
  await expect(page.getByRole('menuitem', { name: 'Refund client' })).toHaveCount(0);
  // 200.00 and 5,000.00 make 5,200.00, which is 520,000 cents. The balance is polled because the
  // page can change before the stored wallet does.
  await expect.poll(() => cents(wallet.balance)).toBe(centsBefore + 5_200_00);
});

test('if a colleague refunds part of a wallet’s payout in the meantime, the panel shows what is left', async ({
  page,
  world,
}) => {
  const request = world.money.requests.find(({ reference }) => reference === 'TO-704000')!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=wallet-payments&reference=TO-704000');
  await page.getByRole('row', { name: 'TO-704000' }).click();
  await refund(page, 'TO-704000', '47.14');
  const requestPanel = page.getByRole('dialog').first();
  await expect(requestPanel.getByText('4,500.00 GBP')).toBeVisible();
  await expect(page.getByRole('button', { name: /^Acknowledge/ })).toHaveCount(0);

  const panel = await openRefund(page, 'TO-704000');
  // The payout was 4,547.14 GBP, and 47.14 of it has been refunded.
  await expect(panel.getByLabel('Amount')).toHaveValue(/^4,?500\.00$/);
  await chooseReason(page, panel);
  // The colleague's 500 arrives after the panel has suggested 4,500.00 and before the refund is
  // confirmed, so the page asks for more than is left.
  request.refunds = [...request.refunds!, { amount: 500, currency: request.currency }];
  await confirmRefund(page, panel);
  await expect(panel.getByText(/someone updated this payment/)).toBeVisible();
  // The refusal also brings the amount up to date: 4,500.00 less 500 is 4,000.00.
  await expect(panel.getByLabel('Amount')).toHaveValue(/^4,?000\.00$/);
  // These are the 47.14 and the colleague's 500. A third entry would mean that the refused refund
  // was recorded after all.
  expect(request.refunds).toHaveLength(2);
  // The colleague's refund was only added to this record, without moving money.
  request.refunds = request.refunds.slice(0, 1);
});

test('a refund keeps the amount that was entered, even if a colleague refunds some in the meantime', async ({
  page,
  world,
}) => {
  const request = world.money.requests.find(({ reference }) => reference === 'TO-704000')!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=wallet-payments&reference=TO-704000');
  await page.getByRole('row', { name: 'TO-704000' }).click();
  await page.getByRole('button', { name: /^Stop this/ }).click();
  // The page has loaded the payout already, so it doesn't know of this refund until it asks for
  // the requests again.
  request.refunds = [{ amount: 500, currency: request.currency }];
  const delay = Promise.withResolvers<void>();
  // Holds back the page's next reading of the requests until `delay` is resolved, so that the
  // amount can be entered and the question opened while the page still has the old figures.
  await page.route(/admin\/requests\?/, async (route) => {
    await delay.promise;
    await route.continue();
  });
  await page.getByRole('menuitem', { name: 'Refund client' }).click();
  const panel = page.getByRole('dialog').filter({ hasText: 'Refund TO-704000' }).last();
  await panel.getByLabel('Amount').fill('47.14');
  await chooseReason(page, panel);
  await panel.getByRole('button', { name: 'Refund 47.14 GBP' }).click();
  const question = page.getByRole('dialog', { name: 'Refund 47.14 GBP?' });
  // 4,547.14 less 47.14. The colleague's 500 isn't taken off, which shows that the question was
  // built from the old figures.
  await expect(question).toContainText('The other 4,500.00 GBP');
  // The wait is set up before the request is let go, because a response that came earlier would be
  // missed.
  const response = page.waitForResponse(/admin\/requests\?/);
  delay.resolve();
  await response;
  await question.getByRole('button', { name: 'Refund 47.14 GBP' }).click();
  await expect(panel.getByText(/someone updated this payment/)).toBeVisible();
  // 47.14 still fits into what is left, so the entry is kept and not replaced by a new suggestion.
  await expect(panel.getByLabel('Amount')).toHaveValue('47.14');
  expect(request.refunds).toHaveLength(1);
  // The colleague's refund was only added to this record, without moving money.
  request.refunds = undefined;
});

test('if two operators refund the same part at the same moment, one of them is refused', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48125') as StoredOrder;
  await signIn(page, idris);
  await openOrder(page);
  // The colleague's refund is recorded when the page's own refund request is already on its way,
  // so no check in the page can notice it and the back end has to refuse. With `??=`, a repeated
  // request doesn't add it a second time.
  await page.route('**/refund-payout-order/**', (route) => {
    order.refunds ??= [{ amount: 200, currency: order.currencyFrom }];
    return route.continue();
  });
  const panel = await openRefund(page, 'EN-48125');
  await panel.getByLabel('Amount').fill('200');
  await chooseReason(page, panel);
  await confirmRefund(page, panel);
  await expect(panel.getByText(/A colleague has just refunded part of this payment/)).toBeVisible();
  // The one entry is the colleague's, so the refused refund left no trace.
  expect(order.refunds).toHaveLength(1);
  order.refunds = undefined;
});

test('an order archived with a client’s money says so to both sides, and can still be refunded', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48125') as StoredOrder;
  await signIn(page, idris);
  await openOrder(page);
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Archive order' }).click();
  const question = page.getByRole('dialog', { name: 'Archive EN-48125?' });
  // The question names the whole 5,200.00 CHF, since nothing of this order has been refunded yet.
  await expect(question.getByText(/Lumra still holds 5,200\.00 CHF for Northgate/)).toBeVisible();
  await question.getByRole('button', { name: 'Archive order' }).click();
  await expect.poll(() => order.archive).toBe(true);

  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, mara);
  await useNewInterface(client);
  await client.goto('/platform/history/convert');
  const row = client.getByRole('row', { name: /EN-48125/ });
  // The client reads "On hold" where the operator's side speaks of an archived order.
  await expect(row).toContainText('On hold');
  await row.click();
  await expect(client.getByText(/put this order on hold, and still holds your 5,200\.00 CHF/)).toBeVisible();

  await openOrder(page, 'archived');
  await expect(page.getByRole('button', { name: 'Recover order' })).toBeVisible();
  await refund(page, 'EN-48125', '5200');
  // A full refund ends the order even while it's archived. The state is awaited before the
  // client's page is loaded again, as that page would otherwise show the old one.
  await expect.poll(() => order.transactionState).toBe('refunded');
  await client.goto('/platform/history/convert');
  await expect(row).toContainText('Refunded');
});

test('money that was paid out is not shown as held, and goes out again only after a question that says so', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73302') as StoredOrder;
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?filter=completed');
  await page
    .getByRole('row', { name: /EN-73302/ })
    .getByText('EN-73302')
    .click();
  // Disputing and archiving are items of the same menu, which closes after a choice and has to be
  // opened each time.
  const chooseStopAction = async (name: string) => {
    await page.getByRole('button', { name: 'Stop this order' }).click();
    await page.getByRole('menuitem', { name }).click();
  };
  await chooseStopAction('Dispute payout');
  await expect(page.getByText(/The money can only be paid out again or refunded once it has come back/)).toBeVisible();
  await confirm(page, 'dispute outward funds request');
  await chooseStopAction('Archive order');
  const archiveQuestion = page.getByRole('dialog', { name: 'Archive EN-73302?' });
  await expect(
    archiveQuestion.getByText(/This was paid out on .* If the money comes back, refund the client\./),
  ).toBeVisible();
  // The test above expects "still holds" for money that Lumra has. Here the money has left, so
  // that sentence must be missing.
  await expect(archiveQuestion.getByText(/still holds/)).toHaveCount(0);
  // Leaves the question without archiving, because the order has to be paid out again below.
  await archiveQuestion.getByRole('button', { name: 'Keep order' }).click();

  // The account is corrected, and the money sent again.
  const account = world.money.recipients.find(({ id }) => id === order.depositAccountId)!;
  // The old number is read before the next line overwrites it, since `account` is the live record
  // and not a copy.
  const [oldNumber, newNumber] = [account.accountNumber!, 'FR7630006000011234567890999'];
  account.accountNumber = newNumber;
  await page.goto('/admin/transactions/exchange?filter=disputed');
  await page
    .getByRole('row', { name: /EN-73302/ })
    .getByText('EN-73302')
    .click();
  await page.getByRole('combobox', { name: 'Pay through' }).click();
  await page.getByRole('option', { name: 'Escrow' }).click();
  await page.getByRole('button', { name: /^Pay out 14,662\.62 EUR/ }).click();
  // The first payout is on record, so a second one asks whether the money has come back before it
  // can be submitted.
  await expect(page.getByText(/This was paid out on .* Make sure that the money has come back\./)).toBeVisible();
  await confirm(page, 'submit outward transfer details');
  const payouts = page.locator('app-pay-out app-transaction-detail');
  // `innerText` below reads the page once without retrying, so both payouts have to be there
  // first.
  await expect(payouts).toHaveCount(2);
  // Account numbers may be shown in groups, so spaces are removed before the text is compared.
  const payoutText = async (index: number) => (await payouts.nth(index).innerText()).replaceAll(/\s/g, '');
  // The newest payout comes first. The older one keeps the number that it was really sent to,
  // although the recipient's account has been changed since.
  expect([await payoutText(0), await payoutText(1)]).toEqual([
    expect.stringContaining(newNumber),
    expect.stringContaining(oldNumber),
  ]);

  const panel = await openRefund(page, 'EN-73302');
  await panel.getByLabel('Amount').fill('100');
  await chooseReason(page, panel);
  await panel.getByRole('button', { name: 'Refund 100.00 EUR' }).click();
  const question = page.getByRole('dialog', { name: 'Refund 100.00 EUR?' });
  await expect(question).toContainText('Make sure that the money has come back.');
  await question.getByRole('button', { name: 'Refund 100.00 EUR' }).click();
  await expect(page.getByText('Refunded so far')).toBeVisible();
  await expect(page.getByText('Left to refund')).toHaveCount(0);
});

test('an operator who leaves during a refund is told how much was refunded', async ({ page, world }) => {
  await signIn(page, idris);
  // The order is reached by clicks within the app, so that `goBack` later returns to an earlier
  // view.
  await page.getByRole('link', { name: 'Orders' }).click();
  await page.getByRole('tab', { name: 'Exchange Now' }).click();
  await page.getByText('EN-73290').click();
  const panel = await openRefund(page, 'EN-73290');
  await chooseReason(page, panel);
  // The answer takes 1.5 seconds, which leaves time to go away while the refund is still running.
  world.faults.push({ method: 'POST', path: '/refund-payout-order/', delay: 1500 });
  // The wait begins before the click that causes the request, and leaving waits for it, so the
  // refund has certainly been sent.
  const refundRequest = page.waitForRequest(/refund-payout-order/);
  await confirmRefund(page, panel);
  await refundRequest;
  await page.goBack();
  // No amount was entered, so this is the one that the panel suggested. The message has to appear
  // although the panel that started the refund is gone.
  await expect(page.getByText('58,886.40 CHF of EN-73290 was refunded.')).toBeVisible();
});
