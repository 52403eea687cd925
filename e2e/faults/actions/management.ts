import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { idris } from './steps';

const open = async (page: Page, part: string) => {
  await page.goto('/admin/manage/configuration');
  await page.getByText(part, { exact: true }).click();
};

export const management: Action[] = [
  {
    name: 'Management: add a role',
    as: idris,
    ready: async (page) => {
      await open(page, 'Roles');
      await page.getByRole('button', { name: 'Add role' }).click();
      await page.getByRole('dialog').getByLabel('Name').fill('Rates desk');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add role' }),
    request: ['POST', /admin\/roles$/],
    count: ({ roles }) => roles.length,
    told: (page) => page.getByRole('row', { name: /Rates desk/i }),
    typed: (page) => page.getByRole('dialog').getByLabel('Name').inputValue(),
  },
  {
    name: 'Management: delete an operator',
    as: idris,
    ready: async (page) => {
      await open(page, 'Admin Users');
      await page.getByRole('button', { name: 'Actions for Tomas Berg' }).click();
      await page.getByRole('menuitem', { name: 'Delete' }).click();
      await page.getByRole('textbox', { name: /to confirm/ }).fill('delete this admin user');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete this admin user' }),
    request: ['POST', /admin\/clients\/\d+\/actions$/],
    count: ({ people }) => people.filter(({ record }) => record.profile?.status === 'DELETED').length,
    told: /Tomas Berg was deleted/,
  },
];
