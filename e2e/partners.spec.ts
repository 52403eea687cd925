/*
 * Tests the operators' desk for partner accounts: manual transfers, withdrawals of clients' money,
 * statements, payment notices entered by hand and the reconciliation. The operator acts on the
 * page, and the outcome is read there, in `world`, or in both. Entries in `world.faults` delay,
 * hold or lose chosen requests, which is how double clicks, departures and lost answers are
 * brought about; each has to be added before the request it is meant for. `openWithdrawal` and
 * then `decide` carry the steps that several withdrawal tests share.
 */
import type { Page } from '@playwright/test';

import { availableCents } from '../sandbox/world/ledger';
import { payFromAccount } from './pay.from.account';
import { confirm, enterCode, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('a manual transfer to a client’s account is sent only once, despite a double click', async ({ page, world }) => {
  const [operatingAccount] = world.partners.accounts;
  // Keeps the transfer under way for a second, so that the second click and the typing below can
  // fall into that time.
  world.faults.push({ method: 'POST', path: 'virtual-accounts/transfers', delay: 1000 });
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page.getByRole('tab', { name: 'Lumra' }).click();
  await expect(page.getByRole('row', { name: /Fees GBP/ })).toBeVisible();
  await page.getByRole('combobox', { name: 'From' }).click();
  await page.getByRole('option', { name: /Operating GBP/ }).click();
  const form = page.getByRole('form', { name: 'Manual transfer' });
  await expect(form).toContainText('482,310.55');
  await form.getByLabel('Name').fill('Harbour Print Ltd');
  await form.getByLabel('Amount').fill('12500');
  // The button shows the amount as the form understood it, so 12500 has to appear as 12,500.00.
  // With no account filled in yet, this click must lead to the message and not to the question.
  await form.getByRole('button', { name: 'Transfer 12,500.00 GBP' }).click();
  await expect(page.getByText('Enter a name, and an IBAN or a sort code with an account number')).toBeVisible();
  const [wallet] = world.money.wallets;
  const { iban } = wallet.walletAccounts!.find(({ virtualAccount }) => virtualAccount.iban)!.virtualAccount;
  // Enters the IBAN with a label and dashes, as it might be pasted: each group of four gets a
  // dash, so "ABCD1234EF" becomes "IBAN: ABCD-1234-EF".
  await form
    .getByLabel('IBAN', { exact: true })
    .last()
    .fill(`IBAN: ${iban!.replace(/.{4}/g, '$&-')}`);
  await expectAccessible(page);
  // The accounts, which are read again before sending, take a while to load.
  world.faults.push({ method: 'GET', path: 'virtual-accounts', delay: 1500 });
  // Set up before the clicks, or a quick request could go out unnoticed. The check of the method
  // and the ending keeps out the requests that only read the accounts.
  const transferRequest = page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().endsWith('/transfers'),
  );
  await form.getByRole('button', { name: 'Transfer 12,500.00 GBP' }).click();
  const question = page.getByRole('dialog', { name: 'Make this transfer?' });
  await expect(question).toContainText('12,500.00 GBP from Operating GBP to Harbour Print Ltd');
  await enterCode(question);
  await question.getByRole('button', { name: 'Transfer 12,500.00 GBP' }).dblclick();
  // Typing must not change a transfer that is on its way.
  await form.getByLabel('IBAN', { exact: true }).last().focus();
  await page.keyboard.type('3192');
  // The receiver must be the bare IBAN, without the label, the dashes or the 3192 typed in the
  // meantime.
  expect((await transferRequest).postDataJSON().receiver).toMatchObject({ accountNumber: iban });
  await expect(page.getByText('Transfer Initiated')).toBeVisible();
  await expect.poll(() => operatingAccount.transactions).toHaveLength(1);
  // The 12,500 moves once: 482,310.55 becomes 469,810.55, and 62,480.35 becomes 74,980.35. The
  // account holds its balance as a number and the wallet as a string, hence the two forms.
  await expect.poll(() => [operatingAccount.balance, wallet.balance]).toEqual([469_810.55, '74980.35']);
  await page.getByRole('button', { name: 'Show balance of Operating GBP' }).click();
  await expect(page.getByRole('row', { name: /Operating GBP/ })).toContainText('469,810.55');
});

