/*
 * Follows money through the exchange desk and checks that each amount moves once, to the right
 * place, and that balances add up afterwards. The tests cover payouts through different banks,
 * refunds in whole and in parts, and conversions, including cases where a vendor refuses, a queue
 * can't be read or a response gets lost. Balances are noted before the page acts and compared with
 * the stored wallets at the end, by polling, because requests may still be running. Entries in
 * `world.faults` make chosen requests slow, fail or lose their answer, and have to be added before
 * the request they are meant for.
 */
import type { Page } from '@playwright/test';

import type { StoredOrder } from '../sandbox/world/transfers';
import type { World } from '../sandbox/world';
import { confirm, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';
const mara = 'mara@northgate.example';

/**
 * The cast hides the case that no order matches, so a wrong reference shows up only when a
 * property is read.
 */
const findOrder = ({ money }: World, reference: string) =>
  money.orders.find((order) => order.reference === reference) as StoredOrder;
/**
 * Searches again on each call, so polling sees the current balance. The company and the default
 * flag matter, because other wallets can have the same currency.
 */
const walletIn = ({ money }: World, code: string) =>
  money.wallets.find(
    (wallet) => wallet.companyId === 501 && wallet.isDefault && wallet.currency.currencyName === code,
  )!;

/** Gives an order from the desk to Northgate, which has wallets. */
function giveToNorthgate(world: World, reference: string): StoredOrder {
  const { record } = world.people.find(({ record }) => record.profile?.email === mara)!;
  // The company, the user's id and the user's record have to change together, or the order would
  // belong to two clients at once. The stored order is changed in place and returned, so tests can
  // watch it later.
  return Object.assign(findOrder(world, reference), {
    companyId: record.companyId,
    userRecordId: record.id,
    userRecord: record,
  });
}

async function openOrder(page: Page, reference: string): Promise<void> {
  // Loading the list again also picks up changes made directly in the world, which is why some
  // tests open the same order twice.
  await page.goto('/admin/transactions/exchange');
  await page
    .getByRole('row', { name: new RegExp(reference) })
    .getByText(reference)
    .click();
  // Without this wait, the next step could act before the order's panel is there.
  await expect(page.getByRole('dialog').getByText(`Order ${reference}`)).toBeVisible();
}

async function chooseOption(page: Page, field: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: field }).click();
  // Options are looked for on the whole page and not within the field. The exact name rules out
  // longer names that contain it.
  await page.getByRole('option', { name: option, exact: true }).click();
}

