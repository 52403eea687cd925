/*
 * Checks the frame around the pages: menus, notifications, panels, focus and scrolling, in the
 * classic and the new interface. Tests sign in through the pages and then act as a client or an
 * operator would. Some prepare or read `world`, the sandbox's data, for what the screen alone
 * can't show. Viewport sizes are part of several scenarios, because the menu and the scroll areas
 * depend on them.
 */
import { expect, signIn, test, useNewInterface } from './test';

test('a client finds the pages in both interfaces, and the chosen interface is kept', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/cards');
  await expect(page.getByRole('heading', { name: 'Cards', exact: true })).toBeVisible();
  await page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name: 'Billing' }).click();
  await expect(page).toHaveURL('/platform/billing');

  await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
  await page.getByRole('menuitem', { name: 'Try the new interface' }).click();
  await expect(page).toHaveURL('/platform/dashboard');
  // The reload shows that the choice outlives the page. The menu groups used next belong to the
  // new interface.
  await page.reload();
  await page.getByRole('button', { name: 'Collect & Hold' }).click();
  await page.getByRole('link', { name: 'Payment Links' }).click();
  await expect(page).toHaveURL('/platform/payment-links');
});

test('the bell opens the notifications, which then count as seen', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  // The order matters: the first button opens the notifications, and the second leads from there
  // to the inbox.
  for (const title of ['Notifications', 'Go to inbox']) {
    await page.getByRole('button', { name: title }).click();
  }
  await expect(page).toHaveURL('/profile/inbox');
  // Notifications without a `userActionableLink` are left out of the check. The filtered list
  // holds the same objects as `world`, so the poll sees flags that are set on them later.
  const clientNotifications = world.notifications.filter(({ userActionableLink }) => userActionableLink);
  await expect.poll(() => clientNotifications.every(({ isSeenByUser }) => isSeenByUser)).toBe(true);
  await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Approve a payment' }).click();
  await expect(page.getByRole('heading', { name: 'Approve a payment' })).toBeVisible();

  // The choice is read from the next page load on, so a `goto` has to follow.
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  // The second message is opened from wherever the first one led, so going from one message to
  // another is covered as well.
  for (const message of ['Approve a payment', 'New device']) {
    await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
    await page.getByRole('dialog').getByRole('button', { name: message }).click();
    await expect(page.getByRole('heading', { name: message })).toBeVisible();
  }
});

test('a notification about a recipient leads to the recipients', async ({ page, world }) => {
  const notification = world.notifications.find(({ type }) => type === 'Account - Recipient Added')!;
  // The stored link names a single account, yet the click must end on the list of recipients. It
  // is set before the sign-in, so the page can't have loaded another link already.
  notification.userActionableLink = '/profile/accounts/42';
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('button', { name: 'Notifications', exact: true }).first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Recipient Added' }).click();
  await expect(page).toHaveURL('/platform/beneficiaries');
  await expect(page.getByRole('tab', { name: 'My Recipients' })).toBeVisible();
});

test('the collapsed menu highlights the group of the current page', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: /menu/i }).first().click();
  // Without a value, this checks that the attribute is present, whatever it says.
  await expect(page.getByRole('button', { name: 'Accounts', exact: true })).toHaveAttribute('aria-current');
});

test('on a phone, the menu opens over the page and closes after a choice', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 740 });
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('button', { name: 'Menu', exact: true }).click();
  await page.getByRole('link', { name: 'Beneficiaries' }).click();
  await expect(page).toHaveURL('/platform/beneficiaries');
  // Roles are looked up among accessible elements, so a count of zero means that the menu is
  // hidden or gone.
  await expect(page.getByRole('link', { name: 'Beneficiaries' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Menu', exact: true }).click();
  // Waits until the menu is really open. Otherwise the check after going back could pass for a
  // menu that never appeared.
  await page.getByRole('link', { name: 'Beneficiaries' }).waitFor();
  await page.goBack();
  await expect(page).toHaveURL('/platform/dashboard');
  await expect(page.getByRole('link', { name: 'Beneficiaries' })).toHaveCount(0);
});

test('on a phone, closing a panel leaves the page where it was', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('button', { name: 'Add money' }).click();
  await page.getByRole('button', { name: 'Close panel' }).click();
  // Focus goes back to the button that opened the panel. Focusing an element can scroll it into
  // view, so the scroll position is checked right after.
  await expect(page.getByRole('button', { name: 'Add money' })).toBeFocused();
  expect(await page.getByRole('main').evaluate(({ scrollTop }) => scrollTop)).toBe(0);
});