test('a half-filled manual transfer is kept while an account is looked up in the next tab', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page.getByRole('tab', { name: 'Lumra' }).click();
  const form = page.getByRole('form', { name: 'Manual transfer' });
  await form.getByRole('combobox', { name: 'From' }).click();
  await page.getByRole('option', { name: /Operating GBP/ }).click();
  await form.getByLabel('Name').pressSequentially('Harbour Print Ltd');
  await form.getByLabel('Amount').pressSequentially('125');
  await page.getByRole('tab', { name: 'Client accounts' }).click();
  // Waits for rows in the other tab, so that the form is checked after the switch has taken place.
  await expect(page.getByRole('row').nth(1)).toBeVisible();
  await expect(form).toBeHidden();
  await page.getByRole('tab', { name: 'Lumra' }).click();
  await expect(page.getByRole('row', { name: /Fees GBP/ })).toBeVisible();
  await expect(form).toContainText('From Operating GBP to Harbour Print Ltd');
  await expect(form.getByRole('button', { name: 'Transfer 125.00 GBP' })).toBeVisible();
});

test('clients’ accounts are loaded once a transfer is to go to one, and can be searched', async ({ page, world }) => {
  const [operatingAccount] = world.partners.accounts;
  const requestedUrls: string[] = [];
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page.getByRole('tab', { name: 'Lumra' }).click();
  await expect(page.getByRole('row', { name: /Fees GBP/ })).toBeVisible();
  // Listens only once the first table is there, so requests made before that don't count. The `&&`
  // works as an `if`: other addresses are ignored.
  page.on('request', (request) => request.url().includes('type=Client') && requestedUrls.push(request.url()));
  const form = page.getByRole('form', { name: 'Manual transfer' });
  await page.getByRole('combobox', { name: 'From' }).click();
  await page.getByRole('option', { name: /Operating GBP/ }).click();
  await expect(form).toContainText('482,310.55');
  await form.getByLabel('Amount').fill('1250.50');
  // Choosing the sender and typing an amount must not have loaded any clients' accounts. This is
  // compared at once, without polling, so it comes after the steps that wait for the page.
  expect(requestedUrls).toEqual([]);

  // `force` skips the check that the radio button itself can receive the click, which would fail
  // if something such as a styled label lay over it.
  await form.getByRole('radio', { name: 'Beneficiary' }).check({ force: true });
  const account = form.getByRole('combobox', { name: 'Client’s account' });
  await account.click();
  await account.pressSequentially('northgate');
  await expect(page.getByRole('option', { name: /Operating|Fees/ })).toHaveCount(0);
  await page
    .getByRole('option', { name: /GB\d\d/ })
    .first()
    .click();
  await expectAccessible(page);
  // Another search doesn't clear the selection.
  await account.pressSequentially('nobody at all');
  await expect(page.getByRole('option')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await form.getByRole('button', { name: 'Transfer 1,250.50 GBP' }).click();
  // The account chosen first is still the receiver, although the last text typed was a search for
  // nobody.
  await expect(page.getByRole('dialog', { name: 'Make this transfer?' })).toContainText(
    'from Operating GBP to Northgate Trading',
  );
  await confirm(page, 'make this transfer');
  await expect(page.getByText('Transfer Initiated')).toBeVisible();
  await expect.poll(() => operatingAccount.transactions).toHaveLength(1);
});

/** Clicks a button of an open withdrawal, and confirms the question that follows. */
async function decide(page: Page, button: string, confirmLabel: string): Promise<void> {
  await page.getByRole('dialog').getByRole('button', { name: button }).click();
  // `exact` matters: names are otherwise compared by part and without regard to case, so
  // "TRANSFER" would also match "Transfer funds".
  const confirmButton = page.getByRole('button', { name: confirmLabel, exact: true });
  // The withdrawal and the question can be open at the same time, so the question is told apart by
  // the button it contains.
  const question = page.getByRole('dialog').filter({ has: confirmButton });
  if (confirmLabel === 'TRANSFER') await enterCode(question);
  await confirmButton.click();
}

/**
 * The page must already be at the partner's desk, where the withdrawal requests can be opened. The
 * reference is used as a pattern and can match a part of the row's name.
 */
async function openWithdrawal(page: Page, reference: string): Promise<void> {
  await page.getByText('Withdrawal requests').click();
  await page.getByRole('row', { name: new RegExp(reference) }).click();
}

test('one withdrawal is approved, and one is rejected', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page.getByText('Withdrawal requests').click();
  const rows = page.getByRole('row', { name: /Northgate Trading/ });
  await expect(rows).toHaveCount(3);
  for (const [button, confirmLabel, notice] of [
    ['Transfer funds', 'TRANSFER', 'Transfer request added in queue'],
    ['Reject', 'REJECT', 'Transfer request rejected'],
  ]) {
    // Makes 2 in the first round and 1 in the second. `count()` doesn't wait, so each round relies
    // on a settled list: first through the check above, then through the last line of the loop. As
    // a decided request leaves the list, `first()` finds a different one each time.
    const remaining = (await rows.count()) - 1;
    await rows.first().click();
    await decide(page, button, confirmLabel);
    await expect(page.getByText(notice)).toBeVisible();
    await expect(rows).toHaveCount(remaining);
  }
  await expect
    .poll(() => world.partners.withdrawals.slice(0, 2).map(({ state }) => state))
    .toEqual(['processing', 'rejected']);
});

