/*
 * Describes wallet operations as data that the fault runner can drive. For each try, `Run`
 * restores the world, applies an optional change to it, lets the entry bring the page to its last
 * step and then checks that the button is visible. The request pattern decides which traffic is
 * delayed, refused or dropped. The count is read from the world before and after a fault, so its
 * difference tells how often the action took effect, whatever the page claims.
 */
import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { ADDS_NEW_RECORD, mara, openWallet, finalChange, inputValue } from './steps';

/**
 * Loads the wallet list first, so it works from whatever page was open. The menu entry is looked
 * up after the click that opens the menu.
 */
async function chooseFromWalletMenu(page: Page, wallet: string, entry: string): Promise<void> {
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: `More for ${wallet}` }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export const wallets: Action[] = [
  {
    name: 'Open a wallet',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/e-wallets');
      // Waits for a known row, so the list has rendered before the first matching button is
      // picked.
      await page.getByRole('cell', { name: 'Open Main account' }).waitFor();
      await page.getByRole('button', { name: 'Add wallet' }).first().click();
      await page.getByRole('dialog').getByLabel('Name').fill('Oslo');
    },
    // Limited to the dialog, because the button that opened it has the same name.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add wallet' }),
    request: ['POST', /profile\/wallets$/],
    count: ({ money }) => money.wallets.length,
    message: /New wallet added successfully/,
    typed: inputValue('Name'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Rename a wallet',
    as: mara,
    goToLastStep: async (page) => {
      await chooseFromWalletMenu(page, 'Payroll', 'Rename');
      await page.getByRole('dialog').getByLabel('Name').fill('Salaries');
    },
    button: (page) => page.getByRole('button', { name: 'Save name' }),
    request: ['PATCH', /wallets\/\d+\/label/],
    // Repeating the rename doesn't raise this count: it goes from 0 to 1 and stays there, which is
    // why the action can be marked repeatable.
    count: ({ money }) => money.wallets.filter((wallet) => wallet.customReferenceLabel === 'Salaries').length,
    repeatable: true,
    message: /Label successfully updated/,
    typed: inputValue('Name'),
    concurrentChange: 'the name that was typed last is the one to keep',
  },
  {
    name: 'Archive a wallet',
    as: mara,
    // Runs after the restore and before the page loads, so the page starts from this balance.
    changeWorld: ({ money }) => void (money.wallets[3].balance = '0.00'),
    goToLastStep: (page) => chooseFromWalletMenu(page, 'Tax reserve', 'Archive wallet'),
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Archive wallet' }),
    request: ['DELETE', /profile\/wallets\/704/],
    // Wallets archived earlier are in both counts and cancel out: 1 before and 2 after means done
    // once.
    count: ({ money }) => money.wallets.filter((wallet) => wallet.isArchived).length,
    message: /Wallet deleted successfully/,
    concurrentChange: finalChange(({ money }) => money.wallets[3], { balance: '25.00' }),
  },
  {
    name: 'Request an account for a wallet',
    as: mara,
    goToLastStep: async (page) => {
      await openWallet(page, 'Tax reserve');
      await page.getByRole('button', { name: 'More actions' }).click();
    },
    // Without a `count`, `Run` counts matching requests instead, and takes back those answered
    // with a 4xx status or never sent.
    button: (page) => page.getByRole('menuitem', { name: 'Request account' }),
    // An earlier click may have closed the menu, so it's opened again, but only if it isn't
    // visible.
    beforeEachClick: async (page) => {
      const menu = page.getByRole('menu');
      if (!(await menu.isVisible())) await page.getByRole('button', { name: 'More actions' }).click();
    },
    request: ['POST', /linkable-wallets/],
    repeatable: true,
    message: /Your requested accounts will be created soon/,
    concurrentChange: 'it asks our support team, who check the wallet',
  },
  {
    name: 'Close a bank account, classic',
    as: mara,
    goToLastStep: async (page) => {
      // Must come before the wallet is opened, as an init script only affects documents loaded
      // after it's registered.
      await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
      await openWallet(page, 'Payroll');
      await page.getByRole('dialog').getByRole('button', { name: 'More actions' }).click();
      await page.getByRole('menuitem', { name: 'Close bank account' }).click();
      await page.getByLabel(/^Type/).fill('unlink this account permanently');
    },
    button: (page) => page.getByRole('button', { name: 'Close account' }),
    request: ['DELETE', /bank-account-links/],
    // A missing list and an empty one both count as having no account.
    count: ({ money }) => money.wallets.filter(({ walletAccounts }) => !walletAccounts?.length).length,
    message: /Account Permanently Closed/,
    concurrentChange: 'all that matters is whether the bank account is linked',
  },
];
