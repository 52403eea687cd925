import type { Page } from '@playwright/test';

import { CODE, PASSWORD } from '../sandbox/world/people';

/** Signs in through the pages, and waits until the signed-in frame stands. */
export async function signIn(page: Page, email: string): Promise<void> {
  await page.goto('/auth/login');
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.waitForURL(/\/(platform|admin)\//);
}

/** Goes on in the new interface; each session of a client begins in the classic one. */
export async function useNewInterface(page: Page): Promise<void> {
  await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
}