test('an operator who leaves while a withdrawal is being confirmed, and then rejects it, is told that it has changed', async ({
  page,
  world,
}) => {
  const [, withdrawal] = world.partners.withdrawals;
  const path = `withdrawals/${withdrawal.id}/acknowledge`;
  // Changes the address inside the running page and announces it with a popstate event.
  // `page.goto` would load the page anew and drop the request that has to stay under way.
  const navigateTo = (address: string) =>
    page.evaluate((to) => {
      history.pushState({}, '', to);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
  await signIn(page, idris);
  await navigateTo('/admin/partners/clearbank');
  world.faults.push({ method: 'POST', path, delay: 5000 });
  await openWithdrawal(page, withdrawal.reference!);
  await decide(page, 'Transfer funds', 'TRANSFER');
  // Returns to the entry before the pushed one, which belongs to the same document, so the slow
  // transfer goes on.
  await page.goBack();
  await navigateTo('/admin/partners/clearbank');
  await openWithdrawal(page, withdrawal.reference!);
  await decide(page, 'Reject', 'REJECT');
  await expect(page.getByText('This request has changed in the meantime: it is no longer')).toBeVisible();
  // The transfer came first and stands; the late rejection must not overwrite it.
  expect(withdrawal.state).toBe('processing');
});

test('a withdrawal disputed after a reload stays disputed, even if its transfer request arrives later', async ({
  page,
  world,
}) => {
  const [, withdrawal] = world.partners.withdrawals;
  await signIn(page, idris);
  const path = `withdrawals/${withdrawal.id}/acknowledge`;
  world.faults.push({ method: 'POST', path, hangUp: 8000, times: 1 });
  const transferRequest = page.waitForRequest((request) => request.url().endsWith(path));
  await page.goto('/admin/partners/clearbank');
  await openWithdrawal(page, withdrawal.reference!);
  await decide(page, 'Transfer funds', 'TRANSFER');
  // Leaving before the request has been sent would stop it, and there would be nothing to arrive
  // late.
  await transferRequest;
  await page.goto('/admin/partners/clearbank');
  await openWithdrawal(page, withdrawal.reference!);
  await decide(page, 'Send to review', 'DISPUTE');
  await expect(page.getByText('Transfer request disputed')).toBeVisible();
  // Waits as long as the fault's 8000, counted from a later moment than the request. Polling would
  // be no use: the state is already "disputed", so it would pass at once without giving the late
  // request its chance.
  await page.waitForTimeout(8000);
  expect(withdrawal.state).toBe('disputed');
});

test('a withdrawal made by an operator for a client leaves the account once it’s confirmed', async ({
  page,
  world,
}) => {
  const wallet = world.money.wallets.find(
    ({ currency, walletAccounts }) => currency.currencyName === 'GBP' && walletAccounts?.length,
  )!;
  const balanceBefore = Number(wallet.balance);
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page
    .getByRole('row', { name: /Northgate.*GBP/ })
    .first()
    .click();
  const panel = page.getByRole('dialog');
  await panel.getByRole('tab', { name: 'Withdraw' }).click();
  await panel.getByLabel('Amount').fill('1234.5');
  await panel.getByRole('radio', { name: /Pennine Print Works/ }).click();
  await panel.getByRole('button', { name: 'Withdraw 1,234.50 GBP' }).click();
  await expect(page.getByText('Withdraw request submitted')).toBeVisible();
  // Submitting the request must not move any money yet; it leaves only with the confirmation
  // below.
  await expect.poll(() => Number(wallet.balance)).toBe(balanceBefore);

  await page.keyboard.press('Escape');
  await page.getByText('Withdrawal requests').click();
  await page.getByRole('row', { name: /1,234\.50/ }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Transfer funds' }).click();
  await confirm(page, 'Transfer funds');
  await expect(page.getByText('Transfer request added in queue')).toBeVisible();
  // Compared to the cent, since subtracting decimals as floating-point numbers can leave a tiny
  // remainder.
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore - 1234.5, 2);
});

test('a client’s payment from a bank account appears at the desk, and leaves the account once it’s confirmed', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const [wallet] = world.money.wallets;
  // Runs before the scripts of each page that is loaded, so the setting is there from the first
  // load on. It therefore has to come before the sign-in.
  await page.addInitScript(() => localStorage.setItem('showNewUI', 'false'));
  await signIn(page, 'mara@northgate.example');
  await payFromAccount(page, '1,234.50');
  await expect(page.getByText("Transfer request submitted. It's under processing.")).toBeVisible();
  // The balance stays, but the payment is already held back. In cents, 6,248,035 less 123,450
  // makes 6,124,585; the other 300,000 missing from the expected figure aren't part of this
  // payment.
  await expect.poll(() => [wallet.balance, availableCents(world, wallet)]).toEqual(['62480.35', 5_824_585]);

  const operatorPage = await (await browser.newContext({ baseURL })).newPage();
  await signIn(operatorPage, idris);
  await operatorPage.goto('/admin/partners/clearbank');
  await operatorPage.getByText('Withdrawal requests').click();
  await operatorPage.getByRole('row', { name: /1,234\.50/ }).click();
  await operatorPage.getByRole('dialog').getByRole('button', { name: 'Transfer funds' }).click();
  await confirm(operatorPage, 'Transfer funds');
  await expect(operatorPage.getByText('Transfer request added in queue')).toBeVisible();
  // Now the balance falls by 1,234.50 to 61,245.85, while the available sum stays the same: the
  // debit takes the place of the held amount, which must not be counted twice.
  await expect.poll(() => [wallet.balance, availableCents(world, wallet)]).toEqual(['61245.85', 5_824_585]);
});

test('a month of an account can be saved as a statement, at once or when the bank has prepared it', async ({
  page,
}) => {
  await signIn(page, idris);
  await page.goto('/admin/partners/clearbank');
  await page
    .getByRole('row', { name: /Northgate/ })
    .first()
    .click();
  const panel = page.getByRole('dialog');
  await panel.getByRole('tab', { name: 'Statement' }).click();
  // Set up before the click that triggers it, as is the popup below, so that neither event is
  // missed.
  const download = page.waitForEvent('download');
  await panel.getByRole('button', { name: 'Download statement' }).click();
  expect((await download).suggestedFilename()).toMatch(/^Bank Account Statement - \w+\.csv$/);

  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Lumra' }).click();
  await page.getByRole('row', { name: /Safeguarding EUR/ }).click();
  // `panel` is looked up anew at each use, so it now means the dialog of this second account.
  await panel.getByRole('tab', { name: 'Statement' }).click();
  await expect(panel.getByText('None yet')).toBeVisible();
  await panel.getByRole('button', { name: 'Request statement' }).click();
  await expect(page.getByText('download link will be added below soon')).toBeVisible();
  await panel.getByRole('button', { name: 'Check for new statements' }).click();
  const popup = page.waitForEvent('popup');
  await panel.getByRole('button', { name: /^Open EUR/ }).click();
  await expect(await popup).toHaveURL(/EUR/);
});

test('a payment whose notice never arrived is entered by hand, and found again if the response is lost', async ({
  page,
  world,
}) => {
  const wallet = world.money.wallets.find(
    ({ currency, walletAccounts }) =>
      currency.currencyName === 'GBP' && walletAccounts?.[0]?.virtualAccount.accountNumber,
  )!;
  const balanceBefore = Number(wallet.balance);
  const fill = async (fields: Record<string, string>) => {
    for (const [label, text] of Object.entries(fields)) await page.getByLabel(label, { exact: true }).fill(text);
  };
  // Two steps of the form use the same labels, so this serves first for the client's account that
  // receives the money and then for the other party.
  const partyFields = (name: string, number: string) => ({
    'Account holder': name,
    'Account number': number,
    'Bank code': '04-06-05',
  });
  const continueButton = page.getByRole('button', { name: 'Continue' });
  await signIn(page, idris);
  await page.goto('/admin/partners/manual-webhooks');
  // A negative amount must keep the form on this step; the focus expected on the field below shows
  // that it was refused.
  await fill({ 'Transaction ID': 'TX-1', Amount: '-5' });
  await page.getByRole('combobox', { name: 'Currency' }).click();
  await page.getByRole('option', { name: /GBP/ }).click();
  await page.getByRole('combobox', { name: 'Handling bank' }).click();
  await page.getByRole('option', { name: 'Clearbank' }).click();
  await continueButton.click();
  await expect(page.getByLabel('Amount', { exact: true })).toBeFocused();
  await fill({ Amount: '750.25' });
  await continueButton.click();
  await fill(partyFields('Northgate Trading', wallet.walletAccounts![0].virtualAccount.accountNumber!));
  await continueButton.click();
  await fill(partyFields('Harbour Print Ltd', '55779911'));
  await page.getByRole('button', { name: 'Review' }).click();
  // The response to the entry is lost once, so the page has to find the payment that was stored
  // instead of reporting a failure.
  world.faults.push({ method: 'POST', path: 'manual-webhooks', loseResponse: true, times: 1 });
  await confirm(page, 'Fire this webhook');
  await expect(page.getByText(/Webhook fired successfully/)).toBeVisible();
  // The 750.25 must be added once; a second entry would make it 1,500.50.
  await expect.poll(() => Number(wallet.balance)).toBeCloseTo(balanceBefore + 750.25, 2);
});

test('the reconciliation names the difference it finds', async ({ page, world }) => {
  world.partners.differences.push('Operating GBP: the bank holds 0.01 GBP less than the books.');
  await signIn(page, idris);
  await page.goto('/admin/partners/reconciliation');
  await page.getByRole('button', { name: 'Run reconciliation' }).click();
  await expect(page.getByText('the bank holds 0.01 GBP less')).toBeVisible();
  // Empties the array in place, so the change is seen both through `world` and by code that holds
  // the array itself. The second run must then succeed and clear the earlier result from the page.
  world.partners.differences.length = 0;
  await page.getByRole('button', { name: 'Run reconciliation' }).click();
  await expect(page.getByText('Script successfully executed')).toBeVisible();
  await expect(page.getByText('the bank holds 0.01 GBP less')).toHaveCount(0);
});
