import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { type Action, asked } from '../action';
import { changed, idris } from './steps';

const byHand = 'EN-73308';
const byPartner = 'EN-73317';
const find = ({ paymentApprovals }: World, reference = byHand) =>
  paymentApprovals.find((one) => one.reference === reference);

async function open(page: Page, tab: string, reference: string): Promise<void> {
  await page.goto(`/admin/transactions/exchange?tab=${tab}`);
  await page.getByText('All', { exact: true }).click();
  await page.getByRole('row', { name: reference }).getByText(reference).click();
}
const inPanel = (name: RegExp | string) => (page: Page) =>
  page.getByRole('dialog').last().getByRole('button', { name });

export const payoutQueues: Action[] = [
  {
    name: 'Operator: approve a queued payout',
    as: idris,
    ready: (page) => open(page, 'manual', byHand),
    button: inPanel(/^Approve/),
    request: ['PATCH', /admin\/payment-approval/],
    count: (world) => Number(find(world)?.status !== 'pending'),
    told: /Payout (of \S+ )?approved/,
    meanwhile: changed((world) => find(world)!, { status: 'rejected' }),
  },
  {
    name: 'Operator: approve selected payouts',
    as: idris,
    ready: async (page) => {
      await page.goto('/admin/transactions/exchange?tab=manual');
      await page.getByRole('row', { name: byHand }).getByRole('checkbox').check();
      await page.getByRole('button', { name: 'Approve 1 payout' }).click();
    },
    button: inPanel('Approve 1 payout'),
    request: ['PATCH', /admin\/payment-approval/],
    count: (world) => Number(find(world)?.status !== 'pending'),
    told: /1 payout approved|Payout of \S+ approved/,
    // The client has changed the amount.
    meanwhile: changed((world) => find(world)!, { amount: 25_000 }),
  },
  {
    name: 'Operator: undo a payout’s approval',
    as: idris,
    arrange: (world) => void Object.assign(find(world)!, { status: 'processing' }),
    ready: (page) => open(page, 'manual', byHand),
    button: inPanel('Undo approval'),
    request: ['PATCH', /admin\/payment-approval/],
    count: (world) => Number(find(world)?.status === 'pending'),
    told: /Awaiting approval again/,
    meanwhile: changed((world) => find(world)!, { status: 'completed' }),
  },
  asked('Deny this payout?', {
    name: 'Operator: deny a queued payout',
    as: idris,
    ready: (page) => open(page, 'manual', byHand),
    button: inPanel('Deny payout'),
    request: ['DELETE', /admin\/payment-approval\/\d+$/],
    count: (world) => Number(!find(world)),
    told: /Payout (of \S+ )?denied/,
    meanwhile: changed((world) => find(world)!, { status: 'processing' }),
  }),
  {
    name: 'Operator: remove a payout from the automatic queue',
    as: idris,
    ready: async (page) => {
      await open(page, 'auto', byPartner);
      await page.getByRole('button', { name: 'Remove from queue' }).click();
    },
    button: (page) =>
      page.getByRole('dialog', { name: 'Remove from queue?' }).getByRole('button', { name: 'Remove payout' }),
    request: ['DELETE', /admin\/payment-approval\/\d+$/],
    count: (world) => Number(!find(world, byPartner)),
    told: /Order removed from queue/,
    meanwhile: changed((world) => find(world, byPartner)!, { status: 'processing' }),
  },
];
