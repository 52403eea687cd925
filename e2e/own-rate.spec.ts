/*
 * Follows trades that a client offers at a rate of their own until another business takes them,
 * and checks that the money moves once and only then. The users of a trade get separate browser
 * contexts, so they are signed in at the same time and act on the same `world`. Balances are noted
 * before the trade is posted, since what counts is the change. Two further tests look at
 * permissions: who can take a trade back, and who isn't offered to post one.
 */
import type { Browser, Page } from '@playwright/test';

import type { World } from '../sandbox/world';
import { CODE, permissionEntries } from '../sandbox/world/people';
import { expect, expectAccessible, inDays, sendToOakline, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';
const [NORTHGATE, BRIGHTWATER] = [501, 611];

/**
 * The result is a plain number, so it has to be asked for again to see a change. The company needs
 * a default wallet in that currency, or the lookup throws.
 */
const balanceOf = ({ money }: World, company: number, code: string) =>
  Number(
    money.wallets.find(
      ({ companyId, currency, isDefault }) => companyId === company && currency.currencyName === code && isDefault,
    )!.balance,
  );

/** Posts a trade of pounds for euros, in the classic interface. */
async function postTrade(page: Page, amount: string, rate: string): Promise<void> {
  // The button on the form only opens a dialog, whose button of the same name does the posting.
  // The last line waits for the posted trade to show, so callers can go on from its page and read
  // the trade as the first of `world.money.orders`.
  await page.goto('/platform/order');
  await page.getByRole('switch', { name: 'Exchange later, at my own rate' }).check();
  await page.getByLabel('You sell', { exact: true }).fill(amount);
  await page.getByLabel('Your rate', { exact: true }).fill(rate);
  await page.getByRole('textbox', { name: 'Expiry date' }).fill(inDays(7));
  await page.getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Post order' }).click();
  await expect(page.getByText('Valid until')).toBeVisible();
}

/**
 * A context has its own cookies and storage, so this user and the one on the test's own page don't
 * replace each other's session. `baseURL` is passed on so that short paths such as
 * `/platform/marketplace/active` work here too.
 */
async function signInAsIris(browser: Browser, baseURL: string | undefined): Promise<Page> {
  const page = await (await browser.newContext({ baseURL })).newPage();
  await signIn(page, 'iris@brightwater.example');
  await useNewInterface(page);
  return page;
}

/**
 * Needs a page that is already signed in and switched to the new interface, as `signInAsIris`
 * returns it. `trade` can be a part of the row's name, such as the trade's reference.
 */
async function acceptTrade(page: Page, trade: string): Promise<void> {
  await page.goto('/platform/marketplace/active');
  await page.getByRole('row', { name: trade }).click();
  await page.getByRole('button', { name: 'Accept trade' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Bid successfully placed')).toBeVisible();
}

test('a trade is paid once: when a business accepts it, and not before', async ({ page, world, browser, baseURL }) => {
  const poundsBefore = balanceOf(world, NORTHGATE, 'GBP');
  const eurosBefore = balanceOf(world, NORTHGATE, 'EUR');
  await signIn(page, mara);
  await postTrade(page, '500', '1.5');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('radio', { name: 'To a bank account' }).check();
  await sendToOakline(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(page.getByRole('heading', { name: 'Your trade is on the marketplace' })).toBeVisible();
  await expect(page.getByText(/You pay once you agree, and what you get goes to Oakline/)).toBeVisible();
  await expectAccessible(page);
  const irisPage = await signInAsIris(browser, baseURL);
  await acceptTrade(irisPage, world.money.orders[0].reference);
  // This page isn't reloaded first: it has to notice by itself that another user accepted the
  // trade. The reload below then shows that the state lasts.
  await expect(page.getByRole('heading', { name: 'Your trade is sold' })).toBeVisible();
  await expect(page.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Your trade is sold' })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Pay |I have sent the money/ })).toHaveCount(0);
  expect(balanceOf(world, NORTHGATE, 'GBP')).toBe(poundsBefore - 500);
  // The euros go to the recipient, and wait for the operators.
  expect(balanceOf(world, NORTHGATE, 'EUR')).toBe(eurosBefore);
  // 500 pounds at 1.5 make the 750. The money has come in and is bound for the recipient, which is
  // why the euro balance above hasn't grown.
  expect(world.money.orders.find(({ isUserOwnerOfParentOrder }) => isUserOwnerOfParentOrder)).toMatchObject({
    transactionState: 'inward_remittance_confirmed',
    deliverToWallet: false,
    amountTo: 750,
    accountTo: { representativeName: expect.stringContaining('Oakline') },
  });

  const operatorPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(operatorPage, 'idris@lumra.example');
  await operatorPage.goto('/admin/transactions/exchange?tab=later&filter=all');
  await expect(operatorPage.getByRole('row', { name: world.money.orders[0].reference })).toContainText(
    'Outward Pending',
  );
});

test('an amount is sold only once, however many bids are made with it', async ({ page, world, browser, baseURL }) => {
  const [first, second] = world.money.orders.filter(({ exchangeLaterStatus, companyId }) => {
    return exchangeLaterStatus === 'pending' && [BRIGHTWATER, 612].includes(companyId!);
  });
  // Another business sells euros for pounds too.
  const { currencyFrom, currencyFromId, currencyTo, currencyToId } = first;
  // `second` takes over the currencies of `first`, so that both can answer the pounds posted
  // below. These are the objects held in `world`, so the change has to be made before the new
  // trade is matched with them.
  Object.assign(second, { currencyFrom, currencyFromId, currencyTo, currencyToId, rate: 0.86 });
  const poundsBefore = balanceOf(world, NORTHGATE, 'GBP');
  await signIn(page, mara);
  await postTrade(page, '100', '1.15');
  const [order] = world.money.orders;
  for (const checkbox of await page.getByRole('checkbox').all()) await checkbox.check();
  // 100 at 1.15 makes 115. Both bids offer the same 100, which is why the page has to say that it
  // can only be sold once.
  await expect(page.getByText('You bid 100.00 GBP for 115.00 EUR, at your rate of 1.15.')).toBeVisible();
  await expect(page.getByText('Your 100.00 GBP can only be sold once')).toBeVisible();
  await page.getByRole('button', { name: 'Place 2 bids' }).click();
  await expect.poll(() => world.offers.filter(({ sourceOrderId }) => sourceOrderId === order.id).length).toBe(2);

  const irisPage = await signInAsIris(browser, baseURL);
  await irisPage.goto('/platform/marketplace/my-trades');
  await irisPage.getByRole('row', { name: /24,000\.00/ }).click();
  await irisPage.getByRole('button', { name: 'Accept bid' }).click();
  await irisPage.getByRole('button', { name: 'Confirm' }).click();
  await expect(irisPage.getByText('Bid accepted', { exact: true })).toBeVisible();
  expect(order).toMatchObject({ exchangeLaterStatus: 'complete', pendingExchangeLaterAmountFrom: 0 });
  expect(world.offers.find(({ destinationOrderId }) => destinationOrderId === second.id)?.state).toBe('rejected');
  // One sale uses up the whole amount, so nothing is left pending and the other bid is rejected.
  // Had both bids been paid, the balance would be 200 lower.
  expect(balanceOf(world, NORTHGATE, 'GBP')).toBe(poundsBefore - 100);
  await page.goto(`/platform/bidding/${order.id}`);
  await page.getByRole('link', { name: 'See the payment' }).click();
  await expect(page.getByRole('heading', { name: 'Your trade is sold' })).toBeVisible();
});

test('users who can post a trade can take it back, even without access to the marketplace', async ({ page, world }) => {
  await signIn(page, 'tomas@northgate.example');
  await postTrade(page, '700', '1.4');
  const [order] = world.money.orders;
  await page.goto('/platform/history');
  await page.getByText(order.reference).click();
  await page.getByRole('button', { name: 'Archive trade' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect.poll(() => order.archive).toBe(true);
});

test('users who may only bid on trades are not offered to post one', async ({ page, world }) => {
  const { record } = world.people.find((person) => person.record.profile?.email === mara)!;
  // Changed before the sign-in, so that the session begins with the reduced permissions.
  record.permissions = permissionEntries('write', 'Bidder', ['Marketplace', 'At Lumra Rate']);
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/marketplace/my-trades');
  // Shows that the page has loaded; without this, the missing button could just mean that nothing
  // is there yet.
  await expect(page.getByRole('link', { name: 'History' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Post a trade' })).toHaveCount(0);
});
