/*
 * Opens lists, menus and a calendar by keyboard in a window of 320 by 256 pixels, where few
 * entries fit, and checks that the one Enter would act on stays in view. readActiveEntry finds and
 * measures that entry; walkThroughList uses it to step through a list, polling because the mark
 * can lag behind a key press. Other tests check where Tab leads and what typing selects.
 */
import type { Locator, Page } from '@playwright/test';

import { expect, signIn, test } from './test';

// Like 400 % zoom, in the system's own colours.
test.use({
  viewport: { width: 320, height: 256 },
  contextOptions: { forcedColors: 'active', reducedMotion: 'reduce' },
});

/** The entry that Enter would select, and whether its full height is visible with an outline. */
async function readActiveEntry(page: Page): Promise<{ text: string; isVisible: boolean }> {
  // One selector covers the kinds of list in these tests. evaluate needs exactly one match, so a
  // list has to be gone before the next one is read.
  const activeEntry = page.locator(
    '.ng-option-marked, [role=option][data-active=true], [role^=menuitem]:focus, .mat-calendar-body-cell:focus',
  );
  return activeEntry.evaluate((entry) => {
    const { left, right, top, bottom } = entry.getBoundingClientRect();
    // Used 4 pixels inside the top and bottom edges. For a point outside the window
    // elementFromPoint returns null, and contains(null) is false, so a cut-off entry counts as not
    // visible.
    const isOnTop = (y: number) => entry.contains(document.elementFromPoint((left + right) / 2, y));
    const isOutlined = [entry, ...entry.children].some((part) => parseFloat(getComputedStyle(part).outlineWidth) >= 2);
    return { text: entry.textContent.trim(), isVisible: isOnTop(top + 4) && isOnTop(bottom - 4) && isOutlined };
  });
}

/** Opens a list by keyboard and moves through it: each entry must come into view. */
async function walkThroughList(page: Page, opener: Locator, steps: number): Promise<void> {
  await opener.press('Enter');
  const seen: string[] = [];
  while (seen.length < steps) {
    // The previous entry stays marked for a moment.
    const nextEntry = async () => {
      const { text, isVisible } = await readActiveEntry(page);
      return isVisible && !seen.includes(text) ? text : '';
    };
    await expect.poll(nextEntry).not.toBe('');
    seen.push(await nextEntry());
    await page.keyboard.press('ArrowDown');
  }
}

test('at 400 % zoom, whatever opens keeps the entry that Enter would select in view', async ({ page }) => {
  await page.goto('/kit');
  const calendar = page.getByRole('button', { name: 'Open calendar for Date of birth' });
  for (const [opener, steps] of [
    [page.getByRole('combobox', { name: 'Country', exact: true }).first(), 8],
    [page.getByRole('combobox', { name: 'Currencies' }), 5],
    [page.getByRole('button', { name: 'Font' }), 8],
    [page.getByRole('button', { name: 'per page' }), 5],
  ] as const) {
    await walkThroughList(page, opener, steps);
    await page.keyboard.press('Tab');
    await expect(page.locator('.ng-dropdown-panel, [role=menu]')).toHaveCount(0);
  }
  await walkThroughList(page, calendar, 4);
  await page.keyboard.press('Escape');
  await expect(calendar).toBeFocused();
});

test('Tab moves on from the button of an open list', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  for (const [path, name, steps] of [
    ['/kit/money', 'Currency GBP', 8],
    ['/platform/dashboard', 'Quick actions', 4],
  ] as const) {
    await page.goto(path);
    const button = page.getByRole('button', { name }).first();
    // Learns where Tab leads while the list is closed. Leaving the open list has to reach the very
    // same element, not just one that looks alike.
    await button.press('Tab');
    const nextElement = await page.locator(':focus').elementHandle();
    await walkThroughList(page, button, steps);
    await page.keyboard.press('Tab');
    await expect(page.getByRole('listbox')).toHaveCount(0);
    expect(await nextElement!.evaluate((element) => element === document.activeElement)).toBe(true);
  }
});

test('typing selects a currency, and only looking at the list doesn’t change it', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/kit/money');
  // Matches any code, since a selection changes the button's name and the locator is looked up
  // anew on each use.
  const button = page.getByRole('button', { name: /^Currency [A-Z]{3}$/ }).first();
  // The rows build on each other: with nothing typed, Enter keeps GBP and Tab keeps the EUR of the
  // row before.
  for (const [typed, key, code] of [
    ['', 'Enter', 'GBP'],
    ['ron', 'Enter', 'RON'],
    ['eur', 'Tab', 'EUR'],
    ['', 'Tab', 'EUR'],
  ]) {
    await button.press('Enter');
    const search = page.getByRole('combobox', { name: 'Search currencies' });
    await expect(search).toBeFocused();
    await page.keyboard.type(typed);
    await page.keyboard.press(key);
    await expect(page.getByRole('listbox')).toHaveCount(0);
    await expect(button).toHaveAccessibleName(`Currency ${code}`);
  }
});

test('colleagues suggested for a mention scroll into view', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/kit/clients');
  const editor = page.getByRole('textbox', { name: 'New note' });
  await editor.pressSequentially('Ask @');
  const names = page.getByRole('listbox', { name: 'Colleagues' }).getByRole('option');
  await expect.poll(() => names.count()).toBeGreaterThan(2);
  // The first name has to be marked before any arrow key is pressed, so each one is read before
  // ArrowDown moves on.
  for (const name of (await names.allTextContents()).slice(0, 6)) {
    expect(await readActiveEntry(page)).toEqual({ text: name.trim(), isVisible: true });
    await page.keyboard.press('ArrowDown');
  }
});
