/*
 * Drives the recipients page to one bank-account payment request and ends at the click on the
 * request button, so the caller has to wait for the outcome in the dialog it gets back.
 */
import type { Locator, Page } from '@playwright/test';

/** Requests a payment from a client's bank account to an existing recipient. Returns the panel. */
export async function payFromAccount(page: Page, amount: string): Promise<Locator> {
  await page.goto('/platform/beneficiaries');
  await page.getByRole('tab', { name: 'My Recipients' }).click();
  await page.getByText('Tallow & Finch Studio').click();
  await page.getByRole('button', { name: 'Pay from a bank account' }).click();
  const payment = page.getByRole('dialog', { name: 'Pay from a bank account' });
  await payment.getByLabel('From', { exact: true }).click();
  // Options are searched on the whole page, and the first match is taken because a click needs
  // exactly one element.
  await page
    .getByRole('option', { name: /Northgate Trading/ })
    .first()
    .click();
  await payment.getByLabel('You send', { exact: true }).fill(amount);
  await payment.getByRole('button', { name: 'Request transfer' }).click();
  return payment;
}
