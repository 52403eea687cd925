/*
 * Lists the ways a client converts money, from a direct move between wallets to booking an order
 * and then paying, reporting or abandoning it. Entries that start from a booked order put one into
 * the world with placeOrder and find it in the history by its reference, so they don't have to
 * book it through the pages. Entries that start from an amount wait for the converted figure
 * before they go on. Shared objects describe an expired quote and an order that was paid in the
 * meantime.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { expect } from '../../test';
import type { Action } from '../action';
import {
  choosePurpose,
  fillPayer,
  ADDS_NEW_RECORD,
  mara,
  orderOf,
  finalChange,
  countPayments,
  inputValue,
} from './steps';

/**
 * Removes all quotes from the world, so one that the page already shows can no longer be found
 * when it's used.
 */
const quoteExpiry = { simulate: ({ money }: World) => money.quotes.clear(), message: /expired/ };
const amountField = (page: Page) => page.getByLabel('You send', { exact: true });
/**
 * Both conditions must hold for the same list item: it mentions Track and is marked as the current
 * step. The mere presence of a Track step isn't enough, as it may still lie ahead.
 */
const trackingStep = (page: Page) =>
  page.getByRole('listitem').filter({ hasText: 'Track' }).and(page.locator('[aria-current=step]'));

/** Adds a booked conversion that hasn't been paid yet. */
function placeOrder({ money }: World, overrides: object = {}): void {
  // Takes the first two currencies by position, so the world needs at least two. The fixed amounts
  // agree with the rate: 2500 × 1.1642 = 2910.5.
  const [currencyFrom, currencyTo] = money.currencies;
  const now = new Date().toISOString();
  // Goes to the front of the list. The overrides are spread last and win over the defaults: with
  // status recipient_added, transactionState still stays order_placed.
  money.orders.unshift({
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
    ...overrides,
  });
}

/**
 * Finds its order by the reference that placeOrder sets, so it suits just the entries that place
 * that order first.
 */
const paidMeanwhile = finalChange(orderOf('EN-48200'), {
  status: 'deposit_recorded',
  transactionState: 'inward_remittance_confirmed',
  isInitiatedFromWallet: true,
});

/**
 * Returns the dialog so that callers can search inside it. The reference must be in the history,
 * or the click times out.
 */
async function openOrder(page: Page) {
  await page.goto('/platform/history');
  await page.getByText('EN-48200').click();
  return page.getByRole('dialog', { name: 'Send at the Lumra rate' });
}

async function fillInConversion(page: Page): Promise<void> {
  await page.goto('/platform/convert-and-pay');
  await amountField(page).fill('2500');
  // The amount appears once it has been worked out. Without this wait, the next click could come
  // before there's anything to book.
  await expect(page.getByLabel('Recipient gets', { exact: true })).not.toHaveValue('');
}

export const conversions: Action[] = [
  {
    name: 'Convert between wallets',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/convert-within-wallets');
      await amountField(page).fill('1000.10');
      await expect(page.getByLabel('You get', { exact: true })).not.toHaveValue('');
    },
    button: (page) => page.getByRole('button', { name: 'Continue' }),
    request: ['POST', /payments\/convertWithinWallets/],
    count: countPayments('conversion'),
    message: trackingStep,
    typed: inputValue('You send'),
    expiry: quoteExpiry,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Move money between wallets in the same currency',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/e-wallets');
      await page.getByRole('button', { name: 'More ways to pay' }).click();
      await page.getByRole('menuitem', { name: 'Convert between wallets' }).click();
      await page.getByText('Move to another GBP wallet').click();
      // Needs no wait for a converted amount, as the money stays in the same currency.
      await amountField(page).fill('99.99');
    },
    button: (page) => page.getByRole('button', { name: 'Continue' }),
    code: 'after',
    request: ['POST', /transferWithinWallets/],
    count: countPayments('between_wallets'),
    message: trackingStep,
    typed: inputValue('You send'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Book a conversion',
    as: mara,
    goToLastStep: fillInConversion,
    button: (page) => page.getByRole('button', { name: 'Continue' }),
    request: ['POST', /api\/orders$/],
    count: ({ money }) => money.orders.length,
    message: (page) => page.getByRole('button', { name: 'Send to bank account' }),
    typed: inputValue('You send'),
    expiry: quoteExpiry,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Send a booked conversion to a bank account',
    as: mara,
    changeWorld: placeOrder,
    goToLastStep: async (page) => {
      const panel = await openOrder(page);
      await panel.getByRole('radio', { name: 'Atelier Bonnard' }).first().click();
      await choosePurpose(panel, page);
      await panel.getByLabel('Payment reference').fill('Invoice 99');
    },
    button: (page) => page.getByRole('button', { name: 'Send to bank account' }),
    code: 'after',
    request: ['POST', /convertWalletPayout/],
    count: countPayments('wallet_to_account'),
    message: /Your payment was sent/,
    typed: inputValue('Payment reference'),
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Send a booked conversion to one of the client’s own wallets',
    as: mara,
    changeWorld: placeOrder,
    goToLastStep: async (page) => {
      const panel = await openOrder(page);
      await panel.getByText('My own wallet').click();
      await choosePurpose(panel, page);
      await panel.getByLabel('Payment reference').fill('Invoice 99');
    },
    button: (page) => page.getByRole('button', { name: 'Send to wallet' }),
    request: ['POST', /payments\/convertWithinWallets/],
    count: countPayments('conversion'),
    message: /Your payment was sent/,
    typed: inputValue('Payment reference'),
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Book a conversion to be paid by bank transfer',
    as: mara,
    goToLastStep: async (page) => {
      await fillInConversion(page);
      await page.getByText('Your bank, by transfer').click();
    },
    button: (page) => page.getByRole('button', { name: 'Continue without payout' }),
    request: ['POST', /orders\/recipient/],
    // Archived orders are left out, so one that got a recipient and was then abandoned adds
    // nothing.
    count: ({ money }) =>
      money.orders.filter((order) => order['status'] === 'recipient_added' && !order.archive).length,
    message: (page) => page.getByRole('button', { name: 'I have sent the money' }),
    typed: inputValue('You send'),
    expiry: quoteExpiry,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Report the bank transfer for a conversion',
    as: mara,
    // Starts from an order that already has a recipient, the state in which the transfer can be
    // reported, instead of the default order_placed.
    changeWorld: (world) => placeOrder(world, { status: 'recipient_added', currencyFromId: 1 }),
    goToLastStep: async (page) => fillPayer(await openOrder(page)),
    button: (page) => page.getByRole('button', { name: 'I have sent the money' }),
    request: ['POST', /orders\/\d+\/transactions/],
    // Orders without transactions add nothing, while two reports on the same order count as two,
    // so a duplicate shows up.
    count: ({ money }) => money.orders.flatMap((order) => order['transactions'] ?? []).length,
    message: /We will send a confirmation when your money has arrived/,
    typed: inputValue('Account holder'),
    concurrentChange: paidMeanwhile,
  },
  {
    name: 'Abandon a booked conversion',
    as: mara,
    changeWorld: placeOrder,
    goToLastStep: openOrder,
    // Editing the amount gives up the booked order: the click sends the archive request, and the
    // amount field appears again as the sign of success.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Edit amount' }),
    request: ['POST', /orders\/\d+\/archive/],
    count: ({ money }) => money.orders.filter((order) => order.archive).length,
    message: amountField,
    concurrentChange: paidMeanwhile,
  },
];
