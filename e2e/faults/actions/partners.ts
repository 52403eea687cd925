import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { idris, value } from './steps';

const openLumra = async (page: Page) => {
  await page.goto('/admin/partners/clearbank');
  await page.getByRole('tab', { name: 'Lumra' }).click();
};

export const partners: Action[] = [
  {
    name: 'Partners: a manual transfer',
    as: idris,
    ready: async (page) => {
      await openLumra(page);
      await page.getByRole('combobox', { name: 'From' }).click();
      await page.getByRole('option', { name: /Operating GBP/ }).click();
      const form = page.getByRole('form', { name: 'Manual transfer' });
      await form.getByText('Available').waitFor();
      await form.getByLabel('Name').fill('Harbour Print Ltd');
      await form.getByRole('textbox', { name: 'IBAN' }).fill('GB33BUKB20201555555555');
      await form.getByLabel('Amount').fill('125');
      await form
        .getByText(/\d\.\d\d GBP/)
        .first()
        .waitFor();
    },
    button: (page) => page.getByRole('button', { name: /^Transfer/ }),
    request: ['POST', /virtual-accounts\/transfers/],
    count: ({ partners }) => partners.accounts[0].moved.length,
    told: /Transfer Initiated/,
    typed: value('Amount'),
  },
  {
    name: 'Partners: add an account',
    as: idris,
    ready: async (page, { partners }) => {
      await openLumra(page);
      await page.getByRole('button', { name: 'Add account' }).click();
      await page.getByLabel('Account name').fill('Payroll GBP');
      await page.getByLabel('Reference', { exact: true }).fill(`CLR-ADM-1${partners.accounts.length}`);
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add account' }),
    request: ['POST', /admin\/virtual-accounts$/],
    count: ({ partners }) => partners.accounts.length,
    told: /Account added/,
    typed: value('Account name'),
  },
  {
    name: 'Partners: withdraw from a client’s account',
    as: idris,
    ready: async (page) => {
      await page.goto('/admin/partners/clearbank');
      await page
        .getByRole('row', { name: /Northgate.*GBP/ })
        .first()
        .click();
      await page.getByRole('tab', { name: 'Withdraw' }).click();
      await page.getByLabel('Amount').fill('25');
      await page
        .getByRole('dialog')
        .getByRole('button', { name: /Pennine Print Works/ })
        .click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Withdraw/ }),
    request: ['POST', /bank-accounts\/\d+\/transfers/],
    told: /Withdraw request submitted/,
    typed: value('Amount'),
  },
];
