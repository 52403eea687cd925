/*
 * Exercises conversions between wallets, transfers, payments abroad and the adding of wallets,
 * from the form to the stored result. Each test signs in, works through the page and then compares
 * `world` with the expected amounts. Since `world` can be changed while a page is open, a test can
 * also drop a quote or lose a response halfway. Quotes arrive after typing, so tests that depend
 * on one wait until the received amount is filled in before they continue.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

/**
 * The tests look this wallet up by its id, so its position in the list doesn't matter. Its balance
 * starts at 62480.35.
 */
const poundWallet = { name: 'Main account', id: 701 };

test('money is converted between wallets once, even if the response is lost', async ({ page, world }) => {
  // Searches again on each call, so a poll sees the current balance even if the wallet object has
  // been replaced.
  const balance = (id: number) => world.money.wallets.find((wallet) => wallet.id === id)!.balance;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-within-wallets');
  await page.getByLabel('You send', { exact: true }).fill('1000.10');
  const receivedField = page.getByLabel('You get', { exact: true });
  // The amount comes with the quote. Read too early, the field would be empty, and `Number('')` is
  // 0, which would make the dollar check below meaningless.
  await expect(receivedField).not.toHaveValue('');
  // `Number` gives NaN for text with thousands separators, so "1,234.56" must become "1234.56"
  // first.
  const amount = Number((await receivedField.inputValue()).replaceAll(',', ''));
  // Queued after the quote has arrived, so that it is the conversion itself that loses its
  // response. The double click then adds a second way to book it twice.
  world.faults.push({ method: 'POST', path: '/payments/convertWithinWallets', loseResponse: true, times: 1 });
  await page.getByRole('button', { name: 'Continue' }).dblclick();
  await expect(page.getByRole('button', { name: 'Continue' })).toBeHidden();
  // 62480.35 − 1000.10 = 61480.25, so the conversion was booked exactly once.
  await expect.poll(() => balance(poundWallet.id)).toBe('61480.25');
  const dollarWallet = world.money.wallets.find(({ currency }) => currency.currencyName === 'USD')!;
  // The dollar wallet holds 41,900 beforehand. The sum is a floating-point number, so it is
  // compared to within half a cent.
  await expect.poll(() => Number(dollarWallet.balance)).toBeCloseTo(41_900 + amount, 2);
});

test('a refused conversion leaves no open order behind', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-within-wallets');
  // The wallet holds this amount, but part of it is locked.
  await page.getByLabel('You send', { exact: true }).fill('60000');
  // The second round shows that the first refusal doesn't block a new attempt.
  for (let attempt = 1; attempt <= 2; attempt++) {
    await page.getByRole('button', { name: 'Continue' }).click();
    // The count of archived orders must reach 1, then 2. The message below can't prove the second
    // attempt, as it may still be there from the first.
    await expect.poll(() => world.money.orders.filter(({ archive }) => archive).length).toBe(attempt);
    await expect(page.getByText('This wallet has 59480.35 GBP available.').first()).toBeVisible();
  }
  // Looks just at this company's orders of 60,000, so other open orders in the world don't matter.
  // `Number` is needed because amounts can be stored as strings.
  expect(
    world.money.orders.filter(
      ({ companyId, amountFrom, archive }) => companyId === 501 && Number(amountFrom) === 60_000 && !archive,
    ),
  ).toEqual([]);
});

test('a quote that the back end considers expired is replaced, and what was typed stays', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-within-wallets');
  await page.getByLabel('You send', { exact: true }).fill('500');
  await expect(page.getByLabel('You get', { exact: true })).not.toHaveValue('');
  // The page still shows its quote, but the back end no longer knows it, so the next click has to
  // be refused.
  world.money.quotes.clear();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('FX Rate has expired after 30 seconds')).toBeVisible();
  await expect(page.getByLabel('You send', { exact: true })).toHaveValue('500');
  // The same button must work again without retyping the amount, which takes a new quote.
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByRole('button', { name: 'Continue' })).toBeHidden();
});

test('moving money to another wallet of the same currency takes the right code', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'More ways to pay' }).click();
  await page.getByRole('menuitem', { name: 'Convert between wallets' }).click();
  await page.getByText('Move to another GBP wallet').click();
  await page.getByLabel('You send', { exact: true }).fill('99.99');
  await page.getByRole('button', { name: 'Continue' }).click();
  // The wrong code comes first, so the dialog has to stay open and accept a second entry from the
  // first box.
  await enterCode(page, '999999');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  await enterCode(page, CODE);
  await expect(page.getByLabel('Digit 1')).toBeHidden();
  await expect(page.getByRole('button', { name: 'Continue' })).toBeHidden();
  // 62480.35 − 99.99 = 62380.36: the refused code moved no money.
  await expect.poll(() => world.money.wallets.find(({ id }) => id === poundWallet.id)!.balance).toBe('62380.36');
});

