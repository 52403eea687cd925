import { CODE } from '../../../sandbox/world/people';
import type { Action } from '../action';
import { idris } from './steps';

export const operators: Action[] = [
  {
    name: 'Operator: enter the code of the session',
    as: idris,
    arrange: ({ people }) => {
      people.find(({ record }) => record.profile?.email === idris)!.mode = 'sms';
    },
    ready: async (page) => {
      await page.goto('/admin/dashboard');
      await page.getByRole('button', { name: 'Enter code' }).click();
      await page.getByLabel('Digit 1').pressSequentially(CODE);
    },
    button: (page) => page.getByRole('button', { name: 'Verify code' }),
    // A refused code is emptied.
    prepare: async (page) => {
      const first = page.getByLabel('Digit 1');
      if (!(await first.inputValue())) await first.pressSequentially(CODE);
    },
    request: ['POST', /authenticator\/verify/],
    repeatable: true,
    told: /Code valid/,
    spared: { 'page left in the middle': 'the state of the code stands above every page' },
  },
  {
    name: 'Operator: write to a client',
    as: idris,
    ready: async (page) => {
      await page.goto('/kit/messages');
      await page.getByRole('button', { name: 'Write to client' }).click();
      await page.getByRole('combobox', { name: 'Template' }).click();
      await page.getByRole('option', { name: 'Company details' }).click();
      await page.getByRole('textbox', { name: 'Message' }).getByText('Dear Ada,').click();
      await page.keyboard.press('End');
      await page.keyboard.type(' HELLO');
      await page.getByRole('button', { name: 'Send message' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Send this message' }),
    request: ['POST', /admin\/users\/\d+\/messages/],
    count: ({ messages }) => messages.length,
    told: /Your message is on its way/,
    refusal: /Sorry, an error occurred/,
    typed: async (page) => (await page.getByRole('textbox', { name: 'Message' }).innerText()).includes('HELLO'),
  },
  {
    name: 'Operator: transfer a withdrawal',
    as: idris,
    arrange: ({ money }) => void money.requests.unshift({ ...money.requests[0], id: 71, state: 'requested' }),
    ready: async (page) => {
      await page.goto('/kit/money');
      await page.getByRole('button', { name: 'Transfer funds' }).first().click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /transfer/i }),
    request: ['POST', /withdrawals\/71\/acknowledge/],
    count: ({ money }) => Number(money.requests[0].state !== 'requested'),
    told: /Transfer request added in queue/,
  },
  {
    name: 'Operator: mark an order as fraud',
    as: idris,
    ready: async (page) => {
      await page.goto('/kit/orders');
      await page.getByRole('button', { name: 'Mark as fraud' }).click();
      await page.getByLabel('Fraud percentage').fill('80');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Mark as fraud' }),
    request: ['POST', /orders\/references\/.*\/fraud/],
    count: ({ money }) => money.frauds.size,
    told: /Order Marked Fraud successfully/,
    refusal: /Some error occured/,
    typed: async (page) => (await page.getByLabel('Fraud percentage').inputValue()) === '80',
  },
];
