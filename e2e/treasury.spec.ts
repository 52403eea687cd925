import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const idris = 'idris@lumra.example';

test('a deal is agreed, settled by force, and seen by the client', async ({ page, world, browser, baseURL }) => {
  const iris = world.people.find(({ record }) => record.profile?.email === 'iris@brightwater.example')!;
  iris.record.companySettings = { ...iris.record.companySettings, expectedPricing: '18 bp' };
  await signIn(page, idris);
  await page.goto('/admin/treasury/otc-deals');
  await page.getByRole('button', { name: 'Create deal' }).click();
  const panel = page.getByRole('dialog', { name: 'Create deal' });
  await panel.getByLabel('Client', { exact: true }).fill('Brightwater');
  await page.getByRole('option', { name: /Brightwater Foods/ }).click();
  await expect(panel.getByText('18 bp')).toBeVisible();
  await panel.getByLabel('Client sells').fill('100000');
  await panel.getByLabel('Client buys').fill('150000');
  await expect(panel.getByText(/more than 10% away from the market/)).toBeVisible();
  await panel.getByLabel('Client buys').fill('116500');
  await expect(panel.getByText('1 GBP = 1.1650 EUR')).toBeVisible();
  await expect(panel.getByText(/more than 10%/)).toHaveCount(0);
  for (const [field, choice] of [
    ['Client pays', /T\+0/],
    ['Client is paid', /T\+1/],
    ['Offer stands for', '60 Min'],
  ] as const) {
    await panel.getByRole('combobox', { name: field }).click();
    await page.getByRole('option', { name: choice }).click();
  }
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Create deal' }).click();
  await expect(page.getByText('OTC Deal Created')).toBeVisible();
  const row = page.getByRole('row', { name: /Brightwater Foods.*100,000/ });
  await expect(row).toContainText('awaiting Client Response');

  const other = await browser.newContext({ baseURL });
  const client = await other.newPage();
  await signIn(client, 'iris@brightwater.example');
  await useNewInterface(client);
  await client.goto('/platform/marketplace/deals');
  await client.getByRole('row', { name: /100,000/ }).click();
  await expect(client.getByText('1 GBP = 1.1650 EUR')).toBeVisible();
  await client.getByRole('button', { name: 'Accept deal' }).click();
  await expect(client.getByText('OTC deal is accepted')).toBeVisible();

  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(row).toContainText('client Accepted');
  await row.click();
  const deal = page.getByRole('dialog', { name: 'Brightwater Foods' });
  await deal.getByRole('button', { name: 'Debit 100,000.00 GBP' }).click();
  const force = page.getByRole('dialog', { name: 'Not enough money in the wallet' });
  await force.getByRole('button', { name: 'Debit 100,000.00 GBP' }).click();
  await expect(page.getByText('Wallet balance might be negative now.')).toBeVisible();
  await expect(force).toHaveCount(0);
  await expect(deal.getByRole('button', { name: 'Debit 100,000.00 GBP' })).toHaveCount(0);
  await deal.getByRole('button', { name: 'Pay out 116,500.00 EUR' }).click();
  await expect(page.getByText('Outward Settlement Complete')).toBeVisible();
  await deal.getByRole('button', { name: 'Close panel' }).click();
  await expect(row).toContainText('settled');

  await client.reload();
  await expect(client.getByRole('row', { name: /100,000/ })).toContainText('settled');
  const balance = world.money.wallets.find(({ companyId, currencyId }) => companyId === 611 && currencyId === 3)!;
  expect(balance.balance).toBe('-51879.50');
});
