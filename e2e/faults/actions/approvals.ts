/*
 * Describes the three steps of an approval for the fault tests: a colleague requests a payment,
 * and others approve or reject one. The first creates a new request, while the other two work on
 * request 7008, which has to be waiting in `world` already. Each entry has its own `count`, so a
 * step that is carried out twice shows up in the data.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { EClientRequestStatus } from '../../../src/app/domain/approvals/client.request';
import type { Action } from '../action';
import { payFromWallet } from './payments';
import { choosePurpose, mara, changeAccountNumber, finalChange, countPayments, inputValue } from './steps';

const approver = 'priya@northgate.example';

async function openRequest(page: Page): Promise<void> {
  await page.goto('/platform/approval-queue');
  await page.getByRole('row', { name: /Tallow & Finch/ }).click();
  // This text belongs to the opened request, so waiting for it makes sure that the details are
  // there before a button is used.
  await page.getByText('46 local payments').waitFor();
}

const findRequest = ({ approvals }: World) => approvals.find(({ id }) => id === 7008);
/**
 * Holds one entry once request 7008 has been decided and none before, so its length goes from 0 to
 * 1.
 */
const decidedRequests = ({ approvals }: World) =>
  approvals.filter(({ id, status }) => id === 7008 && status !== 'REQUESTED');

export const approvals: Action[] = [
  {
    name: 'Request a payment that a colleague has to approve',
    as: 'tomas@northgate.example',
    goToLastStep: async (page) => {
      const panel = await payFromWallet(page);
      await panel.getByRole('radio', { name: 'Tallow' }).first().click();
      await choosePurpose(panel, page);
      await panel.getByLabel('Payment reference').fill('Invoice 99');
    },
    button: (page) => page.getByRole('button', { name: 'Send to bank account' }),
    code: 'after',
    request: ['POST', /profile\/payments$/],
    // No payment is made yet. The result is one more request in the list, so that is what is
    // counted.
    count: (world) => world.approvals.length,
    message: /Your payment is waiting for approval/,
    typed: inputValue('Payment reference'),
    skippedFaults: { 'wrong code': 'companies with a team need no code here' },
    concurrentChange: changeAccountNumber(),
  },
  {
    name: 'Approve a payment',
    as: approver,
    goToLastStep: openRequest,
    button: (page) => page.getByRole('button', { name: 'Approve 4,280.00 GBP' }),
    code: 'after',
    request: ['PATCH', /client-requests\/approve\/7008/],
    count: countPayments('wallet_to_account'),
    message: /Request approved/,
    concurrentChange: changeAccountNumber(),
  },
  {
    name: 'Reject a payment',
    as: mara,
    goToLastStep: async (page) => {
      await openRequest(page);
      // This only opens the next step. The rejection is sent by "Reject request", the one click
      // that is left.
      await page.getByRole('button', { name: 'Reject' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Reject request' }),
    request: ['PATCH', /client-requests\/reject\/7008/],
    count: (world) => decidedRequests(world).length,
    message: /Request rejected/,
    concurrentChange: finalChange(findRequest, { status: EClientRequestStatus.APPROVED }),
  },
];
