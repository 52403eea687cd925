/*
 * Follows payouts, refunds, exchanges and deletions of wallet money through the operators' pages,
 * and in some tests through the client's pages as well. Tests take seeded requests, act through
 * the panel of the request, and compare the outcome in `world` and on the page. Some change a
 * record between the moment a panel loads it and the moment the operator confirms, to show that
 * outdated data isn't acted on.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { confirm, expect, expectAccessible, signIn, test, useNewInterface } from './test';

const idris = 'idris@lumra.example';

/**
 * Returns the first dialog on the page, since a question or a refund panel may open after it. The
 * result is a locator that is looked up again at each use, so it still works after the page is
 * loaded anew.
 */
async function openPayout(page: Page, reference: string) {
  await page.goto(`/admin/transactions/wallet?tab=wallet-payments&reference=${reference}`);
  await page.getByRole('row', { name: reference }).click();
  return page.getByRole('dialog').first();
}

test('a payout from a wallet is requested, released, and listed in the history of both sides', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const wallet = world.money.wallets.find(({ id }) => id === 701)!;
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('cell', { name: 'Open Main account' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Pay from a wallet' }).click();
  const payment = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await payment.getByLabel('You send', { exact: true }).fill('1,250.55');
  await payment.getByRole('button', { name: 'Continue' }).click();
  await payment.getByRole('radio', { name: 'Tallow' }).first().click();
  await payment.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await payment.getByRole('button', { name: 'Send to bank account' }).click();
  const code = page.getByLabel('Digit 1');
  // A code may or may not be asked for, so either outcome is awaited here. `isVisible` below
  // answers at once without waiting, and would say no if it ran before the page had reacted.
  await expect(code.or(page.getByText(/Your payment was sent/))).toBeVisible();
  if (await code.isVisible()) await code.pressSequentially(CODE);
  await expect(page.getByText(/Your payment was sent/)).toBeVisible();
  // Relies on new requests being put at the front of the list.
  const request = world.money.requests[0];
  expect(request).toMatchObject({ type: 'wallet_to_account', state: 'requested' });

  const operatorPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(operatorPage, idris);
  const panel = await openPayout(operatorPage, request.reference);
  await expect(panel.getByText('Sent from')).toBeVisible();
  await expectAccessible(operatorPage);
  await panel.getByRole('button', { name: 'Acknowledge 1,250.55 GBP' }).click();
  await confirm(operatorPage, 'acknowledge request');
  await expect(panel.getByText('Completed', { exact: true })).toBeVisible();
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await operatorPage.getByRole('radiogroup').getByText('Completed', { exact: true }).click();
  await expect(operatorPage.getByRole('row', { name: request.reference })).toContainText('1,250.55');

  await page.goto('/platform/e-wallets');
  // 61,229.80 is what remains of 62,480.35 after 1,250.55. The ledger entry below has to show the
  // same figure.
  await expect(page.getByRole('row', { name: /Main account/ }).first()).toContainText('61,229.80');
  await expect.poll(() => wallet.balance).toBe('61229.80');
  // The list must hold exactly this one entry. A payout booked at the request and again at the
  // acknowledgement would give two, and fail.
  await expect
    .poll(() => world.money.ledger.filter(({ reference }) => reference === request.reference))
    .toEqual([expect.objectContaining({ amount: '-1250.55', balance: '61229.80' })]);
});

test('nothing is paid to an account that changes between the check and the payout', async ({ page, world }) => {
  const payout = world.money.requests.find(({ reference }) => reference === 'TO-52345')!;
  const account = world.money.recipients.find(({ id }) => id === payout.account!.id)!;
  await signIn(page, idris);
  const panel = await openPayout(page, payout.reference);
  const pay = panel.getByRole('button', { name: 'Acknowledge 8,725.40 GBP' });
  await pay.click();
  await expect(page.getByRole('dialog', { name: 'Acknowledge request?' })).toBeVisible();
  // Kept before the change, because `account` is the live record and loses the old number in the
  // next step.
  const oldNumber = account.accountNumber!;
  Object.assign(account, { accountNumber: '99887766' });
  await confirm(page, 'acknowledge request');
  await expect(panel.getByText(`Account number was ${oldNumber}`)).toBeVisible();
  await expect(panel.getByText('99887766').first()).toBeVisible();
  // This passes at the first look, so it means something only after the panel has shown the
  // change, which the lines above wait for.
  await expect.poll(() => payout.state).toBe('requested');

  // The approval of the account is now withdrawn as well. Trying to pay leads to a review, and the
  // payout stays disabled until the account is approved.
  Object.assign(account, { adminVerified: 'pending' });
  await pay.click();
  await panel.getByRole('button', { name: 'Review account' }).click();
  await expect(pay).toBeDisabled();
  await page.getByRole('button', { name: 'Approve' }).click();
  await expect(pay).toBeEnabled();
  await pay.click();
  await confirm(page, 'acknowledge request');
  await expect(panel.getByText('Completed', { exact: true })).toBeVisible();
});

test('a refused payout is refunded in parts to the wallet that it came from', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const payout = world.money.requests.find(({ reference }) => reference === 'TO-712000')!;
  const wallet = world.money.wallets.find(({ id }) => id === payout.walletId)!;
  const balanceBefore = Number(wallet.balance);
  await signIn(page, idris);
  const panel = await openPayout(page, payout.reference);
  const refundPanel = page.getByRole('dialog').filter({ hasText: 'Refund TO-712000' }).last();
  // Refunds one part in two steps: the button of the refund panel opens a question, and the button
  // in that question makes the refund. Both begin with 'Refund', so each is looked up within its
  // own dialog.
  const refundPart = async (amount: string) => {
    await refundPanel.getByLabel('Amount').fill(amount);
    await refundPanel.getByRole('button', { name: /^Refund [\d,]/ }).click();
    const question = page.getByRole('dialog', { name: /^Refund .+\?$/ });
    await question.getByRole('button', { name: /^Refund / }).click();
  };
  const openRefund = async () => {
    await panel.getByRole('button', { name: 'Stop this request' }).click();
    await page.getByRole('menuitem', { name: 'Refund client' }).click();
    await refundPanel.getByRole('combobox', { name: 'Reason' }).click();
    await page.getByRole('option', { name: 'Account closed' }).click();
  };
  await openRefund();
  // A point for thousands and a comma for decimals: this has to be read as 1000.50, not as 1.0005.
  // Of the 3,618.81 paid out, it leaves 2,618.31.
  await refundPart('1.000,50');
  await expect(page.getByText('Amount Refunded successfully')).toBeVisible();
  await expect(panel.getByText('2,618.31 AED')).toBeVisible();
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore + 1000.5, 2);
  await expect(panel.getByRole('button', { name: /^(Acknowledge|Transfer)/ })).toHaveCount(0);

  await openRefund();
  // The amount of the whole payout is too much by now, because only 2,618.31 of it is left to
  // refund.
  await refundPanel.getByLabel('Amount').fill('3,618.81');
  await expect(refundPanel.getByText('Refund Amount greater than transaction amount')).toBeVisible();
  await refundPart('2,618.31');
  await expect(refundPanel).toBeHidden();
  // 1,000.50 and 2,618.31 add up to the 3,618.81 of the payout.
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore + Number(payout.amount), 2);

  const client = await browser.newPage({ baseURL });
  await signIn(client, 'mara@northgate.example');
  await client.goto('/platform/e-wallets');
  await client.getByRole('radio', { name: 'No bank account' }).check({ force: true });
  // 73,500.00 before the refunds and the 3,618.81 returned make 77,118.81.
  await expect(client.getByRole('row', { name: wallet.reference })).toContainText('77,118.81');

  // The row opens the payment itself, not its latest refund.
  await useNewInterface(client);
  await client.goto('/platform/history/send');
  await client.getByRole('row', { name: /TO-712000/ }).click();
  // The sign may be a hyphen or a true minus. 3,618.81 is the whole payout, whereas the latest
  // refund was 2,618.31.
  await expect(
    client
      .getByRole('dialog')
      .getByText(/[−-]3,618\.81/)
      .first(),
  ).toBeVisible();
  await client.close();
});

