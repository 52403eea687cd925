/*
 * Describes what an operator can do with an order at the order desk, as data for browser tests:
 * pay out, transfer to a wallet, refund, or take a payment out of the queue. Most entries work on
 * order EN-73290, and the queue entry on EN-73293. Each one opens the order from the transactions
 * list, goes as far as the question in the dialog, and leaves its button to be pressed separately.
 * The counts read the order, the approvals or the queue from the sandbox world.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import { changeRecord, idris, orderOf, paidOut } from './steps';

/**
 * Finds the row by the reference and then clicks the reference itself, so the click can't land on
 * another control in the row.
 */
const openOrder = async (page: Page, reference: string) => {
  await page.goto('/admin/transactions/exchange');
  await page
    .getByRole('row', { name: new RegExp(reference) })
    .getByText(reference)
    .click();
};
/**
 * The option must match exactly, while the field name may be just a part of the label.
 */
const chooseOption = async (page: Page, field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
};
// The panel behind the question has a button with the same name.
const confirmButton = (name: RegExp) => (page: Page) =>
  page.getByRole('dialog', { name: /\?$/ }).getByRole('button', { name });
const findOrder = (world: World, reference: string) => orderOf(reference)(world);
/**
 * Takes the payment route first and returns the step for the page, so both payout entries share
 * one path. The pattern accepts either label because the button is worded 'Queue payout' or 'Pay
 * out'.
 */
const startPayout = (mode: string) => async (page: Page) => {
  await openOrder(page, 'EN-73290');
  await chooseOption(page, 'Pay through', mode);
  await page.getByRole('button', { name: /^(Queue payout|Pay out)/ }).click();
};

export const orderPayouts: Action[] = [
  {
    name: 'Order desk: queue a payout for approval',
    as: idris,
    // As on orders booked by clients, only the account itself names the recipient, without a separate ID.
    changeWorld: (world) => void (findOrder(world, 'EN-73290').depositAccountId = undefined),
    goToLastStep: startPayout('Banking Circle'),
    button: confirmButton(/^(Queue payout|Pay out)/),
    request: ['POST', /payment-approval$/],
    // Counts approvals for this order alone, so queueing it twice gives 2, where a check of the
    // order's state could give no more than 1.
    count: ({ paymentApprovals }) => paymentApprovals.filter(({ reference }) => reference === 'EN-73290').length,
    message: /This payout of .* waits for Banking Circle/,
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Order desk: pay out at once',
    as: idris,
    goToLastStep: startPayout('Escrow'),
    button: confirmButton(/^(Queue payout|Pay out)/),
    request: ['POST', /transfers\/recipient/],
    count: (world) => Number(findOrder(world, 'EN-73290').transactionState === 'outward_remittance_complete'),
    message: /Paid out through Escrow/,
    similarRecord: 'same',
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Order desk: transfer into the client’s wallet',
    as: idris,
    changeWorld: ({ money: { orders, wallets } }) => {
      const { companyId, currencyTo: currency } = orders.find(({ reference }) => reference === 'EN-73290')!;
      // Gives the client a wallet in the currency the order pays out. The copied fields come first
      // so that the new ones override them; currency and currencyId must name the same currency.
      // The balance is taken over from the first wallet.
      wallets.push({ ...wallets[0], id: 9900, companyId, currency, currencyId: currency.id });
    },
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73290');
      await page.getByRole('button', { name: 'Transfer to wallet' }).click();
    },
    button: confirmButton(/^Transfer 58/),
    request: ['POST', /transfers\/wallet/],
    count: (world) => Number(findOrder(world, 'EN-73290').transactionState === 'outward_remittance_complete'),
    // A locator instead of a pattern, because a word as common as 'Completed' has to be looked for
    // inside the dialog and matched exactly.
    message: (page) => page.getByRole('dialog').getByText('Completed', { exact: true }),
    similarRecord: 'same',
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Order desk: refund a client',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73290');
      await page.getByRole('button', { name: 'Stop this order' }).click();
      await page.getByRole('menuitem', { name: 'Refund client' }).click();
      await chooseOption(page, 'Reason', 'Account closed');
      await page.getByRole('button', { name: 'Refund 58,886.40 CHF' }).click();
      // Waits for the question, whose title ends in a question mark, since the button just clicked
      // also starts with 'Refund'.
      await page.getByRole('dialog', { name: /^Refund .*\?$/ }).waitFor();
    },
    button: confirmButton(/^Refund/),
    request: ['POST', /refund-payout-order/],
    count: (world) => Number(findOrder(world, 'EN-73290').transactionState === 'refunded'),
    message: /Amount Refunded successfully/,
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Order desk: take a payment out of the routing queue',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73293');
      await page.getByRole('button', { name: 'Stop this order' }).click();
      await page.getByRole('menuitem', { name: 'Take out of the queue' }).click();
    },
    button: confirmButton(/^Take payment out/),
    request: ['DELETE', /routing-queue/],
    // Gives 0 while the payment is queued and 1 once it isn't. The entry has to stay in the map
    // with its flag changed; if it were deleted, reading the flag would throw.
    count: ({ routingQueue }) => Number(!routingQueue.get('EN-73293')!.paymentQueued),
    message: /Payment Removed From Queue/,
    similarRecord: 'same',
    concurrentChange: changeRecord(({ routingQueue }) => routingQueue.get('EN-73293')!, { paymentQueued: false }),
  },
];
