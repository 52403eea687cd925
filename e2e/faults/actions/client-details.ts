import type { Page } from '@playwright/test';

import type { Action } from '../action';
import { idris, value } from './steps';

async function open(page: Page, section: string): Promise<void> {
  await page.goto('/kit/client-details');
  await page
    .getByRole('navigation', { name: 'Client details' })
    .getByRole('button', { name: section, exact: true })
    .click();
}

async function openPricing(page: Page): Promise<void> {
  await page.goto('/kit/client-details');
  await page.getByText('Pricing', { exact: true }).click();
}

/** What operators set for a client. */
export const clientDetails: Action[] = [
  {
    name: 'Operator: add limits for a client',
    as: idris,
    arrange: ({ fxLimits }) => void fxLimits.splice(0),
    ready: async (page) => {
      await open(page, 'FX limits');
      await page.getByRole('button', { name: 'Add limits' }).click();
      await page.getByRole('dialog').getByLabel('Currency').click();
      await page.getByRole('option', { name: 'GBP' }).click();
      await page.getByLabel('Largest transaction').fill('1000');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add limits' }),
    request: ['POST', /fx-limits$/],
    count: ({ fxLimits }) => fxLimits.length,
    told: /Currency Limit Set Successfully/,
    typed: async (page) => (await value('Largest transaction')(page)) === '1000',
  },
  {
    name: "Operator: change a client's plan",
    as: idris,
    arrange: (world) =>
      void (world.subscriptions[501] = [
        { id: 'sub-1', planId: 'plan-grow', startedAt: '2026-06-01', status: 'active' },
      ]),
    ready: async (page) => {
      await openPricing(page);
      await page.getByLabel('Move to another plan').click();
      await page.getByRole('option', { name: /Scale/ }).click();
      await page.getByRole('button', { name: 'Change plan now' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Change plan' }),
    request: ['POST', /changeplan$/],
    count: ({ invoices }) => invoices.length,
    told: /Plan changed successfully/,
  },
  {
    name: 'Operator: refund an invoice',
    as: idris,
    arrange: ({ invoices }) => invoices.forEach((one) => (one.isRefunded = false)),
    ready: async (page) => {
      await openPricing(page);
      await page
        .getByRole('button', { name: /^Refund/ })
        .first()
        .click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Refund/ }),
    request: ['POST', /refund$/],
    count: ({ invoices }) => invoices.filter(({ isRefunded }) => isRefunded).length,
    told: /Invoice amount refunded successfully/,
  },
];
