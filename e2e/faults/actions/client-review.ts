/*
 * Lists what an operator does while reviewing clients. Page functions drive the browser through
 * Playwright up to the button that sends the request, while the world functions read and alter the
 * sandbox's records directly, so both sides have to mean the same client, document or change. A
 * count gives a number that goes up when the action takes effect. Where a concurrent change is a
 * function, it edits the world at once and returns a check that looks again when it's called.
 */
import type { Page } from '@playwright/test';

import { EProfileActionStatus } from '../../../src/app/domain/onboarding/profile.action';
import { EOnboardingStatusV4 } from '../../../src/app/domain/onboarding/onboarding.record';
import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import { idris, ADDS_NEW_RECORD, inputValue } from './steps';

/**
 * Used as profile id and company id in the address and as the key of the onboarding record. The
 * request pattern for deleting a document spells out 640 too, so both have to change together.
 */
const HALDEN_ID = 640;
const openReview = async (page: Page) => {
  await page.goto(`/admin/onboarding/profile/${HALDEN_ID}?companyId=${HALDEN_ID}`);
  await page.getByRole('tab', { name: 'Onboarding' }).click();
};
const openChanges = async (page: Page) => {
  await page.goto('/admin/onboarding/profile');
  await page.getByRole('tab', { name: 'Client Changes' }).click();
  await page.getByRole('row', { name: /telephone/i }).click();
};
/**
 * Looks the record up afresh on each call, so counts and checks see the current one. Without
 * client 640 in the world, reading a property of the result throws.
 */
const record = ({ onboarding }: World) => onboarding.get(HALDEN_ID)!;

/**
 * Takes the field now and the world later, so an entry can use the result as its concurrent
 * change. The check rereads the very action it rejected, and turns false once that object gets
 * another status.
 */
const rejectChange = (field: string) => (world: World) => {
  const change = world.profileChanges[0].action.find((action) => action.field === field)!;
  change.status = EProfileActionStatus.REJECTED;
  return () => change.status === EProfileActionStatus.REJECTED;
};

