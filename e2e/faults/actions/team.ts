/*
 * Describes what a company's administrator does with its members, from adding one to setting a
 * password, and how a company starts its team. Each entry fills in the page up to the last click,
 * and its count then reads the outcome from the world: from the list of people, or for a new team
 * from the set of companies without one. What a colleague might do meanwhile is given either as a
 * function that changes the world and returns a check, or as a sentence saying why it can't
 * matter.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { EUserStatus } from '../../../src/app/core/session/user.profile';
import type { Action } from '../action';
import { ADDS_NEW_RECORD, mara, finalChange, inputValue } from './steps';

/**
 * Returns the profile and not the person around it, because the status sits there. It's the live
 * object: finalChange writes the new status into it and later compares this whole profile with its
 * JSON from just after that change.
 */
const findSana = ({ people }: World) => people.find(({ record }) => record.id === 114)!.record.profile!;
/**
 * One locator serves both the panel for adding and the one for editing. Where several buttons in
 * the dialog begin with either word, the last one is taken.
 */
const saveButton = (page: Page) =>
  page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Add|Save)/ })
    .last();

export const team: Action[] = [
  {
    name: 'Add a member to a company',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/kit/people');
      await page.getByRole('button', { name: 'Add member' }).click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('First name').fill('Lena');
      await panel.getByLabel('Last name').fill('Moss');
      await panel.getByLabel(/Email/).fill('lena@northgate.example');
      await panel.getByPlaceholder('Enter phone number').fill('020 7946 0958');
      await panel.getByRole('combobox', { name: 'Role' }).click();
      // Looked up in the page and not in the panel, so that it's found even if the list is drawn
      // outside the dialog.
      await page.getByRole('option', { name: 'Approver' }).click();
    },
    button: saveButton,
    request: ['POST', /companies\/501\/users/],
    // Covers the people of all companies, so one added member raises it by exactly one.
    count: ({ people }) => people.length,
    message: /Profile added successfully/,
    typed: inputValue('First name'),
    concurrentChange: ADDS_NEW_RECORD,
  },
  {
    name: 'Edit a member',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/kit/people');
      // A click fails when several buttons match, so the exact name keeps out any longer one that
      // contains these words.
      await page.getByRole('button', { name: 'Edit member', exact: true }).click();
      await page.getByRole('dialog').getByLabel('First name').fill('Jonah');
    },
    button: saveButton,
    code: 'after',
    request: ['PATCH', /companies\/501\/users\/102/],
    // Counts by the name typed above. Saving the same form again finds the same person, so the
    // figure stays put on a repeat.
    count: ({ people }) => people.filter(({ record }) => record.profile?.firstName === 'Jonah').length,
    repeatable: true,
    message: /Profile updated successfully/,
    // A colleague blocks the member while the name is being edited. The check looks at the status
    // alone, so the new name may be saved, but a save that also wrote back the old status would
    // fail it.
    concurrentChange: ({ people }) => {
      const member = people.find(({ record }) => record.id === 102)!;
      member.record.profile!.status = EUserStatus.BLOCKED;
      return () => member.record.profile!.status === EUserStatus.BLOCKED;
    },
    typed: inputValue('First name'),
  },
  {
    name: 'Block a member',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/team');
      await page.getByRole('row', { name: /Sana Qureshi/ }).click();
      await page.getByRole('button', { name: 'More actions' }).click();
      await page.getByRole('menuitem', { name: 'Block member' }).click();
      // The row, this phrase, the button's name, the id in the request and the id in findSana all
      // mean the same member, so they have to be changed together.
      await page.getByRole('textbox', { name: /to confirm/ }).fill("block Sana's profile");
    },
    button: (page) => page.getByRole('button', { name: "Block Sana's profile" }),
    request: ['PATCH', /companies\/501\/users\/114/],
    // A member whom the concurrent change has set to deleted isn't counted here. If the block
    // still went through, the figure would rise and the profile would no longer equal its JSON.
    count: ({ people }) => people.filter(({ record }) => record.profile?.status === 'BLOCKED').length,
    repeatable: true,
    message: /Account successfully blocked/,
    concurrentChange: finalChange(findSana, { status: EUserStatus.DELETED }),
  },
  {
    name: 'Set a member’s password',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/team');
      await page.getByRole('row', { name: /Sana Qureshi/ }).click();
      await page.getByRole('button', { name: 'More actions' }).click();
      await page.getByRole('menuitem', { name: 'Set a password', exact: true }).click();
      await page.getByLabel('New password').fill('Quarry-5519');
      await page.getByLabel('Repeat it').fill('Quarry-5519');
    },
    button: (page) => page.getByRole('button', { name: 'Set password' }),
    request: ['POST', /users\/profiles\/\d+\/password/],
    // Finds the password wherever it was stored, so nobody may have it beforehand. A repeat sets
    // the same text and leaves the figure at 1.
    count: ({ people }) => people.filter(({ password }) => password === 'Quarry-5519').length,
    repeatable: true,
    message: /Password updated/,
    typed: inputValue('Repeat it'),
    concurrentChange: 'the password that was set last applies',
  },
  {
    name: 'Start a team',
    as: 'iris@brightwater.example',
    // The company has to be without a team, or there would be nothing to start. The void drops the
    // set that add returns.
    changeWorld: ({ companiesWithoutTeam }) => void companiesWithoutTeam.add(611),
    goToLastStep: (page) => page.goto('/platform/team'),
    button: (page) => page.getByRole('button', { name: 'Start a team' }),
    request: ['POST', /company\/multi-user/],
    // Goes from 0 to 1 when this one company leaves the set. Other companies in it make no
    // difference.
    count: ({ companiesWithoutTeam }) => Number(!companiesWithoutTeam.has(611)),
    message: (page) => page.getByRole('row', { name: /Iris Calder/ }),
    skippedFaults: { 'page left in the middle': 'leaving leads to this same page' },
    concurrentChange: 'all that matters is whether there’s a team',
  },
];
