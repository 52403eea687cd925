import { expect, test } from './test';

for (const build of ['shipped', 'phone'])
  test.describe(build, () => {
    test.use({ root: `dist/${build}/browser` });

    test('the sign-in page of this build stands and takes what is typed', async ({ page }) => {
      const failures: string[] = [];
      page.on('pageerror', ({ message }) => failures.push(message));
      // There is no back end, and no outside service, where this runs.
      await page.route(/^https:/, (route) => route.abort());
      await page.goto('/auth/login');
      await page.getByLabel('Email address').fill('mara@northgate.example');
      await page.getByLabel('Password', { exact: true }).fill('Sandbox-2026');
      await page.getByRole('button', { name: 'Sign in' }).click();
      await expect(page.getByText(/connection|reach/i).first()).toBeVisible();
      expect(failures).toEqual([]);
    });
  });
