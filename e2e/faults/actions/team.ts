import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { mara, value } from './steps';

const save = (page: Page) =>
  page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Add|Save)/ })
    .last();

export const team: Action[] = [
  {
    name: 'Add a member to a company',
    as: mara,
    ready: async (page) => {
      await page.goto('/kit/people');
      await page.getByRole('button', { name: 'Add member' }).click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('First name').fill('Lena');
      await panel.getByLabel('Last name').fill('Moss');
      await panel.getByLabel(/Email/).fill('lena@northgate.example');
      await panel.getByPlaceholder('Enter phone number').fill('020 7946 0958');
      await panel.getByRole('combobox', { name: 'Role' }).click();
      await page.getByRole('option').first().click();
    },
    button: save,
    request: ['POST', /companies\/501\/users/],
    count: ({ people }) => people.length,
    told: /Profile added successfully/,
    typed: value('First name'),
  },
  {
    name: 'Change a member',
    as: mara,
    ready: async (page) => {
      await page.goto('/kit/people');
      await page.getByRole('button', { name: 'Edit member', exact: true }).click();
      await page.getByRole('dialog').getByLabel('First name').fill('Jonah');
    },
    button: save,
    code: 'after',
    request: ['PATCH', /companies\/501\/users\/102/],
    count: ({ people }) => people.filter(({ record }) => record.profile?.firstName === 'Jonah').length,
    repeatable: true,
    told: /Profile updated successfully/,
    typed: value('First name'),
  },
];
