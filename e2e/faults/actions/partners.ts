/*
 * Describes an operator's work on the partner pages as a list of data entries: notices of
 * payments, a transfer, a withdrawal, and adding, closing and reopening accounts. In an entry,
 * goToLastStep drives the page until one button is left to press, button finds it, and request and
 * message give the call and the text that go with it. Where there is a count, it is a number read
 * from the sandbox world, which some entries also change beforehand through changeWorld. The
 * helpers that open the closing and reopening questions serve twice, as the end of the navigation
 * and as beforeEachClick, so they must also work when the question is already open.
 */
import type { Page } from '@playwright/test';

import { expect } from '../../test';
import { type Action, withConfirmation } from '../action';
import { changeRecord, idris, ADDS_NEW_RECORD, changeAccountNumber, inputValue } from './steps';

/**
 * Returns right after clicking the tab, without waiting for its content. Callers can go on at once
 * because Playwright's clicks and fills wait for their own target to appear.
 */
const openLumraTab = async (page: Page) => {
  await page.goto('/admin/partners/clearbank');
  await page.getByRole('tab', { name: 'Lumra' }).click();
};

/** Fills in a payment notice, up to the question whether to send it. */
async function writeNotice(page: Page, steps: Record<string, string>[]): Promise<void> {
  // The bank is chosen once, before the loop, because the steps hold nothing but text fields.
  await page.getByRole('combobox', { name: 'Handling bank' }).click();
  await page.getByRole('option', { name: 'Clearbank' }).click();
  // Without exact, Playwright accepts any name that contains the text, ignoring case, so a short
  // label such as "Amount" could match a longer one too.
  const field = (name: string) => page.getByRole('textbox', { name, exact: true });
  // The last step ends with "Review" instead of "Continue". With three steps, indexes 0 and 1
  // press "Continue" and index 2 presses "Review".
  for (const [index, fields] of steps.entries()) {
    for (const [label, text] of Object.entries(fields)) await field(label).fill(text);
    await page.getByRole('button', { name: index < steps.length - 1 ? 'Continue' : 'Review' }).click();
    // Two steps in a row can have the same labels, so the old "Account holder" field could be
    // mistaken for the new one. Waiting until the next step's first field is empty keeps the
    // coming text out of the step that is being left. After the last step there is no next label
    // and no wait.
    const [nextLabel] = Object.keys(steps[index + 1] ?? {});
    if (nextLabel) await expect(field(nextLabel)).toHaveValue('');
  }
}
const payer = { 'Account holder': 'Harbour Print Ltd', 'Account number': '55779911', 'Bank code': '04-06-05' };

/**
 * Opens the closing question if it is not open yet, then types the phrase into its first text box.
 * Since fill replaces what is there, calling this again leaves the phrase in the box once, not
 * twice.
 */
async function askToClose(page: Page): Promise<void> {
  const question = page.getByRole('dialog', { name: /^Close .*\?$/ });
  // isVisible answers at once instead of waiting, so an absent question leads straight to the
  // button that opens it.
  if (!(await question.isVisible()))
    await page.getByRole('dialog').getByRole('button', { name: 'Close account' }).click();
  await question.getByRole('textbox').first().fill('close this account permanently');
}

/**
 * Works like askToClose but has no phrase to type, so it does nothing when the question is already
 * open.
 */
async function askToReopen(page: Page): Promise<void> {
  if (!(await page.getByRole('dialog', { name: /^Reopen .*\?$/ }).isVisible()))
    await page.getByRole('dialog').getByRole('button', { name: 'Reopen account' }).click();
}

