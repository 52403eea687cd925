/*
 * Checks what a client can do with wallets: find payments, copy details, rename, add money, pay
 * and request reports, including what is shown when the back end fails. The tests sign in as the
 * same client, and nearly all of them switch to the new interface before they open a page. The
 * `world` fixture is the sandbox's live state. Tests change it to set up a case, push entries to
 * `world.faults` to make chosen requests fail, and read it to see whether money has really moved.
 * `submitFundingForm` holds the steps that both funding tests share.
 */
import type { Page } from '@playwright/test';

import { CODE } from '../sandbox/world/people';
import { expect, signIn, test, useNewInterface } from './test';

test('a client finds a wallet payment and its receipt', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const panel = page.getByRole('dialog', { name: 'Account details' });
  // This name is expected to have no payment in the wallet, so the empty result shows that the
  // search is applied before the next one finds something.
  await panel.getByLabel('Search transactions').fill('oakline');
  await panel.getByLabel('Search transactions').press('Enter');
  await expect(panel.getByText('No transactions match')).toBeVisible();
  await panel.getByLabel('Search transactions').fill('Tallow');
  await panel.getByLabel('Search transactions').press('Enter');
  await panel
    .getByText(/Tallow & Finch/)
    .first()
    .click();
  // The wait starts before the click, because a popup that opens before anybody listens would be
  // missed. It's awaited only after the click, or the test would hang here.
  const receipt = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Download receipt' }).click();
  await expect(await receipt).toHaveURL(/receipt-TO-701/);
});

test('a client finds out why part of a wallet’s balance is not available', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  // The wallet holds 62,480.35, so 3,000.00 is locked.
  await expect(page.getByText('59,480.35 GBP is available, the rest is locked.')).toBeVisible();
  await page.getByRole('button', { name: 'See why' }).click();
  await expect(page.getByRole('dialog', { name: 'Locked amounts' }).getByText('Open trade')).toBeVisible();
});

test('account details can be copied one after another, even under the notice of the previous copy', async ({
  page,
}) => {
  // In a window this small, a notice can lie over the buttons that are clicked next.
  await page.setViewportSize({ width: 1024, height: 768 });
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const notice = page.locator('br-notice');
  for (const [name, text] of [
    ['Copy Bank', 'Clearbank'],
    ['Copy Intermediary BIC', 'CHASGB2L'],
  ]) {
    // Clicks even if a notice covers the button.
    await page.getByRole('button', { name, exact: true }).click({ force: true });
    // The locator has to match a single notice for this check, so a new notice must take the place
    // of the previous one rather than join it.
    await expect(notice).toContainText(text);
  }
  // The notice disappears even if the pointer is still over it.
  await expect(notice).toHaveCount(0);
});

test('a wallet’s transactions survive a reload, and those of a product have their own address', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'More for Payroll' }).click();
  await page.getByRole('menuitem', { name: 'Transactions' }).click();
  await expect(page.getByRole('heading', { name: 'Payroll' })).toBeVisible();
  // The page of one wallet belongs to the Wallets tab, which has to stay marked although the page
  // shows transactions.
  await expect(page.getByRole('tab', { name: 'Wallets' })).toHaveAttribute('aria-selected', 'true');
  await expect(
    page
      .getByRole('table', { name: 'Transactions' })
      .getByText(/TO-\d+/)
      .first(),
  ).toBeVisible();
  // Nothing is clicked after the reload, so the chosen wallet must be known from what the browser
  // keeps, such as the address.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Payroll' })).toBeVisible();

  // Opened by address alone, without a click on a tab, to show that the address selects the tab.
  await page.goto('/platform/transactions/send-money');
  await expect(page.getByRole('tab', { name: 'Send money' })).toHaveAttribute('aria-selected', 'true');
  await page.goto('/platform/transactions/marketplace');
  await expect(page.getByRole('tab', { name: 'Marketplace' })).toHaveAttribute('aria-selected', 'true');
});

test('a wallet is renamed after a refused attempt', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'More for Payroll' }).click();
  await page.getByRole('menuitem', { name: 'Rename' }).click();
  // `times: 1` refuses only the first attempt. The message is the back end's own, and must reach
  // the client unchanged.
  world.faults.push({ method: 'PATCH', path: '/wallet', status: 409, message: 'This name is taken.', times: 1 });
  await page.getByLabel('Name').fill('Salaries');
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByText('This name is taken.')).toBeVisible();
  // The name isn't typed again: the form must have kept it after the refusal.
  await page.getByRole('button', { name: 'Save name' }).click();
  await expect(page.getByRole('cell', { name: 'Open Salaries' })).toBeVisible();
});

