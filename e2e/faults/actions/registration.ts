/*
 * Describes the path from a visitor's company details to an open account: registering, confirming
 * or changing the email address, choosing a password, and inviting a representative. No entry
 * names a user to act as. The first one fills in the form from the start, while the others have
 * addRegistration place a half-finished registration in the world and open it by its address. That
 * lets each stage be reached without going through the ones before it.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import type { Action } from '../action';
import { inputValue } from './steps';

/**
 * Builds a changeWorld function that adds one registration. The overrides come last and so replace
 * the defaults, in which neither the email address nor the phone is confirmed. The id must stay
 * "reg-1", because the pages and requests below contain it.
 */
const addRegistration = (overrides: object) => (world: World) =>
  void world.registrations.push({
    id: 'reg-1',
    firstName: 'Lena',
    lastName: 'Moss',
    country: 'United Kingdom',
    companyName: 'Mossgate',
    companyNumber: '',
    companyEmail: 'lena@mossgate.tech',
    companyTelephone: '+44-2079460958',
    moreInfo: 'Event',
    isEmailVerified: false,
    isPhoneVerified: false,
    ...overrides,
  });

/** A refusal clears the checkbox. */
async function tickRobotCheck(page: Page): Promise<void> {
  const checkbox = page.getByLabel('I am not a robot');
  // The box may be cleared a moment after a refusal, so its state is read after half a second
  // instead of at once.
  await page.waitForTimeout(500);
  // count is asked first because isChecked would wait for a box that the page does not have. A box
  // that is already ticked is left alone.
  if ((await checkbox.count()) && !(await checkbox.isChecked())) await checkbox.check();
}

/**
 * Setting the length to 0 empties the existing array instead of replacing it, so anything else
 * that holds the array sees it empty as well.
 */
const expiry = { simulate: (world: World) => void (world.registrations.length = 0), message: /expired/ };

export const registration: Action[] = [
  {
    name: 'Register: company details',
    // Leaves the robot check unticked, since beforeEachClick ticks it before the button is
    // pressed.
    goToLastStep: async (page) => {
      await page.goto('/auth/register');
      await page.getByLabel('First name').fill('Lena');
      await page.getByLabel('Last name').fill('Moss');
      await page.getByLabel('Company name').fill('Mossgate');
      await page.getByPlaceholder('Enter phone number').fill('020 7946 0958');
      await page.getByLabel('Where did you hear').click();
      await page.getByRole('option', { name: 'Event' }).click();
      await page.getByLabel('Company email').fill('lena@mossgate.tech');
    },
    button: (page) => page.getByRole('button', { name: 'Continue' }),
    beforeEachClick: tickRobotCheck,
    request: ['POST', /users\/register$/],
    count: ({ registrations }) => registrations.length,
    repeatable: true,
    needsResponse: true,
    message: /It goes to l••••a@mossgate.tech/,
    typed: inputValue('Company email'),
    concurrentChange: 'nobody else is involved in a registration',
  },
  {
    name: 'Register: confirm the email address with a code',
    changeWorld: addRegistration({}),
    goToLastStep: async (page) => {
      await page.goto('/auth/register/reg-1');
      // The page must show where the code was sent before a digit is typed.
      await page.getByText('It goes to').waitFor();
    },
    button: (page) => page.getByLabel('Digit 1'),
    code: 'last',
    request: ['POST', /ghost-otp\/verify/],
    // Counts confirmed addresses, not registrations: the prepared one starts unconfirmed, so it
    // adds 0 at first and 1 after the code.
    count: ({ registrations }) => registrations.filter(({ isEmailVerified }) => isEmailVerified).length,
    message: /It goes to \+44/,
    expiry,
    concurrentChange: 'nobody else is involved in a registration',
  },
  {
    name: 'Register: change the email address',
    changeWorld: addRegistration({}),
    goToLastStep: async (page) => {
      await page.goto('/auth/register/reg-1');
      await page.getByRole('button', { name: 'Change address' }).click();
      await page.getByRole('dialog').getByLabel('Company email').fill('office@mossgate.tech');
    },
    // The dialog limits the search to the button that belongs to the new address.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Send code' }),
    request: ['PATCH', /users\/register\/reg-1/],
    // The registration starts with another address, so it counts 0 before the change and 1 after
    // it. Sending the same change again leaves it at 1.
    count: ({ registrations }) =>
      registrations.filter(({ companyEmail }) => companyEmail === 'office@mossgate.tech').length,
    repeatable: true,
    message: /It goes to o••••e@mossgate.tech/,
    typed: inputValue('Company email'),
    expiry,
    concurrentChange: 'nobody else is involved in a registration',
  },
  {
    name: 'Register: choose a password, which opens the account',
    changeWorld: addRegistration({ isEmailVerified: true, isPhoneVerified: true }),
    // Both confirmations are already set in the world, so the page asks for the password without
    // any code.
    goToLastStep: async (page) => {
      await page.goto('/auth/register/reg-1');
      await page.getByLabel('Choose a password').fill('Mossgate-2026');
    },
    button: (page) => page.getByRole('button', { name: 'Create account' }),
    beforeEachClick: tickRobotCheck,
    request: ['POST', /register\/reg-1\/complete/],
    // Counts people instead of registrations, because completing a registration is what creates
    // the person who can sign in.
    count: ({ people }) => people.length,
    // Either sign of an open account is enough, the heading of the next page or the text that says
    // so.
    message: (page) =>
      page.getByRole('heading', { name: 'What you will need' }).or(page.getByText('Your account is open')),
    typed: inputValue('Choose a password'),
    expiry,
    concurrentChange: 'nobody else is involved in a registration',
  },
  {
    name: 'Invite the authorised representative',
    changeWorld: addRegistration({}),
    goToLastStep: async (page) => {
      await page.goto('/auth/register/reg-1');
      // Two buttons come before the form: the first leads to the invitation and the second opens
      // its fields.
      await page.getByRole('button', { name: 'Invite them to finish' }).click();
      await page.getByRole('button', { name: 'Invite someone' }).click();
      await page.getByLabel('First name').fill('Otto');
      await page.getByLabel('Last name').fill('Moss');
      await page.getByLabel('Email').fill('otto@mossgate.tech');
      await page.getByPlaceholder('Enter phone number').fill('020 7946 0959');
      await page.getByRole('button', { name: 'Continue' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Send invitation' }),
    request: ['POST', /users\/invitations/],
    // Counts registrations, not invitations, so the number moves only when a registration is added
    // or removed.
    count: ({ registrations }) => registrations.length,
    repeatable: true,
    message: /The invitation is on its way/,
    concurrentChange: 'nobody else is involved in a registration',
  },
];
