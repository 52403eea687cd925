/*
 * Describes what an operator can do to clients, notes, messages, withdrawals and orders, as data
 * for browser tests. An entry may first adjust the sandbox world, then walks the page to the last
 * button, and its count or message tells whether the click took effect. Where a failure changes
 * the page, a step before each click restores it, so that the button can be pressed again. The
 * concurrent change is mostly a function that edits the record concerned; where none makes sense,
 * a sentence gives the reason instead.
 */
import type { Page } from '@playwright/test';

import { EClientStatus } from '../../../src/app/core/session/company';

import type { World } from '../../../sandbox/world';
import { CODE } from '../../../sandbox/world/people';
import type { Action } from '../action';
import { changeRecord, idris, ADDS_NEW_RECORD, inputValue } from './steps';

/** Counts what operators have done to clients: actions of one kind, either in force or lifted. */
const countActions =
  (kind: string, isInForce = true) =>
  ({ adminActions }: World) =>
    adminActions.filter(({ action, state }) => action === kind && state === isInForce).length;

/**
 * The field name has to be exact because Playwright otherwise matches parts of names regardless of
 * case: 'Account' would also find 'Kind of account'. The option is looked up on the whole page,
 * not within the dialog, and the first match wins when several contain the text.
 */
async function chooseOption(page: Page, field: string, option: string | RegExp): Promise<void> {
  await page.getByRole('dialog').getByRole('combobox', { name: field, exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
}

/**
 * Opens the note and then asks to delete it. The exact name keeps 'Delete' from also matching the
 * 'Delete note' button, which is the last step and is left to the caller.
 */
async function openNoteToDelete(page: Page): Promise<void> {
  await page.getByRole('button', { name: /Mara prefers calls/ }).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
}

/** The client has been blocked in the meantime. */
const blocked = changeRecord(({ people }) => people.find(({ record }) => record.id === 101)!.record.company!, {
  status: EClientStatus.BLOCKED,
});

export const operators: Action[] = [
  {
    name: 'Operator: revoke access',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/kit/clients');
      await page.getByRole('button', { name: 'Change access' }).click();
      await chooseOption(page, 'What to do', 'Revoke access');
      await page.getByRole('button', { name: 'Reported' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Revoke access' }),
    request: ['POST', /admin\/clients\/\d+\/actions$/],
    count: countActions('inactive'),
    message: /User moved successfully/,
    typed: inputValue('Reason'),
    similarRecord: 'same',
    concurrentChange: blocked,
  },
  {
    name: 'Operator: delete a client',
    as: idris,
    // Clients with money can't be deleted.
    changeWorld: ({ money }) => {
      // Balances are strings, hence '0.00' and not 0. Each wallet of company 501 is emptied,
      // whatever its currency.
      for (const wallet of money.wallets) if (wallet.companyId === 501) wallet.balance = '0.00';
    },
    goToLastStep: async (page) => {
      await page.goto('/kit/clients');
      await page.getByRole('button', { name: 'Change access' }).click();
      await chooseOption(page, 'What to do', 'Delete client');
      await chooseOption(page, 'Level', 'Delete');
      await page.getByRole('button', { name: 'Requested by client' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete client' }),
    request: ['POST', /admin\/clients\/\d+\/actions$/],
    count: countActions('delete', false),
    message: /User moved successfully/,
    typed: inputValue('Reason'),
    concurrentChange: blocked,
  },
  {
    name: 'Operator: freeze money',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/kit/clients');
      await page.getByRole('button', { name: 'Freeze money' }).click();
      await chooseOption(page, 'Kind of account', 'Wallet');
      await chooseOption(page, 'Account', /Main account/);
      await page.getByLabel('Freeze up to').fill('250');
      await page.getByLabel('Reason').fill('Recall by the sending bank');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Freeze' }),
    request: ['POST', /admin\/clients\/\d+\/freezes$/],
    count: countActions('freeze'),
    message: /Frozen successfully/,
    typed: inputValue('Reason'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Operator: lift a freeze',
    as: idris,
    // Puts the first freeze in force, so it stays out of the count of lifted freezes until the
    // action releases it. The world must hold a freeze, or the assignment throws. The void drops
    // the assigned value.
    changeWorld: ({ adminActions }) => void (adminActions.find(({ action }) => action === 'freeze')!.state = true),
    goToLastStep: async (page) => {
      await page.goto('/kit/clients');
      await page.getByRole('button', { name: /^Lift/ }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Unfreeze' }),
    request: ['POST', /admin\/freezes\/release$/],
    count: countActions('freeze', false),
    message: /Unfrozen successfully/,
    concurrentChange: changeRecord(({ adminActions }) => adminActions.find(({ action }) => action === 'freeze')!, {
      id: 99,
      reason: 'Court order',
    }),
  },
  {
    name: 'Operator: delete a note',
    as: idris,
    // Chaining with then returns one promise for both steps, so awaiting it also waits for the
    // note to be open.
    goToLastStep: (page) => page.goto('/kit/clients').then(() => openNoteToDelete(page)),
    button: (page) => page.getByRole('button', { name: 'Delete note' }),
    // A failure closes the note.
    beforeEachClick: async (page) => {
      // count() answers at once without waiting for the button to appear. At 0 the note is opened
      // again; otherwise it is left as it is, because its first button need not be reachable
      // twice.
      if (!(await page.getByRole('button', { name: 'Delete note' }).count())) await openNoteToDelete(page);
    },
    request: ['DELETE', /admin\/notes\/delete/],
    // Negative so that a deletion raises the number like other actions do: three notes give -3,
    // and two give -2.
    count: ({ notes }) => -notes.length,
    message: /Note deleted/,
    concurrentChange: changeRecord(
      ({ notes }) => notes.find(({ description }) => description?.includes('prefers calls'))!,
      {
        description: 'Mara prefers calls after noon.',
      },
    ),
  },
  {
    name: 'Operator: enter a code for the session',
    as: idris,
    // Finds the operator by the email in the profile; records without a profile are passed over by
    // the optional chaining.
    changeWorld: ({ people }) => {
      people.find(({ record }) => record.profile?.email === idris)!.mode = 'sms';
    },
    goToLastStep: async (page) => {
      await page.goto('/admin/dashboard');
      await page.getByRole('button', { name: 'Enter code' }).click();
      // Sends the code one key at a time from the first box, which lets the page move the focus
      // between digits. Using fill would put the whole code into that box.
      await page.getByLabel('Digit 1').pressSequentially(CODE);
    },
    button: (page) => page.getByRole('button', { name: 'Verify code' }),
    // A refused code is cleared.
    beforeEachClick: async (page) => {
      const firstDigit = page.getByLabel('Digit 1');
      // An empty first box stands for a cleared code. If it still holds a digit, typing again
      // would add to a code that is already there.
      if (!(await firstDigit.inputValue())) await firstDigit.pressSequentially(CODE);
    },
    request: ['POST', /authenticator\/verify/],
    repeatable: true,
    needsResponse: true,
    message: /Code valid/,
    skippedFaults: { 'page left in the middle': 'the state of the code is shown above every page' },
    concurrentChange: 'it only concerns the operator’s own code',
  },
  {
    name: 'Operator: write to a client',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/kit/messages');
      await page.getByRole('button', { name: 'Write to client' }).click();
      await page.getByRole('combobox', { name: 'Template' }).click();
      await page.getByRole('option', { name: 'Company details' }).click();
      // Clicking the greeting puts the cursor on that line and End moves it behind the text, so
      // the word is added to the template. Using fill would replace the template.
      await page.getByRole('textbox', { name: 'Message' }).getByText('Dear Ada,').click();
      await page.keyboard.press('End');
      await page.keyboard.type(' HELLO');
      await page.getByRole('button', { name: 'Send message' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Send this message' }),
    request: ['POST', /admin\/users\/\d+\/messages/],
    count: ({ messages }) => messages.length,
    message: /Your message is on its way/,
    concurrentChange: ADDS_NEW_RECORD,
    refusalMessage: /Sorry, an error occurred/,
    // Checks for the added word alone, because the template's own text would be there even if the
    // operator's typing had been lost.
    typed: async (page) => (await page.getByRole('textbox', { name: 'Message' }).innerText()).includes('HELLO'),
  },
  {
    name: 'Operator: transfer a withdrawal',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/partners/clearbank');
      await page.getByText('Withdrawal requests').click();
      await page
        .getByRole('row', { name: /Northgate Trading/ })
        .first()
        .click();
      await page.getByRole('dialog').getByRole('button', { name: 'Transfer funds' }).click();
    },
    // More than one dialog can be open by now, so the last one is searched. An exact name is also
    // case-sensitive, which keeps 'Transfer funds' from matching.
    button: (page) => page.getByRole('dialog').last().getByRole('button', { name: 'TRANSFER', exact: true }),
    request: ['POST', /withdrawals\/\d+\/acknowledge/],
    // Turns the state of the first withdrawal into 0 or 1. The concurrent change sets that same
    // withdrawal to 'rejected', which gives 0.
    count: ({ partners }) => Number(partners.withdrawals[0].state === 'processing'),
    message: /Transfer request added in queue/,
    concurrentChange: changeRecord(({ partners }) => partners.withdrawals[0], { state: 'rejected' }),
  },
  {
    name: 'Operator: mark an order as fraud',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/kit/orders');
      await page.getByRole('button', { name: 'Mark as fraud' }).click();
      await page.getByLabel('Fraud percentage').fill('80');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Mark as fraud' }),
    request: ['POST', /orders\/references\/.*\/fraud/],
    // Marks are kept in a map by order reference, so marking the same order again replaces its
    // entry and leaves the size unchanged.
    count: ({ money }) => money.frauds.size,
    message: /Order Marked Fraud successfully/,
    refusalMessage: /Some error occurred/,
    typed: async (page) => (await page.getByLabel('Fraud percentage').inputValue()) === '80',
    // Marks each order at 20 percent, so the change covers whichever order the page has open. The
    // returned function tells whether these marks still stand: one overwritten with the operator's
    // 80 makes it false. The entries share a single object, so editing one in place would change
    // them all.
    concurrentChange: ({ money }) => {
      const mark = { percentage: 20, loss: 'lumra', reason: 'fraud' };
      for (const { reference } of money.orders) money.frauds.set(reference, mark);
      return () => [...money.frauds.values()].every(({ percentage }) => percentage === 20);
    },
  },
];
