/*
 * Follows the fee for exceeding a plan through an order, a repeated order, a wallet that is too
 * low, and a payout with its refund. Each test prepares `world` directly, works through the pages
 * as the same client, and then compares the balance of the wallet that `walletOf` finds. The
 * amounts build on each other: that wallet starts at 48120.50 GBP, and `placeOrder` adds an order
 * for 3500 GBP. An order must be placed before its page is opened.
 */
import type { Page } from '@playwright/test';

import type { Order } from '../src/app/domain/orders/order';
import { refundOfRequest } from '../src/app/domain/wallets/refunds';
import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { refundPayout } from '../sandbox/world/refunds';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const iris = 'iris@brightwater.example';
/**
 * Looks the wallet up at each call, so a poll sees the current balance.
 */
const walletOf = ({ money }: World) =>
  money.wallets.find((wallet) => wallet.companyId === 611 && wallet.currency.currencyName === 'GBP')!;

test('a fee for exceeding the plan is paid with the order, but not converted', async ({ page, world }) => {
  const order = placeOrder(world);
  await signIn(page, iris);
  await page.goto(`/platform/orders/${order.id}`);
  await page
    .getByRole('radio', { name: /Oakline/ })
    .first()
    .click();
  await choosePurpose(page);
  // 3500 for the order and 2.99 for the fee. The order's 4074.70 EUR come from the 3500 alone, at
  // a rate of 1.1642.
  await expect(page.getByText('3,502.99 GBP')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.getByRole('radio', { name: 'From my Lumra balance' }).check();
  await page.getByRole('button', { name: 'Pay 3,502.99 GBP' }).click();
  await expect(page.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  // 48120.50 less 3502.99, so the fee has left the wallet together with the amount.
  await expect.poll(() => walletOf(world).balance).toBe('44617.51');
});

test('an order that has ended is placed again without its fee', async ({ page, world }) => {
  const order = Object.assign(placeOrder(world), { status: 'cancelled', transactionState: 'cancelled' });
  // Here `amountFrom` includes the fee: 3525 less 25 gives the 3,500 that the form must start
  // with. Taking over 3525 would turn the old fee into money to convert.
  Object.assign(order, { isCancelled: true, amountFrom: 3525, overageFee: 25 });
  await signIn(page, iris);
  await page.goto(`/platform/orders/${order.id}`);
  await page.getByRole('button', { name: 'Place it again' }).click();
  await expect(page.getByLabel('You sell', { exact: true })).toHaveValue('3,500');
});

test('a wallet that can’t cover the fee as well says so before a code is asked for', async ({ page, world }) => {
  placeOrder(world);
  const wallet = walletOf(world);
  // Enough for the 3500 of the order, but not for the 3502.99 with the fee, so only a check that
  // includes the fee can catch it.
  wallet.balance = '3501.00';
  await signIn(page, iris);
  await useNewInterface(page);
  await page.goto('/platform/history');
  await page.getByText('EN-48200').click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel
    .getByRole('radio', { name: /Oakline/ })
    .first()
    .click();
  await choosePurpose(page);
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await expect(page.getByText(/^With the fee, this is more than the [\d,.]+ available\.$/)).toBeVisible();
  // Checked after the message has appeared, when a request for a code would have shown up too.
  await expect(page.getByLabel('Digit 1')).toHaveCount(0);
});

test('a payout takes its fee from the wallet, and a refund returns only the amount', async ({ page, world }) => {
  await signIn(page, iris);
  await useNewInterface(page);
  await page.goto('/platform/beneficiaries');
  await page.getByText('Tallow & Finch Studio').first().click();
  await page.getByRole('button', { name: 'Pay from a wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await panel.getByLabel('You send', { exact: true }).fill('1,250.50');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await choosePurpose(page);
  // The last entry of the summary is the total: 1250.50 and a fee of 0.37.
  await expect(panel.getByRole('definition').last()).toHaveText('1,250.87 GBP');
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  // The page pays after the last digit, so the balance is polled: 48120.50 less 1250.87.
  await expect.poll(() => walletOf(world).balance).toBe('46869.63');
  await expect.poll(() => world.money.requests[0]).toMatchObject({ amount: 1250.5, overageFee: 0.37 });

  const [payout] = world.money.requests;
  // Refunds in the world itself and not through a page, so the result can be read at once.
  // 46869.63 and 1250.50 make 48120.13, which is 0.37 short of the start: the fee isn't returned.
  refundPayout(world, payout.reference, 1250.5, payout.currencyId);
  expect([walletOf(world).balance, refundOfRequest(payout)?.remaining]).toEqual(['48120.13', '']);
});

function placeOrder({ money }: World) {
  const [currencyFrom, currencyTo] = ['GBP', 'EUR'].map((code) =>
    money.currencies.find(({ currencyName }) => currencyName === code)!,
  );
  const now = new Date().toISOString();
  // Carries no `overageFee`, so the pages have to work the fee out themselves.
  const order: Order = {
    id: 3050,
    reference: 'EN-48200',
    companyId: 611,
    userRecordId: 104,
    currencyFrom,
    currencyTo,
    currencyFromId: currencyFrom.id,
    currencyToId: currencyTo.id,
    amountFrom: 3500,
    amountTo: 4074.7,
    rate: 1.1642,
    isLiveRate: true,
    status: 'order_placed',
    transactionState: 'order_placed',
    paymentPurposeId: 27,
    lfx_token: 'quote-48200',
    createdAt: now,
    updatedAt: now,
  };
  // Put in front, where the newest order is expected.
  money.orders.unshift(order);
  return order;
}

/**
 * Takes whichever purpose comes first, as no test here depends on it.
 */
async function choosePurpose(page: Page): Promise<void> {
  await page.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
}
