/*
 * Runs the built files from `dist` instead of the development setup, to check how they behave when
 * scripts or services fail. The `root` option picks the build for a group of tests. Requests to
 * `https:` addresses are either cut off or, through `serveBackEnd`, answered by the sandbox.
 * Further routes then break script files on purpose, and their timing decides which scripts the
 * page already has.
 */
import type { Page } from '@playwright/test';

import { deployment } from '../src/environments/deployment';
import { environment as sandbox } from '../src/environments/environment.sandbox';
import { expect, expectAccessible, signIn, test } from './test';

for (const build of ['web', 'phone'])
  test.describe(build, () => {
    test.use({ root: `dist/${build}/browser` });

    test('the sign-in page of this build loads, and takes what is typed', async ({ page }) => {
      const failures: string[] = [];
      // Collects uncaught errors of the page. It is attached before the first `goto`, so errors
      // during start-up count too.
      page.on('pageerror', ({ message }) => failures.push(message));
      // This runs without a back end or outside services.
      await page.route(/^https:/, (route) => route.abort());
      await page.goto('/auth/login');
      // If a browser translated the page, its figures would no longer update.
      await expect(page.locator('html')).toHaveJSProperty('translate', false);
      await page.getByLabel('Email address').fill('mara@northgate.example');
      await page.getByLabel('Password', { exact: true }).fill('Sandbox-2026');
      await page.getByRole('button', { name: 'Sign in' }).click();
      // With the requests cut off, a message about the connection is the expected end. It shows
      // that the form was read and sent.
      await expect(page.getByText(/connection|reach/i).first()).toBeVisible();
      expect(failures).toEqual([]);
    });
  });

/** Lets the sandbox answer requests to the addresses that the shipped build uses. */
async function serveBackEnd(page: Page, address: string): Promise<void> {
  // Moves the entries of `apiUrls` up beside the other settings, so that both environments can be
  // compared name by name.
  const addressesOf = ({ apiUrls, ...rest }: Omit<typeof sandbox, 'IS_MOBILE_APP'>) => ({ ...rest, ...apiUrls });
  const [shippedUrls, sandboxUrls] = [addressesOf(deployment), addressesOf(sandbox)] as Record<string, unknown>[];
  // Pairs the two values of each name, and keeps those where the build has an `https:` address and
  // the sandbox a path. Other settings, such as flags, drop out here.
  const addressPairs = Object.keys(shippedUrls)
    .map((name) => [`${shippedUrls[name]}`, `${sandboxUrls[name]}`])
    .filter(([url, path]) => url.startsWith('https:') && path.startsWith('/'));
  await page.route(/^https:/, async (route) => {
    const url = route.request().url();
    // The first address that the URL starts with wins. Without a match, the empty array leaves
    // `host` undefined, and the request is aborted.
    const [host, path] = addressPairs.find(([host]) => url.startsWith(host)) ?? [];
    if (!host) return route.abort();
    // Swaps the start of the URL and keeps the rest. If the matched address has 24 characters,
    // everything from position 24 on, including the query, is put after the sandbox's path.
    const response = await route.fetch({ url: address + path + url.slice(host.length) });
    // For the browser, the answer still comes from another origin than the page, so it needs this
    // header to let the page read it.
    await route.fulfill({ response, headers: { ...response.headers(), 'access-control-allow-origin': '*' } });
  });
}

test.describe('without its main script', () => {
  test.use({ root: 'dist/web/browser' });

  test('the start page says so, and tries again at the same address', async ({ page }) => {
    await page.route(/^https:/, (route) => route.abort());
    // Only the first request for the main script fails, so the second attempt can succeed.
    await page.route(/main.*\.js$/, (route) => route.abort(), { times: 1 });
    await page.goto('/auth/login?x=1');
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByLabel('Email address')).toBeVisible();
    await expect(page).toHaveURL('/auth/login?x=1');
  });
});

test.describe('after a release', () => {
  test.use({ root: 'dist/web/browser' });

  // Two ways in which a host can answer for a file that is gone: an error, or a page with status
  // 200, the default of `fulfill`. The second looks like a success until the script is used.
  for (const [description, response] of [
    ['a missing file', { status: 404, body: 'Not found' }],
    ['the start page in its place', { contentType: 'text/html', body: '<!doctype html>' }],
  ] as const)
    test(`the page and what was typed stay, despite ${description}`, async ({ page, baseURL }) => {
      // Must come before the sign-in, which already calls the addresses of the shipped build.
      await serveBackEnd(page, baseURL!);
      await signIn(page, 'mara@northgate.example');
      await page.getByRole('button', { name: 'Profile, Mara Okafor' }).click();
      await page.getByRole('menuitem', { name: 'Support cases' }).click();
      await page
        .getByRole('button', { name: /Whitfield|payment/ })
        .first()
        .click();
      const message = page.getByRole('textbox', { name: 'Your message' });
      await message.fill('The rest is missing.');

      // From here on, scripts that the page has not loaded yet are gone, while those it has keep
      // working. Set any earlier, this would stop the page itself from loading.
      await page.route(/\.js$/, (route) => route.fulfill(response));
      const versionNotice = page.getByRole('dialog', { name: 'A new version is available' });
      for (const [role, name] of [
        ['link', 'Team'],
        ['link', 'Marketplace'],
        ['button', 'Raise a case'],
      ] as const) {
        await page.getByRole(role, { name }).click();
        await expect(versionNotice.getByText('You’ll need to sign in again')).toBeVisible();
        await expect(page.getByText('Check your connection')).toHaveCount(0);
        await expectAccessible(page);
        await versionNotice.getByRole('button', { name: 'Close' }).click();
        await expect(message).toHaveText('The rest is missing.');
      }
    });

  test('a file host that fails for a moment is not mistaken for a release', async ({ page, baseURL }) => {
    await serveBackEnd(page, baseURL!);
    await signIn(page, 'mara@northgate.example');
    // The body is HTML here too, as in one of the cases above, so the status 503 has to make the
    // difference.
    await page.route(/\.js$/, (route) => route.fulfill({ status: 503, contentType: 'text/html', body: 'Busy' }));
    await page.getByRole('link', { name: 'Team' }).click();
    await expect(page.getByText('We cannot reach Lumra.').first()).toBeVisible();
    await page.unroute(/\.js$/);
    // The same link must work once the host has recovered, so the failed attempt must not be
    // remembered.
    await page.getByRole('link', { name: 'Team' }).click();
    await expect(page.getByRole('row', { name: /Jonas Reid/ })).toBeVisible();
  });
});
