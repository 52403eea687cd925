/*
 * Checks how sessions begin, survive and end, in the browser and on the back end at once. The page
 * shows one side; `world.sessions` and `world.sockets` show the other. Time-outs are tested with
 * Playwright's fake clock, which is installed before the sign-in so that the timers of the page
 * run on it. That clock belongs to the browser context, so moving it forward affects all tabs of a
 * test together.
 */
import { expect, signIn, test, useNewInterface } from './test';

test('a client signs in, keeps the session after a reload, and signs out without leaving anything behind', async ({
  page,
  world,
}) => {
  await signIn(page, 'mara@northgate.example');
  await expect(page).toHaveURL('/platform/dashboard');
  // A reload discards everything the scripts hold in memory, so the session has to be restored
  // from what outlives it.
  await page.reload();
  await expect(page.getByText('Mara Okafor')).toBeVisible();
  await expect(page).toHaveURL('/platform/dashboard');
  // The reload closes one connection and opens another. The count must settle at one, with no old
  // connection left over.
  await expect.poll(() => world.sockets.size).toBe(1);

  await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
  // The second click hits whatever is below the menu.
  await page.getByRole('menuitem', { name: 'Sign out' }).dblclick();
  await expect(page).toHaveURL('/auth/login');
  await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible();
  await expect.poll(() => world.sockets.size).toBe(0);
  await expect.poll(() => world.sessions.size).toBe(0);
  // Just this one key may stay in the tab's storage; any other would be left for the next user.
  expect(await page.evaluate(() => Object.keys(sessionStorage))).toEqual(['lfx-correlation-id']);
  // The code page belongs to a sign-in that is under way. Opened without one, it must lead back to
  // the start.
  await page.goto('/auth/verify-otp');
  await expect(page).toHaveURL('/auth/login');
});

test('users whose browser blocks cookies and storage can still sign in', async ({ page }) => {
  // Init scripts run before the page's own scripts on every load, so the block is in place from
  // the first access.
  await page.addInitScript(() => {
    const get = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    // The getters sit on `window`, so merely reading `window.localStorage` throws, before any
    // method is called. A check such as `if (window.localStorage)` fails too and needs a `try`.
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { configurable: true, get });
  });
  await signIn(page, 'mara@northgate.example');
  await expect(page.getByText('Mara Okafor')).toBeVisible();
});

test('the next user can’t read the previous user’s messages by going back in the tab', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'New device' }).click();
  const heading = page.getByRole('heading', { name: 'New device' });
  await expect(heading).toBeVisible();
  const historyLength = () => page.evaluate(() => history.length);
  // With the newest entry open, the length of the history equals the position of the message in
  // it. It is kept for finding the way back later.
  const position = await historyLength();
  // The history outlives the sign-out, so an entry must not carry the content of a message.
  expect(await page.evaluate(() => JSON.stringify(history.state))).not.toContain('device');
  // The message must survive a reload all the same, though its text isn't in the history entry.
  await page.reload();
  await expect(heading).toBeVisible();

  await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
  await page.getByRole('menuitem', { name: 'Sign out' }).click();
  await expect(page).toHaveURL('/auth/login');
  await signIn(page, 'iris@brightwater.example');
  await useNewInterface(page);
  await page.reload();
  // The difference is negative and so leads back: if the message was entry 5 and there are 9 now,
  // the result is −4.
  const steps = position - (await historyLength());
  await page.evaluate((by) => history.go(by), steps);
  await expect(page).toHaveURL('/profile/inbox');
  // The second user gets to the same address, but with no message selected.
  await expect(page.getByText('Choose a message')).toBeVisible();
  // If the sign-out page were in the history, it would end the new session too.
  await page.goForward();
  await expect(page).toHaveURL('/auth/login');
  // Loads a page afresh to show that the second user's session still works after going back and
  // forth.
  await page.goto('/platform/e-wallets');
  await expect(page.getByText('Brightwater Foods').first()).toBeVisible();
});

test('an operator signs in to the back office', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await expect(page).toHaveURL(/\/admin\/dashboard/);
});

test('a client whose company is being checked is kept on the onboarding page until it’s verified', async ({
  page,
  world,
}) => {
  await signIn(page, 'ada@holliswren.example');
  await expect(page).toHaveURL('/platform/onboarding');
  const { record } = world.people.find(({ record }) => record.profile?.firstName === 'Ada')!;
  // Replaces the company while the client is signed in. The `goto` below loads the application
  // again, so the new state is read without another sign-in.
  record.company = { ...record.company!, isKYBDone: true };
  await page.goto('/platform/dashboard');
  await expect(page).toHaveURL('/platform/dashboard');
});

test('a session that the back end has ended leads to the sign-in page', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  // The sessions end on the back end alone; the browser isn't told and still believes it is signed
  // in.
  world.sessions.clear();
  await page.goto('/platform/dashboard');
  await expect(page).toHaveURL('/auth/login');
  await expect(page.getByText('Something went wrong. Please try again.')).toBeVisible();
});

