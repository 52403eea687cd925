/*
 * Describes the account actions that the fault tests repeat under failing conditions: changing
 * plan, changing the password and setting up an authenticator app. Each entry prepares `world`,
 * brings the page to the point where one click is left and names the request that click sends. The
 * plan changes also count their result in `world`, which reveals an action that was done twice.
 * The two personal ones state in words why no colleague's change can matter.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { PASSWORD } from '../../../sandbox/world/people';
import { totp } from '../../../sandbox/world/totp';
import type { Action } from '../action';
import { mara, finalChange, inputValue } from './steps';

/**
 * Leaves company 501 with a single subscription to the second plan, so it can move either up to
 * Scale or down to Start. `void` drops the assigned value, since the callback returns nothing.
 */
const startOnGrow = ({ subscriptions, plans }: World) =>
  void (subscriptions[501] = [{ id: 'sub-501', planId: plans[1].id, startedAt: '2026-02-01T00:00:00.000Z' }]);
/**
 * Returns a counter for one plan. A change that is carried out once adds one entry for the new
 * plan; one carried out twice would add two.
 */
const countOnPlan =
  (id: string) =>
  ({ subscriptions }: World) =>
    subscriptions[501].filter(({ planId }) => planId === id).length;
/** A colleague has already changed the plan. */
const movedToScale = finalChange(({ subscriptions }) => subscriptions[501][0], { planId: 'plan-scale' });
/**
 * Matches the start of the label only, so both the upgrade and the downgrade can use it.
 */
const changeButton = (page: Page) => page.getByRole('dialog').getByRole('button', { name: /^Change to/ });

/** The page tells the user which password to try. */
const cannotBeChecked = 'Nobody can check whether a password has changed.';

/** Enters the code that an authenticator app would now show for the secret on the page. */
async function enterAppCode(page: Page): Promise<void> {
  // The secret is read from the page because it's created during the setup. It consists of 32
  // characters from A to Z and 2 to 7, the Base32 alphabet.
  const secret = await page.getByText(/^[A-Z2-7]{32}$/).innerText();
  // Clears what an earlier try left behind. The code also depends on the time, so it's worked out
  // afresh before each click.
  await page.getByLabel('Digit 1').fill('');
  await page.getByLabel('Digit 1').pressSequentially(totp(secret));
}

export const account: Action[] = [
  {
    name: 'Upgrade the plan',
    as: mara,
    changeWorld: startOnGrow,
    goToLastStep: async (page) => {
      await page.goto('/platform/subscriptions');
      await page.getByRole('button', { name: 'Upgrade' }).click();
    },
    button: changeButton,
    request: ['POST', /subscriptions\/501\/upgrade/],
    count: countOnPlan('plan-scale'),
    message: /You have successfully switched to the Scale plan/,
    similarRecord: 'same',
    concurrentChange: movedToScale,
  },
  {
    name: 'Downgrade the plan',
    as: mara,
    changeWorld: startOnGrow,
    goToLastStep: async (page) => {
      await page.goto('/profile/settings');
      await page.getByRole('button', { name: 'Subscription' }).click();
      await page.getByRole('tab', { name: 'Start' }).click();
      await page.getByRole('button', { name: 'Downgrade' }).click();
    },
    button: changeButton,
    request: ['POST', /subscriptions\/501\/downgrade/],
    count: countOnPlan('plan-start'),
    message: /You have successfully switched to the Start plan/,
    concurrentChange: movedToScale,
  },
  {
    name: 'Change the password',
    as: mara,
    // Resets the password in `world` to the one typed as the current password, so the form is
    // accepted.
    changeWorld: ({ people }) => void (people.find(({ record }) => record.id === 101)!.password = PASSWORD),
    goToLastStep: async (page) => {
      await page.goto('/profile/password');
      await page.getByLabel('Current password', { exact: true }).fill(PASSWORD);
      await page.getByLabel('New password', { exact: true }).fill('spring-tides-4');
      await page.getByLabel('Repeat new password', { exact: true }).fill('spring-tides-4');
    },
    button: (page) => page.getByRole('button', { name: 'Change password' }),
    request: ['POST', /profile\/password/],
    repeatable: true,
    message: /Password updated/,
    typed: inputValue('New password'),
    skippedFaults: {
      'response lost': cannotBeChecked,
      'response lost at the gateway': cannotBeChecked,
      'connection lost during the action': cannotBeChecked,
    },
    concurrentChange: 'it only concerns the user’s own password',
  },
  {
    name: 'Set up an authenticator app',
    as: 'idris@lumra.example',
    // Removes the operator's authenticator and profile settings, so the page offers the setup from
    // the start.
    changeWorld: ({ people }) => {
      const operator = people.find(({ record }) => record.id === 1)!;
      operator.authenticator = undefined;
      operator.record.profileSettings = {};
    },
    goToLastStep: async (page) => {
      await page.goto('/profile/settings');
      await page.getByRole('button', { name: 'Authenticator' }).click();
      await enterAppCode(page);
    },
    button: (page) => page.getByRole('button', { name: 'Confirm code' }),
    beforeEachClick: enterAppCode,
    request: ['POST', /profile\/authenticator$/],
    // The text may appear more than once, and a locator that matches several elements would fail
    // the check.
    message: (page) => page.getByText('Your authenticator app is set up').first(),
    concurrentChange: 'it only concerns the user’s own app',
  },
];