test('lists that fail to load say why, and recover', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  // A page can send this request more than once, for several lists or as a retry. 50 is meant to
  // outlast all of these, so the failure stays until the faults are cleared.
  world.faults.push({ path: '/profile/wallets/search', status: 500, message: 'The ledger is resting.', times: 50 });
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await expect(page.getByText('The ledger is resting.').first()).toBeVisible();
  // Empties the array in place, so whoever holds a reference to it sees the faults disappear.
  // Assigning a new array wouldn't ensure that.
  world.faults.length = 0;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('cell', { name: 'Open Main account' })).toBeVisible();

  // This time the wallets are already on screen. They are kept when the refresh fails, with a
  // warning that they may be out of date, instead of being replaced by an error.
  world.faults.push({ path: '/profile/wallets/search', status: 500, times: 50 });
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByText(/These balances may be out of date/)).toBeVisible();
  world.faults.length = 0;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText(/These balances may be out of date/)).toBeHidden();

  // Two faults for two different lists. Each waits for its own path, so the first is used up by
  // the pending requests and the second by the wallet's transactions further down.
  world.faults.push({ path: '/profile/wallet-requests', status: 500, times: 1 });
  world.faults.push({ path: '/transaction-history/wallet/', status: 500, times: 1 });
  await page.getByText('Pending requests').click();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('TO-39001')).toBeVisible();
  await page.getByText('All active').click();
  await page.getByText('Ends 4471').click();
  const panel = page.getByRole('dialog', { name: 'Account details' });
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(panel.getByText('TO-701000')).toBeVisible();
});

test('a client requests a bank transfer into a wallet and reports it as sent', async ({ page }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Add money' }).click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await submitFundingForm(page, 'Tax reserve', 'Bank transfer');
  await expect(panel.getByText('40020012')).toBeVisible();
  // The request exists by now, so closing the panel loses nothing.
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await expect(panel).toBeHidden();
  await page.getByText('Pending requests').click();
  await page.getByText('250.00').first().click();
  // Sent with empty fields first, to see that the missing details are asked for.
  await panel.getByRole('button', { name: 'I have sent the money' }).click();
  await expect(panel.getByText('This is needed to match the payment.').first()).toBeVisible();
  await panel.getByLabel('Account holder').fill('Northgate Trading');
  // The widely used sample IBAN ends in 00. With 01 its check digits no longer fit, so it looks
  // right but fails the checksum.
  await panel.getByLabel('Account number or IBAN').fill('DE89 3704 0044 0532 0130 01');
  // Moving to the next field leaves the IBAN field, after which its error is expected. `exact` is
  // needed because "Country of the bank" contains "bank" too.
  await panel.getByLabel('Bank', { exact: true }).focus();
  await expect(panel.getByText(/^This IBAN isn’t right/)).toBeVisible();
  // A plain account number is accepted in the same field, so the IBAN check must not apply to it.
  await panel.getByLabel('Account number or IBAN').fill('55779911');
  await panel.getByLabel('Bank', { exact: true }).fill('Barclays');
  await panel.getByLabel('Country of the bank').click();
  await page.keyboard.type('United Kingdom');
  await page.getByRole('option', { name: 'United Kingdom' }).click();
  await panel.getByRole('button', { name: 'I have sent the money' }).click();
  await expect(panel.getByRole('listitem').filter({ hasText: 'Track request' })).toHaveAttribute(
    'aria-current',
    'step',
  );
});

