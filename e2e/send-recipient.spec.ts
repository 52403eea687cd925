/*
 * Drives payments in the browser and then reads the outcome from `world`, the in-memory state that
 * stands behind the pages. A test first adjusts `world` (an order, a company flag), then calls
 * `openPayment` or `openOrder`, which sign in and return the locator of the payment panel. From
 * there it picks a recipient, calls `choosePurpose`, sends, and types a code where one is asked
 * for. Balances and orders are polled, because they can change a little after the page does. The
 * wallet being debited starts at 62480.35, so each expected balance is that figure minus what was
 * paid.
 */
import type { Page } from '@playwright/test';

import type { Order } from '../src/app/domain/orders/order';
import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('an order is paid to a recipient once, even if the response is lost', async ({ page, world }) => {
  // Keeps the wallet object itself, so the polls below see its balance change in place. The same
  // holds for `order`, which `placeOrder` both stores and returns.
  const [wallet] = world.money.wallets;
  const order = placeOrder(world);
  // 501 is the `companyId` that `placeOrder` gives its order. The flag is set before `openOrder`
  // signs in, so the pages start out with it.
  world.companiesWithoutTeam.add(501);
  const panel = await openOrder(page);
  await panel.getByRole('radio', { name: 'Atelier Bonnard' }).first().click();
  // Nothing has been typed here yet: the reference has to be filled in by the choice of the
  // recipient.
  await expect(panel.getByLabel('Payment reference')).toHaveValue('Invoice 20647');
  await choosePurpose(page);
  await expectAccessible(page);
  // The second click must not start a second payment. Locators are strict, so typing the code
  // below would also fail if two code dialogs were open.
  await panel.getByRole('button', { name: 'Send to bank account' }).dblclick();

  const code = page.getByRole('dialog', { name: 'Enter your code' });
  // All six digits go to the first box, key by key. This relies on the focus moving on to the next
  // box after each digit; `fill` would put the whole code into one box.
  await code.getByLabel('Digit 1').pressSequentially('999999');
  await expect(code.getByText('This code is not right.')).toBeVisible();
  // A refused code must leave the balance at its starting value. This has to be checked before the
  // right code is typed, as the debit follows it.
  await expect.poll(() => wallet.balance).toBe('62480.35');
  // Added only after the wrong code was refused, so that its single use falls on the attempt with
  // the right code.
  world.faults.push({ path: '/profile/payments/convertWalletPayout', loseResponse: true, times: 1 });
  await code.getByLabel('Digit 1').pressSequentially(CODE);

  await expect(page.getByText(/^Your payment was sent to/)).toBeVisible();
  await expect(code).toBeHidden();
  await expect(panel.getByRole('listitem').filter({ hasText: 'Track' })).toHaveAttribute('aria-current', 'step');
  // 62480.35 − 2500 = 59980.35. A retry that paid again would leave 57480.35.
  await expect.poll(() => wallet.balance).toBe('59980.35');
  await expect
    .poll(() => order)
    .toMatchObject({ status: 'deposit_recorded', accountTo: { representativeName: 'Atelier Bonnard' } });
});

test('money is sent in another currency, from the amount to the recipient', async ({ page, world }) => {
  const panel = await openPayment(page, 'Send at the Lumra rate', '1000.10');
  await panel
    .getByRole('radio', { name: /Harbour & Pine/ })
    .first()
    .click();
  await choosePurpose(page);
  // The amount was typed as 1000.10 and is shown with a thousands separator and its currency.
  await expect(panel.getByRole('definition').last()).toHaveText('1,000.10 GBP');
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText(/^Your payment was sent to/)).toBeVisible();
  await expect.poll(() => world.money.wallets[0].balance).toBe('61480.25');
  // A new order is expected at the front of the list, where `placeOrder` puts its own too. The
  // amount is compared as a string: `toMatchObject` would not accept the number 1000.1.
  await expect.poll(() => world.money.orders[0]).toMatchObject({ status: 'deposit_recorded', amountFrom: '1000.10' });
});

