/*
 * Browser tests that drive the money transfer, transaction list and feedback screens of a
 * signed-in client and check the result both on the page and in the simulated backend. The `world`
 * fixture is the shared state: a test picks or alters its records before opening the page, then
 * reads the same objects afterwards to see what the requests changed. Entries pushed to
 * `world.faults` make a matching request fail a set number of times, so they are queued just
 * before the click that should meet them. State changed by a request is mostly read through
 * `expect.poll`, because it can settle after the page has updated.
 */
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test, useNewInterface } from './test';

test('an order is paid by bank transfer, and a refusal keeps what was typed', async ({ page, world }) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/history');
  await page.getByText(order.reference!).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await expect(panel.getByText('40020012')).toBeVisible();
  await expectAccessible(page);

  await panel.getByRole('button', { name: 'I have sent the money' }).click();
  // Submitting the empty form marks three fields at once, the holder, the number and the bank, and
  // moves focus to the first of them.
  await expect(panel.getByText('This is needed to match the payment.')).toHaveCount(3);
  await expect(panel.getByLabel('Account holder')).toBeFocused();
  await panel.getByLabel('Account holder').fill('Northgate Trading');
  await panel.getByLabel('Account number or IBAN').fill('55779911');
  // `getByLabel` matches substrings without regard to case, so `exact` keeps this from also
  // finding longer labels that contain the word.
  await panel.getByLabel('Bank', { exact: true }).fill('Barclays');
  const path = /\/orders\/\d+\/transactions/;
  // With `times: 1` the refusal is used up by the next POST, so the later attempt with the same
  // values can get through. The typed holder must still be in the field after the error.
  world.faults.push({ method: 'POST', path, status: 400, message: 'This bank is not known.', times: 1 });
  await panel.getByRole('button', { name: 'I have sent the money' }).click();
  await expect(page.getByText('This bank is not known.')).toBeVisible();
  await expect(panel.getByLabel('Account holder')).toHaveValue('Northgate Trading');

  // The answer to the next payment report gets lost, and the double click may send a second one.
  // Together with the refused attempt above, several submissions must still leave exactly one
  // transaction on the order.
  world.faults.push({ method: 'POST', path, loseResponse: true, times: 1 });
  await panel.getByRole('button', { name: 'I have sent the money' }).dblclick();
  await expect(panel.getByText('We will send a confirmation when your money has arrived.')).toBeVisible();
  await expect.poll(() => order.transactions).toHaveLength(1);
  await expectAccessible(page);
  // The popup listener has to exist before the click. If it were awaited only afterwards, a tab
  // that opens quickly could be missed and the test would hang until its timeout.
  const receipt = page.waitForEvent('popup');
  await panel.getByRole('button', { name: 'Download receipt' }).click();
  await expect(await receipt).toHaveURL(new RegExp(`receipt-${order.reference}`));
});

test('an order that is finished later is paid from the selected wallet', async ({ page, world }) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/history');
  await page.getByText(order.reference!).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel.getByRole('radio', { name: 'From my Lumra balance' }).check();
  // The main account is preselected, so choosing the other wallet next proves that the payment
  // follows the selection and not the default.
  await expect(panel.getByRole('radio', { name: /^Main account/ })).toBeChecked();
  await panel.getByRole('radio', { name: 'Payroll, 21,600.00 GBP' }).check();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Pay 6,400.00 GBP' }).dblclick();
  await expect(panel.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  // This is a function so that each poll reads the wallets again. The first balance has to stay as
  // it was, and the second drops once: 21,600.00 - 6,400.00 = 15,200.00. A double click that paid
  // twice would leave 8,800.00.
  const balances = () => world.money.wallets.slice(0, 2).map(({ balance }) => balance);
  await expect.poll(balances).toEqual(['62480.35', '15200.00']);
});

test('on a phone, the form does not show below the buttons of its panel', async ({ page, world }) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/history');
  await page.getByText(order.reference!).click();
  const bar = page.getByRole('dialog').locator('.br-next');
  await expect(bar.getByRole('button', { name: 'I have sent the money' })).toBeVisible();
  await page.setViewportSize({ width: 390, height: 844 });
  // The bottom edge of the bar must equal the viewport height of 844. A smaller value would leave
  // a gap under the buttons where the form shows through; a larger one would push the bar off the
  // screen. Polling allows the layout to settle after the resize.
  await expect.poll(() => bar.evaluate((element) => element.getBoundingClientRect().bottom)).toBe(844);
});

test('an order whose amount was edited is replaced by a new one, which is then paid and reloaded', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  // The order is put back to the stage before a recipient was chosen. This happens before the page
  // loads it, so the panel opens with the amount still editable.
  Object.assign(order, { status: 'order_placed', accountTo: undefined, depositAccountId: undefined });
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/transactions');
  await page.getByText(order.reference!).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await panel.getByRole('button', { name: 'Edit amount' }).click();
  await panel.getByLabel('You send', { exact: true }).fill('1000');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await panel.getByRole('radio', { name: /Harbour/ }).click();
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByRole('button', { name: 'Send to bank account' }).click();
  // The keys are typed one by one starting in the first box, so the rest of the code relies on the
  // form moving focus along.
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByRole('button', { name: 'Refresh' })).toBeVisible();
  // The pattern is not anchored and fits any GET for an order, so the fault is queued only once
  // the Refresh button shows. Queued sooner, an earlier read could use it up and Refresh would
  // succeed.
  world.faults.push({ method: 'GET', path: /\/orders\/\d+/, status: 500, times: 1 });
  await panel.getByRole('button', { name: 'Refresh' }).click();
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(panel.getByText('1,000.00 GBP').first()).toBeVisible();
  await expect(panel.getByText('From you to Lumra')).toBeVisible();
});

