import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, test } from './test';

const REFUSED = '4000 0000 0000 0002';

/** From the phone number to the card page. */
async function goToCard(page: Page): Promise<void> {
  await page.getByLabel('Mobile phone').fill('7700900318');
  await page.getByRole('button', { name: 'Send code' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.getByLabel('Street').fill('7 Quay Street');
  await page.getByLabel('City').fill('Bristol');
  await page.getByLabel('Postcode').fill('BS1 4TB');
  await page.getByRole('button', { name: 'Continue to card' }).click();
  await expect(page.getByRole('heading', { name: 'Your card' })).toBeVisible();
}

async function payBy(page: Page, card?: string): Promise<void> {
  const frame = page.frameLocator('iframe[title="Card payment"]');
  if (card) await frame.getByLabel('Card number').fill(card);
  await frame.getByRole('button', { name: 'Pay now' }).click();
}

test('a payment that was refused first is made with another card, once', async ({ page, world }) => {
  const link = world.paymentLinks.find(({ id }) => id === 'k7qm2x4c')!;
  const before = Number(link.wallet.balance);
  await page.goto(`/pay/${link.id}`);
  await expectAccessible(page);
  await goToCard(page);
  await payBy(page, REFUSED);
  await expect(page.getByText('Declined by card issuer. Your card was not charged.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByLabel('Street')).toHaveValue('7 Quay Street');
  await page.getByRole('button', { name: 'Continue to card' }).click();
  await payBy(page);
  await expect(page.getByRole('heading', { name: 'Your payment has arrived' })).toBeVisible();
  expect(Number(link.wallet.balance)).toBeCloseTo(before + 467.04);
  const receipt = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Download receipt' }).click();
  expect((await receipt).url()).toContain('/files/receipt-');
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Your payment has arrived' })).toBeVisible();
});

test('a charge whose answer was lost is found, and not made again', async ({ page, world }) => {
  const link = world.paymentLinks.find(({ id }) => id === 't4wn9z1b')!;
  const before = Number(link.wallet.balance);
  world.faults.push({ method: 'POST', path: '/files/card-payment', loseAnswer: true });
  await page.goto(`/pay/${link.id}`);
  await goToCard(page);
  await payBy(page);
  await expect(page.getByRole('heading', { name: 'Your payment has arrived' })).toBeVisible();
  expect(Number(link.wallet.balance)).toBeCloseTo(before + 3867.68);
});

for (const [id, heading] of [
  ['d3ls7q5v', 'This payment link has expired'],
  ['p9xc3r7j', 'Your payment has arrived'],
  ['b8zf6w2n', 'This is settled'],
  ['w6jr4c9k', 'This payment link was cancelled'],
  ['nowhere', 'There is no such payment link'],
])
  test(`tells at once: ${heading}`, async ({ page }) => {
    await page.goto(`/pay/${id}`);
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await expectAccessible(page);
  });