test('a company that can’t pay to bank accounts is told before anything is booked', async ({ page, world }) => {
  // The setting sits in each person's own record, so it is changed for everyone, before the
  // sign-in reads it.
  for (const { record } of world.people) Object.assign(record.companySettings!, { walletOutDisabled: true });
  // The world may already hold orders, so the end of the test compares with this count and not
  // with zero.
  const orderCount = world.money.orders.length;
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/dashboard');
  await page.getByRole('button', { name: 'Send money' }).click();
  const panel = page.getByRole('dialog', { name: 'Send money' });
  await expect(panel.getByText('It can only go to your own wallet.')).toBeVisible();
  await panel.getByLabel('You send', { exact: true }).fill('1,250.50');
  // With USD the amount is accepted. When the button is disabled after the switch to NGN, the
  // currency must be the cause and not the amount.
  await expect(panel.getByRole('button', { name: 'Continue' })).toBeEnabled();
  await panel.getByRole('button', { name: 'Currency USD' }).click();
  // The option's name goes on after the currency code, so the pattern fixes only its start.
  await page.getByRole('option', { name: /^NGN/ }).click();
  await expect(panel.getByText('You have no NGN wallet for this money to arrive in.')).toBeVisible();
  await expect(panel.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await page.keyboard.press('Escape');

  await page.goto('/platform/beneficiaries');
  await page.getByText('Atelier Bonnard').first().click();
  await expect(page.getByText('Switched off for your company').first()).toBeVisible();
  expect(world.money.orders).toHaveLength(orderCount);
});

test('an order is converted into one of the client’s wallets', async ({ page, world }) => {
  placeOrder(world);
  const panel = await openOrder(page);
  await panel.getByText('My own wallet').click();
  await choosePurpose(page);
  // No code is typed in this test. The double click checks that the conversion is booked once.
  await panel.getByRole('button', { name: 'Send to wallet' }).dblclick();
  await expect(page.getByText(/^Your payment was sent to/)).toBeVisible();
  // A function, so that each poll reads both wallets afresh. One reading must match both: 62480.35
  // − 2500 = 59980.35 on one side, and 2910.50 added to reach 84125.25 on the other.
  const balances = () => [0, 6].map((index) => world.money.wallets[index].balance);
  await expect.poll(balances).toEqual(['59980.35', '84125.25']);
});

test('a wallet pays another business without a conversion, to the person chosen there', async ({ page, world }) => {
  world.companiesWithoutTeam.add(501);
  const panel = await openPayment(page, 'Pay from a wallet', '1,250.50');
  await panel.getByText('Another business on Lumra').click();
  await panel.getByRole('combobox', { name: 'Business' }).fill('Dunmore');
  await page.getByRole('option', { name: /Dunmore/ }).click();
  await choosePurpose(page);
  // Sent without a person on purpose: the form has to ask for one instead of going on to the code.
  await panel.getByRole('button', { name: 'Send to another business' }).click();
  await expect(panel.getByText('Choose who receives it.')).toBeVisible();
  await panel.getByRole('combobox', { name: 'Person' }).click();
  await page.getByRole('option', { name: 'Cian Daly' }).click();
  await panel.getByRole('button', { name: 'Send to another business' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  // The button disappears when the form has done its work, which shows that the code was accepted.
  await expect(panel.getByRole('button', { name: 'Send to another business' })).toBeHidden();
  // No rate is involved: 62480.35 − 1250.50 = 61229.85.
  await expect.poll(() => world.money.wallets[0].balance).toBe('61229.85');
  // The money arrives without an operator.
  const arrived = { amount: 1250.5, type: 'wallet_to_wallet', state: 'completed' };
  await expect.poll(() => world.money.requests[0]).toMatchObject(arrived);
});

test('correcting the name of a business selects the new match, not the one found before', async ({ page }) => {
  const panel = await openPayment(page, 'Pay from a wallet', '1,250.50');
  await panel.getByText('Another business on Lumra').click();
  const business = panel.getByRole('combobox', { name: 'Business' });
  await business.pressSequentially('Dun');
  // The first result has to be on screen before the name is corrected. Otherwise there would be no
  // old match that Enter could pick by mistake.
  await page.getByRole('option', { name: /Dunmore/ }).waitFor();
  // Selects the text in the box, so that the next keys replace "Dun" instead of adding to it.
  await business.press('ControlOrMeta+a');
  await page.keyboard.type('Kes');
  // Pressed straight after typing, without waiting for the new results. The choice must follow the
  // text in the box and not the list that is still open.
  await page.keyboard.press('Enter');
  await expect(panel.getByText('Kestrel Retail Group')).toBeVisible();
  await expect(panel.getByText('Dunmore')).toHaveCount(0);
});

test('a wallet pays a recipient once, even if the response is lost', async ({ page, world }) => {
  world.companiesWithoutTeam.add(501);
  const panel = await openPayment(page, 'Pay from a wallet', '1,250.50');
  await panel
    .getByRole('radio', { name: /Tallow/ })
    .first()
    .click();
  await choosePurpose(page);
  // Queued just before sending and limited to POST, so that loading the panel can't use up the one
  // lost response.
  world.faults.push({ method: 'POST', path: '/profile/payments', loseResponse: true, times: 1 });
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByText(/^Your payment was sent to/)).toBeVisible();
  // One payment of 1250.50 leaves 61229.85; a second one would leave 59979.35.
  await expect.poll(() => world.money.wallets[0].balance).toBe('61229.85');
});

test('a payment that colleagues have to approve says so, and leads to their queue', async ({ page, world }) => {
  world.companiesWithApproval.add(501);
  // Typed with a point for thousands and a comma for decimals. The request checked below must
  // still carry 1250.5.
  const panel = await openPayment(page, 'Pay from a wallet', '1.250,50');
  await panel
    .getByRole('radio', { name: /Tallow/ })
    .first()
    .click();
  await choosePurpose(page);
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByText('Your payment is waiting for approval')).toBeVisible();
  // `toBeHidden` also passes while a button has not been rendered yet, so it has to come after the
  // check that the waiting message is there.
  await expect(panel.getByRole('button', { name: 'Download receipt' })).toBeHidden();
  await expectAccessible(page);
  await expect
    .poll(() => world.approvals[0])
    .toMatchObject({ status: 'REQUESTED', requestPayload: { amount: 1250.5 } });
  await panel.getByRole('button', { name: 'Open the approval queue' }).click();
  await expect(page).toHaveURL('/platform/approval-queue');
  await expect(panel).toBeHidden();
});

test('a conversion that waits for approval is not sent again from the list of transactions', async ({
  page,
  world,
}) => {
  placeOrder(world);
  world.companiesWithApproval.add(501);
  const panel = await openOrder(page);
  await panel.getByRole('radio', { name: 'Atelier Bonnard' }).first().click();
  await choosePurpose(page);
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByText('Your payment is waiting for approval')).toBeVisible();
  await panel.getByRole('button', { name: 'Done' }).click();

  await expect(page.getByRole('row', { name: /EN-48200/ })).toContainText('Awaiting approval');
  // Opens the same order again from the list. `panel` is looked up anew on each use, so it also
  // finds this second dialog.
  await page.getByText('EN-48200').click();
  // The panel must come back in its waiting state, without a form that could send the conversion a
  // second time.
  await expect(panel.getByText('Your payment is waiting for approval')).toBeVisible();
  await expect(panel.getByText('2,500.00 GBP to 2,910.50 EUR')).toBeVisible();
  await expect(panel.getByRole('listitem').filter({ hasText: 'Track' })).toHaveAttribute('aria-current', 'step');
  await panel.getByRole('button', { name: 'Open the approval queue' }).click();
  await expect(page).toHaveURL('/platform/approval-queue');
});