test('an order that no wallet can cover gets its recipient, and is then paid by bank transfer', async ({
  page,
  world,
}) => {
  const order = world.money.orders.find(({ reference }) => reference === 'EN-48110')!;
  const currencyFrom = world.money.currencies.find(({ currencyName }) => currencyName === 'NOK')!;
  // Changing the currency to NOK while keeping the amount of 6,400.00 leaves the client without a
  // wallet that covers the order.
  Object.assign(order, { currencyFrom, status: 'order_placed', accountTo: undefined, depositAccountId: undefined });
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/transactions');
  await page.getByText(order.reference!).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  await expect(panel.getByText('None of your wallets holds enough for this order.')).toBeVisible();
  await expectAccessible(page);
  await panel.getByRole('radio', { name: /Harbour/ }).click();
  await panel.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
  await panel.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await expect(panel.getByText(/Transfer 6,400.00 NOK from your bank/).first()).toBeVisible();
  // No polling is needed here, because the bank transfer text awaited above appears after the
  // recipient has been saved.
  expect(order).toMatchObject({ status: 'recipient_added', deliverToWallet: false });
});

test('filtering orders by status starts at the first page, and a failed list recovers', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  await page.goto('/platform/transactions');
  await expect(page.getByRole('row')).toHaveCount(6);
  await page.getByRole('button', { name: 'Next page' }).click();
  await expect(page.getByRole('row')).toHaveCount(3);
  // Queued while the second page is showing, so that the filter request is the one that fails. The
  // retry must keep the chosen status and return to the first page: the four matching rows fit on
  // one page, so staying on page two would show none of them.
  world.faults.push({ path: '/transaction-history/order', status: 500, message: 'The ledger is resting.', times: 1 });
  await page.getByLabel('Status').click();
  await page.getByRole('option', { name: 'Funds transferred to the recipient' }).click();
  await expect(page.getByText('The ledger is resting.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('row')).toHaveCount(4);
});

test('a day with more transactions than are loaded at first can be shown in full', async ({ page, world }) => {
  const paid = world.money.requests.find(({ companyId, type }) => companyId === 501 && type === 'wallet_to_account')!;
  const createdAt = new Date().toISOString();
  // Sixty copies share one timestamp, which puts them on the same day, and get distinct ids from
  // 90000 to 90059. That exceeds the 50 that are loaded at first.
  world.money.requests.unshift(
    ...Array.from({ length: 60 }, (_, index) => ({ ...paid, createdAt, id: 90_000 + index })),
  );
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/history/send');
  await expect(page.getByText('1 to 10 of 50')).toBeVisible();
  await page.getByRole('button', { name: 'Show more' }).click();
  // The pattern accepts totals from 60 to 99, since the day may hold other transactions besides
  // the sixty copies.
  await expect(page.getByText(/^1 to 10 of [6-9]\d$/)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Show more' })).toBeHidden();
});

test('a client sends feedback', async ({ page, world }) => {
  await signIn(page, 'mara@northgate.example');
  await useNewInterface(page);
  // The other tests open a page after switching the interface; this one stays where it is, so it
  // reloads instead.
  await page.reload();
  await page.getByRole('button', { name: 'Support', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Share your feedback' }).click();
  const panel = page.getByRole('dialog', { name: 'Share your feedback' });
  await panel.getByRole('button', { name: 'Send feedback' }).click();
  await expect(panel.getByText('Choose one of the faces.')).toBeVisible();
  await panel.getByText('Okay').click();
  await panel.getByText('9', { exact: true }).click();
  await panel.getByRole('button', { name: 'Send feedback' }).click();
  await expect(page.getByText('Thank you for your feedback.')).toBeVisible();
  await expect(panel).toBeHidden();
  await expect.poll(() => world.feedback.at(-1)).toMatchObject({ rating: 'average', recommend: 9, text: '' });
});

test('a read-only member sees an order, but can’t report its payment', async ({ page, world }) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  await signIn(page, 'jonas@northgate.example');
  await page.goto('/platform/history');
  await page.getByText(order.reference!).click();
  const panel = page.getByRole('dialog', { name: 'Send at the Lumra rate' });
  // Waiting for this text first gives the next check its meaning: `toBeHidden` also passes for a
  // button that does not exist yet, as in a panel that is still loading.
  await expect(panel.getByText('Only colleagues who may send money can continue with it.')).toBeVisible();
  await expect(panel.getByRole('button', { name: 'I have sent the money' })).toBeHidden();
  await expectAccessible(page);
});
