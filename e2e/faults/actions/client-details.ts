/*
 * Describes what an operator changes in the file of one client: its record, documents, limits,
 * access, accounts, plan, lock-in rules and invoices. The client is the person with id 101, whose
 * company has id 501, and these ids recur in the requests and in the prepared data. Where an
 * action needs a certain starting point, changeWorld sets it before the page is opened. A
 * concurrentChange that is a function alters the world and returns a check that the alteration is
 * still there afterwards; one that is a sentence says why there is nothing to lose.
 */
import type { Page } from '@playwright/test';

import type { CompanySettings } from '../../../src/app/core/session/user.record';
import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import { changeRecord, idris, ADDS_NEW_RECORD, inputValue } from './steps';

/**
 * The name must match exactly, so that a section isn't confused with another whose name contains
 * it.
 */
async function openSection(page: Page, section: string): Promise<void> {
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

/**
 * Matches the start of the title in either case, so what follows those words in the heading
 * doesn't matter.
 */
const approvalQuestion = (page: Page) => page.getByRole('dialog', { name: /^Approve this document/i });
/**
 * Several clients can have a bank statement, so the owner is compared too. A document without a
 * type is passed over.
 */
const findStatement = ({ kycDocuments }: World) =>
  kycDocuments.find(
    ({ documentType, userRecordId }) => documentType?.title === 'Bank statement' && userRecordId === 101,
  )!;

/** The click may close the question. */
async function askToApprove(page: Page): Promise<void> {
  // Can be called in three states: with the question open, with only the document open, or with
  // neither. It does just the steps that are still needed, which lets it serve both for the way to
  // the last step and before each click.
  if (await approvalQuestion(page).isVisible()) return;
  const panel = page.getByRole('dialog', { name: 'Bank statement' });
  // With the document already open, a click on its row would be superfluous and could be blocked
  // by the dialog, so the row is clicked only when the panel is missing.
  if (!(await panel.isVisible())) await page.getByRole('row', { name: /Bank statement/ }).click();
  await panel.getByRole('button', { name: 'Approve', exact: true }).click();
}

/**
 * Searches at each call and returns the nested record, so checks that run later see its current
 * values.
 */
const northgate = ({ people }: World) => people.find(({ record }) => record.id === 101)!.record;
/**
 * Gives undefined when the client has no settings, which is why the counts below turn the result
 * into a boolean first.
 */
const settingOf = (world: World, name: keyof CompanySettings) => northgate(world).companySettings?.[name];

/**
 * Switches one setting on and returns a check that reads it again later. If a request writes back
 * the settings as they were when the page loaded, the check fails.
 */
const block = (name: keyof CompanySettings) => (world: World) => {
  Object.assign(northgate(world).companySettings!, { [name]: true });
  return () => settingOf(world, name) === true;
};

export const clientDetails: Action[] = [
  {
    name: 'Operator: correct a client’s record',
    as: idris,
    goToLastStep: async (page) => {
      await openSection(page, 'Company');
      await page.getByRole('button', { name: /^Edit/ }).first().click();
      await page.getByLabel('Name', { exact: true }).fill('Northgate Two');
    },
    button: (page) => page.getByRole('button', { name: /^Save/ }).first(),
    request: ['PATCH', /users\/101$/],
    // Either 0 or 1. Saving the same name again leaves it at 1, in line with the action being
    // repeatable.
    count: (world) => Number(northgate(world).company?.companyName === 'Northgate Two'),
    repeatable: true,
    // The new name may be in several places on the page, and the first is enough.
    message: (page) => page.getByText('Northgate Two').first(),
    typed: inputValue('Name'),
    skippedFaults: {
      'slow, with everything else clicked': 'clicking everything else opens another section',
      'page left in the middle': 'the record itself shows the change, without a notice',
    },
    // Changes a setting and the website, neither of which the operator edits here. Both must
    // survive, so a request that sends back the whole record with old values is noticed.
    concurrentChange: (world) => {
      const isBlocked = block('bankOutDisabled')(world);
      northgate(world).company!.companyWebsite = 'https://new.northgate.example';
      return () => isBlocked() && northgate(world).company!.companyWebsite === 'https://new.northgate.example';
    },
  },
  {
    name: 'Operator: approve a client’s document',
    as: idris,
    // Another document is rejected, so approving this one doesn't change whether the client is verified.
    changeWorld: (world) => void (northgate(world).company!.isKYBDone = false),
    goToLastStep: async (page) => {
      await openSection(page, 'KYC documents');
      await askToApprove(page);
    },
    beforeEachClick: askToApprove,
    // Finds the button by its attribute and not by its label, within the question only.
    button: (page) => approvalQuestion(page).locator('[data-main]'),
    request: ['PATCH', /documents\/\d+\/status$/],
    count: (world) => Number(findStatement(world).status === 'approved'),
    message: /Document Approved/,
    // The client has uploaded another file.
    concurrentChange: changeRecord(findStatement, { link: 'statement-forged.pdf' }),
  },
  {
    name: 'Operator: change a client’s limits',
    as: idris,
    // Replaces the whole content of the array in place, so that whatever holds the same array sees
    // it too. The id 801 is the one in the request below, and the largest transaction starts at
    // 500 so that 1000 is a change.
    changeWorld: ({ fxLimits }) =>
      void fxLimits.splice(0, Infinity, {
        id: 801,
        companyId: 501,
        currencyId: 2,
        currencyName: 'GBP',
        minimumTransactionAmount: 10,
        maximumTransactionAmount: 500,
        dailyLimit: 5000,
      }),
    goToLastStep: async (page) => {
      await openSection(page, 'FX limits');
      await page.getByRole('row', { name: /GBP/ }).click();
      await page.getByLabel('Largest transaction').fill('1000');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Save limits' }),
    request: ['PATCH', /fx-limits\/801$/],
    // The inner conversion accepts both '1000' and 1000, and the outer one turns the comparison
    // into 0 or 1.
    count: ({ fxLimits }) => Number(Number(fxLimits[0].maximumTransactionAmount) === 1000),
    repeatable: true,
    message: /Currency Limit Updated Successfully/,
    // Compares the value itself, so the 500 from the prepared record doesn't pass for what was
    // typed.
    typed: async (page) => (await inputValue('Largest transaction')(page)) === '1000',
    concurrentChange: changeRecord(({ fxLimits }) => fxLimits[0], { dailyLimit: 2000 }),
  },
  {
    name: 'Operator: block a client’s outgoing bank payments',
    as: idris,
    goToLastStep: async (page) => {
      await openSection(page, 'Access');
      await page.getByRole('button', { name: 'Edit Blocking policies' }).click();
      await page.getByRole('checkbox', { name: 'Bank payments out' }).check();
      // Saving asks for confirmation first, so the request is sent only by the button in the
      // dialog.
      await page.getByRole('button', { name: 'Save policies' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Remove' }),
    request: ['PATCH', /clients\/101\/policies$/],
    // A setting that was never made is undefined and counts as 0, like false.
    count: (world) => Number(!!settingOf(world, 'bankOutDisabled')),
    message: /Blocking Policies updated successfully/,
    concurrentChange: block('blockB2BTransfer'),
    refusalMessage: /Sorry, a user with these details already exists/,
  },
  {
    name: 'Operator: allow a client to have accounts at a bank',
    as: idris,
    // Starts without the permission, so that checking the box is a real change and the count
    // begins at 0.
    changeWorld: (world) => void (northgate(world).companySettings!.eligibleForCFSB = false),
    goToLastStep: async (page) => {
      await openSection(page, 'Access');
      await page.getByRole('button', { name: 'Edit Local and global accounts' }).click();
      await page.getByRole('checkbox', { name: 'CFSB' }).check();
    },
    // A refusal clears the checkbox.
    beforeEachClick: (page) => page.getByRole('checkbox', { name: 'CFSB' }).check(),
    button: (page) => page.getByRole('button', { name: 'Save accounts' }),
    request: ['PATCH', /clients\/101\/policies$/],
    count: (world) => Number(!!settingOf(world, 'eligibleForCFSB')),
    message: /Blocking Policies updated successfully/,
    concurrentChange: block('blockBeneficiary'),
    refusalMessage: /Sorry, a user with these details already exists/,
  },
  {
    name: 'Operator: revoke a client’s API access',
    as: idris,
    goToLastStep: async (page) => {
      await openSection(page, 'API');
      await page.getByRole('button', { name: 'Revoke access' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Revoke access' }),
    request: ['DELETE', /clients\/101\/api-access$/],
    // Counts the absence of access: 0 while it is enabled, 1 once it is revoked. The client must
    // have an entry in the map, or this throws.
    count: ({ apiAccess }) => Number(!apiAccess.get(101)!.isApiEnabled),
    message: /Access revoked/,
    concurrentChange: 'access is revoked, whatever it was before',
  },
  {
    name: 'Operator: open a bank account for a client',
    as: idris,
    goToLastStep: async (page, world) => {
      // This page is addressed by the company's reference and not by the id 101, so it is read
      // from the world.
      await page.goto(`/admin/users/business/${northgate(world).company!.reference}`);
      await page.getByRole('tab', { name: 'Bank accounts' }).click();
      await page.getByRole('button', { name: 'Add account' }).click();
      await page.getByLabel('Name of the account').fill('Northgate Payroll');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add account' }),
    request: ['POST', /users\/101\/virtual-accounts$/],
    // Accounts are stored within wallets, so those of all wallets are put into one list. A wallet
    // without any counts as an empty list.
    count: ({ money }) => money.wallets.flatMap(({ walletAccounts = [] }) => walletAccounts).length,
    // The number is assigned when the account is opened, so only its fixed part is given and the
    // digits that vary are left open.
    message: (page) => page.getByText(/GB\d\dCLRB040605206\d{3}/),
    typed: inputValue('Name of the account'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Operator: add limits for a client',
    as: idris,
    // Removes the existing limits in place, so that GBP is free for the new record and the count
    // goes from 0 to 1.
    changeWorld: ({ fxLimits }) => void fxLimits.splice(0),
    goToLastStep: async (page) => {
      await openSection(page, 'FX limits');
      await page.getByRole('button', { name: 'Add limits' }).click();
      // 'Currency' is looked up in the dialog only, while its options are searched for in the
      // whole page.
      await page.getByRole('dialog').getByLabel('Currency').click();
      await page.getByRole('option', { name: 'GBP' }).click();
      await page.getByLabel('Largest transaction').fill('1000');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add limits' }),
    request: ['POST', /fx-limits$/],
    count: ({ fxLimits }) => fxLimits.length,
    message: /Currency Limit Set Successfully/,
    typed: async (page) => (await inputValue('Largest transaction')(page)) === '1000',
    concurrentChange: 'the back end keeps one record of limits for each currency, and refuses a second one',
  },
  {
    name: "Operator: change a client's plan",
    as: idris,
    // Leaves the company with exactly one active plan, different from the 'Scale' plan chosen
    // below.
    changeWorld: (world) =>
      void (world.subscriptions[501] = [
        { id: 'sub-1', planId: 'plan-grow', startedAt: '2026-06-01', status: 'active' },
      ]),
    goToLastStep: async (page) => {
      await openPricing(page);
      await page.getByLabel('Move to another plan').click();
      await page.getByRole('option', { name: /Scale/ }).click();
      await page.getByRole('button', { name: 'Change plan now' }).click();
    },
    // 'Change plan' would also match 'Change plan now' on the page behind, so the search stays
    // within the dialog.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Change plan' }),
    request: ['POST', /changeplan$/],
    // The change is counted by the invoice that comes with it, because the number of subscriptions
    // needn't change.
    count: ({ invoices }) => invoices.length,
    message: /Plan changed successfully/,
    similarRecord: 'same',
    // The client has changed the plan.
    concurrentChange: changeRecord(({ subscriptions }) => subscriptions[501][0], { id: 'sub-2', planId: 'plan-scale' }),
  },
  {
    name: 'Operator: assign a client its first plan',
    as: idris,
    // An empty list and not a missing one, because the count reads its length before any plan is
    // assigned.
    changeWorld: (world) => void (world.subscriptions[501] = []),
    goToLastStep: async (page) => {
      await openPricing(page);
      await page.getByLabel('Plan', { exact: true }).click();
      await page.getByRole('option', { name: /Scale/ }).click();
      await page.getByRole('button', { name: 'Assign plan' }).click();
    },
    // The button that opens the question has the same name, hence the dialog.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Assign plan' }),
    request: ['POST', /\/subscriptions$/],
    count: ({ subscriptions }) => subscriptions[501].length,
    message: /Plan assigned successfully/,
    // The client has chosen a plan.
    concurrentChange: ({ subscriptions }) => {
      subscriptions[501] = [{ id: 'sub-1', planId: 'plan-grow', startedAt: '2026-06-01', status: 'active' }];
      // Requires both the number and the plan: it fails when a second subscription is added beside
      // the client's choice, and also when one takes its place.
      return () => subscriptions[501].length === 1 && subscriptions[501][0].planId === 'plan-grow';
    },
  },
  {
    name: 'Operator: change a lock-in rule',
    as: idris,
    goToLastStep: async (page) => {
      await openSection(page, 'Lock-in rules');
      // The percent sign picks a row with a rule and passes over the header. The first such row
      // has to be the first rule in the world, which the count reads.
      await page.getByRole('row', { name: /%/ }).first().click();
      await page.getByLabel('Locked per trade').fill('12');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Save rule' }),
    request: ['PATCH', /lock-in-rules\/\d+$/],
    count: ({ lockInRules }) => Number(Number(lockInRules[0].tradeLockedPercent) === 12),
    repeatable: true,
    message: /Lock-In Rule Updated Successfully/,
    // The field can already contain the old percentage, so only the new one counts as typed.
    typed: async (page) => (await inputValue('Locked per trade')(page)) === '12',
    concurrentChange: changeRecord(({ lockInRules }) => lockInRules[0], { tradeLockedPercent: 33 }),
  },
  {
    name: 'Operator: refund an invoice',
    as: idris,
    // Makes all invoices open to a refund, so that there is a button for the first one and the
    // count starts at 0.
    changeWorld: ({ invoices }) => invoices.forEach((invoice) => (invoice.isRefunded = false)),
    goToLastStep: async (page) => {
      await openPricing(page);
      await page
        .getByRole('button', { name: /^Refund/ })
        .first()
        .click();
    },
    // The dialog's button begins with the same word as those in the list behind it.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Refund/ }),
    request: ['POST', /refund$/],
    count: ({ invoices }) => invoices.filter(({ isRefunded }) => isRefunded).length,
    message: /Invoice amount refunded successfully/,
    similarRecord: 'same',
    // Someone else has refunded all the invoices in the meantime, including the one in question.
    // The check holds as long as none of them has been set back.
    concurrentChange: ({ invoices }) => {
      invoices.forEach((invoice) => (invoice.isRefunded = true));
      return () => invoices.every(({ isRefunded }) => isRefunded);
    },
  },
];