test('a wallet is funded by card after a first card was refused', async ({ page, world }) => {
  // A reference to the sandbox's own wallet, so the polls below see its balance change. It's
  // looked up by label, which the form uses as well.
  const wallet = world.money.wallets.find(({ customReferenceLabel }) => customReferenceLabel === 'Tax reserve')!;
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Add money' }).click();
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await submitFundingForm(page, 'Tax reserve', 'Card');
  // A frame locator is resolved anew for each action, so it also finds the frame that is loaded
  // for the second attempt.
  const card = panel.frameLocator('iframe');
  await panel.getByRole('button', { name: 'Continue to payment' }).click();
  await card.getByLabel('Card number').fill('4000000000000002');
  await card.getByRole('button', { name: 'Pay now' }).click();
  await panel.getByRole('button', { name: 'Try again' }).click();
  // The refused card must not have changed the balance.
  await expect.poll(() => wallet.balance).toBe('12000.00');
  await panel.getByRole('button', { name: 'Continue to payment' }).click();
  await card.getByLabel('Card number').fill('4000000000000009');
  await card.getByRole('button', { name: 'Pay now' }).click();
  // The outcome of the second card isn't known at once. Until it is, the client is told not to pay
  // again, and the next line checks that no button offers it, since a second attempt could charge
  // twice.
  await expect(panel.getByText('Please do not pay again while we check.')).toBeVisible();
  await expect(panel.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  // 12,000.00 and the 250 from `submitFundingForm` make 12,250.00.
  await expect(panel.getByText('12,250.00')).toBeVisible();
  await expect.poll(() => wallet.balance).toBe('12250.00');
});

test('a payment whose response is lost is made only once, and the client is told', async ({ page, world }) => {
  const wallet = world.money.wallets[0];
  // Set before signing in. The payment is expected to go out at once here, whereas those in
  // `approvals.spec.ts` wait for a colleague.
  world.companiesWithoutTeam.add(501);
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByRole('button', { name: 'Pay from a wallet' }).click();
  const panel = page.getByRole('dialog', { name: 'Pay from a wallet' });
  await panel.getByLabel('You send', { exact: true }).fill('1250.50');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await panel
    .getByRole('radio', { name: /Tallow/ })
    .first()
    .click();
  await panel.getByLabel('Payment reference').fill('INV-7');
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  // Typing starts in the first field and relies on the focus moving on with each digit, so the
  // code is typed key by key instead of being filled in.
  await page.getByLabel('Digit 1').pressSequentially('999999');
  await expect(page.getByText('This code is not right.')).toBeVisible();
  // Added after the wrong code, so that the fault isn't used up by that attempt. The back end
  // carries out the payment, but its answer never arrives.
  world.faults.push({ method: 'POST', path: '/profile/payments', loseResponse: true, times: 1 });
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByText('Your payment was sent to Tallow & Finch Studio')).toBeVisible();
  // 62,480.35 − 1,250.50 = 61,229.85. Had the payment been sent again after the lost response,
  // 59,979.35 would be left.
  await expect.poll(() => wallet.balance).toBe('61229.85');
  // The newest entry comes first in the ledger.
  expect(world.money.ledger[0].label).toBe('INV-7');
});

