/*
 * Drives sign-in, password reset, registration, invitation and sign-out in a browser, and checks
 * what the visitor sees. The tests share their state with the pages through `world`: they push
 * faults or registrations into it before acting, and read people, registrations and sockets from
 * it afterwards. A change there can come later than the change on screen, so many of those reads
 * are polled. The steps inside a test build on each other, because a rejected attempt is followed
 * by a good one on the same form.
 */
import type { Page } from '@playwright/test';

import { CODE, PASSWORD } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

/**
 * Sends one key press per character and names only the first box, so the page itself has to move
 * the focus along. Filling would put the whole code into one box. No button is pressed afterwards:
 * the last digit has to submit the code.
 */
const enterCode = (page: Page, code: string) => page.getByLabel('Digit 1').pressSequentially(code);

test('a wrong password and a wrong code are reported, and the email address stays', async ({ page, world }) => {
  await page.goto('/auth/login');
  await expectAccessible(page);
  await page.getByLabel('Email address').fill('mara@northgate.example');
  // Labels are matched by substring unless `exact` is set, so another label containing the word
  // could match as well.
  await page.getByLabel('Password', { exact: true }).fill('Sandbox-2025');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('The email address or password is wrong.');
  await expect(page.getByLabel('Email address')).toHaveValue('mara@northgate.example');

  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  // The delay keeps the first login request open while the second half of the double click
  // arrives. The sign-in must still end at a single, working code step.
  world.faults.push({ path: '/users/login', delay: 200 });
  await page.getByRole('button', { name: 'Sign in' }).dblclick();
  await expect(page.getByText('Sent to +44')).toBeVisible();
  await expectAccessible(page);
  await enterCode(page, '111111');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  // The focus has to return to the first box after a rejected code, so that the next one can be
  // typed straight away.
  await expect(page.getByLabel('Digit 1')).toBeFocused();

  await page.getByRole('button', { name: 'Didn’t receive verification code?' }).click();
  await page.getByRole('button', { name: 'Email' }).click();
  await expect(page.getByText('Sent to mara@northgate.example.')).toBeVisible();
  await enterCode(page, CODE);
  await expect(page).toHaveURL('/platform/dashboard');

  // Going back after signing in must not lead to the code step again.
  await page.goBack();
  await expect(page).not.toHaveURL(/verify-otp/);
});

test('a link beside a field works while the field has the focus', async ({ page }) => {
  await page.goto('/auth/login');
  await page.getByLabel('Email address').click();
  await page.getByRole('link', { name: 'Forgotten it?' }).hover();
  // A browser reports a click only if press and release land on the same element. The press takes
  // the focus from the empty field, and anything that shows up in response could move the link.
  // Pressing and releasing separately, with a pause, gives the page time to do so, which an
  // instant click would not.
  await page.mouse.down();
  await page.waitForTimeout(100);
  await page.mouse.up();
  await expect(page).toHaveURL('/auth/forgot-password');
});

test('a lost connection is reported, and the form can be sent again', async ({ page, context }) => {
  await page.goto('/auth/forgot-password');
  await page.getByLabel('Email address').fill('mara@northgate.example');
  // The connection is cut only after the page has loaded, as the navigation would fail otherwise.
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Send link' }).click();
  await expect(page.getByText('We cannot reach Lumra.')).toBeVisible();
  await context.setOffline(false);
  // The address isn't filled in again, so the form must have kept it through the failure.
  await page.getByRole('button', { name: 'Send link' }).click();
  await expect(page.getByText('Password reset instruction was sent')).toBeVisible();
});

