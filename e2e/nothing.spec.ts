/*
 * Answers the API reads of two users' pages with nothing and checks that each page then shows a
 * message, with no skeleton or loader left. Each entry of `places` becomes one test, which signs
 * in once and goes through its pages in order, so the faults of one page are cleared before the
 * next.
 */
import { expect, signIn, test } from './test';

/** For each user: a page, what to click there last, and what the page says if the responses are empty. */
const places = {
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

for (const [person, pages] of Object.entries(places))
  test(`a page that gets empty responses says so within seconds: ${person}`, async ({ page, world }) => {
    const thrown: string[] = [];
    page.on('pageerror', ({ message }) => thrown.push(message));
    await signIn(page, person);
    await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
    for (const [path, press, told] of pages) {
      // The page has to load before its button can be clicked.
      world.faults.length = 0;
      // The lookahead spares a path ending in `/api/profile`, so the user's profile still arrives,
      // while `/api/orders` would match.
      const nothing = { method: 'GET', path: /^(?!.*\/api\/profile$).*-?api\//, answerNothing: true };
      if (!press) world.faults.push(nothing);
      await page.goto(path);
      const button = page.locator('button, [role=tab], label').filter({ hasText: press, visible: true }).first();
      if (press) {
        await button.waitFor();
        world.faults.push(nothing);
        await button.click();
      }
      await expect(page.getByText(told).first(), path).toBeVisible({ timeout: 10_000 });
      await expect(page.locator('main br-skeleton, .page-loader').filter({ visible: true }), path).toHaveCount(0);
    }
    // Errors thrown by pages are collected throughout, because they don't fail a test by
    // themselves.
    expect(thrown).toEqual([]);
  });
