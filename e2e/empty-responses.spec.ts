/*
 * Opens pages as a client and as an operator while GET requests under an API path are answered
 * with null. Each page has to show its own message, leave no skeleton or loader behind and throw
 * no error. One test per user walks through that user's list, clearing the faults before each
 * page.
 */
import { expect, signIn, test } from './test';

/** For each user: a page, what to click there last, and what the page says if the responses are empty. */
const pagesByUser = {
  'mara@northgate.example': [
    ['/platform/orders/3101', '', 'This order did not load'],
    ['/profile/details', '', "Your company's details did not load"],
    ['/platform/bank-accounts', 'Show balance', 'Try again'],
    ['/profile/api', 'Webhooks', 'A payment changes'],
  ],
  'idris@lumra.example': [
    ['/admin/dashboard', 'Past', 'No past reminders'],
    ['/admin/manage/configuration', 'Platform', 'The settings did not load'],
    ['/admin/manage/configuration', 'Roles', 'No roles'],
    ['/kit/client-details', 'Pre-booking', 'No settings'],
  ],
} as const;

for (const [email, pages] of Object.entries(pagesByUser))
  test(`a page that gets empty responses says so within seconds: ${email}`, async ({ page, world }) => {
    const errors: string[] = [];
    page.on('pageerror', ({ message }) => errors.push(message));
    await signIn(page, email);
    await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
    for (const [path, buttonLabel, expectedText] of pages) {
      // The page has to load before its button can be clicked.
      world.faults.length = 0;
      const emptyResponses = { method: 'GET', path: /^(?!.*\/api\/profile$).*-?api\//, respondWithNull: true };
      if (!buttonLabel) world.faults.push(emptyResponses);
      await page.goto(path);
      // Covers tabs and labels too, since the last click isn't always on a button. It's only used
      // if the entry names one.
      const button = page.locator('button, [role=tab], label').filter({ hasText: buttonLabel, visible: true }).first();
      if (buttonLabel) {
        await button.waitFor();
        // Added only after the button has appeared, so the page itself loads normally and just the
        // requests caused by the click come back empty.
        world.faults.push(emptyResponses);
        await button.click();
      }
      await expect(page.getByText(expectedText).first(), path).toBeVisible({ timeout: 10_000 });
      await expect(page.locator('main br-skeleton, .page-loader').filter({ visible: true }), path).toHaveCount(0);
    }
    // Checked once at the end, so an error on any of the user's pages fails the test.
    expect(errors).toEqual([]);
  });