export const clientReview: Action[] = [
  {
    name: 'Operator: approve a client',
    as: idris,
    changeWorld: (world) => {
      record(world).isUBOCheck = true;
      record(world).company!.isCompanyDetailsApproved = true;
    },
    goToLastStep: openReview,
    button: (page) => page.getByRole('button', { name: 'Approve client' }),
    request: ['POST', /companies\/\d+\/access/],
    // Turns the comparison into 0 or 1, so approving twice still counts as 1.
    count: (world) => Number(record(world).status === 'APPROVED'),
    message: /Access granted successfully/,
    concurrentChange: (world) => {
      record(world).status = EOnboardingStatusV4.REJECTED;
      return () => record(world).status === EOnboardingStatusV4.REJECTED;
    },
  },
  {
    name: 'Operator: reject a client',
    as: idris,
    goToLastStep: async (page) => {
      await openReview(page);
      // Names match by substring unless exact is set, so a plain Reject would also match a longer
      // name such as Reject client.
      await page.getByRole('button', { name: 'Reject', exact: true }).click();
      await page.getByRole('dialog').getByLabel('Reason').fill('Junk uploads');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Reject client' }),
    request: ['POST', /companies\/\d+\/access/],
    count: (world) => Number(record(world).status === 'REJECTED'),
    message: /Access revoked successfully/,
    // Leaves the status alone and adds a document that wasn't there when the operator opened the
    // review. The check holds as long as the client hasn't been rejected.
    concurrentChange: (world) => {
      record(world).companyDocuments!.push({ id: 99, typeId: 11, link: 'what-was-missing.pdf' });
      return () => record(world).status !== EOnboardingStatusV4.REJECTED;
    },
  },
  {
    name: 'Operator: delete an onboarding document',
    as: idris,
    goToLastStep: async (page) => {
      await openReview(page);
      await page.getByRole('button', { name: 'More for Bank statement' }).click();
      await page.getByRole('menuitem', { name: 'Delete' }).click();
      await page.getByRole('dialog').getByLabel('Reason').fill('Outdated');
    },
    // Fills in the reason just when the field is empty, so text left from an earlier try stays
    // untouched.
    beforeEachClick: async (page) => {
      const reason = page.getByRole('dialog').getByLabel('Reason');
      if (!(await reason.inputValue())) await reason.fill('Outdated');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete document' }),
    request: ['POST', /companies\/640$/],
    // Counts deletions from a start of three documents: 3 - 3 = 0 before, 3 - 2 = 1 after. Another
    // starting number shifts the result.
    count: (world) => 3 - record(world).companyDocuments!.length,
    message: /Saved|Document deleted/,
    concurrentChange: (world) => {
      // A document may lack a link, hence the optional call. The check compares by object, so the
      // new link doesn't affect it.
      const statement = record(world).companyDocuments!.find(({ link }) => link?.includes('statement'))!;
      statement.link = 'new-statement.pdf';
      return () => record(world).companyDocuments!.includes(statement);
    },
  },
  {
    name: 'Operator: accept one of a client’s changes',
    as: idris,
    goToLastStep: openChanges,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: /^Accept.*telephone/i }),
    request: ['PATCH', /\/8701\/field$/],
    count: ({ profileChanges }) =>
      profileChanges[0].action.filter(({ field, status }) => field === 'telephone' && status === 'approved').length,
    // Looks for the word inside the telephone item, so another field that shows Approved can't
    // pass for this one.
    message: (page) =>
      page
        .getByRole('dialog')
        .getByRole('listitem')
        .filter({ hasText: /telephone/i })
        .getByText('Approved'),
    concurrentChange: rejectChange('telephone'),
  },
  {
    name: 'Operator: accept all of a client’s changes',
    as: idris,
    goToLastStep: openChanges,
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Accept all' }),
    request: ['PATCH', /\/8701$/],
    // Counts whole profile changes, not their fields, whereas the concurrent change rejects a
    // single field inside the first of them.
    count: ({ profileChanges }) => profileChanges.filter(({ status }) => status === 'approved').length,
    message: /User profile updated/,
    concurrentChange: rejectChange('telephone'),
  },
  {
    name: 'Operator: add someone to the officer list',
    as: idris,
    goToLastStep: async (page) => {
      await openReview(page);
      await page.getByRole('button', { name: /^UBO check/ }).click();
      await page.getByRole('button', { name: 'Add to officer list' }).click();
      const panel = page.getByRole('dialog');
      for (const [field, text] of [
        ['Full name', 'Liv Moen'],
        ['Email', 'liv@haldenmarine.example'],
        ['Phone number', '41234567'],
        ['Date of birth', '01/02/1980'],
        ['Position', 'Owner'],
      ])
        await panel.getByRole('textbox', { name: field }).fill(text);
      await panel.getByRole('combobox', { name: 'Country' }).fill('Norway');
      // The option is looked up on the page, so the list may open outside the dialog. Taking the
      // first avoids an error when several names contain Norway.
      await page.getByRole('option', { name: 'Norway' }).first().click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add owner' }),
    request: ['POST', /\/officers$/],
    count: ({ officers }) => officers.length,
    message: /Shareholder Added Successfully/,
    typed: inputValue('Full name'),
    // Keeps the rest of the body, email and phone number included, so the two officers differ in
    // name alone.
    similarRecord: (body) => ({ ...body, fullName: 'Ola Berg' }),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Operator: add an applicant',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/onboarding/profile');
      await page.getByRole('button', { name: 'Add applicant' }).first().click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('Company name').fill('Fjordline Ropes');
      await panel.getByLabel('First name').fill('Liv');
      await panel.getByLabel('Last name').fill('Moen');
      await panel.getByPlaceholder('Enter phone number').fill('020 7946 0958');
      await panel.getByLabel('Email').fill('liv@fjordline.example');
      await panel.getByLabel('Password', { exact: true }).fill('Sandbox-2026');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add applicant' }),
    request: ['POST', /admin\/clients$/],
    count: ({ people }) => people.filter((person) => person.record.profile?.email === 'liv@fjordline.example').length,
    message: (page) => page.getByText('Fjordline Ropes').first(),
    typed: async (page) => (await page.getByLabel('Company name').inputValue()) === 'Fjordline Ropes',
    concurrentChange: 'Nobody else knows about the applicant yet.',
  },
];