test('an order goes from its payment to the payout, and the balances on both sides are right to the penny', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const order = giveToNorthgate(world, 'EN-73281');
  // This order is paid out to a recipient, so the client's own euro balance has to be the same at
  // the end.
  const balanceBefore = Number(walletIn(world, 'EUR').balance);
  await signIn(page, idris);
  // This filter shows pending orders, so the same row can be used at the end to check that the
  // finished order has left the list.
  await page.goto('/admin/transactions/exchange?tab=now&filter=pending&duration=7');
  const row = page.getByRole('row', { name: /EN-73281/ });
  await expect(row).toContainText('Inward Pending');
  await expectAccessible(page);
  await row.getByText('EN-73281').click();
  const acknowledge = page.getByRole('button', { name: 'Acknowledge 25,000.00 GBP' });
  // The first click, without a transaction ID, has to be refused with a message. The same button
  // goes through once the field is filled.
  await acknowledge.click();
  await expect(page.getByText('Enter the transaction ID present on vendor')).toBeVisible();
  await page.getByLabel('Transaction ID on the vendor').fill('CLR-1');
  await acknowledge.click();
  await confirm(page, 'acknowledge inward funds request');

  await expect(page.getByRole('dialog').getByText('Outward Pending')).toBeVisible();
  const escrow = page.locator('app-escrow-balance');
  await expect(page.getByText('Escrow balance')).toBeVisible();
  // `innerText` below reads the element once, without waiting for the amount. Waiting for a digit
  // keeps a balance that is still loading from being noted.
  await expect(escrow).toHaveText(/\d/);
  const escrowBefore = await escrow.innerText();
  // For a manual payout, the operator has to choose the bank that pays.
  const payOut = page.getByRole('button', { name: /^(Queue payout of|Pay out) 29,105\.00 EUR/ });
  // No bank has been chosen yet, so this click must only bring up the request to choose one.
  await payOut.click();
  await expect(page.getByText('Choose the bank that the money was sent from.')).toBeVisible();
  await chooseOption(page, 'Pay through', 'Escrow');
  await expect(page.getByText('The payout goes out through Escrow at once.')).toBeVisible();
  await expectAccessible(page);
  // The button's pattern accepts both "Queue payout of" and "Pay out", so the same locator still
  // works after the bank is chosen.
  await payOut.click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByRole('dialog').getByText('Completed', { exact: true })).toBeVisible();
  await expect(page.getByText('Paid out through Escrow')).toBeVisible();
  // Expects one payment in and one out, in this order: 25,000 in pounds and 29,105 in euros. A
  // payout sent twice would add a third entry.
  await expect
    .poll(() => order.transactions?.map(({ mode, amount }) => [mode, Number(amount)]))
    .toEqual([
      ['user_to_escrow', 25_000],
      ['escrow_to_user', 29_105],
    ]);

  await page.getByRole('button', { name: 'Close panel' }).click();
  await expect(row).toHaveCount(0);

  // The next order that buys euros finds the escrow balance reduced by exactly this payout.
  const centsIn = (text: string) => Math.round(Number(text.replace(/[^\d.]/g, '')) * 100);
  // Brings the other order to the stage at which it can be paid out, where the panel shows the
  // escrow balance.
  findOrder(world, 'EN-73299').transactionState = 'inward_remittance_confirmed';
  await openOrder(page, 'EN-73299');
  await expect(page.getByText('Escrow balance')).toBeVisible();
  // Both balances are compared in whole cents, which avoids rounding remainders: "1,234.50"
  // becomes 1234.5 and then 123450. The payout of 29,105.00 is written here as 2,910,500 cents.
  await expect.poll(async () => centsIn(await escrow.innerText())).toBe(centsIn(escrowBefore) - 29_105_00);

  // The client sees that the order is done, and her euro wallet hasn't changed.
  const client = await browser.newPage({ baseURL });
  // `browser.newPage` creates its own context, so the client and the operator are signed in side
  // by side.
  await signIn(client, mara);
  await client.goto(`/platform/orders/${order.id}`);
  await expect(client.getByRole('button', { name: 'Download receipt' })).toBeVisible();
  await expect.poll(() => Number(walletIn(world, 'EUR').balance)).toBe(balanceBefore);
  await client.close();
});

