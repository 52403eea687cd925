/*
 * Changes profile settings in a browser and compares the result with `world`, the sandbox's data,
 * which the tests also edit directly. The authenticator tests take the secret from the screen and
 * compute a valid code from it with `totp`. Editing `world` while a page is open stands for
 * something done in another window. The page reports an outcome first, and the data behind it is
 * checked afterwards.
 */
import { PASSWORD } from '../sandbox/world/people';
import { totp } from '../sandbox/world/totp';
import { expect, expectAccessible, signIn, test } from './test';

test('an operator sets up an authenticator app with the secret on screen', async ({ page, world }) => {
  const idris = world.people.find(({ record }) => record.id === 1)!;
  // Without a registered secret in his settings, the page offers the set-up.
  idris.record.profileSettings = {};
  await signIn(page, 'idris@lumra.example');
  await page.goto('/profile/settings');
  await page.getByRole('button', { name: 'Authenticator' }).click();
  // The secret is 32 characters of the Base32 alphabet, A to Z and 2 to 7, so the pattern finds it
  // without a label.
  const secret = await page.getByText(/^[A-Z2-7]{32}$/).innerText();
  await page.getByLabel('Digit 1').pressSequentially('000000');
  await page.getByRole('button', { name: 'Confirm code' }).click();
  await expect(page.getByText('This code is not right.')).toBeVisible();
  await page.getByLabel('Digit 1').pressSequentially(totp(secret));
  await page.getByRole('button', { name: 'Confirm code' }).click();
  await expect(page.getByText('Your authenticator app is set up')).toBeVisible();
  await expectAccessible(page);
  await expect.poll(() => idris.authenticator).toBe(secret);
});

test('an authenticator app that was set up in another window is kept', async ({ page, world }) => {
  const idris = world.people.find(({ record }) => record.id === 1)!;
  idris.record.profileSettings = {};
  await signIn(page, 'idris@lumra.example');
  await page.goto('/profile/settings');
  await page.getByRole('button', { name: 'Authenticator' }).click();
  const secret = await page.getByText(/^[A-Z2-7]{32}$/).innerText();
  // Changed once the page has shown its own secret, so the page still offers the set-up. The code
  // typed next fits that secret, so a wrong code can't be the reason for the refusal.
  idris.authenticator = 'THE NEWER ONE';
  idris.record.profileSettings = { authenticatorSecret: 'registered' };
  await page.getByLabel('Digit 1').pressSequentially(totp(secret));
  await page.getByRole('button', { name: 'Confirm code' }).click();
  await expect(page.getByText(/was already set up in another window/)).toBeVisible();
  await expect(page.getByText('Your authenticator app is set up')).toBeVisible();
  expect(idris.authenticator).toBe('THE NEWER ONE');
});

test('changing the password signs the user out everywhere', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/profile/settings');
  // Labels match by substring unless `exact` is set, and "New password" is also part of "Repeat
  // new password".
  await page.getByLabel('Current password', { exact: true }).fill(PASSWORD);
  await page.getByLabel('New password', { exact: true }).fill('spring-tides-4');
  await page.getByLabel('Repeat new password', { exact: true }).fill('spring-tides-4');
  await page.getByRole('button', { name: 'Change password' }).click();
  await expect(page).toHaveURL(/auth\/login/);
  await expect(page.getByText(/You have been signed out of all devices/)).toBeVisible();
  await expect.poll(() => world.people.find(({ record }) => record.id === 101)?.password).toBe('spring-tides-4');
  // Zero sessions in the whole sandbox means that the session of this window has ended too.
  await expect.poll(() => world.sessions.size).toBe(0);
});