test('deleting a transfer returns the money from the business that received it to the one that paid', async ({
  page,
  world,
}) => {
  // Reads the balance anew on each call. Company 501 takes part with wallet 708, and company 611
  // with wallet 751.
  const balance = (company: number) =>
    Number(world.money.wallets.find(({ id }) => id === { 501: 708, 611: 751 }[company])!.balance);
  const [receiverBalance, payerBalance] = [balance(501), balance(611)];
  // Set before the page loads, so that the transfer is shown as requested.
  world.money.requests.find(({ reference }) => reference === 'TO-708000')!.state = 'requested';
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=wallet-to-wallet&reference=TO-708000');
  await page.getByRole('row', { name: 'TO-708000' }).click();
  const panel = page.getByRole('dialog').first();
  await expect(panel.getByRole('button', { name: /^(Acknowledge|Transfer) / })).toHaveCount(0);
  await panel.getByRole('button', { name: 'Stop this request' }).click();
  await page.getByRole('menuitem', { name: 'Delete request' }).click();
  await expect(page.getByText('The money goes back to the business that sent it.')).toBeVisible();
  await confirm(page, 'delete request');
  await expect(page.getByText('Funds transfer request deleted')).toBeVisible();
  // Only the receiver's balance is polled. The payer's is read right after it, which relies on
  // both sides being booked together.
  await expect.poll(() => balance(501)).toBeCloseTo(receiverBalance - 1687.97, 2);
  expect(balance(611)).toBeCloseTo(payerBalance + 1687.97, 2);
});