test('a payout that its vendor refuses is refunded into the client’s wallet', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const order = giveToNorthgate(world, 'EN-73293');
  const balanceBefore = Number(walletIn(world, 'GBP').balance);
  // Without an entry in the routing queue, the payout is left to the operator.
  world.routingQueue.clear();
  await signIn(page, idris);
  await openOrder(page, 'EN-73293');
  await chooseOption(page, 'Pay through', 'Banking Circle');
  await page.getByRole('button', { name: 'Queue payout of 6,342.54 GBP' }).click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* waits for Banking Circle/)).toBeVisible();
  await expect(page.getByRole('button', { name: /^(Queue payout|Pay out)/ })).toBeHidden();
  // Queuing a payout doesn't complete the order. It stays at the confirmed pay-in until the bank
  // has paid, which is what makes a refund possible later.
  await expect.poll(() => order.transactionState).toBe('inward_remittance_confirmed');
  const payout = world.paymentApprovals.find(({ reference }) => reference === 'EN-73293')!;
  expect(payout).toMatchObject({ vendor: 'Banking Circle', amount: 6_342.54, status: 'pending' });

  // Plays the vendor's refusal by changing the stored payout. The order is opened again to load
  // it, and the payout button returns because nothing is waiting any more.
  payout.status = 'rejected';
  await openOrder(page, 'EN-73293');
  await expect(page.getByRole('button', { name: /^(Queue payout|Pay out)/ })).toBeVisible();
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Refund client' }).click();
  // The order's panel and the refund panel are both dialogs that can contain this text, so the
  // last match is taken.
  const panel = page.getByRole('dialog').filter({ hasText: 'Refund EN-73293' }).last();
  // One penny above the 6,342.54 that was paid in, so this amount must be refused and the next
  // one, exactly at the limit, accepted.
  await panel.getByLabel('Amount').fill('6342.55');
  await expect(panel.getByText('Refund Amount greater than transaction amount')).toBeVisible();
  await panel.getByLabel('Amount').fill('6342.54');
  await chooseOption(page, 'Reason', 'Returned / Beneficiary’s Request');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Refund 6,342.54 GBP' }).click();
  // The panel and the question share the button's name. Looking inside the question makes sure
  // that the confirming one is clicked.
  await page
    .getByRole('dialog', { name: 'Refund 6,342.54 GBP?' })
    .getByRole('button', { name: 'Refund 6,342.54 GBP' })
    .click();
  await expect(page.getByText('Amount Refunded successfully')).toBeVisible();
  await expect(panel).toBeHidden();
  await expect(page.getByRole('dialog').getByText('Refunded', { exact: true })).toBeVisible();
  // Counted in pennies, so 6,342.54 is added as 634,254 and the comparison needs no tolerance.
  const centsAfter = Math.round(balanceBefore * 100) + 6_342_54;
  await expect.poll(() => Math.round(Number(walletIn(world, 'GBP').balance) * 100)).toBe(centsAfter);

  const client = await browser.newPage({ baseURL });
  await signIn(client, mara);
  await client.goto('/platform/e-wallets');
  // `toLocaleString` drops a final zero, so 1234.5 gives "1,234.5". That is still contained in a
  // displayed "1,234.50", so the check holds for such balances too.
  await expect(client.getByRole('row', { name: /W-20401/ })).toContainText((centsAfter / 100).toLocaleString('en'));
  await client.close();
});

test('a payout goes the way that was selected when it was submitted', async ({ page, world }) => {
  await signIn(page, idris);
  await openOrder(page, 'EN-73290');
  await chooseOption(page, 'Sent from', 'CLR');
  // Delays reading a single order by three seconds, which leaves time to choose another bank after
  // the click. The pattern ends after the digits, so addresses that go on after the id aren't
  // slowed.
  world.faults.push({ method: 'GET', path: /\/orders\/\d+$/, delay: 3000 });
  await page.getByRole('button', { name: 'Queue payout of 58,886.40 CHF' }).click();
  // Changed after the payout was submitted but before it is confirmed, so this choice must no
  // longer count.
  await chooseOption(page, 'Pay through', 'Escrow');
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* awaits approval/)).toBeVisible();
  // The stored vendor shows which choice was sent: the one made before the click and not Escrow.
  expect(world.paymentApprovals.find(({ reference }) => reference === 'EN-73290')).toMatchObject({ vendor: 'Manual' });
});

test('an operator who can’t look into the queues is warned once, and can pay with the next click', async ({
  page,
  world,
}) => {
  world.routingQueue.clear();
  // Both ways of looking into the queues fail, and the failure has no limit on how often it
  // applies. It covers only GET requests, so creating the payout itself still works.
  world.faults.push({
    method: 'GET',
    path: /\/orders\/\d+\/details|payment-approval/,
    status: 500,
    message: 'Closed.',
  });
  await signIn(page, idris);
  await openOrder(page, 'EN-73293');
  await chooseOption(page, 'Pay through', 'Banking Circle');
  const queue = page.getByRole('button', { name: 'Queue payout of 6,342.54 GBP' });
  await queue.click();
  await confirm(page, 'submit outward transfer details');
  const warning = page.getByRole('dialog', { name: 'Please note' });
  await expect(warning).toContainText('We can’t tell whether a queue is about to make this payout.');
  // The first attempt must stop at the warning without having created a payout.
  expect(world.paymentApprovals.some(({ reference }) => reference === 'EN-73293')).toBe(false);
  await page.keyboard.press('Escape');
  await expect(warning).toHaveCount(0);
  // The lookups still fail here. The payout goes through because the operator has already been
  // warned, not because the queues can be read again.
  await queue.click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* waits for Banking Circle/)).toBeVisible();
});