test('a new page starts at its top, and going back restores the scroll position', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  // The low window makes the content overflow, as nothing can scroll without that.
  await page.setViewportSize({ width: 1280, height: 560 });
  // The dashboard scrolls in `main`, while the team page scrolls in a box inside its table. Both
  // positions have to be restored.
  for (const [path, selector] of [
    ['/platform/dashboard', 'main'],
    ['/platform/team', 'main br-table .overflow-auto'],
  ]) {
    await page.goto(path);
    const scrollArea = page.locator(selector).first();
    const top = () => scrollArea.evaluate(({ scrollTop }) => scrollTop);
    // A browser limits `scrollTop` to what the content allows: with 60 pixels of overflow, setting
    // 100 gives 60. The poll sets it again until enough content has loaded for it to stay at 100.
    await expect.poll(() => scrollArea.evaluate((box) => ((box.scrollTop = 100), box.scrollTop))).toBe(100);
    await page.getByRole('link', { name: 'Beneficiaries' }).click();
    await expect(page.getByRole('heading', { name: 'Beneficiaries' })).toBeVisible();
    expect(await page.getByRole('main').evaluate(({ scrollTop }) => scrollTop)).toBe(0);
    await page.goBack();
    // Polled, because the position can't be restored before the content is tall enough again.
    await expect.poll(top).toBe(100);
  }
});

test('an operator enters a code, which then stays valid for 15 minutes', async ({ page, world }) => {
  // With an authenticator app, the code from the sign-in would still be valid.
  world.people.find(({ record }) => record.profile?.firstName === 'Idris')!.mode = 'sms';
  await signIn(page, 'idris@lumra.example');
  await page.getByRole('button', { name: 'Enter code' }).click();
  // A wrong code comes first. The focus must then return to the first digit, because the right
  // code is typed with the bare keyboard and goes wherever the focus is.
  await page.getByLabel('Digit 1').pressSequentially('999999');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('Digit 1')).toBeFocused();
  await page.keyboard.type('246810');
  await page.getByRole('button', { name: 'Verify code' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('button', { name: 'Code valid 15 min' })).toBeVisible();
});

test('going back asks before it closes a filled-in panel', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.getByRole('link', { name: 'Payment Links' }).first().click();
  await page.getByRole('button', { name: 'Create payment link' }).click();
  const payer = page.getByLabel('Payer', { exact: true });
  await payer.click();
  await payer.fill('Rowan Blake');
  // Called inside the page, so the test can go on to the question without waiting for a navigation
  // to finish.
  await page.evaluate(() => history.back());
  await page.getByRole('button', { name: 'Keep editing' }).click();
  await expect(payer).toHaveValue('Rowan Blake');
  await expect(page).toHaveURL(/payment-links/);
});

test('what is typed into a busy panel is ignored, and the focus returns to where it was', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/currency-trends');
  await page.getByRole('button', { name: 'Manage alerts' }).click();
  const panel = page.getByRole('dialog', { name: 'Rate alerts' });
  await panel.getByRole('button', { name: 'Change the alert for USD to GBP' }).click();
  const [rateField, saveButton] = [panel.getByLabel('High rate'), panel.getByRole('button', { name: 'Save alert' })];
  // The delay of 1.5 seconds keeps the panel busy long enough to type into it. The error keeps the
  // form open afterwards, so that its value can be checked.
  world.faults.push({ path: '/currency-alert', delay: 1500, status: 400, message: 'Not today' });
  await rateField.fill('2');
  // Each pair is a control that has the focus while saving, and the key that saves from there:
  // Enter in the field, Space on the button.
  for (const [control, key] of [
    [rateField, 'Enter'],
    [saveButton, 'Space'],
  ] as const) {
    await control.press(key);
    const heading = panel.getByRole('heading', { name: 'Rate alerts' });
    await expect(heading).toBeFocused();
    await expect(heading).toHaveAttribute('aria-busy', 'true');
    // The heading has the focus now, so these digits must go nowhere. If the field still took
    // them, its value would no longer be 2.
    await page.keyboard.type('34');
    // This waits for the delayed answer, after which the focus is back on the control that started
    // the save.
    await expect(control).toBeFocused();
    await expect(heading).not.toHaveAttribute('aria-busy');
    await expect(rateField).toHaveValue('2');
  }
});

test('at 400 % zoom, an operator can reach each filter and row by keyboard, and see it', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  // A window of 1280 by 1024 pixels at 400 % zoom leaves a quarter of each side: 320 by 256.
  await page.setViewportSize({ width: 320, height: 256 });
  await page.goto('/admin/onboarding/profile');
  // The rows must be there before the Tab key is used, or the focus could pass the table while it
  // is still empty.
  await expect(page.getByRole('row')).toHaveCount(10);
  await page.getByRole('searchbox', { name: 'Search applicants' }).focus();
  const addButton = page.getByRole('button', { name: 'Add applicant' });
  const client = page.getByRole('row', { name: 'Halden Marine Supplies' });
  // The first element must get the focus, and the second must be visible then. For the client, the
  // focus lands on a button, but the whole row has to be seen. The second search goes on from
  // where the first one ended.
  for (const [control, visiblePart] of [
    [addButton, addButton],
    [client.getByRole('button'), client],
  ]) {
    // The loop has no limit of its own. If the keyboard can't reach the control, the test ends by
    // its timeout.
    while (!(await control.evaluate((element) => element === document.activeElement))) await page.keyboard.press('Tab');
    // At least 95 % of the area has to be inside the window, so a part covered by the edge fails
    // the test.
    await expect(visiblePart).toBeInViewport({ ratio: 0.95 });
  }
});
