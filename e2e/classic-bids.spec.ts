/*
 * Walks through bids on the marketplace as a signed-in client: accepting terms, sending a
 * counter-offer, and leaving a bid half finished. The acceptance test also looks behind the
 * screen, at the offer's state and the wallet's balance, to prove that the bid is accepted after
 * the question is answered and not before.
 */
import { expect, expectAccessible, signIn, test } from './test';

test('accepting the terms of a bid shows what is paid, and asks first', async ({ page, world }) => {
  const offer = world.offers.find(({ id }) => id === 6002)!;
  const zlotyWallet = world.money.wallets.find(
    ({ companyId, currency }) => companyId === 501 && currency.currencyName === 'PLN',
  )!;
  // Set before signing in, so that the pages load with enough to pay: 50,000.00 - 37,000.00 leaves
  // the 13,000.00 expected at the end.
  zlotyWallet.balance = '50000.00';
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/marketplace');
  await page.getByRole('tab', { name: 'Active bids' }).click();
  // The amount bought comes before the amount sold.
  await expect(page.getByRole('row', { name: /B-36002 .*10,000.00 USD .*37,000.00 PLN/ })).toBeVisible();
  await page.getByRole('tab', { name: 'Orders' }).click();
  await page.getByRole('switch', { name: 'My bids' }).check();
  // The amount sold also shows where bids are listed among the orders.
  await expect(page.getByRole('row', { name: /B-36002/ })).toContainText('37,000.00 PLN');
  await page.getByRole('row', { name: /B-36002/ }).click();
  const bid = page.getByRole('dialog', { name: 'Bid' });
  // The panel turns the table's order around: what is paid comes first, then what is received.
  await expect(bid.getByRole('definition').nth(0)).toHaveText('37,000.00 PLN');
  await expect(bid.getByRole('definition').nth(1)).toHaveText('10,000.00 USD');
  await bid.getByRole('button', { name: 'Accept bid' }).click();
  const question = page.getByRole('dialog', { name: 'Accept this bid?' });
  await expect(question.getByText('You pay 37,000.00 PLN and get 10,000.00 USD.')).toBeVisible();
  await expectAccessible(page);
  // The first click may only open the question. Any other state here would mean that the bid was
  // accepted without asking.
  expect(offer.state).toBe('offered');
  // The button in the panel has the same name, so this one is looked up inside the question.
  await question.getByRole('button', { name: 'Accept bid' }).click();
  await expect.poll(() => offer.state).toBe('partially_accepted');
  await expect.poll(() => zlotyWallet.balance).toBe('13000.00');
});

test('the client’s own trade is listed among the active bids, and the panel of a bid can be closed after a counter-offer', async ({
  page,
}) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/marketplace');
  await page.getByRole('tab', { name: 'Active bids' }).click();
  await page.getByRole('switch', { name: 'My orders' }).check();
  await page.getByRole('row', { name: /EL-51203 .*30,000.00 GBP/ }).click();
  await page.getByRole('row', { name: /B-36001/ }).click();
  const bid = page.getByRole('dialog', { name: 'Bid' });
  await bid.getByRole('button', { name: 'Negotiate' }).click();
  await bid.getByLabel(/rate/i).first().fill('1.17');
  await bid.getByRole('button', { name: 'Send counter-offer' }).click();
  await expect(bid.getByText('The other business has your terms.')).toBeVisible();
  // Sending the counter-offer must not leave the panel locked.
  await expect(bid.getByRole('button', { name: 'Close panel' })).toBeEnabled();
});

test('a half-finished bid is still there after a look at the other bids', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/marketplace');
  await page.getByRole('switch', { name: 'My bids' }).uncheck();
  await page.getByRole('row', { name: /EL-51200/ }).click();
  const panel = page.getByRole('dialog', { name: 'Place a bid' });
  const rate = panel.getByLabel(/rate/i).first();
  await rate.fill('1.16');
  await panel.getByRole('tab', { name: 'Other bids' }).click();
  await panel.getByRole('tab', { name: 'Your bid' }).click();
  // The locator is looked up afresh, so this reads the field as it stands after both tab switches,
  // even if the form was drawn again.
  await expect(rate).toHaveValue('1.16');
});
