import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { PASSWORD } from '../../../sandbox/world/people';
import type { Action } from '../action';
import { mara, inputValue } from './steps';

async function typePassword(page: Page): Promise<void> {
  await page.goto('/auth/login');
  await page.getByLabel('Email address').fill(mara);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
}

async function enterPassword(page: Page): Promise<void> {
  await typePassword(page);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByLabel('Digit 1').waitFor();
}

const findMara = ({ people }: World) => people.find(({ record }) => record.profile?.email === mara)!;

export const signIn: Action[] = [
  {
    name: 'Sign in: password',
    goToLastStep: typePassword,
    button: (page) => page.getByRole('button', { name: 'Sign in' }),
    request: ['POST', /users\/login/],
    repeatable: true,
    needsAnswer: true,
    told: (page) => page.getByLabel('Digit 1'),
    typed: inputValue('Email address'),
    meanwhile: 'it only concerns the user’s own session',
  },
  {
    name: 'Sign in: one-time code',
    goToLastStep: enterPassword,
    button: (page) => page.getByLabel('Digit 1'),
    code: 'last',
    request: ['POST', /verify-otp/],
    count: ({ sessions }) => sessions.size,
    repeatable: true,
    needsAnswer: true,
    told: (page) => page.getByRole('button', { name: 'Profile, Mara Okafor' }),
    meanwhile: 'it only concerns the user’s own session',
  },
  {
    name: 'Ask for a new code at sign-in',
    goToLastStep: async (page) => {
      await enterPassword(page);
      await page.getByRole('button', { name: 'Didn’t receive verification code?' }).click();
    },
    button: (page) => page.getByRole('button', { name: 'Email' }),
    request: ['POST', /resend-otp/],
    repeatable: true,
    told: /Sent to mara@northgate.example/,
    meanwhile: 'it only concerns the user’s own session',
  },
  {
    name: 'Ask for a link to reset the password',
    goToLastStep: async (page) => {
      await page.goto('/auth/forgot-password');
      await page.getByLabel('Email address').fill(mara);
    },
    button: (page) => page.getByRole('button', { name: /^Send (link|again)/ }),
    request: ['POST', /forgot-password/],
    repeatable: true,
    told: /Password reset instruction was sent/,
    typed: inputValue('Email address'),
    meanwhile: 'it only concerns the user’s own session',
  },
  {
    name: 'Set a new password',
    goToLastStep: async (page, world) => {
      await page.goto(`/auth/reset-password/${findMara(world).record.reference}`);
      await page.getByLabel('New password').fill('Harbour 27');
      await page.getByLabel('Repeat it').fill('Harbour 27');
    },
    button: (page) => page.getByRole('button', { name: 'Save password' }),
    request: ['POST', /reset-password\//],
    count: (world) => Number(findMara(world).password === 'Harbour 27'),
    repeatable: true,
    told: /Password changed successfully/,
    refusal: /Something went wrong, please try again/,
    typed: inputValue('New password'),
    expiry: {
      simulate: (world) => void (findMara(world).record.reference = 'gone'),
      told: /Something went wrong, please try again/,
    },
    meanwhile: 'it only concerns the user’s own session',
  },
  {
    name: 'Sign out',
    as: mara,
    goToLastStep: async (page) => {
      await page.goto('/platform/dashboard');
      await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
    },
    button: (page) => page.getByRole('menuitem', { name: 'Sign out' }),
    request: ['POST', /users\/logout/],
    count: ({ sessions }) => -sessions.size,
    told: (page) => page.getByRole('button', { name: 'Sign in' }),
    refusal: /We are sorry/,
    spared: {
      offline: 'it’s retried after a second, when the connection may be back',
      'never arrived': 'it’s retried at once',
      'page left in the middle': 'it leads to the sign-in page from any page',
    },
    meanwhile: 'it only concerns the user’s own session',
  },
];
