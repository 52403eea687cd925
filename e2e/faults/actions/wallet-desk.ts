import type { Action } from '../action';
import { idris } from './steps';

export const walletDesk: Action[] = [
  {
    name: 'Operator: approve a beneficiary',
    as: idris,
    ready: async (page) => {
      await page.goto('/admin/transactions/beneficiaries');
      await page.getByRole('row', { name: 'Quayside Storage' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Approve' }),
    request: ['POST', /admin\/recipients\/\d+\/approve/],
    count: ({ money }) => money.recipients.filter(({ adminVerified }) => adminVerified === 'approved').length,
    told: /Beneficiary Approved/,
  },
];