test('an exchange between wallets pays the client only once its money is confirmed', async ({ page, world }) => {
  // Returns the balance as text, so the comparisons below are exact and include both decimals.
  const balance = (code: string) =>
    world.money.wallets.find((wallet) => wallet.companyId === 611 && wallet.currency.currencyName === code)!.balance;
  await signIn(page, idris);
  await page.goto('/admin/transactions/wallet?tab=add-funds&reference=EN-73401');
  await page.getByRole('row', { name: 'EN-73401' }).click();
  const transfer = page.getByRole('button', { name: 'Transfer 2,742.72 GBP to wallet' });
  await expect(page.getByText('its money is on the way to us')).toBeVisible();
  await expect(transfer).toBeDisabled();

  // The same reference is found under two tabs: here as the euros to be confirmed, and under
  // `add-funds` as the pounds to be credited.
  await openPayout(page, 'EN-73401');
  // Doesn't wait for a result, because the first call is refused and the second succeeds.
  const acknowledge = async () => {
    await page.getByRole('button', { name: 'Acknowledge 3,200.00 EUR' }).click();
    await page.getByRole('dialog').last().getByRole('button', { name: 'Acknowledge the funds' }).click();
  };
  // A colleague archives the order in the meantime, and later recovers it.
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73401')!;
  // Waits until the panel has loaded the order as active. If it were archived earlier, the page
  // would know at once, and an outdated view wouldn't be tested.
  await expect(page.getByRole('button', { name: 'Acknowledge 3,200.00 EUR' })).toBeEnabled();
  order.archive = true;
  await acknowledge();
  await expect(page.getByText(/someone updated this request/)).toBeVisible();
  await expect(page.getByText(/It has to be recovered first/)).toBeVisible();
  order.archive = false;
  await openPayout(page, 'EN-73401');
  await acknowledge();
  await expect(page.getByText('Request successfully acknowledged')).toBeVisible();
  await expect.poll(() => balance('EUR')).toBe('61100.00');

  await page.goto('/admin/transactions/wallet?tab=add-funds&reference=EN-73401');
  await page.getByRole('row', { name: 'EN-73401' }).click();
  await transfer.click();
  await confirm(page, 'transfer the funds');
  await expect(page.getByText('Funds successfully transferred to wallet')).toBeVisible();
  // 50,863.22 is 48,120.50 plus the 2,742.72 named on the button.
  await expect.poll(() => balance('GBP')).toBe('50863.22');
});

