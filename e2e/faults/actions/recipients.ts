/*
 * Describes how a user adds, edits and deletes a recipient and requests a report on them.
 * openRecipients prepares the list, chooseFromTallowMenu goes on from there to the menu of one
 * existing recipient, and the edit and delete entries use that path. Both of these act on record
 * 902 in their requests, so the recipient opened by name must be that record.
 */
import type { Page } from '@playwright/test';

import { expect } from '../../test';
import type { Action } from '../action';
import { ADDS_NEW_RECORD, mara, changeAccountNumber, inputValue } from './steps';

async function openRecipients(page: Page): Promise<void> {
  // Local storage can be set only for the origin of a loaded page, so a page of the application is
  // opened first. The list is opened after the flag is set, so it finds the flag while loading.
  await page.goto('/auth/login');
  await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
  await page.goto('/platform/beneficiaries');
  // A visible row shows that the list has arrived, so callers do not act on an empty table.
  await page.getByRole('cell', { name: 'Open Oakline Packaging GmbH' }).waitFor();
}

async function chooseFromTallowMenu(page: Page, entry: string): Promise<void> {
  await openRecipients(page);
  await page.getByRole('cell', { name: 'Open Tallow & Finch Studio' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'More for Tallow & Finch Studio' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

async function chooseOption(page: Page, label: string, option: string): Promise<void> {
  await page.getByRole('dialog').getByLabel(label, { exact: true }).click();
  // These keys go to whatever has the focus, so the click on the field must come first.
  await page.keyboard.type(option);
  await page.getByRole('option', { name: option }).first().click();
}

/**
 * Shared by the steps and the button, so both look in the same panel.
 */
const addPanel = (page: Page) => page.getByRole('dialog', { name: 'Add recipient' });

export const recipients: Action[] = [
  {
    name: 'Add a recipient',
    as: mara,
    goToLastStep: async (page) => {
      await openRecipients(page);
      await page.getByRole('button', { name: 'Add recipient' }).click();
      const panel = addPanel(page);
      const clickContinue = () => panel.getByRole('button', { name: 'Continue' }).click();
      await panel.getByRole('radio', { name: /^A company/ }).check();
      await chooseOption(page, 'Currency', 'EUR');
      await panel.getByText('Local payment').click();
      await clickContinue();
      await panel.getByLabel('Company name').fill('Rheinufer Handel GmbH');
      await panel.getByRole('textbox', { name: 'IBAN' }).fill('DE02 1203 0000 0000 2020 51');
      // The bank name is not typed here; the page fills it in after the IBAN. Waiting for it keeps
      // "Continue" from being pressed before the name is there.
      await expect(panel.getByLabel('Bank name')).toHaveValue('Rheinhafer Bank');
      await clickContinue();
      await panel.getByLabel('City').fill('Cologne');
    },
    // The page's own button has the same name and opens the panel, so the search is limited to the
    // panel.
    button: (page) => addPanel(page).getByRole('button', { name: 'Add recipient' }),
    code: 'after',
    request: ['POST', /profile\/recipients$/],
    count: ({ money }) => money.recipients.length,
    message: /Account added successfully/,
    typed: inputValue('City'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Edit a recipient',
    as: mara,
    goToLastStep: async (page) => {
      await chooseFromTallowMenu(page, 'Edit');
      const panel = page.getByRole('dialog', { name: 'Edit recipient' });
      const clickContinue = () => panel.getByRole('button', { name: 'Continue' }).click();
      // Passes the first step unchanged to reach the company name.
      await clickContinue();
      await panel.getByLabel('Company name').fill('Tallow Two');
      await clickContinue();
      await panel.getByLabel('City').fill('Leeds');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Save/ }),
    code: 'after',
    request: ['PUT', /profile\/recipients\/902/],
    // Counts recipients with the new name, not edits. Saving the same edit twice on one record
    // still gives 1, while a second record with that name would give 2.
    count: ({ money }) =>
      money.recipients.filter((recipient) => recipient['beneficiaryCompanyName'] === 'Tallow Two').length,
    repeatable: true,
    message: /Account added successfully/,
    // Sets the verification to "rejected" and returns a check on the same object, which turns
    // false if the edit overwrites that decision.
    concurrentChange: ({ money }) => {
      const account = money.recipients.find(({ id }) => id === 902)!;
      account.adminVerified = 'rejected';
      return () => account.adminVerified === 'rejected';
    },
    typed: inputValue('City'),
  },
  {
    name: 'Delete a recipient',
    as: mara,
    goToLastStep: (page) => chooseFromTallowMenu(page, 'Delete'),
    button: (page) => page.getByRole('button', { name: 'Delete recipient' }),
    code: 'after',
    request: ['DELETE', /profile\/recipients\/902/],
    // Negated so that a deletion raises the number: from 6 recipients to 5, it goes from -6 to -5.
    count: ({ money }) => -money.recipients.length,
    message: /Account removed successfully/,
    concurrentChange: changeAccountNumber(),
  },
  {
    name: 'Request a recipient report',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/beneficiaries');
      await page.getByRole('button', { name: 'Request report' }).click();
    },
    // The button that opened the dialog has the same name, so only the dialog is searched.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Request report' }),
    code: 'after',
    request: ['POST', /getReport/],
    repeatable: true,
    message: /Your report will be generated/,
    concurrentChange: 'a report contains what exists when it’s created',
  },
];
