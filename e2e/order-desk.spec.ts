import { expect, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('an order that a colleague has changed is not disputed unseen', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73281')!;
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange');
  await page
    .getByRole('row', { name: /EN-73281/ })
    .getByText('EN-73281')
    .click();
  await expect(page.getByRole('button', { name: /^Acknowledge/ })).toBeVisible();
  Object.assign(order, { transactionState: 'inward_remittance_confirmed', updatedAt: new Date().toISOString() });
  await page.getByRole('button', { name: 'Stop this order' }).click();
  await page.getByRole('menuitem', { name: 'Dispute pay-in' }).click();
  await expect(page.getByText('Looks like someone updated this order recently')).toBeVisible();
  await page
    .getByRole('dialog', { name: 'Please note' })
    .getByRole('button', { name: 'Close', exact: true })
    .last()
    .click();
  await expect(page.getByText('Transfer to recipient pending')).toBeVisible();
  expect(order.transactionState).toBe('inward_remittance_confirmed');
});
