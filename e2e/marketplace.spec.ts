/*
 * Drives the currency marketplace in a real browser: posting a trade, haggling over it, accepting
 * it, paying what a wallet can't cover, and answering deals. The tests click through the pages and
 * also read or change the sandbox's world object directly, so a result can be checked on screen
 * and in the stored wallets, offers and orders. Starting conditions have to be in the world before
 * the page that shows them loads, and stored results are polled because a click returns before its
 * request has finished. Some steps run in the classic interface, others after a switch to the new
 * one, where labels differ.
 */
import type { Locator, Page } from '@playwright/test';

import { lockedCents } from '../sandbox/world/locks';
import type { World } from '../sandbox/world';
import { market } from '../sandbox/world/marketplace';
import { confirm, expect, expectAccessible, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';
const iris = 'iris@brightwater.example';

async function signInToNewInterface(page: Page, email: string): Promise<void> {
  await signIn(page, email);
  await useNewInterface(page);
}

/**
 * The button is found by the code it shows now, so the caller has to know the current selection.
 * On a freshly opened marketplace that is USD for one side and NGN for the other. With a wrong
 * current code no button matches and the click times out.
 */
async function chooseCurrency(page: Page, currentCode: string, newCode: string): Promise<void> {
  await page.getByRole('button', { name: `Currency ${currentCode}` }).click();
  await page.getByLabel('Search currencies').fill(newCode);
  await page.getByRole('option', { name: newCode }).click();
}

/** Mara accepts a trade for more pounds than her wallet holds, so her side still has to be paid. Returns that wallet. */
async function takeUncoveredTrade(page: Page, world: World) {
  const poundWallet = world.money.wallets.find(({ companyId, currency, isDefault }) => {
    return companyId === 501 && currency.currencyName === 'GBP' && isDefault;
  })!;
  // 5,000.00 is well below the 20,668.80 GBP that this trade costs. It is set before signing in,
  // so no page has loaded the old balance. The wallet is changed in place and returned as the same
  // object, which lets a caller poll it for later changes.
  Object.assign(poundWallet, { balance: '5000.00' });
  await signIn(page, mara);
  await page.goto('/platform/marketplace');
  await page.getByLabel('My bids').click();
  await page.getByRole('row', { name: /EUR for GBP/ }).click();
  await page.getByRole('button', { name: 'Place bid' }).click();
  await confirm(page, 'Take this trade');
  return poundWallet;
}

/** The balance of a company's default wallet and the locked part of it, read from the world itself. */
function fundsOf(world: World, companyId: number, code: string) {
  // Balances are stored as strings and locks are counted in cents, so both are turned into plain
  // currency units here. The result is a fresh copy of the numbers: a value kept from earlier
  // doesn't move with the world, and a poll has to call this again each time. A company without a
  // default wallet in that currency makes it throw.
  const wallet = world.money.wallets.find(
    (candidate) => candidate.companyId === companyId && candidate.currency.currencyName === code && candidate.isDefault,
  )!;
  return { balance: Number(wallet.balance), locked: lockedCents(world, wallet.id) / 100 };
}

test('two businesses agree on a rate, and both are paid to the penny', async ({ page, world, browser, baseURL }) => {
  // Without rules for single clients, the lock percentages of the currencies apply to both.
  world.lockInRules.length = 0;
  // Taken before anything is posted, because the checks below are all differences from these
  // figures.
  const before = {
    pounds: fundsOf(world, 501, 'GBP'),
    euros: fundsOf(world, 501, 'EUR'),
    theirPounds: fundsOf(world, 611, 'GBP'),
    theirEuros: fundsOf(world, 611, 'EUR'),
  };
  await signInToNewInterface(page, mara);
  await page.goto('/platform/marketplace');
  // The order matters only for the names: the sold currency starts as USD and the bought one as
  // NGN, and each call replaces one of them.
  await chooseCurrency(page, 'USD', 'GBP');
  await chooseCurrency(page, 'NGN', 'EUR');
  await page.getByLabel('You sell', { exact: true }).fill('10000');
  await page.getByLabel('Your rate', { exact: true }).fill('1.2');
  await expect(page.getByRole('heading', { name: 'Businesses that sell EUR for GBP' })).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Post trade' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveURL(/marketplace\/active/);
  // Posting locks a tenth of the sold amount: 10,000 GBP gives 1,000 GBP. The balance itself isn't
  // touched until the trade settles.
  await expect.poll(() => fundsOf(world, 501, 'GBP').locked).toBe(before.pounds.locked + 1000);

  // A second browser context has its own cookies and storage, so the buyer can be signed in while
  // the seller's page stays open. Both pages work on the same world.
  const irisPage = await (await browser.newContext({ baseURL })).newPage();
  await signInToNewInterface(irisPage, iris);
  await irisPage.goto('/platform/marketplace/active');
  await irisPage.getByRole('row', { name: /10,000\.00/ }).click();
  const trade = irisPage.getByRole('dialog', { name: 'Trade' });
  await trade.getByRole('button', { name: 'Negotiate' }).click();
  // The trade asks for 10,000 × 1.2 = 12,000 EUR, so 13,000 is over the limit and the offer can't
  // be sent.
  await trade.getByLabel('You pay', { exact: true }).fill('13000');
  await expect(trade.getByText('You cannot place a bid more than actual trade amount.')).toBeVisible();
  await expect(trade.getByRole('button', { name: 'Send offer' })).toBeDisabled();
  // Amount and rate are filled so that they agree: 11,800 EUR for 10,000 GBP is 1.18.
  await trade.getByLabel('You pay', { exact: true }).fill('11800');
  await trade.getByLabel('Rate', { exact: true }).fill('1.18');
  await trade.getByRole('button', { name: 'Send offer' }).click();
  await irisPage.getByRole('button', { name: 'Confirm' }).click();
  await expect(irisPage.getByText('Bid successfully placed')).toBeVisible();
  // The bidder's lock is 5% of the offered euros, 11,800 × 0.05 = 590, while the pounds side
  // locked 10%.
  await expect.poll(() => fundsOf(world, 611, 'EUR').locked).toBe(before.theirEuros.locked + 590);

  // The bid appears in the open list by itself.
  const row = page.getByRole('row', { name: /10,000\.00/ });
  await expect(row).toContainText('1 Offer');
  await row.click();
  const ownTrade = page.getByRole('dialog', { name: 'Your trade' });
  await ownTrade.getByRole('button', { name: 'Negotiate' }).click();
  // The counter-offer lies between the bid of 11,800 and the posted 12,000, again with a matching
  // rate: 11,900 / 10,000 = 1.19.
  await ownTrade.getByLabel('You get', { exact: true }).fill('11900');
  await ownTrade.getByLabel('Rate', { exact: true }).fill('1.19');
  await ownTrade.getByRole('button', { name: 'Send counter-offer' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Revised offer successfully')).toBeVisible();

  // The buyer's row is looked up by 11,900.00, the countered amount, so it is found only once the
  // seller's revision has reached this page.
  await irisPage.getByRole('tab', { name: 'My bids' }).click();
  await irisPage.getByRole('row', { name: /11,900\.00/ }).click();
  const bid = irisPage.getByRole('dialog', { name: 'Your bid' });
  await bid.getByRole('button', { name: 'Accept bid' }).click();
  // The fault has to be in place before the click that sends the request. It applies to one
  // request, whose response gets lost, and the double click adds a second attempt. Accepting must
  // still take effect exactly once: a repeat would move 20,000 GBP instead of 10,000.
  world.faults.push({ method: 'POST', path: '/offers/accept', loseResponse: true, times: 1 });
  await irisPage.getByRole('button', { name: 'Confirm' }).dblclick();
  await expect(irisPage.getByText('Bid accepted', { exact: true })).toBeVisible();
  await expect(bid.getByText('Accepted', { exact: true })).toBeVisible();

  // Whole objects are compared, so the locked part must be back at its starting value too. That
  // proves that the locks of 1,000 GBP and 590 EUR were released, besides the money having moved
  // at the final rate of 1.19.
  const { pounds, euros, theirPounds, theirEuros } = before;
  await expect.poll(() => fundsOf(world, 501, 'GBP')).toEqual({ ...pounds, balance: pounds.balance - 10_000 });
  await expect.poll(() => fundsOf(world, 501, 'EUR')).toEqual({ ...euros, balance: euros.balance + 11_900 });
  await expect
    .poll(() => fundsOf(world, 611, 'GBP'))
    .toEqual({ ...theirPounds, balance: theirPounds.balance + 10_000 });
  await expect.poll(() => fundsOf(world, 611, 'EUR')).toEqual({ ...theirEuros, balance: theirEuros.balance - 11_900 });
  await page.goto('/platform/e-wallets');
  await expect(page.getByText('52,480.35')).toBeVisible();
  await page.goto('/platform/marketplace');
  // Opening the marketplace again resets the sold currency to USD. The expected figure is the
  // seller's 81,214.75 EUR plus the 11,900 received.
  await chooseCurrency(page, 'USD', 'EUR');
  await expect(page.getByText('93,114.75')).toBeVisible();
});

test('a bid on the terms as posted settles at once in the classic marketplace', async ({ page, world }) => {
  await signIn(page, mara);
  await page.goto('/platform/marketplace');
  await page.getByLabel('My bids').click();
  await page.getByRole('row', { name: /EUR for GBP/ }).click();
  await page.getByRole('button', { name: 'Place bid' }).click();
  await expect(page.getByText('You pay 20,668.80 GBP and get 24,000.00 EUR.')).toBeVisible();
  // Looks at the front of the offer list before confirming. The poll below reads the same
  // position, so it relies on the new offer being placed first.
  expect(world.offers[0].destinationOrderId).not.toBe(4001);
  await confirm(page, 'Take this trade');
  await expect(page.getByRole('dialog', { name: 'Bid' }).getByText('Accepted', { exact: true })).toBeVisible();
  // The fee is 1% of the paid amount and is stored unrounded: 20,668.80 × 0.01 = 206.688. The
  // state is accepted without any step by the other business.
  await expect
    .poll(() => world.offers[0])
    .toMatchObject({ state: 'accepted', amount: 20_668.8, amountTo: 24_000, fee: 206.688 });
  await expect.poll(() => fundsOf(world, 501, 'EUR').balance).toBe(81_214.75 + 24_000);
});

test('a trade with uneven amounts can be accepted, and remains to be paid if the wallet doesn’t cover it', async ({
  page,
  world,
}) => {
  const trade = world.money.orders.find(({ reference }) => reference === 'EL-51202')!;
  // The two amounts don't divide evenly: 1,339.47 / 1,000.50 is about 1.3388006, so recalculating
  // one from a rounded rate gives 1,339.4694 rather than the exact figure. The pending amounts are
  // changed along with the totals to keep the trade consistent.
  Object.assign(trade, {
    amountFrom: 1000.5,
    amountTo: 1339.47,
    pendingExchangeLaterAmountFrom: 1000.5,
    pendingExchangeLaterAmountTo: 1339.47,
  });
  // The wallet is left with less than the price. The page then asks for the full 1,339.47 USD, not
  // for the 839.47 that is missing: a wallet that can't cover the whole amount isn't used in part.
  const dollarWallet = world.money.wallets.find(({ companyId, currency }) => companyId === 501 && currency.id === 1)!;
  dollarWallet.balance = '500.00';
  await signInToNewInterface(page, mara);
  await page.goto('/platform/marketplace/active');
  await page.getByRole('row', { name: /GBP for USD/ }).click();
  await page.getByRole('button', { name: 'Accept trade' }).click();
  await expect(page.getByText('1,339.47 USD is still to be sent')).toBeVisible();
  await page.getByRole('button', { name: 'Confirm' }).click();
  // Locators are looked up again at each use, so this one still works after the page has been left
  // and the bid reopened.
  const bid = page.getByRole('dialog', { name: 'Your bid' });
  await expect(bid.getByText('You pay 1,339.47 USD, and the other business pays 1,000.50 GBP.')).toBeVisible();
  await page.goto('/platform/marketplace/my-bids');
  await expect(page.getByRole('row', { name: /1,339\.47/ })).toContainText('To be paid');
  await page.goto('/platform/transactions/marketplace');
  await expect(page.getByRole('row', { name: /1,339\.47/ })).toContainText('To be paid');
  await page.goto('/platform/marketplace/my-bids');
  await page.getByRole('row', { name: /1,339\.47/ }).click();
  await bid.getByLabel('Account holder').fill('Northgate Trading');
  await bid.getByLabel('Account number or IBAN').fill('55779911');
  await bid.getByLabel('Bank', { exact: true }).fill('Barclays');
  await bid.getByRole('button', { name: 'I have sent the money' }).click();
  await expect(bid.getByText('From you to Lumra')).toBeVisible();
  await expect(bid.getByText('To be paid')).toHaveCount(0);
});

test('a trade can’t be accepted before there is a wallet to receive its money', async ({ page, world }) => {
  await signIn(page, mara);
  await page.goto('/platform/marketplace');
  await page.getByLabel('My bids').click();
  // More than one row can mention NGN, and a click needs a single match.
  await page.getByRole('row', { name: /NGN/ }).first().click();
  await expect(page.getByText('You have no NGN wallet for this money to arrive in.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Place bid' })).toBeDisabled();
  await useNewInterface(page);
  await page.goto('/platform/marketplace/active');
  await page.getByRole('row', { name: /NGN for GBP/ }).click();
  await expect(page.getByText('You have no NGN wallet for this money to arrive in.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Accept trade' })).toBeDisabled();
  await page.getByRole('button', { name: 'Open a wallet' }).click();
  // The wallet dialog opens on top of the trade, so it is the last dialog on the page.
  await page.getByRole('dialog').last().getByRole('button', { name: 'Add wallet' }).click();
  // The open trade has to notice the new wallet by itself, as the page isn't reloaded in between.
  await expect(page.getByRole('button', { name: 'Accept trade' })).toBeEnabled();
  // A deal that was accepted without such a wallet still asks for it.
  Object.assign(world.deals[0], { status: 'clientAccepted', buyAmount: { amount: 6_400_000, currency: 'JPY' } });
  // Loading the list after the change makes the page read the altered deal. It pays out in JPY, so
  // the NGN wallet opened above doesn't help.
  await page.goto('/platform/marketplace/deals');
  await page.getByRole('row', { name: /TC-2303/ }).click();
  await expect(page.getByText('You have no JPY wallet for this money to arrive in.')).toBeVisible();
});

test('another Enter after opening a deal by keyboard doesn’t reject it, and rejecting asks first', async ({
  page,
  world,
}) => {
  await signInToNewInterface(page, mara);
  await page.goto('/platform/marketplace/deals');
  // The deal may be opened by a button inside its table cell or by a button that carries the
  // reference itself. Where both descriptions match, the first is taken, since pressing a key
  // needs one element.
  await page
    .getByRole('cell', { name: /TC-2303/ })
    .getByRole('button')
    .or(page.getByRole('button', { name: /TC-2303/ }))
    .first()
    .press('Enter');
  // Focus must land on the heading, not on a button, so that the second Enter has nothing to
  // activate.
  await expect(page.getByRole('heading', { name: 'Deal', exact: true })).toBeFocused();
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Reject deal' }).click();
  await expect(page.getByText('You get 46,740.00 EUR for 40,000.00 GBP, at 1.1685.')).toBeVisible();
  // The harmless answer has the focus, so a stray Enter at this question keeps the deal. The
  // figures shown agree: 40,000 × 1.1685 = 46,740.
  await expect(page.getByRole('button', { name: 'Keep deal' })).toBeFocused();
  await expectAccessible(page);
  expect(world.deals[0].status).toBe('awaitingClientResponse');
  // The request times out, and a colleague is quicker.
  await page.getByRole('button', { name: 'Keep deal' }).click();
  world.faults.push({ method: 'POST', path: '/doRespond', status: 504, times: 1 });
  await page.getByRole('button', { name: 'Accept deal' }).click();
  await expect(page.getByText(/You pay 40,000\.00 GBP on .* and get 46,740\.00 EUR on /)).toBeVisible();
  // The confirmation has a button with the same name as the one that opened it, and comes later in
  // the page.
  await page.getByRole('button', { name: 'Accept deal' }).last().click();
  // The fault's counter drops to 0 when the request has hit it. Only then is the deal marked as
  // rejected, so the colleague's answer surely comes after the failed attempt, and the page has to
  // find it out without a reload.
  await expect.poll(() => world.faults[0].times).toBe(0);
  world.deals[0].status = 'clientRejected';
  await expect(page.getByText('OTC deal is rejected')).toBeVisible();
});

test('a bid that the wallet doesn’t cover is paid by bank transfer', async ({ page, world }) => {
  const poundWallet = await takeUncoveredTrade(page, world);
  const bid = page.getByRole('dialog', { name: 'Bid' });
  await expect(bid.getByText('You pay 20,668.80 GBP, and the other business pays 24,000.00 EUR.')).toBeVisible();
  await expectAccessible(page);
  await bid.getByLabel('Account holder').fill('Northgate Trading');
  await bid.getByLabel('Account number or IBAN').fill('55779911');
  await bid.getByLabel('Bank', { exact: true }).fill('Barclays');
  await bid.getByRole('button', { name: 'I have sent the money' }).click();
  await expect(bid.getByText('From you to Lumra')).toBeVisible();
  // Paying by bank transfer must leave the wallet as it was. The stored balance is a string, hence
  // the comparison with text.
  await expect.poll(() => poundWallet.balance).toBe('5000.00');
  // The lists must not ask for the money again.
  await useNewInterface(page);
  for (const list of ['marketplace/my-bids', 'transactions/marketplace']) {
    await page.goto(`/platform/${list}`);
    await expect(page.getByRole('row', { name: /20,668\.80/ })).not.toContainText('To be paid');
  }
  // The loop ends on the transactions list, so this looks at that list only.
  await expect(page.getByRole('row', { name: /20,668\.80/ })).toContainText('Awaiting incoming funds');
});

test('each part of a trade that two businesses have taken is paid separately', async ({ page, world }) => {
  const [first] = world.offers;
  const kestrel = { companyId: 612, userRecordId: 612, userRecord: { id: 612, companyId: 612 } };
  // Copies the first offer and gives it to another company with its own amounts: 10,000 GBP ×
  // 1.172 = 11,720 EUR. The id has to differ, because the address and the payment further down
  // rely on it.
  const second = { ...first, ...kestrel, id: 6003, amountTo: 10_000, amount: 11_720, rate: 1.172 };
  world.offers.push(second);
  const poundWallet = world.money.wallets.find(({ companyId, currency, isDefault }) => {
    return companyId === 501 && currency.currencyName === 'GBP' && isDefault;
  })!;
  // Neither part, 20,000 nor 10,000 GBP, is covered by this balance. It is lowered before the
  // offers are accepted, so both still have to be paid.
  poundWallet.balance = '5000.00';
  const owner = world.people.find(({ record }) => record.companyId === 501)!;
  // Accepts both offers directly in the sandbox, on behalf of company 501, which owns the trade.
  // The same objects stay in use below, so what is written to them here can be read later.
  market(world).decide([first, second], true, owner);
  // The most recently updated bid comes first.
  first.updatedAt = new Date(0).toISOString();

  await signIn(page, mara);
  await page.goto('/platform/marketplace');
  await page.getByLabel('My orders').click();
  const row = page.getByRole('row', { name: /GBP for EUR/ });
  await expect(row).toContainText('30,000.00 GBP');
  await expect(row).toContainText('To be paid');
  await row.click();
  // The sum of both parts: 23,290 EUR for the first 20,000 GBP and 11,720 EUR for the other
  // 10,000.
  await expect(page.getByText('35,010.00 EUR')).toBeVisible();

  await useNewInterface(page);
  await page.goto('/platform/marketplace/my-trades');
  await page.getByRole('row', { name: /GBP for EUR/ }).click();
  const trade = page.getByRole('dialog', { name: 'Your trade' });
  await expect(trade.getByText('30,000.00 GBP')).toBeVisible();
  // Fills in one settlement and then waits until the internal order of exactly that offer is
  // recorded as paid. Checking the order by its own id shows that the payment wasn't booked on the
  // other part.
  const pay = async (settlement: Locator, { internalOrderForOwnerId }: typeof first) => {
    await settlement.getByLabel('Account holder').fill('Northgate Trading');
    await settlement.getByLabel('Account number or IBAN').fill('55779911');
    await settlement.getByLabel('Bank', { exact: true }).fill('Barclays');
    await settlement.getByRole('button', { name: 'I have sent the money' }).click();
    const order = world.money.orders.find(({ id }) => id === internalOrderForOwnerId)!;
    await expect.poll(() => order.status).toBe('deposit_recorded');
  };
  // The first offer was given the oldest possible update time above, so its settlement is the last
  // one.
  await expect(trade.locator('app-offer-settlement').last()).toContainText('You pay 20,000.00 GBP');
  await pay(trade.locator('app-offer-settlement').last(), first);

  // A bid that is opened by its address covers a page that also shows its payment.
  await page.goto(`/platform/orders/${second.destinationOrderId}/${second.id}`);
  // Limited to the dialog, as the page behind it contains a settlement with the same labels.
  await pay(page.getByRole('dialog').locator('app-offer-settlement'), second);
});

test('a bid on an expired trade is nobody’s turn any more', async ({ page, world }) => {
  const trade = world.money.orders.find(({ reference }) => reference === 'EL-51204')!;
  await signInToNewInterface(page, mara);
  await page.goto('/platform/marketplace/my-bids');
  const row = page.getByRole('row', { name: /PLN for USD/ });
  await expect(row).toContainText('Your turn');
  // A minute in the past is enough to expire the trade. The page has already loaded the old
  // expiry, so it is reloaded.
  trade.expiry = new Date(Date.now() - 60_000).toISOString();
  await page.reload();
  // Waiting for the new label first means that the check for the missing one runs on the reloaded
  // list.
  await expect(row).toContainText('Expired');
  await expect(row).not.toContainText('Your turn');
  await row.click();
  const bid = page.getByRole('dialog', { name: 'Your bid' });
  await expect(bid.getByText('This trade has expired. Nobody can accept this bid any more.')).toBeVisible();
  await expect(bid.getByRole('button', { name: 'Accept bid' })).toHaveCount(0);
  await expectAccessible(page);
});

test('one side of an agreed trade whose recipient was deleted can get another one, but can’t be cancelled', async ({
  page,
  world,
}) => {
  await takeUncoveredTrade(page, world);
  // The order is searched for once, without retrying, so the page must first show that the trade
  // has gone through.
  await expect(page.getByText('You pay 20,668.80 GBP')).toBeVisible();
  // Picks this company's side of the agreed trade. The amount is converted to a number because it
  // may be stored as text.
  const order = world.money.orders.find(
    ({ isInternal, companyId, amountFrom }) => isInternal && companyId === 501 && +amountFrom === 20_668.8,
  )!;
  // Sends the money to an account instead of a wallet, with an id for which the page reports a
  // deleted recipient.
  Object.assign(order, { deliverToWallet: false, depositAccountId: 999_999 });
  await page.goto(`/platform/orders/${order.id}`);
  await expect(page.getByText(/The recipient of this order was deleted/)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Continue' })).toBeVisible();
  // Checked after "Continue" is visible, so the missing button isn't just one that hasn't loaded
  // yet.
  await expect(page.getByRole('button', { name: 'Cancel order' })).toHaveCount(0);
});