test('a client sends money in another currency, from the amount to the confirmation', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-and-pay');
  await page.getByRole('button', { name: 'USD' }).click();
  await page.getByLabel('Search currencies').fill('EUR');
  await page.getByRole('option', { name: 'EUR' }).click();
  await page.getByLabel('You send', { exact: true }).fill('2500');
  // Waits for the quote, so that the accessibility check covers the completed form.
  await expect(page.getByLabel('Recipient gets', { exact: true })).not.toHaveValue('');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Continue' }).click();
  // The focus has to move to the heading of the new step; otherwise keyboard and screen reader
  // users would be left on a button that is gone.
  await expect(page.getByRole('heading', { name: '2,500.00 GBP to' })).toBeFocused();
  await page.getByRole('radio', { name: 'Oakline Packaging' }).first().click();
  await page.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  // Filled in from the last payment.
  await expect(page.getByLabel('Payment reference')).not.toHaveValue('');
  // Read from the page and not written out here, so the test follows whatever was filled in. The
  // same text must appear before the code is entered and again in the confirmation.
  const reference = await page.getByLabel('Payment reference').inputValue();
  await page.getByRole('button', { name: 'Send to bank account' }).click();
  await expect(page.getByText(`with the reference “${reference}”`)).toBeVisible();
  await enterCode(page, CODE);
  await expect(page.getByText(/^Your payment was sent to/)).toBeVisible();
  await expect(page.getByText(`Payment reference ${reference}`)).toBeVisible();
  await expect.poll(() => world.money.wallets.find(({ id }) => id === poundWallet.id)!.balance).toBe('59980.35');
  // Searches the whole list, so the position of the order doesn't matter. The amount is stored as
  // the string '2500', and the country shows that the chosen recipient was attached.
  await expect
    .poll(() => world.money.orders)
    .toContainEqual(
      expect.objectContaining({ amountFrom: '2500', accountTo: expect.objectContaining({ country: 'Germany' }) }),
    );
});

test('a client who already holds the recipient’s currency can skip the conversion, and the amount is kept', async ({
  page,
}) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  // The test stays on the page it landed on, so a reload is what brings up the new interface.
  // Other tests get the same effect from `goto`.
  await page.reload();
  await page.getByRole('button', { name: 'Send money' }).click();
  await page.getByRole('button', { name: 'Currency USD' }).click();
  await page.getByRole('option', { name: 'EUR' }).click();
  // The amount is typed on the recipient's side. Without a conversion both sides are equal, so
  // 2300 has to turn up as the amount to send.
  await page.getByLabel('Recipient gets', { exact: true }).fill('2300');
  await page.getByRole('button', { name: 'Pay without converting' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await expect(panel.getByRole('button', { name: 'Currency EUR' })).toBeVisible();
  // Accepts 2300 with or without a separator, and with decimals after it.
  await expect(panel.getByLabel('You send', { exact: true })).toHaveValue(/^2,?300/);
  await expect(panel.getByLabel('Recipient gets')).toHaveCount(0);
});

/**
 * Types the digits one by one from the first box and relies on the focus moving along. It doesn't
 * wait for the result, so callers check that themselves.
 */
async function enterCode(page: Page, code: string): Promise<void> {
  await page.getByLabel('Digit 1').pressSequentially(code);
}

test('a missing wallet is added in the selected currency', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/pay-now');
  await page.getByRole('button', { name: 'Currency GBP' }).first().click();
  await page.getByLabel('Search currencies').fill('NOK');
  await page.getByRole('option', { name: 'NOK' }).click();
  await page.getByText('You have no wallet in NOK').waitFor();
  await page.getByRole('button', { name: 'Add wallet' }).click();
  // The button that opens the dialog has the same name as the one inside it, so the search is
  // limited to the dialog.
  await page.getByRole('dialog', { name: 'Add wallet' }).getByRole('button', { name: 'Add wallet' }).click();
  await expect(page.getByText('You have no wallet in NOK')).toHaveCount(0);
  // A new wallet is expected at the end of the list. It can be read without polling, because the
  // message about the missing wallet has already gone.
  expect(world.money.wallets.at(-1)?.currency.currencyName).toBe('NOK');
});

test('a new wallet gets the currency that the search has left on screen', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Add wallet' }).first().click();
  const panel = page.getByRole('dialog', { name: 'Add wallet' });
  await panel.getByRole('searchbox').fill('singapore');
  // No currency has been clicked. The search text alone leaves one on screen, and that one must be
  // used instead of an earlier default.
  await panel.getByRole('button', { name: 'Add wallet' }).click();
  // The panel closes once the wallet has been added, so the world may be read only after this.
  await expect(panel).toHaveCount(0);
  expect(world.money.wallets.at(-1)?.currency.currencyName).toBe('SGD');
});
