/*
 * Describes what an operator can do on an order's own page, as data for browser tests: confirm
 * incoming money, convert, pay out, answer bids and withdraw from an account. Each entry opens the
 * order by its reference and stops before the last button. Most counts turn the state of one order
 * or bid into 0 or 1, read from the sandbox world. For bids, a refusal closes the question, so the
 * step that opened it also runs before each click. Two entries are wrapped in withConfirmation,
 * which gets the title of the question to expect.
 */
import type { Page } from '@playwright/test';

import type { Order } from '../../../src/app/domain/orders/order';
import type { World } from '../../../sandbox/world';
import { walletInCurrency } from '../../../sandbox/world/locks';
import { market } from '../../../sandbox/world/marketplace';
import { type Action, withConfirmation } from '../action';
import { changeRecord, idris, orderOf, changeAccountNumber, paidOut } from './steps';

const openOrder = (page: Page, reference: string) => page.goto(`/kit/orders?order=${reference}`);
const findOrder = (world: World, reference: string): Order => orderOf(reference)(world);
/** The bidder has changed the terms. */
const newTerms = changeRecord(({ offers }) => offers[0], { rate: 1.16 });
/** The bid takes the rest of the trade, and both businesses have paid from their wallets. */
function paidByBoth(world: World): void {
  // Works on the first offer, the same one that the bid entries below count and change.
  const [bid] = world.offers;
  const trade = findOrder(world, 'EL-51203');
  trade.pendingExchangeLaterAmountFrom = bid.amountTo;
  // The trade's owner pays in the currency sold and the bidder in the currency bought. With as
  // const each pair keeps its own types, so companyId and currency aren't merged into one union.
  // Both wallets must exist, or setting the balance throws.
  for (const [companyId, currency] of [
    [trade.companyId, trade.currencyFrom],
    [bid.companyId, trade.currencyTo],
  ] as const)
    walletInCurrency(world, companyId, currency.id)!.balance = '50000.00';
  // Comes last so that the decision is made with the rest of the trade and both balances already
  // in place. It is taken by someone from the company that owns the trade.
  market(world).decide(
    [bid],
    true,
    world.people.find(({ record }) => record.companyId === trade.companyId)!,
  );
}
/**
 * Searching inside the dialog matters where the button that opens the question fits the same
 * pattern, as with 'Pay out'.
 */
const confirmButton = (name: RegExp) => (page: Page) => page.getByRole('dialog').getByRole('button', { name });
/** A refusal closes the question, so it has to be opened again before each click. */
const unlessOpen = (openQuestion: (page: Page) => Promise<void>) => async (page: Page) => {
  // count() doesn't wait: it gives 0 when no dialog is open at that moment, and then the question
  // is asked again. An open dialog is left alone.
  if (!(await page.getByRole('dialog').count())) await openQuestion(page);
};
/**
 * The label carries the number of selected bids, so this path works while exactly one bid awaits
 * an answer.
 */
const askToAcceptSelected = unlessOpen(async (page) => {
  const selectAll = page.getByLabel('All awaiting an answer');
  if (!(await selectAll.isChecked())) await selectAll.check();
  await page.getByRole('button', { name: 'Accept 1 selected' }).click();
});
/**
 * The exact name keeps this from matching 'Accept 1 selected', which also contains the word.
 */
const askToAcceptFirst = unlessOpen((page) =>
  page.getByRole('button', { name: 'Accept', exact: true }).first().click(),
);

