/*
 * Orders, blocks, replaces and limits company cards through the browser, then checks the outcome
 * in the shared `world` object as well as on the page. The helpers at the top work on the topmost
 * dialog, because the card panels open over one another. Several tests call `spendOnCard` directly
 * to find out whether a payment would be accepted, and others edit `world` or queue a fault before
 * the page acts. Steps that need confirmation end with `enterCode`.
 */
import type { Locator, Page } from '@playwright/test';

import { spendOnCard, walletOfCards } from '../sandbox/world/cards';
import { CODE } from '../sandbox/world/people';
import { ECartaCardStatus } from '../src/app/domain/company-cards/lumra.cards';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

const mara = 'mara@northgate.example';
/**
 * Panels stack, and the one opened last comes last in the document. The locator is resolved anew
 * at each use, so the same call finds whichever panel is on top by then.
 */
const panel = (page: Page) => page.getByRole('dialog').last();
/**
 * Starts in the first box and sends one key at a time, so the page has to move the focus on to the
 * next box itself.
 */
const enterCode = (page: Page) => page.getByLabel('Digit 1').pressSequentially(CODE);

/**
 * The exact match matters: by default Playwright looks for a part of the name and ignores case, so
 * "Block card" would also find "Unblock card".
 */
async function clickButton(scope: Locator, name: string): Promise<void> {
  await scope.getByRole('button', { name, exact: true }).last().click();
}

/**
 * The field is looked up in the panel but the option on the whole page, so it is found even if the
 * list is rendered outside the panel.
 */
async function chooseOption(page: Page, label: string, option: string): Promise<void> {
  await panel(page).getByLabel(label, { exact: true }).click();
  await page.getByRole('option', { name: option }).first().click();
}

/**
 * Waits for 9 rows, the header and the 8 seeded cards, so that callers start with a loaded table.
 */
async function openCards(page: Page): Promise<void> {
  await signIn(page, mara);
  await useNewInterface(page);
  await page.goto('/platform/cards');
  await expect(page.getByRole('row')).toHaveCount(9);
}

test('a virtual card is ordered, and its details are hidden again once its panel is closed', async ({
  page,
  world,
}) => {
  await openCards(page);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Order card' }).click();
  await page.getByRole('radio', { name: 'Virtual card' }).click();
  await page.getByText('I accept').click();
  await clickButton(panel(page), 'Continue');
  await clickButton(panel(page), 'Continue');
  await chooseOption(page, 'Shareholder', 'Priya Nair');
  // Runs for steps 2, 3 and 4, which makes three clicks.
  for (let step = 2; step < 5; step++) await clickButton(panel(page), 'Continue');
  await expect(page.getByText('0.00 USD')).toBeVisible();
  await expectAccessible(page);
  await clickButton(panel(page), 'Order card');
  await expect(page.getByText('Your card order has been placed successfully')).toBeVisible();

  // Read after the success message, because until then the first entry is still a seeded card. The
  // new card goes to the front of the list, which matches row 1 of the table beneath the header at
  // row 0.
  const { secrets } = world.cards[0];
  // Adds a space after four digits if another digit follows: 1234567812345678 becomes "1234 5678
  // 1234 5678", with no space at the end.
  const cardNumber = secrets.cardNumber.replace(/(\d{4})(?=\d)/g, '$1 ');
  const newCardRow = page.getByRole('row').nth(1);
  await newCardRow.getByText('Priya Nair').click();
  await clickButton(panel(page), 'Show details');
  await enterCode(page);
  await expect(page.getByText(cardNumber)).toBeVisible();
  await expect(page.getByText(secrets.pin, { exact: true })).toBeVisible();
  await clickButton(panel(page), 'Close panel');
  // Opening the same card again must show the masked number and ask for the code again, so the
  // details can't have been kept from the first time.
  await newCardRow.getByText('Priya Nair').click();
  await expect(panel(page).getByText('•••• ••••')).toBeVisible();
  await expect(page.getByText(cardNumber)).toHaveCount(0);
  await clickButton(panel(page), 'Show details');
  await expect(page.getByRole('dialog', { name: 'Enter your code' })).toBeVisible();
});

