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
  {
    name: 'Management: write to clients by a new rule',
    as: idris,
    arrange: (world) => {
      world.onboarding.get(611)!.company!.isDemoConducted = true;
    },
    ready: async (page) => {
      await page.goto('/admin/manage/templates');
      await page.getByRole('button', { name: 'Add template' }).click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('Title').fill('How was the demo?');
      await panel.getByRole('radio', { name: /^Rule Based/ }).click();
      await panel.getByRole('button', { name: 'Add condition' }).click();
      await panel.getByRole('combobox', { name: 'What is asked' }).click();
      await page.getByRole('option', { name: 'Demo Given' }).click();
      await panel.getByRole('combobox', { name: 'Demo Given' }).click();
      await page.getByRole('option', { name: 'Yes' }).click();
      await panel.getByRole('checkbox', { name: 'Show it to users' }).click();
      await panel.getByLabel('Message for users').fill('Tell us what was missing.');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add template' }),
    request: ['POST', /admin\/email-templates$/],
    count: ({ notifications }) => notifications.filter(({ type }) => type === 'Chaser - How was the demo?').length,
    told: /Template created|was created/,
    typed: (page) => page.getByRole('dialog').getByLabel('Title').inputValue(),
  },
];