test('a deleted payout returns to the wallet that paid it, but can’t be deleted while a queue may still pay it', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const payout = world.money.requests.find(({ reference }) => reference === 'TO-712000')!;
  const wallet = world.money.wallets.find(({ id }) => id === payout.walletId)!;
  const balanceBefore = Number(wallet.balance);
  await signIn(page, idris);
  const queuedPanel = await openPayout(page, 'TO-52394');
  await expect(queuedPanel.getByText('Awaits approval', { exact: true })).toBeVisible();
  await queuedPanel.getByRole('button', { name: 'Stop this request' }).click();
  // Shows that the menu has opened. With a closed menu, the absence of the other items below would
  // prove nothing.
  await expect(page.getByRole('menuitem', { name: 'Mark as fraud' })).toBeVisible();
  await expect(page.getByRole('menuitem', { name: /^(Dispute|Delete) request/ })).toHaveCount(0);
  // Changes the entry in the approvals, not the request. The page is loaded anew to show it, and
  // `queuedPanel` then finds the new panel.
  world.paymentApprovals.find(({ reference }) => reference === 'TO-52394')!.status = 'processing';
  await openPayout(page, 'TO-52394');
  await expect(queuedPanel.getByText('Was approved, and has yet to be paid by hand', { exact: true })).toBeVisible();
  await expect(queuedPanel.getByText(/This payout of .* was approved, and has yet to be paid by hand/)).toBeVisible();

  const panel = await openPayout(page, payout.reference);
  await panel.getByRole('button', { name: 'Stop this request' }).click();
  await page.getByRole('menuitem', { name: 'Delete request' }).click();
  await expect(page.getByText('The money goes back into the client’s wallet.')).toBeVisible();
  await confirm(page, 'delete request');
  await expect(page.getByText('Funds transfer request deleted')).toBeVisible();
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore + Number(payout.amount), 2);

  const client = await browser.newPage({ baseURL });
  await signIn(client, 'mara@northgate.example');
  await client.goto('/platform/e-wallets');
  await client.getByRole('radio', { name: 'No bank account' }).check({ force: true });
  // Formats the balance as the page does: 73500 becomes '73,500.00', not '73,500'.
  await expect(client.getByRole('row', { name: wallet.reference })).toContainText(
    Number(wallet.balance).toLocaleString('en', { minimumFractionDigits: 2 }),
  );
  await client.close();
});

test('an account that moves to another bank is paid there', async ({ page, world }) => {
  const payout = world.money.requests.find(({ amount }) => Number(amount) === 1_850_000)!;
  await signIn(page, idris);
  const panel = await openPayout(page, payout.reference);
  await panel.getByRole('combobox', { name: 'Pay through' }).click();
  await page.getByRole('option', { name: 'Flutterwave' }).click();
  const bank = panel.locator('br-select').filter({ hasText: "Recipient's bank" });
  await expect(bank).toContainText('Guaranty Trust Bank');

  await panel.getByRole('button', { name: 'Edit recipient' }).click();
  const form = page.getByRole('dialog', { name: 'Edit recipient' });
  await form.getByRole('textbox', { name: /Swift/i }).fill('ZEIBNGLA');
  // Changing the code empties the name of the bank, so the name has to be filled in afterwards.
  await expect(form.getByLabel('Bank name')).toHaveValue('');
  await form.getByLabel('Bank name').fill('Zenith Bank');
  // The failed lookup is only a notice here: the form can still be saved.
  await expect(form.getByText('could not find bank detail')).toBeVisible();
  await form.getByRole('button', { name: 'Save changes' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(form).toBeHidden();
  await expect(bank).toContainText('Zenith Bank');
  await panel.getByRole('button', { name: /^(Acknowledge|Transfer)/ }).click();
  await expect(page.getByText(/ at Zenith Bank/)).toBeVisible();
});