test('transactions are found by type and reference, and a disputed one warns against sending it again', async ({
  page,
  world,
}) => {
  // Changed before the page loads, so the transaction is disputed from the start.
  world.money.requests.find(({ reference }) => reference === 'TO-701002')!.state = 'disputed';
  await signIn(page, 'mara@northgate.example');
  world.faults.push({ path: '/profile/requests/list', status: 500, times: 1 });
  await page.goto('/platform/history');
  await expect(page.getByText('Some transactions could not be loaded.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('Some transactions could not be loaded.')).toBeHidden();
  await page.getByRole('tab', { name: 'Money out' }).click();
  await page.getByLabel('Search transactions').fill('TO-701002');
  // The row of headers counts as well, so 2 means a single match.
  await expect(page.getByRole('row')).toHaveCount(2);
  await page.getByText('TO-701002').click();
  const details = page.getByRole('dialog', { name: 'Transaction details' });
  await expect(details).toContainText('Don’t send it again until that is settled.');
});

/**
 * Fills in the form of the open "Add money" panel up to "Continue". The panel must be open
 * already. Options are looked up on the page rather than in the panel, because the open list may
 * be drawn outside it.
 */
async function submitFundingForm(page: Page, wallet: string, method: string): Promise<void> {
  const panel = page.getByRole('dialog', { name: 'Add money' });
  await panel.getByLabel('Wallet').click();
  await page.getByRole('option', { name: new RegExp(wallet) }).click();
  await panel.getByRole('button', { name: 'Pay in another way' }).click();
  // Callers rely on this amount: one looks for a request of 250.00, the other for a balance of
  // 12,250.00.
  await panel.getByLabel('You add').fill('250');
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByText(method, { exact: true }).click();
  await panel.getByRole('button', { name: 'Continue' }).click();
}

test('balances and the next step stay visible in a small window, however long a wallet’s name is', async ({
  page,
  world,
}) => {
  // Renamed before signing in, so the long name is there when the list is first drawn.
  world.money.wallets[1].customReferenceLabel =
    'Northern subsidiary, supplier deposits and seasonal payroll, second account';
  await page.setViewportSize({ width: 1024, height: 768 });
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  const row = page.getByRole('row', { name: /Northern subsidiary/ });
  await expect(row.getByText('Ends 4498')).toBeVisible();
  // A ratio of 1 asks for the whole element to be within the window. `toBeVisible` alone would
  // accept one that has been pushed out of view.
  await expect(row.getByText('21,600')).toBeInViewport({ ratio: 1 });
  await expect(row.getByRole('button', { name: /^More/ })).toBeInViewport({ ratio: 1 });
  await expect(page.getByRole('button', { name: 'More ways to pay' })).toBeInViewport({ ratio: 1 });
  // In a small window, a product's pages open over the current page, and close once one is chosen.
  const pages = page.getByRole('navigation', { name: 'Collect & Hold' });
  await expect(pages).toBeHidden();
  await page.getByRole('button', { name: 'Collect & Hold' }).click();
  await pages.getByRole('link', { name: 'Payment Links' }).click();
  await expect(page).toHaveURL(/payment-links/);
  await expect(pages).toBeHidden();
});

test('a statement that fails to load doesn’t show the rows of another page or search', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  await page.getByText('Ends 4471').click();
  const panel = page.getByRole('dialog', { name: 'Account details' });
  const loadError = panel.getByText('Transactions did not load');
  await expect(panel.getByText('TO-701000')).toBeVisible();
  // Added once the first page is shown, so it hits the request for page 2.
  world.faults.push({ path: '/transaction-history/wallet/', status: 500, times: 1 });
  await panel.getByRole('button', { name: 'Page 2' }).click();
  await expect(loadError).toBeVisible();
  // Rows of page 1 under a marked page 2 would pass for its content, so an error must replace
  // them.
  await expect(panel.getByText('TO-701000')).toBeHidden();
  await panel.getByRole('button', { name: 'Page 1' }).click();
  await expect(panel.getByText('TO-701000')).toBeVisible();

  // Without `times`, the fault is kept until it's cleared, because typing letter by letter can
  // send several searches.
  world.faults.push({ path: /transaction-history.*search/, status: 500 });
  await panel.getByLabel('Search transactions').pressSequentially('Tallow');
  await expect(loadError).toBeVisible();
  // The count belongs to the list before the search, so it has to go along with the rows.
  await expect(panel.getByText(/1 to 5 of/)).toBeHidden();
  world.faults.length = 0;
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(panel.getByText(/Tallow & Finch/).first()).toBeVisible();
});

// "pound" is expected to lead to a report on GBP alone, which the panel names as a filter.
// "dollar" fits more than one currency, so the report covers all wallets and the panel has to say
// so. There, `arrayContaining` allows further currencies.
for (const [searchText, shownCurrency, panelText, reportCurrencies] of [
  ['pound', /Pound/, /all wallets, filtered by:\s*Search Filter\s*GBP/, ['GBP']],
  ['dollar', /Canadian Dollar/, /It contains all wallets\./, expect.arrayContaining(['GBP', 'USD', 'CAD'])],
] as const)
  test(`the report after a search for "${searchText}" contains what its panel says`, async ({ page, world }) => {
    await signIn(page, 'mara@northgate.example');
    await useNewInterface(page);
    await page.goto('/platform/e-wallets');
    // Seen before the search, so that its absence afterwards proves the filter works and not
    // merely that the list hasn't loaded.
    await expect(page.getByText('Swiss Franc')).toBeVisible();
    await page.getByLabel('Search currencies').pressSequentially(searchText);
    await expect(page.getByText('Swiss Franc')).toBeHidden();
    await expect(page.getByText(shownCurrency).first()).toBeVisible();
    await page.getByRole('button', { name: 'Export' }).click();
    await expect(page.getByRole('dialog', { name: 'Wallet Report' })).toContainText(panelText);
    await page.getByRole('button', { name: 'Request report' }).click();
    await page.getByLabel('Digit 1').pressSequentially(CODE);
    // Until the report exists, the optional chain gives `undefined` and the set is empty, so the
    // poll goes on instead of throwing. The set also reduces many rows of one currency to a single
    // entry.
    await expect
      .poll(() => [...new Set(world.reports[0]?.rows.map((row) => row['currency']))])
      .toEqual(reportCurrencies);
  });