test('a physical card is sent to the address that was entered', async ({ page, world }) => {
  await signIn(page, mara);
  await page.goto('/platform/cards');
  await page.getByRole('button', { name: 'Order card' }).click();
  await page.getByRole('radio', { name: 'Physical card' }).click();
  await clickButton(panel(page), 'Continue');
  await page.getByText('I accept').click();
  await clickButton(panel(page), 'Continue');
  await chooseOption(page, 'Currency', 'GBP');
  await chooseOption(page, 'Card user', 'Elena Marsh');
  await clickButton(panel(page), 'Continue');
  await clickButton(panel(page), 'Operating Address');
  // Choosing the operating address fills in the street and postcode that are expected below but
  // leaves the city empty, so this first attempt has to be refused.
  await clickButton(panel(page), 'Continue');
  await expect(page.getByText('Enter the city.')).toBeVisible();
  await panel(page).getByLabel('City').fill('Liverpool');
  await expectAccessible(page);
  // Starts listening before the order is placed. The pattern ends at `cards`, so a POST to a
  // longer path below it doesn't count.
  const orderRequest = page.waitForRequest(
    (request) => request.method() === 'POST' && /cards-api\/cards$/.test(request.url()),
  );
  await clickButton(panel(page), 'Continue');
  await clickButton(panel(page), 'Order card');
  expect((await orderRequest).postDataJSON()).toMatchObject({
    type: 'PHYSICAL',
    cardFee: 140,
    deliveryAddress: { addressLine1: '4 Dock Road', city: 'Liverpool', zipcode: 'L3 4BE', country: 'United Kingdom' },
  });
  await expect(page.getByText('Your card order has been placed successfully')).toBeVisible();
  // The 8 seeded cards and the new one.
  await expect.poll(() => world.cards).toHaveLength(9);
});

test('a lost card is blocked at once and replaced', async ({ page, world }) => {
  // Holds on to the card object itself, because the replacement later takes over the first place
  // in the list.
  const [lostCard] = world.cards;
  await openCards(page);
  const row = page.getByRole('row', { name: /2208/ });
  await row.getByText('Mara Okafor').click();
  await clickButton(panel(page), 'Card settings');
  await clickButton(panel(page), 'Block card');
  await enterCode(page);
  await expect(row).toContainText('Suspended');
  // Blocking closes the panels. Waiting for that keeps `panel` from finding a dialog that is about
  // to go when the row is opened again.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Asks the sandbox directly, which shows that the block is enforced there and isn't merely a
  // label in the table.
  expect(() => spendOnCard(world, lostCard, { amount: 10, merchant: 'Pennine Rail' })).toThrow();

  await row.getByText('Mara Okafor').click();
  await clickButton(panel(page), 'Card settings');
  // A blocked card can still be unblocked at this point. Replacing it as lost is what turns it
  // into a deleted one.
  await expect(panel(page).getByRole('button', { name: 'Unblock card' })).toBeVisible();
  await clickButton(panel(page), 'Replace');
  await chooseOption(page, 'Reason', 'Lost');
  await clickButton(panel(page), 'Replace card');
  await enterCode(page);
  await expect(row).toContainText('Deleted');
  await expect(page.getByRole('row').nth(1)).toContainText('Mara Okafor');
  await expect(page.getByRole('row').nth(1)).toContainText('Active');
  // The replacement is now first in the list. This call has no expectation around it, because a
  // refused payment would throw and fail the test.
  spendOnCard(world, world.cards[0], { amount: 10, merchant: 'Pennine Rail' });
});

test('spending limits refuse payments that would exceed them', async ({ page, world }) => {
  const [card] = world.cards;
  // Clears the seeded payments, so that just the ones made below count towards the limits.
  world.cardPayments = [];
  await openCards(page);
  await page.getByRole('row', { name: /2208/ }).getByText('Mara Okafor').click();
  await clickButton(panel(page), 'Edit limits');
  // `last()` picks the final field with each label, the one that "Save online limits" stores.
  for (const period of ['Per day', 'Per week', 'Per month']) await panel(page).getByLabel(period).last().fill('300');
  await clickButton(panel(page), 'Save online limits');
  await expect(page.getByText('Your card spending settings has been updated')).toBeVisible();
  spendOnCard(world, card, { amount: 280, merchant: 'Alder Hotels' });
  // 280 fits within the limit of 300, but 280 + 30 = 310 doesn't, so the second payment has to
  // throw.
  expect(() => spendOnCard(world, card, { amount: 30, merchant: 'Alder Hotels' })).toThrow();

  // The limits were opened on top of the card's panel, so it takes two clicks to get back to the
  // table.
  await clickButton(panel(page), 'Close panel');
  await clickButton(panel(page), 'Close panel');
  await expect(page.getByRole('row', { name: /2208/ })).toContainText('1,800.00');
  await page.getByRole('row', { name: /2208/ }).getByText('Mara Okafor').click();
  await expect(page.getByText('280 of 1.8K')).toBeVisible();
  // The amount starts with a true minus sign, not a hyphen, and the test has to use the same
  // character. The refused 30.00 left no trace in the total of 280 above.
  await expect(page.getByRole('row', { name: /Alder Hotels/ })).toContainText('−280.00');
});