test('a payout whose response is lost is found, and not sent again', async ({ page, world }) => {
  await signIn(page, idris);
  await openOrder(page, 'EN-73290');
  await chooseOption(page, 'Sent from', 'CLR');
  await page.getByRole('button', { name: 'Queue payout of 58,886.40 CHF' }).click();
  // Added once the question is about to be confirmed, so it hits the request that creates the
  // payout. It applies only once, so a second attempt would succeed and leave a second payout for
  // the last check to find.
  world.faults.push({ method: 'POST', path: '/admin/payment-approval', loseResponse: true, times: 1 });
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText(/This payout of .* awaits approval/)).toBeVisible();
  await expect(page.getByRole('button', { name: /^(Queue payout|Pay out)/ })).toBeHidden();
  // Exactly one entry means that the payout was stored although its answer was lost, and that the
  // page found it instead of sending another.
  await expect.poll(() => world.paymentApprovals.filter(({ reference }) => reference === 'EN-73290')).toHaveLength(1);
});

test('a conversion between wallets that is settled at the order desk moves the money once, and is completed at both desks', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  // Reads the wallet anew on each call and returns the balance as text, so the checks below
  // compare it with its two decimals.
  const balance = (code: string) =>
    world.money.wallets.find((wallet) => wallet.companyId === 611 && wallet.currency.currencyName === code)!.balance;
  await signIn(page, idris);
  await openOrder(page, 'EN-73401');
  await page.getByRole('button', { name: 'Acknowledge 3,200.00 EUR' }).click();
  await confirm(page, 'acknowledge inward funds request');
  // Taking the 3,200.00 a second time would leave 57,900.00 instead.
  await expect.poll(() => balance('EUR')).toBe('61100.00');
  await page.getByRole('button', { name: 'Transfer 2,742.72 GBP to wallet' }).click();
  await confirm(page, "transfer the funds to user's wallet");
  await expect(page.getByRole('dialog').getByText('Completed', { exact: true })).toBeVisible();
  // The transfer adds 2,742.72 to 48,120.50. Adding it twice would give 53,605.94.
  await expect.poll(() => balance('GBP')).toBe('50863.22');
  // The money now belongs to the client.
  await page.getByRole('button', { name: 'Stop this order' }).click();
  // Waiting for an entry that must be there shows that the menu is open, so the zero count below
  // isn't met by a closed menu.
  await expect(page.getByRole('menuitem', { name: 'Archive order' })).toBeVisible();
  await expect(page.getByRole('menuitem', { name: /Dispute|Refund/ })).toHaveCount(0);

  // The conversion takes money out of one wallet and puts it into another, so the wallet desk
  // lists the same reference under both tabs.
  for (const tab of ['wallet-payments', 'add-funds']) {
    await page.goto(`/admin/transactions/wallet?tab=${tab}&reference=EN-73401&state=completed`);
    await page.getByRole('radiogroup').getByText('Completed', { exact: true }).click();
    await expect(page.getByRole('row', { name: 'EN-73401' })).toBeVisible();
  }
  const client = await browser.newPage({ baseURL });
  await signIn(client, 'iris@brightwater.example');
  await client.goto('/platform/orders/3301');
  await expect(client.getByText(/transferred to your wallet|funds into the wallet/)).toBeVisible();
  await client.close();
});