test('a user who is away is signed out, on the back end too', async ({ page, world }) => {
  const { record } = world.people.find(({ record }) => record.profile?.firstName === 'Mara')!;
  // Set before the sign-in, so the session starts with this limit.
  record.profileSettings = { ...record.profileSettings, overrideTimeout: 600 };
  await page.clock.install();
  await signIn(page, 'mara@northgate.example');
  // Makes sure that a session exists. Without this, the count of zero at the end could also mean
  // that none was ever opened.
  await expect.poll(() => world.sessions.size).toBe(1);
  // Eleven minutes are 660 seconds, which is past the 600 set above. The timers due in that time
  // fire without real waiting.
  await page.clock.runFor('11:00');
  await expect(page).toHaveURL('/auth/login');
  await expect.poll(() => world.sessions.size).toBe(0);
});

test('a page whose scripts could not load offline opens once the connection is back', async ({ page, context }) => {
  await signIn(page, 'mara@northgate.example');
  // The connection goes before the Team page is first opened, so its scripts can't have been
  // loaded yet.
  await context.setOffline(true);
  await page.getByRole('link', { name: 'Team' }).click();
  const notices = page.getByRole('region', { name: 'Notifications' });
  await expect(notices.getByText('We cannot reach Lumra.').first()).toBeVisible();
  await context.setOffline(false);
  // The same link has to try the loading again: the failure of the first click must not stick.
  await page.getByRole('link', { name: 'Team' }).click();
  await expect(page.getByRole('row', { name: /Jonas Reid/ })).toBeVisible();
});

test('a session also ends without a connection, in all its tabs', async ({ page, context }) => {
  await page.clock.install();
  await signIn(page, 'mara@northgate.example');
  // After a reload, the sign-in page has not been loaded yet.
  await page.reload();
  // Starts listening before the tab is opened; the event could be missed otherwise.
  const popup = context.waitForEvent('page');
  // `void` drops the returned window, which can't be passed back from the page to the test.
  await page.evaluate(() => void window.open('/platform/dashboard'));
  const otherTab = await popup;
  // Both tabs must be fully loaded before the connection is cut, as they couldn't finish loading
  // after that.
  for (const tab of [page, otherTab])
    await expect(tab.getByRole('button', { name: 'Profile, Mara Okafor' })).toBeVisible();
  await context.setOffline(true);
  await page.clock.runFor('25:00');
  // Offline, neither tab can load the sign-in page. Each has to show the message and remove its
  // content with what it already has.
  for (const tab of [page, otherTab]) {
    await expect(tab.getByText('You’re signed out.')).toBeVisible();
    await expect(tab.getByRole('navigation')).toHaveCount(0);
  }
  await context.setOffline(false);
  // Once the connection is back, both tabs must move on to the sign-in page by themselves.
  for (const tab of [page, otherTab]) await expect(tab).toHaveURL('/auth/login');
});

test('activity in one tab keeps the session alive in all of them', async ({ page, context }) => {
  await page.clock.install();
  await signIn(page, 'mara@northgate.example');
  const popup = context.waitForEvent('page');
  await page.evaluate(() => void window.open('/platform/dashboard'));
  const otherTab = await popup;
  await expect(otherTab.getByRole('button', { name: 'Profile, Mara Okafor' })).toBeVisible();
  // Three rounds of 12 minutes make 36, longer than the 25 after which the test above expects the
  // session to be over. A mouse movement in the first tab alone has to keep both going.
  for (let count = 1; count < 4; count++) {
    await page.clock.runFor('12:00');
    await page.mouse.move(10 * count, 10);
  }
  // Gives the timers of both tabs another five seconds, so that a warning that is due would show
  // up.
  await page.clock.runFor(5000);
  for (const tab of [page, otherTab]) await expect(tab.getByText('Are you still there?')).toHaveCount(0);
  await expect(otherTab).toHaveURL(/platform/);
});

test('changing the system clock signs nobody out', async ({ page }) => {
  const day = 24 * 60 * 60 * 1000;
  // The clock starts a day ahead, so the times noted at sign-in lie in the future once it is set
  // back.
  await page.clock.install({ time: Date.now() + day });
  await signIn(page, 'mara@northgate.example');
  // `setSystemTime` changes the date without firing timers, just like a corrected system clock.
  // Time measured from the date alone would now be negative.
  await page.clock.setSystemTime(Date.now());
  await page.mouse.move(10, 10);
  await page.clock.runFor(5000);
  await expect(page.getByRole('navigation').first()).toBeVisible();
  // The opposite jump: by the date, the user has been away for 24 hours, though only seconds have
  // passed on the timers.
  await page.clock.setSystemTime(Date.now() + day);
  await page.mouse.move(20, 20);
  await page.clock.runFor(5000);
  await expect(page).toHaveURL(/platform/);
});