test('leaving a booked payment says where to find it', async ({ page }) => {
  const panel = await openPayment(page, 'Send at the Lumra rate', '1000.10');
  // Waits until the conversion is booked. If Escape came earlier, there would be no booked payment
  // to warn about.
  await expect(panel.getByText(/^1,000.10 GBP to/)).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByText('stays under Transactions until you finish it. It has no recipient yet.')).toBeVisible();
  await page.getByRole('button', { name: 'Finish later' }).click();
  await expect(panel).toBeHidden();
});

test('editing the amount starts with the booked one', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-and-pay');
  await page.getByRole('button', { name: 'USD' }).click();
  await page.getByRole('option', { name: 'EUR' }).click();
  // A space for thousands and a comma for decimals; the field must show 1,000.10 when the amount
  // is edited later.
  await page.getByLabel('You send', { exact: true }).fill('1 000,10');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Edit amount' }).click();
  await expect(page.getByLabel('You send', { exact: true })).toHaveValue('1,000.10');
  await page.getByRole('button', { name: 'Continue' }).click();
  // The received amount depends on the rate, so the pattern accepts any figure there.
  await expect(page.getByText(/1,000.10 GBP to [\d.,]+ EUR/)).toBeVisible();
});

/** Starts a payment from a wallet, up to the choice of a recipient. */
async function openPayment(page: Page, name: 'Pay from a wallet' | 'Send at the Lumra rate', amount: string) {
  // The order matters: `useNewInterface` follows the sign-in, and the `goto` after it loads the
  // page with that choice in effect.
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const details = page.getByRole('dialog', { name: 'Account details' });
  // One way to pay has its own button in the account details, the other sits in a menu. The menu
  // item is looked up on the whole page, not inside the details dialog.
  if (name === 'Pay from a wallet') await details.getByRole('button', { name }).click();
  else {
    await details.getByRole('button', { name: 'More ways to pay' }).click();
    await page.getByRole('menuitem', { name }).click();
  }
  // The panel has the same name as the button or menu item that opened it, so `name` serves for
  // both.
  const panel = page.getByRole('dialog', { name });
  // `getByLabel` matches parts of labels by default; `exact` keeps it to this one field.
  await panel.getByLabel('You send', { exact: true }).fill(amount);
  // Returns without waiting for the next step. Callers begin with an action or an expectation that
  // waits by itself.
  await panel.getByRole('button', { name: 'Continue' }).click();
  return panel;
}