test('an order is refunded in parts, up to its full amount, and only into a wallet that the client has', async ({
  page,
  world,
}) => {
  const { record } = world.people.find(({ record }) => record.companyId === 611)!;
  const order = findOrder(world, 'EN-73290');
  Object.assign(order, { companyId: 611, userRecordId: record.id, userRecord: record });
  // A function and not a value, so that polling reads the balance afresh each time.
  const euroBalance = () =>
    Number(
      world.money.wallets.find((wallet) => wallet.companyId === 611 && wallet.currency.currencyName === 'EUR')!.balance,
    );
  const balanceBefore = euroBalance();
  await signIn(page, idris);
  await openOrder(page, 'EN-73290');
  const panel = page.getByRole('dialog').filter({ hasText: 'Refund EN-73290' }).last();
  // The panel's button repeats the typed amount, which ties the click to the amount just entered.
  // The question that follows is recognised by the question mark at the end of its name.
  const refund = async (amount: string) => {
    await panel.getByLabel('Amount').fill(amount);
    await panel.getByRole('button', { name: `Refund ${amount}` }).click();
    await page
      .getByRole('dialog', { name: /^Refund .*\?$/ })
      .getByRole('button', { name: /^Refund/ })
      .click();
  };
  const openRefund = async () => {
    await page.getByRole('button', { name: 'Stop this order' }).click();
    await page.getByRole('menuitem', { name: 'Refund client' }).click();
    await chooseOption(page, 'Reason', 'Account closed');
  };
  // A newly opened refund starts in the order's currency, so this has to be called again after
  // each `openRefund`.
  const chooseEuros = async () => {
    await panel.getByRole('button', { name: 'Currency CHF' }).click();
    await page.getByRole('option', { name: /EUR/ }).click();
  };
  await openRefund();
  // The client has no wallet in francs, so the first attempt is refused. The panel stays open, and
  // the same amount goes through once euros are chosen.
  await refund('1,000.50');
  await expect(page.getByText('This client has no CHF wallet')).toBeVisible();
  await chooseEuros();
  await refund('1,000.50');
  await expect(panel).toBeHidden();
  // The balances are added as floating-point numbers, so they are compared to two decimals and not
  // for equality.
  await expect.poll(euroBalance).toBeCloseTo(balanceBefore + 1000.5, 2);

  // After a partial refund, the full amount is no longer there to be paid out, so every way of
  // sending it has to disappear.
  await expect(page.getByRole('button', { name: /^(Queue payout|Pay out|Transfer)/ })).toHaveCount(0);
  await openRefund();
  await chooseEuros();
  // The field proposes what is left: 64,000.00 less 1,000.50 is 62,999.50. The comma is optional
  // because the field may or may not group thousands.
  await expect(panel.getByLabel('Amount')).toHaveValue(/^62,?999\.50$/);
  await refund('62,999.50');
  await expect(panel).toBeHidden();
  // Both parts together make up the order's full 64,000.00, so nothing is lost or added between
  // the two refunds.
  await expect.poll(euroBalance).toBeCloseTo(balanceBefore + 64_000, 2);
});

test('the conversion behind a payout can be corrected, but not made again', async ({ page, world }) => {
  const order = findOrder(world, 'EN-73302');
  await signIn(page, idris);
  // The order has already been completed, so it is opened from the list of completed orders.
  await page.goto('/admin/transactions/exchange?filter=completed');
  await page
    .getByRole('row', { name: /EN-73302/ })
    .getByText('EN-73302')
    .click();
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Reset rates' }).click();
  await confirm(page, 'reset the rates');
  // The old rate has to be gone before the choice below is checked, since resetting it is what
  // opens the conversion again.
  await expect.poll(() => order.executedRate).toBeNull();
  await page.getByRole('combobox', { name: 'Convert with' }).click();
  // A list passed to `toHaveText` must match all the options, so a single entry means that no
  // vendor is offered. The rate can be entered by hand, but the money can't be converted a second
  // time.
  await expect(page.getByRole('option')).toHaveText(['Manually']);
});
