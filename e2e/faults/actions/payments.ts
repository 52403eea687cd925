/*
 * Describes two payments out of a wallet, one to a recipient's bank account and one to another
 * business. Both start with payFromWallet, which enters the amount and hands back the open panel,
 * and then choose who is paid and for what purpose. They share their user, their request and
 * removeTeam through common, and differ in their last button and in the type of payment they
 * count.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import {
  choosePurpose,
  ADDS_NEW_RECORD,
  mara,
  openWallet,
  changeAccountNumber,
  countPayments,
  inputValue,
} from './steps';

/** Without a team, each payment needs a code. */
export const removeTeam = ({ companiesWithoutTeam }: World) => void companiesWithoutTeam.add(501);

/**
 * Returns the panel so that the caller carries on in the same dialog, now at the step after the
 * amount.
 */
export async function payFromWallet(page: Page) {
  await openWallet(page);
  await page.getByRole('dialog').getByRole('button', { name: 'Pay from a wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await panel.getByLabel('You send', { exact: true }).fill('1,250.50');
  await panel.getByRole('button', { name: 'Continue' }).click();
  return panel;
}

async function chooseBusiness(page: Page): Promise<void> {
  await page.getByRole('combobox', { name: 'Business' }).fill('Brightwater');
  // A pattern is enough here, because the option may show more than the name that was typed.
  await page.getByRole('option', { name: /Brightwater/ }).click();
}

/**
 * Both entries post to the same path, so the request does not tell them apart; the type given to
 * countPayments does.
 */
const common: Pick<Action, 'as' | 'changeWorld' | 'request'> = {
  as: mara,
  changeWorld: removeTeam,
  request: ['POST', /profile\/payments$/],
};

export const payments: Action[] = [
  {
    ...common,
    name: 'Pay a recipient from a wallet',
    goToLastStep: async (page) => {
      const panel = await payFromWallet(page);
      await panel.getByRole('radio', { name: 'Tallow' }).first().click();
      await choosePurpose(panel, page);
      await panel.getByLabel('Payment reference').fill('Invoice 99');
    },
    button: (page) => page.getByRole('button', { name: 'Send to bank account' }),
    code: 'after',
    count: countPayments('wallet_to_account'),
    message: /Your payment was sent/,
    typed: inputValue('Payment reference'),
    // Changes the purpose alone, for example from 3 to 4, so the second payment resembles the
    // first without being a copy.
    similarRecord: (body) => ({ ...body, purposeId: body.purposeId + 1 }),
    concurrentChange: changeAccountNumber(),
  },
  {
    ...common,
    name: 'Pay another business from a wallet',
    goToLastStep: async (page) => {
      const panel = await payFromWallet(page);
      await panel.getByText('Another business on Lumra').click();
      await chooseBusiness(page);
      await choosePurpose(panel, page);
    },
    button: (page) => page.getByRole('button', { name: 'Send to another business' }),
    code: 'after',
    count: countPayments('wallet_to_wallet'),
    // Both conditions must hold for the same list item: it mentions "Track" and it is the current
    // step. A "Track" step that is merely listed further down does not match.
    message: (page) => page.getByRole('listitem').filter({ hasText: 'Track' }).and(page.locator('[aria-current=step]')),
    typed: (page) => page.getByRole('combobox', { name: 'Business' }).inputValue(),
    similarRecord: (body) => ({ ...body, purposeId: body.purposeId + 1 }),
    concurrentChange: ADDS_NEW_RECORD,
  },
];