/** Adds a booked conversion that has no recipient yet. */
function placeOrder({ money }: World) {
  // Takes the first two currencies of the world. The tests expect them to be GBP and EUR, in this
  // order.
  const [currencyFrom, currencyTo] = money.currencies;
  const now = new Date().toISOString();
  // The figures belong together: 2500 × 1.1642 = 2910.50. The tests repeat these amounts, the
  // reference and the company, so a change here has to be made there too.
  const order: Order = {
    id: 3050,
    reference: 'EN-48200',
    companyId: 501,
    currencyFrom,
    currencyTo,
    currencyToId: currencyTo.id,
    amountFrom: 2500,
    amountTo: 2910.5,
    rate: 1.1642,
    status: 'order_placed',
    transactionState: 'order_placed',
    paymentPurposeId: 27,
    lfx_token: 'quote-48200',
    createdAt: now,
    updatedAt: now,
  };
  // Goes to the front of the list, as the newest order.
  money.orders.unshift(order);
  return order;
}

/**
 * Needs `placeOrder` to have run first, since it looks for that order's reference in the list of
 * transactions.
 */
async function openOrder(page: Page) {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/history');
  await page.getByText('EN-48200').click();
  return page.getByRole('dialog', { name: 'Send at the Lumra rate' });
}

/**
 * Takes the page and not the panel, because the options are looked up on the whole page. It picks
 * the first option found, so no other list may be open at that moment.
 */
async function choosePurpose(page: Page): Promise<void> {
  await page.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
}