export const partners: Action[] = [
  {
    name: 'Partners: enter the notice of a received payment by hand',
    as: idris,
    goToLastStep: async (page, { money }) => {
      // Takes the first GBP account that has an account number. Wallets without accounts count as
      // empty lists, and the currency test inside the inner filter drops the accounts of other
      // currencies. The world must hold at least one match, because destructuring undefined would
      // throw.
      const { virtualAccount } = money.wallets.flatMap(({ currency, walletAccounts = [] }) =>
        walletAccounts.filter(({ virtualAccount }) => virtualAccount.accountNumber && currency.currencyName === 'GBP'),
      )[0];
      await page.goto('/admin/partners/manual-webhooks');
      await page.getByRole('combobox', { name: 'Currency' }).click();
      await page.getByRole('option', { name: /GBP/ }).click();
      // The second step reuses the payer's bank code but replaces the holder and the number,
      // because the later keys win over the spread. Replacing a key keeps its place, so "Account
      // holder" stays first, and that is the field writeNotice waits for.
      await writeNotice(page, [
        { 'Transaction ID': 'TX-1', Amount: '750.25' },
        { ...payer, 'Account holder': 'Northgate Trading', 'Account number': virtualAccount.accountNumber! },
        payer,
      ]);
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Fire webhook' }),
    request: ['POST', /manual-webhooks$/],
    count: ({ money }) => money.ledger.length,
    message: /Webhook fired successfully/,
    typed: inputValue('Account holder'),
    concurrentChange: 'it reports a payment that a bank has already made',
  },
  {
    name: 'Partners: enter the notice of a sent payment by hand',
    as: idris,
    goToLastStep: async (page, { money }) => {
      // The world must contain an order in this state; without one, reading its reference below
      // would throw.
      const order = money.orders.find(({ transactionState }) => transactionState === 'inward_remittance_confirmed')!;
      await page.goto('/admin/partners/manual-webhooks');
      await page.getByRole('tab', { name: 'Outgoing' }).click();
      // Until this panel appears, the page still shows the fields of the other tab.
      await page.getByRole('tabpanel', { name: 'Outgoing' }).waitFor();
      // A sent payment takes two steps: the order reference stands in the first, and there is no
      // separate step for a receiving account.
      await writeNotice(page, [{ 'Transaction ID': 'TX-2', 'Order reference': order.reference }, payer]);
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Fire webhook' }),
    request: ['POST', /manual-webhooks$/],
    // Counts the stored notices, whereas the entry for a received payment counts ledger entries.
    count: ({ partners }) => partners.paymentNotices.length,
    message: /Webhook fired successfully/,
    typed: inputValue('Account holder'),
    concurrentChange: 'it reports a payment that a bank has already made',
  },
  withConfirmation('Make this transfer?', {
    name: 'Partners: make a manual transfer',
    as: idris,
    goToLastStep: async (page) => {
      await openLumraTab(page);
      await page.getByRole('combobox', { name: 'From' }).click();
      await page.getByRole('option', { name: /Operating GBP/ }).click();
      const form = page.getByRole('form', { name: 'Manual transfer' });
      // Choosing the account changes the form, so nothing is typed until this part of it has
      // appeared.
      await form.getByText('Available').waitFor();
      await form.getByLabel('Name').fill('Harbour Print Ltd');
      await form.getByRole('textbox', { name: 'IBAN' }).fill('GB33BUKB20201555555555');
      await form.getByLabel('Amount').fill('125');
      // Waits for an amount with two decimals, such as "125.00 GBP". Several texts may fit, and
      // first() keeps Playwright from failing on more than one match.
      await form
        .getByText(/\d\.\d\d GBP/)
        .first()
        .waitFor();
    },
    // Anchored at the start only, so the label may go on after "Transfer", for instance with an
    // amount.
    button: (page) => page.getByRole('button', { name: /^Transfer/ }),
    request: ['POST', /virtual-accounts\/transfers/],
    count: ({ partners }) => partners.accounts[0].transactions.length,
    message: /Transfer Initiated/,
    typed: inputValue('Amount'),
    // Differs from the submitted body in the amount alone, 126 instead of 125.
    similarRecord: (body) => ({ ...body, amount: 126 }),
    concurrentChange: changeRecord(({ partners }) => partners.accounts[0], { status: 'CLOSED' }),
  }),
  {
    name: 'Partners: add an account',
    as: idris,
    goToLastStep: async (page, { partners }) => {
      await openLumraTab(page);
      await page.getByRole('button', { name: 'Add account' }).click();
      await page.getByLabel('Account name').fill('Payroll GBP');
      // The number of accounts becomes the end of the reference: with 4 accounts it is CLR-ADM-14,
      // with 5 it is CLR-ADM-15. A form filled in after an account was added therefore gets
      // another reference.
      await page.getByLabel('Reference', { exact: true }).fill(`CLR-ADM-1${partners.accounts.length}`);
    },
    // The button that opens the dialog has the same name, so the search is limited to the dialog.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add account' }),
    request: ['POST', /admin\/virtual-accounts$/],
    count: ({ partners }) => partners.accounts.length,
    message: /Account added/,
    typed: inputValue('Account name'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Partners: withdraw from a client’s account',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/partners/clearbank');
      await page
        .getByRole('row', { name: /Northgate.*GBP/ })
        .first()
        .click();
      // An exact name keeps other tabs whose names merely contain this word from matching.
      await page.getByRole('tab', { name: 'Withdraw', exact: true }).click();
      await page.getByLabel('Amount').fill('25');
      await page
        .getByRole('dialog')
        .getByRole('radio', { name: /Pennine Print Works/ })
        .click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Withdraw/ }),
    request: ['POST', /bank-accounts\/\d+\/transfers/],
    message: /Withdraw request submitted/,
    typed: inputValue('Amount'),
    similarRecord: (body) => ({ ...body, amount: 26 }),
    concurrentChange: changeAccountNumber('Pennine Print Works'),
  },
  {
    name: 'Partners: close an account',
    as: idris,
    // Empties the account before the page is opened; the navigation below then waits for "0.00" in
    // its dialog.
    changeWorld: ({ partners }) => void (partners.accounts[0].balance = 0),
    goToLastStep: async (page) => {
      await openLumraTab(page);
      await page.getByRole('row', { name: /Operating GBP/ }).click();
      await page.getByRole('dialog').getByText('0.00').waitFor();
      await askToClose(page);
    },
    beforeEachClick: askToClose,
    // The account's dialog and the question can be open together, each with a "Close account"
    // button. last() takes the one that comes later in the page.
    button: (page) => page.getByRole('dialog').last().getByRole('button', { name: 'Close account' }),
    request: ['POST', /bank-accounts\/\d+\/close$/],
    // Gives 0 while the account is open and 1 once it is closed, so closing it again cannot raise
    // the number further.
    count: ({ partners }) => Number(partners.accounts[0].status === 'CLOSED'),
    message: /Account Permanently Closed/,
    // Money has arrived.
    concurrentChange: changeRecord(({ partners }) => partners.accounts[0], { balance: 250_000 }),
  },
  {
    name: 'Partners: reopen an account',
    as: idris,
    changeWorld: ({ partners }) => void (partners.accounts[0].status = 'CLOSED'),
    goToLastStep: async (page) => {
      await openLumraTab(page);
      // The account was closed by changeWorld, so it is looked up under "Inactive".
      await page.getByText('Inactive', { exact: true }).click();
      await page.getByRole('row', { name: /Operating GBP/ }).click();
      await askToReopen(page);
    },
    beforeEachClick: askToReopen,
    button: (page) => page.getByRole('dialog').last().getByRole('button', { name: 'Reopen account' }),
    request: ['POST', /bank-accounts\/\d+\/reopen$/],
    // Starts at 0 because changeWorld closed the account, and becomes 1 with any status other than
    // CLOSED.
    count: ({ partners }) => Number(partners.accounts[0].status !== 'CLOSED'),
    message: /Account Reopened/,
    concurrentChange: changeRecord(({ partners }) => partners.accounts[0], { balance: 250_000 }),
  },
];