export const orders: Action[] = [
  {
    name: 'Operator: acknowledge the money for an order',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73281');
      await page.getByRole('button', { name: 'Acknowledge 25,000.00 GBP' }).click();
    },
    button: confirmButton(/^Acknowledge/),
    request: ['POST', /orders\/\d+\/state/],
    count: (world) => Number(findOrder(world, 'EN-73281').transactionState === 'inward_remittance_confirmed'),
    message: /Transfer to recipient pending/,
    concurrentChange: paidOut('EN-73281'),
  },
  {
    name: 'Operator: convert an order’s escrow',
    as: idris,
    // The order's entry leaves the routing queue before the page is opened. The void drops the
    // boolean that delete returns.
    changeWorld: ({ routingQueue }) => void routingQueue.delete('EN-73284'),
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73284');
      // The quote has to be fetched first; the button that converts the amount is clicked after
      // it.
      await page.getByRole('button', { name: 'Get Quote' }).click();
      await page.getByRole('button', { name: 'Convert 18,250.00 GBP' }).click();
    },
    button: confirmButton(/^Convert/),
    request: ['POST', /escrow-conversion/],
    // A missing rate gives 0 and any rate other than zero gives 1.
    count: (world) => Number(!!findOrder(world, 'EN-73284').executedRate),
    message: /Reset rates/,
    concurrentChange: changeRecord(orderOf('EN-73284'), {
      transactionState: 'refunded',
      updatedAt: new Date().toISOString(),
    }),
  },
  {
    name: 'Operator: undo an order’s conversion',
    as: idris,
    // Mirrors the conversion above: it starts from the 'Reset rates' button, which is what a
    // finished conversion is recognised by, and ends with 'Get Quote' on offer again.
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73290');
      await page.getByRole('button', { name: 'Reset rates' }).click();
    },
    button: confirmButton(/^Reset/),
    request: ['PATCH', /topUps\/undo/],
    count: (world) => Number(!findOrder(world, 'EN-73290').executedRate),
    message: /Get Quote/,
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Operator: pay out an order',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EN-73290');
      await page.getByRole('button', { name: /^Pay out/ }).click();
    },
    button: confirmButton(/^Pay out/),
    request: ['POST', /transfers\/recipient/],
    count: (world) => Number(findOrder(world, 'EN-73290').transactionState === 'outward_remittance_complete'),
    message: /Funds transferred/,
    similarRecord: 'same',
    concurrentChange: paidOut('EN-73290'),
  },
  {
    name: 'Operator: accept the bids on an order',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EL-51203');
      await askToAcceptSelected(page);
    },
    button: confirmButton(/^Accept bid/),
    beforeEachClick: askToAcceptSelected,
    request: ['POST', /offers\/accept/],
    // Any state other than 'offered' counts as answered, so a bid accepted in part gives 1 as
    // well.
    count: ({ offers }) => Number(offers[0].state !== 'offered'),
    message: /The bid has been accepted/,
    concurrentChange: newTerms,
  },
  withConfirmation('Offer these terms?', {
    name: 'Operator: offer all bidders a new rate',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EL-51203');
      await page
        .getByRole('button', { name: /Negotiate/ })
        .first()
        .click();
      await page.getByRole('dialog').getByLabel('Rate').fill('1.17');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Send rate' }),
    request: ['PATCH', /offers\/\d+$/],
    // Converting first makes the comparison work whether the rate is stored as a number or as text
    // such as '1.17'. Sending the same rate again leaves the result at 1, while the 1.16 of
    // newTerms gives 0.
    count: ({ offers }) => Number(Number(offers[0].rate) === 1.17),
    repeatable: true,
    message: /Your offer went to the bidder/,
    // Returns the text of the field itself, here '1.17', so an emptied field gives an empty
    // string.
    typed: (page) => page.getByRole('dialog').getByLabel('Rate').inputValue(),
    concurrentChange: newTerms,
  }),
  {
    name: 'Operator: accept one bid on an order',
    as: idris,
    goToLastStep: async (page) => {
      await openOrder(page, 'EL-51203');
      await askToAcceptFirst(page);
    },
    button: confirmButton(/^Accept bid/),
    beforeEachClick: askToAcceptFirst,
    request: ['POST', /offers\/accept/],
    count: ({ offers }) => Number(offers[0].state !== 'offered'),
    message: /Bid accepted/,
    concurrentChange: newTerms,
  },
  withConfirmation('Pay both sides?', {
    name: 'Operator: transfer an accepted offer',
    as: idris,
    changeWorld: paidByBoth,
    // Opening the order is enough, because the transfer button is on the page itself and the
    // question follows its click.
    goToLastStep: (page) => openOrder(page, 'EL-51203'),
    button: (page) => page.getByRole('button', { name: 'Transfer', exact: true }),
    request: ['PUT', /orders\/offer\/transfer/],
    count: ({ offers }) => Number(offers[0].state === 'completed'),
    message: /Transfer successful/,
    similarRecord: 'same',
    concurrentChange: changeRecord(({ offers }) => offers[0], { state: 'completed' }),
  }),
  {
    name: 'Operator: withdraw from a bank account',
    as: idris,
    goToLastStep: async (page) => {
      // The order serves as the way in: the account is reached through a tab on its page, and the
      // withdrawal through a tab of that account.
      await openOrder(page, 'EN-73284');
      await page.getByRole('tab', { name: 'Bank accounts' }).click();
      await page.getByRole('button', { name: '20794471' }).click();
      await page.getByRole('tab', { name: 'Withdraw', exact: true }).click();
      await page.getByLabel('Amount').fill('120');
      await page.getByText('Lumra Treasury').click();
    },
    // The label repeats the amount and currency, so the button is found only once the form has
    // taken in the 120.
    button: (page) => page.getByRole('button', { name: 'Withdraw 120 GBP' }),
    request: ['POST', /bank-accounts\/\d+\/transfers/],
    // Counts transfers from any account, so a withdrawal sent twice adds two.
    count: ({ money }) => money.accountTransfers.length,
    message: /Withdraw request submitted/,
    typed: (page) => page.getByLabel('Amount').inputValue(),
    concurrentChange: changeAccountNumber('Lumra Treasury'),
  },
];
