/*
 * Follows operators through the order page: one order from the incoming payment to the payout, and
 * bids that are accepted alone or together. The tests prepare orders and bids in `world` before
 * opening the page, then compare what it shows with the state of those same objects. To provoke a
 * race or a partial success, they intercept the request that accepts bids.
 */
import { confirm, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('an operator takes an order from the client’s payment to the payout', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73281')!;
  await signIn(page, idris);
  await page.goto('/kit/orders?order=EN-73281');
  await page.getByRole('button', { name: 'Acknowledge 25,000.00 GBP' }).click();
  await confirm(page, 'acknowledge inward funds request');
  await expect(page.getByText('Transfer to recipient pending')).toBeVisible();

  await page.getByRole('combobox', { name: 'Convert with' }).click();
  await page.getByRole('option', { name: 'Manually' }).click();
  await page.getByRole('button', { name: 'Choose top-up' }).click();
  await page.getByRole('combobox', { name: 'Top-up' }).click();
  await page.getByRole('option', { name: 'LQ-7416' }).click();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Save conversion' }).click();
  await expect(page.getByText('1 GBP = 1.1689 EUR')).toBeVisible();
  await expect(page.getByText('117.50 EUR')).toBeVisible();
  await expect.poll(() => order.executedRate).toBe(1.1689);
  // The top-up is charged with what the client receives: 25,000.00 GBP at 1.1689 gives 29,222.50
  // EUR, and less the 117.50 EUR this leaves 29,105.00 EUR, the amount paid out below.
  await expect.poll(() => world.liquidity.usageByOrder.get('EN-73281')?.amount).toBe(29_105);

  await page.getByRole('button', { name: 'Pay out 29,105.00 EUR' }).click();
  await confirm(page, 'submit outward transfer details');
  await expect(page.getByText('Funds transferred')).toBeVisible();
  await expect.poll(() => order.transactionState).toBe('outward_remittance_complete');
});

test('bids that are refused together all stay open, and if only some are accepted, the page names them', async ({
  page,
  world,
}) => {
  const [first] = world.offers;
  // A deep copy, so that the two bids change state separately. Id and reference have to differ,
  // too.
  const second = { ...structuredClone(first), id: 6991, reference: 'B-36991', amount: 1164.5, amountTo: 1000 };
  world.offers.push(second);
  await page.route('**/offers/accept', async (route) => {
    // Another business is quicker.
    const trade = world.money.orders.find(({ reference }) => reference === 'EL-51203')!;
    // Lowered just before the request goes on, after the page has shown a larger rest. The bids
    // want 20,000 and 1,000 GBP, together 21,000, so 20,500 would cover the first alone, yet
    // neither may be accepted.
    trade.pendingExchangeLaterAmountFrom = 20_500;
    await route.continue();
  });
  await signIn(page, idris);
  await page.goto('/kit/orders?order=EL-51203');
  const acceptBoth = async () => {
    await page.getByLabel('All awaiting an answer').check();
    await page.getByRole('button', { name: 'Accept 2 selected' }).click();
    await confirm(page, 'Accept 2 bids');
  };
  await acceptBoth();
  await expect(page.getByText('The trade EL-51203 has only 20,500.00 GBP left.')).toBeVisible();
  expect([first, second].map(({ state }) => state)).toEqual(['offered', 'offered']);

  await page.unroute('**/offers/accept');
  await page.route('**/offers/accept', async (route) => {
    // Passes only the first bid to the back end, which accepts it, and then tells the page that
    // the request failed. The page has to find out for itself which bid went through.
    await route.fetch({ postData: JSON.stringify(route.request().postDataJSON().slice(0, 1)) });
    await route.fulfill({ status: 409, json: { message: 'The other one is over.' } });
  });
  await acceptBoth();
  await expect(page.getByText('Only B-36001 could be accepted. The other one is over.')).toBeVisible();
  await expect(page.getByText('Partially Accepted')).toBeVisible();
});

test('bids are accepted for the order they belong to, and the selection is not kept for the next one', async ({
  page,
  world,
}) => {
  const [bidOnPounds, bidOnDollars] = world.offers;
  const ownersTurn = { ownerCanAccept: true, bidderCanAccept: false };
  // Has to come before the copy below, which thereby says that the owner can accept it. What keeps
  // that copy out of the selection is then its direction, not whose turn it is.
  Object.assign(bidOnDollars, ownersTurn);
  // A bid that the order itself has made on another trade is answered there.
  const ownBid = { ...structuredClone(bidOnDollars), id: 6991, reference: 'B-36991', destinationOrderId: 4001 };
  world.offers.push({ ...ownBid, sourceOrderId: bidOnPounds.destinationOrderId });
  await signIn(page, idris);
  await page.goto('/kit/orders?order=EL-51204');
  await page.getByLabel('All awaiting an answer').check();
  await expect(page.getByRole('button', { name: 'Accept 1 selected' })).toBeEnabled();
  await page.getByRole('combobox', { name: 'Order' }).click();
  await page.getByRole('option', { name: 'EL-51203' }).click();
  // The bid selected on EL-51204 must not be carried over: the button has lost its number and is
  // disabled.
  await expect(page.getByRole('button', { name: 'Accept selected' })).toBeDisabled();
  // The order's own bid is listed, yet selecting all gives "Accept 1 selected", so it isn't
  // counted.
  await expect(page.getByText('B-36991')).toBeVisible();
  await page.getByLabel('All awaiting an answer').check();
  await page.getByRole('button', { name: 'Accept 1 selected' }).click();
  const question = page.getByRole('dialog', { name: 'Accept this bid?' });
  await expect(question).toContainText('Brightwater Foods pays 23,290.00 EUR and gets 20,000.00 GBP.');
  await confirm(page, 'Accept this bid');
  await expect(page.getByText('The bid has been accepted')).toBeVisible();
  await expect(page).toHaveURL(/kit\/orders/);
  expect(bidOnPounds.state).toBe('partially_accepted');
  // The bid selected first, on the other order, must be untouched.
  expect(bidOnDollars.state).toBe('offered');
});
