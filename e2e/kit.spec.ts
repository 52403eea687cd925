/*
 * Drives the /kit page in a browser and checks its controls the way people use them: by keyboard,
 * mouse, touch or phone keyboard. Each test starts on a freshly loaded page. Many go through a
 * table whose rows hold keystrokes for pressKeys and the value that the field should then show.
 * The rows of a table share one page, so a row may start from what an earlier one left behind, and
 * their order matters. Open dialogs, menus and notices are also scanned by axe.
 */
import AxeBuilder from '@axe-core/playwright';
import type { Locator, Page } from '@playwright/test';

import { expect, test } from './test';

/**
 * Gives one string for each offending element, made of the rule's help text and the element's
 * selector, so that comparing the list with an empty one prints what is wrong and where.
 */
async function findViolations(axe: AxeBuilder): Promise<string[]> {
  const { violations } = await axe.analyze();
  return violations.flatMap(({ help, nodes }) => nodes.map(({ target }) => `${help}: ${target}`));
}

/** Accessibility violations in the layers above the page. */
const findLayerViolations = (page: Page) =>
  findViolations(new AxeBuilder({ page }).include('.cdk-overlay-container').include('br-notices'));

// On a page this long, animated spinners would take up all of the browser's time.
test.use({ contextOptions: { reducedMotion: 'reduce' } });
test.describe.configure({ timeout: 120_000 });

test.beforeEach(async ({ page }) => {
  await page.goto('/kit');
  await page.getByRole('heading', { name: 'Dialogs, panels and notices' }).waitFor();
});

for (const [name, dataset] of Object.entries({
  'the light theme': { theme: 'light' },
  'the dark theme': { theme: 'dark' },
  'the compact density': { density: 'compact' },
})) {
  test(`every control is accessible in ${name}`, async ({ page }) => {
    await page.evaluate((dataset) => Object.assign(document.documentElement.dataset, dataset), dataset);
    // A colour still fading from one theme to the next would give axe a contrast that belongs to
    // neither.
    await page.addStyleTag({ content: '* { transition: none !important }' });
    expect(await findViolations(new AxeBuilder({ page }))).toEqual([]);
  });
}

/** Tabs through a layer and past its end: the focus must never leave it. */
async function expectFocusTrapped(page: Page, layer: Locator): Promise<void> {
  // Counts the candidates, including any that Tab skips. The loop presses Tab once more than that:
  // with 5 candidates, 6 presses, so the focus has to wrap round at least once.
  const stops = await layer.locator('button, input, a, [tabindex="0"]').count();
  for (let stop = 0; stop <= stops; stop++) {
    await page.keyboard.press('Tab');
    await expect(layer.locator(':focus')).toHaveCount(1);
  }
}

for (const { opener, layer } of [
  { opener: 'Panel, sm', layer: 'Add recipient' },
  { opener: 'Dialog', layer: 'Name this wallet' },
  { opener: 'Confirmation', layer: 'Block card ending 2208?' },
]) {
  test(`"${layer}" keeps the focus inside, and returns it when closed`, async ({ page }) => {
    const button = page.getByRole('button', { name: opener, exact: true });
    // press focuses the button before it sends Enter, so there is an element for the focus to
    // return to.
    await button.press('Enter');
    const dialog = page.getByRole('dialog', { name: layer });
    await dialog.waitFor();
    expect(await findLayerViolations(page)).toEqual([]);
    await expectFocusTrapped(page, dialog);
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();
    await expect(button).toBeFocused();
  });
}

