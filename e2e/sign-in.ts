import type { Page } from '@playwright/test';

import { CODE, PASSWORD } from '../sandbox/world/people';

/** Signs in through the pages, and waits for the first page of the session. */
export async function signIn(page: Page, email: string): Promise<void> {
  await page.goto('/auth/login');
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.waitForURL(/\/(platform|admin)\//);
}

/** Switches to the new interface from the next page on. A client's session starts in the classic one. */
export async function useNewInterface(page: Page): Promise<void> {
  await page.evaluate(() => localStorage.setItem('showNewUI', 'true'));
}
