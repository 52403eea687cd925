/*
 * Describes the ways to move money in the classic interface: paying, funding, converting, posting
 * orders and bidding. The helpers at the top switch the interface through local storage, open a
 * page and go as far as several actions have in common, and most of them return the dialog for the
 * caller to fill in. An action then stops before its last click, and its count looks in the list
 * of the sandbox world where that kind of payment is recorded. Steps and checks that other groups
 * of actions use too come from the shared modules.
 */
import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { skippedAtAcquirer, cardPayments, payNow } from './funding';
import { isOthersTrade } from './marketplace';
import { removeTeam } from './payments';
import {
  choosePurpose,
  ADDS_NEW_RECORD,
  mara,
  orderOf,
  changeAccountNumber,
  finalChange,
  countPayments,
  inputValue,
} from './steps';

/** Opens a way to pay a recipient, in the classic interface. */
async function openPayment(page: Page, buttonLabel: string, heading = buttonLabel) {
  // The script runs before the page's own scripts at each navigation, so it has to be registered
  // before the first goto. It stays in force for reloads and later pages of the same test.
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await page.goto('/platform/beneficiaries');
  await page.getByRole('tab', { name: 'My Recipients' }).click();
  await page.getByText('Tallow & Finch Studio').click();
  await page.getByRole('button', { name: buttonLabel }).click();
  // The heading defaults to the label of the button and needs to be passed only where the two
  // differ. The locator is lazy, so the dialog needn't be open yet when this returns.
  return page.getByRole('dialog', { name: heading });
}

/** In the classic interface. */
async function chooseFromWalletMenu(page: Page, entry: string) {
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await page.goto('/platform/e-wallets');
  // The row has several buttons, and the last one opens the menu.
  await page
    .getByRole('row', { name: /W-20401/ })
    .getByRole('button')
    .last()
    .click();
  await page.getByRole('menuitem', { name: entry }).click();
  return page.getByRole('dialog');
}

/** Starts from a payment, where the panel opens for the paying wallet. */
async function fillInFundingForm(page: Page) {
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await page.goto('/platform/convert-and-pay');
  await page.getByRole('button', { name: 'Add money' }).click();
  // The dialog is named like the button that opens it, so the steps that follow search within the
  // panel and not in the page.
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await panel.getByLabel('Amount').fill('250');
  await choosePurpose(panel, page);
  return panel;
}

/** Fills in an order, up to the question whether to post it. */
async function fillInOrder(page: Page): Promise<void> {
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await page.goto('/platform/order');
  // Comes before the amounts, because the order is made at the client's own rate only with this
  // switched on.
  await page.getByRole('switch', { name: 'Exchange later, at my own rate' }).check();
  await page.getByLabel('You sell', { exact: true }).fill('2000');
  await page.getByLabel('Your rate', { exact: true }).fill('1.25');
  // Seven days from now, so the expiry is in the future whenever the test runs. The British format
  // puts the day first: a run on 28 December 2026 types 04/01/2027.
  const nextWeek = new Date(Date.now() + 7 * 24 * 60 * 60 * 1000).toLocaleDateString('en-GB');
  await page.getByRole('textbox', { name: 'Expiry date' }).fill(nextWeek);
  // This only opens the question. The button that answers it has the same name and is left to the
  // caller.
  await page.getByRole('button', { name: 'Post order' }).click();
}

const typedAmount = inputValue('You send');
/**
 * Emptying the quotes in the world makes the one on the page unknown to the back end, which stands
 * for a quote that has run out.
 */
const quoteExpiry: Action['expiry'] = { simulate: ({ money }) => money.quotes.clear(), message: /expired/ };