test('arrow keys move through a menu, and Escape closes the menu but not the panel around it', async ({ page }) => {
  await page.getByRole('button', { name: 'Panel, sm' }).click();
  const panel = page.getByRole('dialog', { name: 'Add recipient' });
  const button = panel.getByRole('button', { name: 'More' });
  await button.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('menuitem', { name: 'Use a saved one' })).toBeFocused();
  expect(await findLayerViolations(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toBeHidden();
  await expect(button).toBeFocused();
  await expect(panel).toBeVisible();
});

test('a double click opens a single panel, and leaves it open', async ({ page }) => {
  await page.getByRole('button', { name: 'Panel, sm' }).dblclick();
  const panel = page.getByRole('dialog');
  await expect(panel).toHaveCount(1);
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await expect(panel).toHaveCount(0);
});

test('notices appear above an open panel, and disappear when they are closed', async ({ page }) => {
  await page.getByRole('button', { name: 'Notice, error' }).click();
  await page.getByRole('button', { name: 'Panel, xl' }).click();
  const notice = page.locator('br-notice').filter({ hasText: 'The rate ran out.' });
  // Hovering fails if something else would receive the pointer there, so this proves that the
  // panel, though opened later, doesn't cover the notice.
  await notice.hover();
  expect(await findLayerViolations(page)).toEqual([]);
  await notice.getByRole('button', { name: 'Close' }).click();
  await expect(notice).toBeHidden();
  await expect(page.getByRole('dialog')).toBeVisible();
});

/** Presses keys given by name, and types everything else. */
async function pressKeys(page: Page, keys: string, type = (text: string) => page.keyboard.type(text)): Promise<void> {
  // A token that starts with a capital is a key, the others are text. Spaces only separate tokens:
  // "020 7946 0999" types 02079460999, and a real space has to be written as Space. An empty
  // string types nothing.
  for (const key of keys.split(' ')) await (/^[A-Z]/.test(key) ? page.keyboard.press(key) : type(key));
}

/** Returns a function that types like some phone keyboards, which compose each character. */
async function createComposedTyping(page: Page) {
  const devTools = await page.context().newCDPSession(page);
  return async (keys: string) => {
    for (const text of keys) {
      // Starts a composition with the character, the caret behind it; insertText then commits it.
      await devTools.send('Input.imeSetComposition', { text, selectionStart: 1, selectionEnd: 1 });
      await devTools.send('Input.insertText', { text });
    }
  };
}

for (const { keyboard, createTyping } of [
  { keyboard: 'an ordinary keyboard', createTyping: undefined },
  { keyboard: 'a phone keyboard that composes each character', createTyping: createComposedTyping },
])
  test(`an amount can be corrected as intended, on ${keyboard}`, async ({ page }) => {
    const field = page.getByLabel('You send', { exact: true }).first();
    const [cut, paste, undo] = ['x', 'v', 'z'].map((key) => `ControlOrMeta+${key}`);
    // In the row with select(4) and 3,75, the caret stands before the last zero of 12,500. Four
    // steps left select "2,50", and typing 3,75 between 1 and 0 gives 13,750.
    const select = (count: number) => Array(count).fill('Shift+ArrowLeft').join(' ');
    // Stays undefined for the ordinary keyboard, and pressKeys then falls back to its default,
    // page.keyboard.type.
    const type = await createTyping?.(page);
    // The page's initial value.
    await expect(field).toHaveValue('12,500');
    await field.focus();
    await pressKeys(page, 'End 0', type);
    await expect(field).toHaveValue('125,000');

    // A comma that the field put in moves with the digits, but a typed one can become a decimal
    // point: "12500 Backspace 1" ends as 12,501, while "12,500 Backspace" leaves two digits after
    // the typed comma and gives 12.50. Leading zeros survive during editing, so "10500 Home Delete
    // 2" passes through 0500 to reach 20,500; leaving the field with Tab drops them. Undo takes
    // back one character: 12500 becomes 1250, and 1 makes it 12,501.
    for (const [keys, expected] of [
      ['12,500 Backspace', '12.50'],
      ['12,500 ArrowLeft Delete', '12.50'],
      ['12500 Backspace 1', '12,501'],
      ['1250.5 Backspace Backspace 0', '12,500'],
      ['12500 Home 3 End 0', '3,125,000'],
      ['10500 Home Delete 2', '20,500'],
      ['1000 Home Delete 2', '2,000'],
      ['1012500 Home Delete Tab', '12,500'],
      ['1250 ArrowLeft ArrowLeft ,', '12.50'],
      ['50 Home 1,2', '1,250'],
      [`12500 ArrowLeft ${select(4)} 3,75`, '13,750'],
      [`12500 ${select(2)} 7`, '1,257'],
      [`12,50 ${select(2)} 75`, '12.75'],
      [`12500 ControlOrMeta+a ${cut} ${paste} 0`, '125,000'],
      [`1312500 ${select(4)} ${cut} ${paste}`, '1,312,500'],
      [`12500 ${undo} 1`, '12,501'],
      [`12,500 Backspace ${undo} Backspace`, '12.50'],
    ]) {
      await field.focus();
      await pressKeys(page, `ControlOrMeta+a Backspace ${keys}`, type);
      // Soft, so that a wrong row is reported under its keys and the rows after it still run.
      await expect.soft(field, keys).toHaveValue(expected, { timeout: 5000 });
    }
  });

test('a typed date stays in the field that was clicked', async ({ page }) => {
  const field = page.getByRole('textbox', { name: 'Date of birth' });
  // Dates are read day first: 4/7/1991 is 4 July. No row clears the field, so what is typed after
  // the click has to replace the date from the row before.
  for (const [keysBeforeClick, keys, expected] of [
    ['', '17/05/1984 Enter', '17 May 1984'],
    ['', '3.6.1990 Tab', '03 Jun 1990'],
    ['Shift+Tab', '4/7/1991 Tab', '04 Jul 1991'],
  ]) {
    await pressKeys(page, keysBeforeClick);
    await field.click();
    await page.getByRole('gridcell').first().waitFor();
    await pressKeys(page, keys);
    await expect.soft(field, keys).toHaveValue(expected, { timeout: 5000 });
  }
  // Tab leads to the next field, not to the calendar button, where a space would open the calendar.
  await expect(page.getByRole('textbox', { name: 'Due date' })).toBeFocused();
  await field.click();
  await field.press('Alt+ArrowDown');
  await expect(page.locator('.mat-calendar-body-active')).toBeFocused();
});

test('a phone number keeps the dial code that it’s typed with', async ({ page }) => {
  const field = page.getByRole('textbox', { name: 'Mobile phone' }).first();
  const dialCode = page.locator('br-telephone').first().locator('.ng-value');
  // A leading 0 is dropped, and 00 counts as a plus: 0033 gives +33. The unknown +999 stays in the
  // field as typed, beside the +49 of the row before. It has to be the last row, because its
  // message is checked after the loop.
  for (const [keys, expectedDialCode, number] of [
    ['020 7946 0999 Enter', '+44', '20 7946 0999'],
    ['+49 170 1234567 Tab', '+49', '170 1234567'],
    ['0033 612345678 Enter', '+33', '6 12 34 56 78'],
    ['+48 Backspace 9 1701234567 Tab', '+49', '170 1234567'],
    ['+999 Tab', '+49', '+999'],
  ]) {
    await field.click();
    await pressKeys(page, `ControlOrMeta+a ${keys}`);
    await expect.soft(field, keys).toHaveValue(number, { timeout: 5000 });
    await expect.soft(dialCode, keys).toHaveText(expectedDialCode, { timeout: 5000 });
  }
  await expect(page.getByText('No country has this dial code.')).toBeVisible();
});

test('a phone field whose formats failed to load tries again on focus', async ({ page }) => {
  let isOnline = false;
  await page.route('**/*.js', async (route) => {
    const response = await route.fetch();
    const hasFormats = /export\{.*\btelephoneMask\b/.test(await response.text());
    return hasFormats && !isOnline ? route.abort() : route.fulfill({ response });
  });
  // Starts listening before the reload: the request may fail while the page is still loading, and
  // an event that came earlier would be missed.
  const failedRequest = page.waitForEvent('requestfailed');
  await page.reload();
  await failedRequest;
  const field = page.getByRole('textbox', { name: 'Mobile phone' }).first();
  await field.waitFor();
  // Has to come before the focus, which is what sets off the second attempt.
  isOnline = true;
  await field.focus();
  await pressKeys(page, 'ControlOrMeta+a 020 7946 0958 Tab');
  await expect(field).toHaveValue('20 7946 0958');
});

test('an abbreviated or ambiguous number has to be entered again', async ({ page }) => {
  const field = page.getByRole('textbox', { name: 'Spread' });
  // Neither entry is accepted as a number. The description is compared as a whole, so it has to
  // consist of the % sign and the error.
  for (const [keys, error] of [
    ['750k Tab', 'Enter the number in full.'],
    ['1,166 Tab', 'Enter 1.166 or 1166: this could mean either.'],
  ]) {
    await field.click();
    await pressKeys(page, `ControlOrMeta+a ${keys}`);
    await expect.soft(field, keys).toHaveAccessibleDescription(`% ${error}`, { timeout: 5000 });
  }
});

test('a one-time code can be corrected, and entered all at once, on a phone keyboard', async ({ page }) => {
  const boxes = page.getByRole('group', { name: 'One-time code', exact: true }).getByRole('textbox');
  const code = () => boxes.evaluateAll((inputs) => inputs.map((input) => (input as HTMLInputElement).value).join(''));
  const devTools = await page.context().newCDPSession(page);
  // The page's initial value.
  await expect.poll(code).toBe('481');
  // 481 fills three boxes, so this is the fourth, still empty one. The key event below doesn't say
  // which key it was. In an empty box it has to count as a step back, so that 2 replaces the 1:
  // 482, not 4812.
  await boxes.nth(3).focus();
  for (const type of ['rawKeyDown', 'keyUp'] as const)
    await devTools.send('Input.dispatchKeyEvent', { type, key: 'Unidentified', windowsVirtualKeyCode: 229 });
  await page.keyboard.type('2');
  await expect.poll(code).toBe('482');
  // Arrives as one piece of text without key events, and has to replace the digits already there.
  await page.keyboard.insertText('246810');
  await expect.poll(code).toBe('246810');
});

test('a list selects the option that was typed, and none on the way to it', async ({ page }) => {
  const field = (name: string) => page.getByLabel(name, { exact: true }).first();
  // A row starts from the selection that earlier rows left in the same list. Escape keeps that
  // selection, even after "king", and so does opening the list and pressing Enter without typing.
  // Deleted text no longer counts: "in" followed by two Backspaces selects nothing.
  for (const [name, keys, selected] of [
    ['Country', 'in Backspace Backspace Tab', []],
    ['Country', 'india Enter', ['India']],
    ['Country', 'Enter Enter', ['India']],
    ['Country', 'netherlands Tab', ['Netherlands']],
    ['Country', 'Enter Tab', ['Netherlands']],
    ['Country', 'uk Enter', ['United Kingdom']],
    ['Country', 'king Escape', ['United Kingdom']],
    ['Country', 'fr Backspace Backspace Backspace Escape', ['United Kingdom']],
    ['Country', 'ital Backspace Backspace Backspace ArrowDown Enter', ['Ireland']],
    ['Wallet', 'ControlOrMeta+s', ['Main account']],
    ['Wallet', 'payroll Escape', ['Main account']],
    ['Wallet', 'payroll Enter', ['Payroll']],
    ['Wallet', 'supplier Space dep Enter', ['Supplier deposits']],
    ['Wallet', 'Space Space', ['Supplier deposits']],
    ['Wallet', 'archived Enter Escape', ['Supplier deposits']],
    ['Wallet', 'm Tab', ['Main account']],
    ['Currencies', 'euro Enter dirham Enter Escape', ['GBP', 'AED']],
    ['Currencies', 'Enter Enter', ['GBP', 'AED']],
    ['Company', 'nor Enter Escape', []],
    ['Country code', 'ger Enter', ['+49']],
    ['Country code', 'uk Enter', ['+44']],
  ] as const) {
    await field(name).focus();
    // Four letters a second, like a slow typist.
    const delay = name === 'Wallet' ? 250 : 0;
    await pressKeys(page, keys, (text) => page.keyboard.type(text, { delay }));
    // The label finds the inner input, so this climbs to the list around it. An empty expected
    // array means no selected value at all.
    const values = field(name).locator('xpath=ancestor::ng-select').locator('.ng-value');
    await expect.soft(values, `${name}: ${keys}`).toHaveText([...selected], { timeout: 5000 });
  }
});

test('leaving a list by mouse or Tab selects what was typed, and clears nothing', async ({ page }) => {
  const field = (name: string) => page.getByLabel(name, { exact: true }).first();
  const selectedValue = (name: string) => field(name).locator('xpath=ancestor::ng-select').locator('.ng-value');
  await field('Wallet').focus();
  await page.keyboard.type('payroll');
  await page.getByRole('heading', { name: 'Choices' }).click();
  await expect(selectedValue('Wallet')).toHaveText('Payroll');

  // On its way to the next button, the pointer crosses the open list.
  await field('Wallet').focus();
  await page.keyboard.type('main');
  const optionBox = (await page.getByRole('option', { name: 'Supplier deposits' }).boundingBox())!;
  await page.mouse.move(optionBox.x + 20, optionBox.y + 5);
  await page.mouse.move(optionBox.x + 22, optionBox.y + 10);
  // Proves that the pointer really marked another option first. What was typed still has to win:
  // "main" selects Main account.
  await expect(page.locator('.ng-option-marked')).toHaveText('Supplier deposits');
  await page.getByRole('heading', { name: 'Choices' }).click();
  await expect(selectedValue('Wallet')).toHaveText('Main account');

  await field('Country').focus();
  await pressKeys(page, 'ireland Tab');
  // Goes to whatever Tab reached. If that were a button that clears the list, the space would
  // press it and Ireland would be gone.
  await page.keyboard.type(' ');
  await expect(selectedValue('Country')).toHaveText('Ireland');
});

test('arrow keys move on from the marked option, whatever scrolls under a resting pointer', async ({ page }) => {
  const field = page.getByLabel('Country', { exact: true }).first();
  await field.click();
  const box = (await field.boundingBox())!;
  await page.mouse.move(box.x + 40, box.y + 150);
  const marked = page.locator('.ng-option-marked');
  // Waits until the mark has left this option, so that the start index isn't read too early. In
  // the eight steps below, an option that slides under the resting pointer mustn't take over the
  // mark, or the names would no longer follow one by one.
  await expect(marked).not.toHaveText('British Indian Ocean Territory');
  const names = await page.getByRole('option').allTextContents();
  const startIndex = names.indexOf((await marked.textContent())!);
  for (let step = 1; step < 9; step++) {
    await page.keyboard.press('ArrowDown');
    await expect(marked).toHaveText(names[startIndex + step].trim());
  }
});

test.describe('in a low window', () => {
  test.use({ viewport: { width: 390, height: 420 }, hasTouch: true });

  test('the tap that opens a list doesn’t close it, even if the field moves', async ({ page }) => {
    for (const name of ['Country', 'Wallet']) {
      const field = page.getByLabel(name, { exact: true }).first();
      await field.evaluate((element) => element.scrollIntoView({ block: 'center' }));
      await field.tap();
      await expect(page.getByRole('option').first()).toBeVisible();
      // The click that follows a tap would have arrived by now.
      await page.waitForTimeout(300);
      await expect(field).toHaveAttribute('aria-expanded', 'true');
      await page.keyboard.press('Escape');
    }
  });
});

test.describe('on a touch screen', () => {
  test.use({ hasTouch: true, isMobile: true });

  test('no field has text so small that a phone zooms in on it', async ({ page }) => {
    const fields = page.locator('input, textarea, select, [contenteditable]');
    const sizes = await fields.evaluateAll((elements) =>
      elements.map((element) => parseFloat(getComputedStyle(element).fontSize)),
    );
    // iOS Safari zooms in when a field with text smaller than 16 CSS pixels gets the focus.
    expect(Math.min(...sizes)).toBeGreaterThanOrEqual(16);
  });
});
