/*
 * Describes an operator's decisions on queued payouts: approving one or a selection, undoing an
 * approval, denying, and removing from the automatic queue. Two fixed references name the payouts,
 * one in each queue, and findPayout looks them up in the world again on every call. The counts
 * turn the payout's state into 0 or 1, and the concurrent changes alter the same record's status
 * or amount.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { type Action, withConfirmation } from '../action';
import { changeRecord, idris } from './steps';

const manualPayout = 'EN-73308';
const automaticPayout = 'EN-73317';
/**
 * Gives undefined once the payout is gone, and the counts for denying and removing rely on that.
 * Without a reference it looks for the manual payout.
 */
const findPayout = ({ paymentApprovals }: World, reference = manualPayout) =>
  paymentApprovals.find((payout) => payout.reference === reference);

async function openPayout(page: Page, tab: string, reference: string): Promise<void> {
  await page.goto(`/admin/transactions/exchange?tab=${tab}`);
  // Shows payouts of every status, which matters for undoing an approval: that payout is already
  // processing when the list opens.
  await page.getByText('All', { exact: true }).click();
  // Clicks the reference text itself and not just anywhere in the row, which in the manual queue
  // also holds a checkbox.
  await page.getByRole('row', { name: reference }).getByText(reference).click();
}
/**
 * Looks in the last dialog of the page, so a question opened on top of a panel is searched instead
 * of the panel when it comes later in the page.
 */
const panelButton = (name: RegExp | string) => (page: Page) =>
  page.getByRole('dialog').last().getByRole('button', { name });

export const payoutQueues: Action[] = [
  {
    name: 'Operator: approve a queued payout',
    as: idris,
    goToLastStep: (page) => openPayout(page, 'manual', manualPayout),
    button: panelButton(/^Approve/),
    request: ['PATCH', /admin\/payment-approval/],
    // Gives 0 while the payout is pending and 1 with any other status. A payout that no longer
    // exists also gives 1, because undefined differs from "pending".
    count: (world) => Number(findPayout(world)?.status !== 'pending'),
    message: /Payout (of \S+ )?approved/,
    concurrentChange: changeRecord((world) => findPayout(world)!, { status: 'rejected' }),
  },
  {
    name: 'Operator: approve selected payouts',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/transactions/exchange?tab=manual');
      await page.getByRole('row', { name: manualPayout }).getByRole('checkbox').check();
      // The label contains the number of ticked rows, so exactly one may be ticked. The button
      // that confirms in the dialog has the same name.
      await page.getByRole('button', { name: 'Approve 1 payout' }).click();
    },
    button: panelButton('Approve 1 payout'),
    request: ['PATCH', /admin\/payment-approval/],
    count: (world) => Number(findPayout(world)?.status !== 'pending'),
    message: /1 payout approved|Payout of \S+ approved/,
    // The client has changed the amount.
    concurrentChange: changeRecord((world) => findPayout(world)!, { amount: 25_000 }),
  },
  {
    name: 'Operator: undo a payout’s approval',
    as: idris,
    // Approval is set directly in the world, so the count below starts at 0 and reaches 1 when the
    // status is "pending" again.
    changeWorld: (world) => void Object.assign(findPayout(world)!, { status: 'processing' }),
    goToLastStep: (page) => openPayout(page, 'manual', manualPayout),
    button: panelButton('Undo approval'),
    request: ['PATCH', /admin\/payment-approval/],
    count: (world) => Number(findPayout(world)?.status === 'pending'),
    message: /Awaiting approval again/,
    concurrentChange: changeRecord((world) => findPayout(world)!, { status: 'completed' }),
  },
  withConfirmation('Deny this payout?', {
    name: 'Operator: deny a queued payout',
    as: idris,
    goToLastStep: (page) => openPayout(page, 'manual', manualPayout),
    button: panelButton('Deny payout'),
    request: ['DELETE', /admin\/payment-approval\/\d+$/],
    // Denying deletes the record, so its absence is what counts: 0 while it is found, 1 once it is
    // gone.
    count: (world) => Number(!findPayout(world)),
    message: /Payout (of \S+ )?denied/,
    concurrentChange: changeRecord((world) => findPayout(world)!, { status: 'processing' }),
  }),
  {
    name: 'Operator: remove a payout from the automatic queue',
    as: idris,
    goToLastStep: async (page) => {
      await openPayout(page, 'auto', automaticPayout);
      await page.getByRole('button', { name: 'Remove from queue' }).click();
    },
    // Names its dialog instead of taking the last one, because the payout's own panel was opened
    // before it.
    button: (page) =>
      page.getByRole('dialog', { name: 'Remove from queue?' }).getByRole('button', { name: 'Remove payout' }),
    request: ['DELETE', /admin\/payment-approval\/\d+$/],
    count: (world) => Number(!findPayout(world, automaticPayout)),
    message: /Order removed from queue/,
    concurrentChange: changeRecord((world) => findPayout(world, automaticPayout)!, { status: 'processing' }),
  },
];
