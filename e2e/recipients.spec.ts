/*
 * Plays a client who adds a company as a recipient, from the form through the code dialog to the
 * list, and then can't select it because operators haven't approved it. The form is checked for
 * accessibility once it is filled in, and `world` shows what the back end stored.
 */
import AxeBuilder from '@axe-core/playwright';

import { CODE } from '../sandbox/world/people';
import { expect, signIn, test } from './test';

test('a client adds a recipient, which operators have to approve before it can be paid', async ({ page, world }) => {
  test.slow();
  await signIn(page, 'mara@northgate.example');
  await page.goto('/kit/money');
  const picker = page.locator('app-recipients');
  await picker.getByRole('button', { name: 'Add recipient' }).click();

  const panel = page.getByRole('dialog', { name: 'Add recipient' });
  await panel.getByLabel('Company name').fill('Rheinufer Handel');
  await panel.getByRole('textbox', { name: 'A/c Number' }).fill('40718821');
  await panel.getByRole('textbox', { name: 'Sort Code' }).fill('20-44-17');
  await expect(panel.getByLabel('Bank name')).toHaveValue('Pennine Bank');
  expect((await new AxeBuilder({ page }).include('app-add-recipient-modal').analyze()).violations).toEqual([]);
  await panel.getByRole('button', { name: 'Add recipient' }).click();

  const code = page.getByRole('dialog', { name: 'Enter your code' });
  await code.getByLabel('Digit 1').pressSequentially('111111');
  await expect(code.getByText('This code is not right.')).toBeVisible();
  // The wrong code left the dialog open, so the right one is typed from the first digit again.
  await code.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The sort code 20-44-17 is stored as 204417, without its hyphens.
  await expect
    .poll(() => world.money.recipients[0])
    .toMatchObject({ nationalId: '204417', currency: { currencyName: 'GBP' } });

  const row = picker.getByRole('radio', { name: 'Rheinufer Handel' }).first();
  await row.click();
  await expect(page.getByText('Account is not approved yet.')).toBeVisible();
  await expect(row).toHaveAttribute('aria-checked', 'false');
});