test('a refused card order costs nothing, and keeps what was entered', async ({ page, world }) => {
  const wallet = walletOfCards(world, 501, 3);
  // Copies the balance now, because `wallet` is read again later for its current value.
  const balanceBefore = wallet.balance;
  // `times: 1` uses the fault up on the first order, so the same click succeeds the second time
  // without anything being entered again.
  world.faults.push({
    method: 'POST',
    path: /cards-api\/cards$/,
    status: 409,
    message: 'No more cards this month.',
    times: 1,
  });
  await signIn(page, mara);
  await page.goto('/platform/cards');
  await page.getByRole('button', { name: 'Order card' }).click();
  await clickButton(panel(page), 'Continue');
  await page.getByText('I accept').click();
  await clickButton(panel(page), 'Continue');
  await chooseOption(page, 'Currency', 'GBP');
  await chooseOption(page, 'Card user', 'Jonas Reid');
  await clickButton(panel(page), 'Continue');
  await clickButton(panel(page), 'Order card');
  await expect(page.getByText('No more cards this month.')).toBeVisible();
  // Checks both at once: no fee was taken, and the list still has its 8 cards.
  await expect.poll(() => [wallet.balance, world.cards.length]).toEqual([balanceBefore, 8]);
  await expect(panel(page).getByText('Jonas Reid')).toBeVisible();
  await clickButton(panel(page), 'Order card');
  await expect(page.getByText('Your card order has been placed successfully')).toBeVisible();
  // The fee of 140 is in dollars and the wallet in pounds. If a dollar were 0.8 pounds, 112 would
  // be taken. `toBeCloseTo` allows for rounding in the conversion.
  await expect
    .poll(() => Number(wallet.balance))
    .toBeCloseTo(Number(balanceBefore) - 140 * world.unitsPerDollar['GBP']);
});

test('an operator blocks and unblocks a client’s card, but not a stolen one', async ({ page, world }) => {
  const [card] = world.cards;
  await signIn(page, 'idris@lumra.example');
  await page.goto(`/admin/onboarding/profile/1?companyId=${card.companyId}&section=Account%20Details`);
  await page.getByText('Cards', { exact: true }).click();
  // The order matters, since the second pass unblocks the card that the first one blocked.
  for (const [buttonLabel, status] of [
    ['Block card', 'T'],
    ['Unblock card', 'A'],
  ]) {
    await page.getByRole('row', { name: new RegExp(card.lastFourDigits) }).click();
    // Operators can manage a client's card but aren't offered its secret details.
    await expect(panel(page).getByRole('button', { name: 'Show details' })).toHaveCount(0);
    await clickButton(panel(page), 'Card settings');
    await clickButton(panel(page), buttonLabel);
    await enterCode(page);
    await expect.poll(() => card.status).toBe(status);
    // The next pass clicks the row again, so the panels of this one must be gone first.
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }

  // Set behind the page's back, so the page has to be reloaded and the cards opened again before
  // it can know.
  card.status = ECartaCardStatus.STOLEN;
  await page.reload();
  await page.getByText('Cards', { exact: true }).click();
  await page.getByRole('row', { name: new RegExp(card.lastFourDigits) }).click();
  await clickButton(panel(page), 'Card settings');
  // Waits until the settings are shown. Without this, the check for absent buttons could pass on a
  // panel that is still empty.
  await expect(panel(page).getByText('Replace', { exact: true })).toBeVisible();
  await expect(panel(page).getByRole('button', { name: /^(Block|Unblock) card/ })).toHaveCount(0);
});
