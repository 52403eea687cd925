/*
 * Opens a rejected order and a disputed request from the monitoring list, to show that an entry
 * leads to the record behind it.
 */
import { expect, expectAccessible, signIn, test } from './test';

test('monitoring leads to the orders and requests that it has not accepted', async ({ page }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/admin/transactions/monitoring');
  const row = (reference: string) => page.getByRole('row', { name: reference });
  await expect(row('EN-73293')).toContainText('Rejected');
  await expectAccessible(page);

  await row('EN-73293').getByText('EN-73293').click();
  await expect(page.getByText('on a watch list').last()).toBeVisible();
  await page.getByRole('button', { name: 'Open order' }).click();
  const order = page.getByRole('dialog').filter({ hasText: 'Order EN-73293' });
  // The status text can occur more than once in the panel, so hidden copies are left out.
  await expect(order.getByText('Inward Complete').filter({ visible: true })).toBeVisible();
  await expectAccessible(page);
  await order.getByRole('button', { name: 'Close panel' }).click();

  await page.getByRole('radiogroup', { name: 'Kind' }).getByText('Requests').click();
  // The order's row must be gone before going on, which shows that the list has switched to
  // requests.
  await expect(row('EN-73293')).toHaveCount(0);
  await row('TO-52359').getByText('TO-52359').click();
  await page.getByRole('button', { name: 'Open request' }).click();
  await expect(page.getByRole('dialog').filter({ hasText: 'Request TO-52359' }).getByText('Disputed')).toBeVisible();
});