test('scripts that failed to load while the one-time code was typed are loaded when they are needed', async ({
  page,
}) => {
  // Redirects to the sign-in page, but has loaded the page for the code by then.
  await page.goto('/auth/verify-otp');
  await page.getByLabel('Email address').fill('mara@northgate.example');
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  const failedScripts: string[] = [];
  let isConnected = false;
  // Registered after the first page has loaded, so only scripts requested from here on are
  // aborted. The handler reads `isConnected` on each request, so flipping the flag is enough to
  // let later ones through.
  await page.route(/chunk-/, (route) => {
    if (isConnected) return route.continue();
    failedScripts.push(route.request().url());
    return route.abort();
  });
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page.getByLabel('Digit 1')).toBeVisible();
  // Without at least one failed script the rest would pass without testing any recovery.
  await expect.poll(() => failedScripts.length).toBeGreaterThan(0);
  // Removing the route instead could leave requests that it's holding back without a response.
  isConnected = true;
  await enterCode(page, CODE);
  await expect(page.getByRole('button', { name: 'Profile, Mara Okafor' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'Approval Queue' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Quick actions' })).toBeVisible();
});

test('a forgotten password is replaced through the link in the email', async ({ page, world }) => {
  // The same object is read again at the end of the test, so the new password has to be written to
  // this person in place.
  const mara = world.people.find(({ record }) => record.profile?.firstName === 'Mara')!;
  await page.goto('/auth/forgot-password');
  await page.getByLabel('Email address').fill('nobody@northgate.example');
  await page.getByRole('button', { name: 'Send link' }).click();
  await expect(page.getByText('There is no user with this email address.')).toBeVisible();
  await expectAccessible(page);

  await page.goto('/auth/reset-password/old-link');
  await page.getByLabel('New password').fill('Harbour 27');
  await page.getByLabel('Repeat it').fill('Harbour 28');
  await page.getByRole('button', { name: 'Save password' }).click();
  await expect(page.getByText('Passwords do not match')).toBeVisible();
  // The two entries differed at first (27 and 28), which the form reports as a mismatch. Once they
  // are equal, the form gets past that check and the unknown link is what fails.
  await page.getByLabel('Repeat it').fill('Harbour 27');
  await page.getByRole('button', { name: 'Save password' }).click();
  await expect(page.getByText('Something went wrong, please try again')).toBeVisible();
  await expectAccessible(page);

  // The person's reference is the last part of the reset link, so the test can build the address
  // without reading an email.
  await page.goto(`/auth/reset-password/${mara.record.reference}`);
  await page.getByLabel('New password').fill('Harbour 27');
  await page.getByLabel('Repeat it').fill('Harbour 27');
  await page.getByRole('button', { name: 'Save password' }).click();
  await expect(page).toHaveURL('/auth/login');
  await expect(page.getByText('Password changed successfully')).toBeVisible();
  await expect.poll(() => mara.password).toBe('Harbour 27');
});

test('a business registers and is signed in', async ({ page, world }) => {
  // Triples the time limit, since this test walks through the whole registration.
  test.slow();
  await page.goto('/auth/login');
  await page.getByRole('link', { name: 'Register your business' }).click();
  await expectAccessible(page);
  await page.getByLabel('First name').fill('Lena');
  await page.getByLabel('Last name').fill('Moss');
  await page.getByLabel('Company name').fill('Mossgate');
  await page.getByPlaceholder('Enter phone number').fill('020 7946 0958');
  await page.getByLabel('Where did you hear').click();
  await page.getByRole('option', { name: 'Event' }).click();
  await page.getByLabel('Company email').fill('lena@mailinator.com');
  await expect(page.getByRole('button', { name: 'Continue' })).toBeDisabled();

  await page.getByLabel('Company email').fill('mara@northgate.example');
  await page.getByLabel('I am not a robot').check();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('This email address is already registered.')).toBeVisible();
  await page.getByLabel('Company email').fill('lena@mossgate.tech');
  // Ticking a box that is already ticked does nothing, so this works whether or not the rejected
  // attempt cleared it.
  await page.getByLabel('I am not a robot').check();
  await page.getByRole('button', { name: 'Continue' }).click();

  // The mask keeps the first and last letter and puts four dots between them, whatever the length:
  // `lena` becomes `l••••a`, and `office` below becomes `o••••e`.
  await expect(page.getByText('It goes to l••••a@mossgate.tech.')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Change address' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Company email').fill('office@mossgate.tech');
  await panel.getByRole('button', { name: 'Send code' }).click();
  await expect(page.getByText('It goes to o••••e@mossgate.tech.')).toBeVisible();
  await enterCode(page, '999999');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  await enterCode(page, CODE);
  // The number was typed as 020 7946 0958. Without the leading zero it has ten digits, of which
  // seven are masked and the last three, 958, are shown.
  await expect(page.getByText('It goes to +44 •••••••958.')).toBeVisible();

  // A reload has to resume at the phone step, without asking for the email code again.
  await page.reload();
  await expect(page.getByText('It goes to +44 •••••••958.')).toBeVisible();
  await enterCode(page, CODE);
  await page.getByLabel('Choose a password').fill('Mossgate');
  await page.getByLabel('I am not a robot').check();
  await page.getByRole('button', { name: 'Create account' }).click();
  await expect(page.getByText('Password does not meet requirements')).toBeVisible();
  await expectAccessible(page);
  await page.getByLabel('Choose a password').fill('Mossgate-2026');
  // A second click on the button must not disturb the registration that the first one started.
  await page.getByRole('button', { name: 'Create account' }).dblclick();
  await expect(page).toHaveURL('/platform/onboarding');

  // The new person is expected at the end of the list. `record` is taken once, but its `profile`
  // is read afresh on every poll, so it may be filled in later.
  const { record } = world.people.at(-1)!;
  await expect.poll(() => record.profile).toMatchObject({ fullName: 'Lena Moss', email: 'office@mossgate.tech' });
  // A finished registration has to be removed from the pending ones.
  await expect.poll(() => world.registrations).toEqual([]);
});

test('someone else is invited to finish a registration', async ({ page, world }) => {
  const contactDetails = { companyEmail: 'lena@mossgate.tech', companyTelephone: '+44-2079460958' };
  const verification = { isEmailVerified: false, isPhoneVerified: false };
  const company = { companyName: 'Mossgate', country: 'United Kingdom', companyNumber: '', moreInfo: 'Event' };
  const person = { firstName: 'Lena', lastName: 'Moss' };
  // Adding the registration directly skips the form. It has to be there before the page is opened,
  // because its id is part of the address.
  world.registrations.push({ id: 'pending', ...person, ...contactDetails, ...verification, ...company });

  await page.goto('/auth/register/pending');
  await page.getByRole('button', { name: 'Invite them to finish' }).click();
  await page.getByRole('button', { name: 'Invite someone' }).click();
  await page.getByLabel('First name').fill('Noor');
  await page.getByLabel('Last name').fill('Haddad');
  await page.getByLabel('Email').fill('noor@mossgate.tech');
  await page.getByPlaceholder('Enter phone number').fill('2079460111');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Send invitation' }).click();
  await expect(page.getByText('Invite sent successfully.')).toBeVisible();
  await expectAccessible(page);
  // Read only after the success message, when the newest entry is the invitation. It keeps the
  // company name but carries the invited person's email address.
  const invitation = world.registrations.at(-1)!;
  expect(invitation).toMatchObject({ companyName: 'Mossgate', companyEmail: 'noor@mossgate.tech' });

  await page.goto(`/auth/register/${invitation.id}`);
  await expect(page.getByText('It goes to n••••r@mossgate.tech.')).toBeVisible();
});

test('an expired invitation says so, and offers to register again', async ({ page }) => {
  await page.goto('/auth/register/long-gone');
  await expect(page.getByText('This invitation has expired.')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Register again' }).click();
  await expect(page.getByRole('heading', { name: 'Register your business' })).toBeVisible();
});

test('signing out leaves nothing behind for the next user', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/auth/logout');
  await expect(page).toHaveURL('/auth/login');
  // The first user's connections must be closed before the next sign-in, which may open new ones
  // and keep the count from reaching zero.
  await expect.poll(() => world.sockets.size).toBe(0);
  await signIn(page, 'jonas@northgate.example');
  await expect(page.getByRole('button', { name: 'Profile, Jonas Reid' })).toBeVisible();
  // Checked once the second user's name is visible, so the absence is that of a loaded page and
  // not of an empty one.
  await expect(page.getByText('Idris')).toHaveCount(0);
  await page.goto('/admin/dashboard');
  await expect(page.getByText('You can’t open this page')).toBeVisible();
});
