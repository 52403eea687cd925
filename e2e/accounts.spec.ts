import { expect, signIn, test } from './test';

test('a client finds a payment of a wallet and its receipt', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const panel = page.getByRole('dialog', { name: 'Account details' });
  await panel.getByLabel('Search transactions').fill('oakline');
  await panel.getByLabel('Search transactions').press('Enter');
  await expect(panel.getByText('No transactions match')).toBeVisible();
  await panel.getByLabel('Search transactions').fill('Tallow');
  await panel.getByLabel('Search transactions').press('Enter');
  await panel
    .getByText(/Tallow & Finch/)
    .first()
    .click();
  const receipt = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Download receipt' }).click();
  await expect(await receipt).toHaveURL(/receipt-WP701/);
});

test('a wallet gets another name, and a refused one changes nothing', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'More for Payroll' }).click();
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  world.faults.push({ method: 'PATCH', path: '/wallet', status: 409, message: 'This name is taken.', times: 1 });
  await page.getByLabel('Name').fill('Salaries');
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByText('This name is taken.')).toBeVisible();
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByRole('cell', { name: 'Open Salaries' })).toBeVisible();
});

test('lists that do not load say why, and recover', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  world.faults.push({ path: '/profile/wallets/search', status: 500, message: 'The ledger is resting.', times: 50 });
  await page.goto('/platform/e-wallets');
  await expect(page.getByText('The ledger is resting.').first()).toBeVisible();
  world.faults.length = 0;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('cell', { name: 'Open Main account' })).toBeVisible();
});
