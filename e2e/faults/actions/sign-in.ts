/*
 * Describes the steps of signing in, resetting a password and signing out as a list of entries,
 * each holding a way to the last step, the button to press, the request it sends and the sign of
 * success. Two helpers build on each other: enterPassword starts with typePassword, so the entries
 * that need the code step pass through the same form first. All of it plays out for the user whose
 * address is mara. Where an entry has a count, it's read from the sandbox world rather than from
 * the page.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { PASSWORD } from '../../../sandbox/world/people';
import type { Action } from '../action';
import { mara, inputValue } from './steps';

async function typePassword(page: Page): Promise<void> {
  await page.goto('/auth/login');
  await page.getByLabel('Email address').fill(mara);
  // A label is matched in part by default, so without the exact match any longer label containing
  // this word would match too, and filling fails on two matches.
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
}

async function enterPassword(page: Page): Promise<void> {
  await typePassword(page);
  await page.getByRole('button', { name: 'Sign in' }).click();
  // The click is over before the next step is drawn. Callers go on at once, so this returns only
  // when the first digit field can be seen.
  await page.getByLabel('Digit 1').waitFor();
}

/**
 * Looks the person up afresh on each call, so callers see the current reference and password.
 * People without a profile are passed over; with no match at all, reading from the result throws.
 */
const findMara = ({ people }: World) => people.find(({ record }) => record.profile?.email === mara)!;

export const signIn: Action[] = [
  {
    name: 'Sign in: password',
    goToLastStep: typePassword,
    button: (page) => page.getByRole('button', { name: 'Sign in' }),
    request: ['POST', /users\/login/],
    repeatable: true,
    needsResponse: true,
    // Success shows as the next step of the form, not as a text: it's the same field that
    // enterPassword waits for.
    message: (page) => page.getByLabel('Digit 1'),
    typed: inputValue('Email address'),
    concurrentChange: 'it only concerns the user’s own session',
  },
  {
    name: 'Sign in: one-time code',
    goToLastStep: enterPassword,
    button: (page) => page.getByLabel('Digit 1'),
    code: 'last',
    request: ['POST', /verify-otp/],
    // Counts the sessions of everyone in the world, so one sign-in raises the figure by one.
    count: ({ sessions }) => sessions.size,
    repeatable: true,
    needsResponse: true,
    message: (page) => page.getByRole('button', { name: 'Profile, Mara Okafor' }),
    concurrentChange: 'it only concerns the user’s own session',
  },
  {
    name: 'Ask for a new code at sign-in',
    // The button for a new code is looked for on the code step, so the password has to be accepted
    // first.
    goToLastStep: async (page) => {
      await enterPassword(page);
      await page.getByRole('button', { name: 'Didn’t receive verification code?' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Email' }),
    request: ['POST', /resend-otp/],
    repeatable: true,
    message: /Sent to mara@northgate.example/,
    concurrentChange: 'it only concerns the user’s own session',
  },
  {
    name: 'Ask for a link to reset the password',
    goToLastStep: async (page) => {
      await page.goto('/auth/forgot-password');
      await page.getByLabel('Email address').fill(mara);
    },
    // Matches both "Send link" and "Send again", so the same locator still finds the button if its
    // label changes from one to the other.
    button: (page) => page.getByRole('button', { name: /^Send (link|again)/ }),
    request: ['POST', /forgot-password/],
    repeatable: true,
    message: /Password reset instruction was sent/,
    typed: inputValue('Email address'),
    concurrentChange: 'it only concerns the user’s own session',
  },
  {
    name: 'Set a new password',
    goToLastStep: async (page, world) => {
      // The address carries the reference as it is at this moment. The expiry below overwrites it
      // in the world, after which the open page holds one that no longer belongs to the record.
      await page.goto(`/auth/reset-password/${findMara(world).record.reference}`);
      await page.getByLabel('New password').fill('Harbour 27');
      await page.getByLabel('Repeat it').fill('Harbour 27');
    },
    button: (page) => page.getByRole('button', { name: 'Save password' }),
    request: ['POST', /reset-password\//],
    // Gives 0 before the change and 1 after it. Saving the same password twice still gives 1,
    // because the password is compared and not the number of requests.
    count: (world) => Number(findMara(world).password === 'Harbour 27'),
    repeatable: true,
    message: /Password changed successfully/,
    refusalMessage: /Something went wrong, please try again/,
    typed: inputValue('New password'),
    expiry: {
      simulate: (world) => void (findMara(world).record.reference = 'gone'),
      message: /Something went wrong, please try again/,
    },
    concurrentChange: 'it only concerns the user’s own session',
  },
  {
    name: 'Sign out',
    as: mara,
    // The menu has to be open before the button below can be found, as that is an item in it.
    goToLastStep: async (page) => {
      await page.goto('/platform/dashboard');
      await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
    },
    button: (page) => page.getByRole('menuitem', { name: 'Sign out' }),
    request: ['POST', /users\/logout/],
    // Negative, so that the figure goes up when a session ends: with two sessions it's -2, and
    // after one sign-out -1.
    count: ({ sessions }) => -sessions.size,
    message: (page) => page.getByRole('button', { name: 'Sign in' }),
    refusalMessage: /We are sorry/,
    skippedFaults: {
      offline: 'it’s retried after a second, when the connection may be back',
      'never arrived': 'it’s retried at once',
      'page left in the middle': 'it leads to the sign-in page from any page',
    },
    concurrentChange: 'it only concerns the user’s own session',
  },
];
