import { expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('an operator finds an order on the desk and takes it from its money to the payout', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73281')!;
  const confirm = async (phrase: string) => {
    const dialog = page.getByRole('dialog', { name: new RegExp(phrase, 'i') });
    await dialog.getByRole('textbox').fill(phrase);
    await dialog.getByRole('button', { name: phrase }).click();
    await expect(dialog).toBeHidden();
  };
  await signIn(page, idris);
  await page.goto('/admin/transactions/exchange?tab=now&filter=pending&duration=7');
  const row = page.getByRole('row', { name: /EN-73281/ });
  await expect(row).toContainText('Inward Pending');
  await expectAccessible(page);
  await row.getByText('EN-73281').click();

  const acknowledge = page.getByRole('button', { name: 'Acknowledge 25,000.00 GBP' });
  await acknowledge.click();
  await expect(page.getByText('Enter the transaction ID present on vendor')).toBeVisible();
  await page.getByLabel('Transaction ID on the vendor').fill('CLR-1');
  await expectAccessible(page);
  await acknowledge.click();
  await confirm('acknowledge inward funds request');
  await expect(page.getByText('Transfer to recipient pending')).toBeVisible();
  expect(order).toMatchObject({ gatewayTransactionID: 'CLR-1' });

  await page.getByRole('button', { name: 'Pay out 29,105.00 EUR' }).click();
  await confirm('submit outward transfer details');
  await expect(page.getByText('Funds transferred')).toBeVisible();
  expect(order.transactionState).toBe('outward_remittance_complete');
  await page.getByRole('button', { name: 'Close panel' }).click();
  await expect(row).toContainText('Complete');
});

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