export const classicMoney: Action[] = [
  {
    name: 'Pay from a wallet, classic',
    as: mara,
    changeWorld: removeTeam,
    goToLastStep: async (page) => {
      const panel = await openPayment(page, 'Pay from a wallet');
      await panel.getByLabel('You send', { exact: true }).fill('1250.50');
      await choosePurpose(panel, page);
    },
    // The label contains the formatted amount, so the button is found only once the form has taken
    // 1250.50 as 1,250.50 GBP.
    button: (page) => page.getByRole('button', { name: 'Send 1,250.50 GBP' }),
    code: 'after',
    request: ['POST', /wallet\/\d+\/refund/],
    count: countPayments('wallet_to_account'),
    message: /Fund withdraw request raised successfully|on its way/,
    typed: typedAmount,
    concurrentChange: changeAccountNumber(),
  },
  {
    name: 'Pay from a bank account, classic',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await openPayment(page, 'Pay from a bank account');
      await panel.getByLabel('From').click();
      // Any account will do here, so the first one offered is taken.
      await page.getByRole('option').first().click();
      await panel.getByLabel('You send', { exact: true }).fill('99.99');
    },
    button: (page) => page.getByRole('button', { name: 'Request transfer' }),
    request: ['POST', /bank-accounts\/\d+\/transfers/],
    // These transfers have a list of their own, and so aren't counted with countPayments as wallet
    // payments are.
    count: ({ money }) => money.accountTransfers.length,
    message: /Transfer request submitted/,
    typed: typedAmount,
    concurrentChange: changeAccountNumber(),
  },
  {
    name: 'Move money from a bank account into a wallet, classic',
    as: mara,
    goToLastStep: async (page) => {
      await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
      await page.goto('/platform/bank-accounts');
      await page.getByRole('cell', { name: 'Open Northgate Trading Payroll' }).click();
      await page.getByRole('button', { name: 'Into my wallet' }).click();
      await page.getByLabel('You send', { exact: true }).fill('99.99');
    },
    button: (page) => page.getByRole('button', { name: 'Request transfer' }),
    request: ['POST', /wallet\/add-funds/],
    // Moving the money in is recorded as a funding request, not as an account transfer.
    count: ({ money }) => money.requests.length,
    message: /Transfer request submitted/,
    typed: typedAmount,
    // Only the amount differs, 99 in place of 99.99, so this is a separate request that looks much
    // like the first.
    similarRecord: (body) => ({ ...body, amount: 99 }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Book a conversion, classic',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await openPayment(page, 'Send at the Lumra rate');
      await panel.getByLabel('You send', { exact: true }).fill('1000');
      await panel.getByRole('button', { name: 'Continue' }).click();
    },
    // The digit in the pattern means that the button matches only when its label contains an
    // amount.
    button: (page) => page.getByRole('button', { name: /^Exchange \d/ }),
    request: ['POST', /api\/orders$/],
    count: ({ money }) => money.orders.length,
    // No notice is awaited. Booking has succeeded when the list of steps has moved on to
    // 'Recipient', so both conditions must hold for the same item.
    message: (page) =>
      page.getByRole('listitem').filter({ hasText: 'Recipient' }).and(page.locator('[aria-current=step]')),
    typed: typedAmount,
    expiry: quoteExpiry,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Convert between wallets, classic',
    as: mara,
    goToLastStep: async (page) => {
      await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
      await page.goto('/platform/dashboard');
      await page.getByRole('button', { name: 'Quick actions' }).click();
      await page.getByRole('option', { name: 'Convert between wallets' }).click();
      const panel = page.getByRole('dialog', { name: 'Convert between wallets' });
      await panel.getByLabel('You send', { exact: true }).fill('1000');
      // On a slow connection, the amount is typed before there is a quote, and a quote that hasn't arrived can't expire.
      await panel.getByRole('timer').waitFor();
    },
    // Without the exact match, the name would also find 'Convert between wallets'.
    button: (page) => page.getByRole('button', { name: 'Convert', exact: true }),
    request: ['POST', /orders\/within-wallet/],
    // A refused payment may need a new rate before it can be sent again.
    beforeEachClick: async (page) => {
      // The check for visibility doesn't wait, so when the quote is still good this costs no time
      // and changes nothing.
      const newRateButton = page.getByRole('button', { name: 'Get a new rate' });
      if (await newRateButton.isVisible()) await newRateButton.click();
    },
    count: countPayments('conversion'),
    message: /Funds conversion request acknowledged/,
    typed: typedAmount,
    expiry: quoteExpiry,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Pay an order from the balance, classic',
    as: mara,
    goToLastStep: async (page, world) => {
      // The address needs the order's id, which is looked up in the world by its reference.
      await page.goto(`/platform/orders/${orderOf('EN-48110')(world).id}`);
      await page.getByText('From my Lumra balance').click();
    },
    // The amount is left open, since it comes from the order and isn't typed. 'Pay 1,250.50 GBP'
    // would match, a label without a figure wouldn't.
    button: (page) => page.getByRole('button', { name: /^Pay [\d,.]+ GBP/ }),
    request: ['POST', /orders\/\d+\/transactions/],
    count: countPayments('wallet_to_account'),
    // The page of the order itself shows success, with the heading that appears once the money is
    // under way.
    message: (page) => page.getByRole('heading', { name: 'Where your money is' }),
    concurrentChange: finalChange(orderOf('EN-48110'), { amountFrom: 6_500 }),
  },
  {
    name: 'Pay another business, classic',
    as: mara,
    changeWorld: removeTeam,
    goToLastStep: async (page) => {
      const panel = await chooseFromWalletMenu(page, 'Pay another business');
      await panel.getByLabel('You send', { exact: true }).fill('1250.50');
      // Filling in part of the name narrows the list, and the business still has to be picked from
      // it below.
      await panel.getByRole('combobox', { name: 'Business' }).fill('Brightwater');
      await page.getByRole('option', { name: /Brightwater/ }).click();
      await choosePurpose(panel, page);
    },
    button: (page) => page.getByRole('button', { name: 'Send 1,250.50 GBP' }),
    code: 'after',
    request: ['POST', /transfer-to-wallet/],
    count: countPayments('wallet_to_wallet'),
    message: /1,250.50 GBP is on its way to/,
    typed: typedAmount,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Post an order at the client’s own rate, classic',
    as: mara,
    goToLastStep: fillInOrder,
    // The form behind the question has a button with the same name, so the search is limited to
    // the dialog.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Post order' }),
    request: ['POST', /api\/orders$/],
    count: ({ money }) => money.orders.length,
    message: (page) => page.getByText('Valid until'),
    typed: inputValue('You sell'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Bid from an order, classic',
    as: mara,
    goToLastStep: async (page) => {
      await fillInOrder(page);
      // Goes one step further than the action above and really posts the order, because offers to
      // bid on come only after that.
      await page.getByRole('dialog').getByRole('button', { name: 'Post order' }).click();
      // One box is checked, which is why the button below reads 'Place 1 bid'.
      await page.getByRole('checkbox').first().check();
    },
    button: (page) => page.getByRole('button', { name: 'Place 1 bid' }),
    request: ['POST', /orders\/offers\/\d+$/],
    // Counts offers and not orders: the order was already posted on the way to the last step.
    count: ({ offers }) => offers.length,
    message: /Your bids have been placed/,
    // The trade's owner now asks for more.
    concurrentChange: finalChange(({ money }) => money.orders.find(isOthersTrade), { rate: 0.9 }),
  },
  {
    name: 'Pay by card into a wallet, classic',
    as: mara,
    goToLastStep: async (page) => {
      const panel = await fillInFundingForm(page);
      // Forcing skips the checks on whether the input can be clicked, so it also works when
      // styling covers the radio button.
      await panel.getByRole('radio', { name: 'Card' }).check({ force: true });
      await panel.getByRole('button', { name: 'Add money' }).click();
      await panel.getByRole('button', { name: 'Continue to payment' }).click();
      // Waits for the payment step to load, so that the last click doesn't race with it.
      await payNow(page).waitFor();
    },
    button: payNow,
    request: ['POST', /files\/card-payment/],
    count: cardPayments,
    message: (page) => page.getByRole('dialog').getByText('62,730.35'),
    skippedFaults: skippedAtAcquirer,
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Place a request to fund a wallet, classic',
    as: mara,
    goToLastStep: fillInFundingForm,
    // The button that opened the panel has the same name, and the dialog tells the two apart.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add money' }),
    request: ['POST', /wallet\/add-funds/],
    count: ({ money }) => money.requests.length,
    message: (page) => page.getByText('40020012'),
    typed: inputValue('Amount'),
    concurrentChange: ADDS_NEW_RECORD,
  },
];
