/*
 * Drives the treasury admin pages through Playwright and checks both what the operator sees and
 * what ends up in the sandbox's data. The `world` fixture is the shared state: tests change its
 * records directly to prepare a case, to inject a failing request or to play a colleague's edit,
 * and read them afterwards to see what was stored. Sign-in comes before the admin page under test
 * is opened. Expectations on locators retry until they hold, whereas a plain `expect` on `world`
 * reads once, so it has to follow a visible result or be wrapped in `expect.poll`. Where two
 * parties act at the same time, the second gets its own browser context.
 */
import type { Page } from '@playwright/test';

import type { World } from '../sandbox/world';
import { confirm, expect, expectAccessible, signIn, test, useNewInterface } from './test';

const idris = 'idris@lumra.example';

test('a deal is agreed, settled by force, and shown to the client as settled', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  // The pricing is put into the client's record before the operator signs in, so the deal panel
  // can show "18 bp" once this client is chosen. Spreading the old settings keeps the client's
  // other ones.
  const iris = world.people.find(({ record }) => record.profile?.email === 'iris@brightwater.example')!;
  iris.record.companySettings = { ...iris.record.companySettings, expectedPricing: '18 bp' };
  // Leila only has the permissions of the Treasury role.
  await signIn(page, 'leila@lumra.example');
  await page.goto('/admin/treasury/otc-deals');
  await page.getByRole('button', { name: 'Create deal' }).click();
  const panel = page.getByRole('dialog', { name: 'Create deal' });
  await panel.getByRole('combobox', { name: 'Client', exact: true }).click();
  await panel.getByLabel('Client', { exact: true }).fill('Brightwater');
  await page.getByRole('option', { name: /Brightwater Foods/ }).click();
  await expect(panel.getByText('18 bp')).toBeVisible();
  await panel.getByLabel('Client sells').fill('100000');
  // 150,000 for 100,000 would be a rate of 1.5, which is far enough off to bring up the warning.
  // The 116,500 entered next gives 1.1650, and the warning has to go away again.
  await panel.getByLabel('Client buys').fill('150000');
  await expect(panel.getByText('Check both amounts.')).toBeVisible();
  await panel.getByLabel('Client buys').fill('116500');
  await expect(panel.getByText('1 GBP = 1.1650 EUR')).toBeVisible();
  await expect(panel.getByText('Check both amounts.')).toHaveCount(0);
  await panel.getByRole('radiogroup', { name: 'Client pays' }).getByLabel(/T\+0/).check();
  await panel.getByRole('radiogroup', { name: 'Client is paid' }).getByLabel(/T\+1/).check();
  await panel.getByRole('combobox', { name: 'Offer valid for' }).click();
  await page.getByRole('option', { name: '60 Min' }).click();
  // A button and a combobox share this name, so the role decides which is meant: the button has to
  // be clicked before the combobox can be used.
  await panel.getByRole('button', { name: 'Lumra account' }).click();
  await panel.getByRole('combobox', { name: 'Lumra account' }).click();
  await page.getByRole('option', { name: /Lumra/ }).first().click();
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Create deal' }).click();
  await expect(page.getByText('OTC Deal Created')).toBeVisible();
  // A locator is looked up anew at each use, so this one follows the same deal from awaiting
  // through accepted to settled, even when the table is rendered again.
  const row = page.getByRole('row', { name: /Brightwater Foods.*100,000/ });
  await expect(row).toContainText('awaiting Client Response');

  // A separate context has its own cookies, so the client's sign-in doesn't end the operator's
  // session in `page`. Both stay open because the deal passes back and forth between them.
  const clientContext = await browser.newContext({ baseURL });
  const client = await clientContext.newPage();
  await signIn(client, 'iris@brightwater.example');
  await useNewInterface(client);
  await client.goto('/platform/marketplace/deals');
  await client.getByRole('row', { name: /100,000/ }).click();
  await expect(client.getByText('1 GBP = 1.1650 EUR')).toBeVisible();
  await client.getByRole('button', { name: 'Accept deal' }).click();
  await confirm(client, 'accept this deal');
  await expect(client.getByText('OTC deal is accepted')).toBeVisible();
  await expect(client.getByRole('dialog', { name: 'Deal' })).toContainText(/You pay\s*On .*, out of .*GBP/);

  // The acceptance happened in the other context, so the operator's list is refreshed before the
  // new status is expected.
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(row).toContainText('client Accepted');
  await row.click();
  const deal = page.getByRole('dialog', { name: 'Brightwater Foods' });
  await deal.getByRole('button', { name: 'Pay out 116,500.00 EUR' }).click();
  const question = page.getByRole('dialog', { name: 'Pay out this deal?' });
  await expect(question).toContainText('Brightwater Foods gets 116,500.00 EUR');
  // Paying out before the client has paid is offered, but the question has to say that the
  // 100,000.00 GBP is still owed. Going back leaves the deal as it was, so the debit can come
  // first.
  await expect(question).toContainText('but has not paid its 100,000.00 GBP yet');
  await question.getByRole('button', { name: 'Go back' }).click();
  await deal.getByRole('button', { name: 'Debit 100,000.00 GBP' }).click();
  await confirm(page, 'debit this client');
  // The ordinary confirmation isn't enough when the wallet holds too little: a second dialog asks
  // whether to debit anyway. Its button has the same label as the one in the deal panel, so it is
  // looked up inside this dialog.
  const forceQuestion = page.getByRole('dialog', { name: 'Not enough money in the wallet' });
  await forceQuestion.getByRole('button', { name: 'Debit 100,000.00 GBP' }).click();
  await expect(page.getByText('Wallet balance might be negative now.')).toBeVisible();
  await expect(forceQuestion).toHaveCount(0);
  // Once debited, the deal must no longer offer the debit, or the client could be charged twice.
  await expect(deal.getByRole('button', { name: 'Debit 100,000.00 GBP' })).toHaveCount(0);
  await deal.getByRole('button', { name: 'Pay out 116,500.00 EUR' }).click();
  await confirm(page, 'pay out this deal');
  await expect(page.getByText('Outward Settlement Complete')).toBeVisible();
  await deal.getByRole('button', { name: 'Close panel' }).click();
  await expect(row).toContainText('settled');

  await client.reload();
  await expect(client.getByRole('row', { name: /100,000/ })).toContainText('settled');
  const wallet = world.money.wallets.find(({ companyId, currencyId }) => companyId === 611 && currencyId === 3)!;
  // The balance is a string and is compared exactly, including the final zero. A debit of
  // 100,000.00 that ends at -51879.50 means the wallet held 48,120.50 before, so this also shows
  // that the forced debit went below zero and was made once.
  await expect.poll(() => wallet.balance).toBe('-51879.50');
});

test('an unbalanced ledger entry is refused, and posted once it balances', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/treasury/ledgers');
  await page.getByRole('button', { name: 'Add entry' }).click();
  const panel = page.getByRole('dialog', { name: 'Add ledger entry' });
  const post = panel.getByRole('button', { name: 'Post entry' });
  // Fills in the line that is currently open for editing. Playwright refuses to click when a
  // locator matches several elements, so this relies on only one line showing its fields at a
  // time. Options and the currency search are looked up on `page` instead of `panel`, so they are
  // found wherever the lists are rendered.
  const fillInLine = async (side: string, register: string, account: RegExp, amount: string) => {
    await panel.getByRole('radio', { name: side }).click();
    await panel.getByRole('combobox', { name: 'Register' }).click();
    await page.getByRole('option', { name: register }).click();
    await panel.getByRole('combobox', { name: 'Account' }).fill('GBP');
    await page.getByRole('option', { name: account }).first().click();
    await panel.getByRole('button', { name: 'Select currency' }).click();
    await page.getByLabel('Search currencies').fill('GBP');
    await page.getByRole('option', { name: 'GBP' }).click();
    await panel.getByRole('textbox', { name: 'Amount' }).fill(amount);
  };
  await fillInLine('Debit', 'Operating Account', /Lumra Operating/, '250.10');
  await panel.getByRole('button', { name: 'Add line' }).click();
  // Missing values are reported at their own fields.
  await post.click();
  await expect(panel.getByText('Choose debit or credit.')).toBeVisible();
  // The focus goes to the first field that lacks a value, which on the empty second line is the
  // choice of side.
  await expect(panel.getByRole('radio', { name: 'Debit' })).toBeFocused();
  await fillInLine('Credit', 'Liquidity Accounts', /Aldgate FX/, '200');
  // 250.10 debited less 200 credited leaves 50.10. The panel shows the gap while the entry is
  // being typed, but the entry is refused only when it is posted.
  await expect(panel.getByText('50.10 apart')).toBeVisible();
  await expectAccessible(page);
  await post.click();
  await expect(page.getByText('The entry does not balance: GBP debits 250.10, credits 200.00.')).toBeVisible();
  await panel.getByRole('textbox', { name: 'Amount' }).fill('250.10');
  await expect(panel.getByText('Balanced')).toBeVisible();
  await post.click();
  await expect(page.getByText('Ledger created successfully.')).toBeVisible();
  await expect(page.getByRole('row', { name: /Liquidity Accounts.*250\.10/ }).first()).toBeVisible();
  // Each side of the entry is a record of its own, so one balanced entry gives two with this
  // amount. A debit left behind by the refused attempt would make it three.
  await expect.poll(() => world.treasury.books.filter(({ amount }) => amount === 250.1)).toHaveLength(2);
});

test('a list of currencies that failed to load can be reloaded, and an empty one says so', async ({ page, world }) => {
  await signIn(page, idris);
  // The fault is added after sign-in and just before the page is opened, so the page's own first
  // request meets it. With `times: 1` it is used up by then, and "Try again" gets a real answer.
  world.faults.push({ path: '/wallet/currencies', status: 500, message: 'Not now', times: 1 });
  // Setting the length empties the existing array in place, so whatever else holds a reference to
  // it sees no currencies either.
  world.money.currencies.length = 0;
  await page.goto('/admin/treasury/spread-rates');
  await expect(page.getByText('Not now').first()).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByText('No currencies yet')).toBeVisible();
});

test('a changed spread applies to a client’s next quote', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/treasury/spread-rates');
  // The word isn't part of the code GBP, yet the GBP row has to remain in the results.
  await page.getByLabel('Search currencies').fill('kingdom');
  await page.getByRole('row', { name: /GBP/ }).click();
  const panel = page.getByRole('dialog', { name: /GBP/ });
  await panel.getByRole('button', { name: 'Edit Spread' }).click();
  // The comma is meant as a decimal separator: the row has to show 2.5% afterwards.
  await panel.getByLabel('Spread Rate (%)').fill('2,5');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Currency updated')).toBeVisible();
  await panel.getByRole('button', { name: 'Close panel' }).click();
  await expect(page.getByRole('row', { name: /GBP.*2\.5%/ })).toBeVisible();
  const pounds = world.money.currencies.find(({ currencyName }) => currencyName === 'GBP')!;
  // Saving the spread must leave the currency's other fields alone; the prefix stands for them
  // here.
  expect(pounds.referencePrefix).toBe('GB');

  // Ends the operator's session so that the client can sign in on the same page. Session storage
  // belongs to the tab and the origin, so it is cleared while the app's page is still open.
  await page.context().clearCookies();
  await page.evaluate(() => sessionStorage.clear());
  await signIn(page, 'mara@northgate.example');
  await page.goto('/platform/convert-within-wallets');
  await page.getByLabel('You send', { exact: true }).fill('1000');
  // A filled amount shows that the quote has arrived. Without this wait, the next line could read
  // the quotes before there is one.
  await expect(page.getByLabel('You get', { exact: true })).not.toHaveValue('');
  const [quote] = [...world.money.quotes.values()].slice(-1);
  // A spread of 2.5% leaves 1 - 0.025 = 0.975 of the rate. Four digits allow a difference of less
  // than 0.00005.
  expect(quote.rateAfterSpread / quote.rate).toBeCloseTo(0.975, 4);
  // Half a penny may be rounded either way.
  const received = async () =>
    Number((await page.getByLabel('You get', { exact: true }).inputValue()).replace(',', ''));
  // One digit allows a difference of less than 0.05. Two digits would allow less than 0.005, and a
  // result rounded by exactly half a penny could then fail.
  await expect.poll(received).toBeCloseTo(1000 * quote.rateAfterSpread, 1);
});

test('a rate is added, and changing it by a lot causes a warning', async ({ page, world }) => {
  await signIn(page, idris);
  await page.goto('/admin/treasury/custom-rates');
  await page.getByRole('button', { name: 'Add rate' }).click();
  const form = page.getByRole('dialog', { name: 'Add rate' });
  // Three digits after the comma could be decimals or a group of thousands, so the form asks
  // instead of guessing. "1,2" below can only be a decimal and is stored as 1.2.
  await form.getByLabel('Rate', { exact: true }).fill('11,642');
  await form.getByRole('button', { name: 'Add rate' }).click();
  await expect(form.getByText('Enter 11.642 or 11642: this could mean either.')).toBeVisible();
  await form.getByLabel('Rate', { exact: true }).fill('1,2');
  await form.getByRole('button', { name: 'Add rate' }).click();
  await expect(page.getByRole('row', { name: /GBP to EUR/ })).toBeVisible();
  // New rates are appended, so the last one is the one just added. The row was awaited first
  // because this expectation doesn't retry.
  expect(world.treasury.rates.at(-1)!.overriddenRate).toBe(1.2);

  await page.getByRole('button', { name: 'Edit GBP to EUR' }).click();
  // From 1.2 to 12 is a tenfold change, as a slipped decimal point would cause. Declining the
  // question has to leave 1.2 in place.
  await page.getByLabel('Rate from GBP to EUR').fill('12');
  await page.getByRole('button', { name: 'Save GBP to EUR' }).click();
  const question = page.getByRole('dialog', { name: 'Change this rate?' });
  await expect(question.getByText(/large change/)).toBeVisible();
  await expectAccessible(page);
  await question.getByRole('button', { name: 'Keep old rate' }).click();
  await expect(page.getByRole('row', { name: /GBP to EUR/ })).toContainText('1.2');
});

test('the tooltip of one row doesn’t block a click in the next', async ({ page }) => {
  await signIn(page, idris);
  await page.goto('/admin/treasury/custom-rates');
  await page.getByRole('button', { name: 'Edit GBP to NGN' }).hover();
  await page.locator('br-tooltip').waitFor();
  // Clicks even if the tooltip covers the button.
  await page.getByRole('button', { name: 'Edit USD to NGN' }).click({ force: true });
  await expect(page.getByLabel('Rate from USD to NGN')).toBeVisible();
});

test('a top-up is recorded once, even if the response is lost', async ({ page, world }) => {
  await signIn(page, idris);
  // The providers are requested again when they are needed.
  world.faults.push({ path: '/liquidity/providers/list', status: 500, message: 'Not now', times: 1 });
  // The wait starts before the navigation, since the response could otherwise arrive unnoticed. It
  // is awaited afterwards to make sure that the fault was used up by the page load, so the
  // provider list below has to come from a new request.
  const failedResponse = page.waitForResponse(/liquidity\/providers\/list/);
  await page.goto('/admin/treasury/liquidity');
  expect((await failedResponse).status()).toBe(500);
  await page.getByRole('button', { name: 'Add top-up' }).click();
  const panel = page.getByRole('dialog', { name: 'Add top-up' });
  await panel.getByRole('combobox', { name: 'Provider' }).click();
  await page.getByRole('option', { name: 'Aldgate FX' }).click();
  // A chosen currency replaces the label "Select currency" on its button, so `first()` means the
  // first currency field in the first round and the second field in the next.
  for (const code of ['GBP', 'EUR']) {
    await panel.getByRole('button', { name: 'Select currency' }).first().click();
    await page.getByLabel('Search currencies').fill(code);
    await page.getByRole('option', { name: code }).click();
    // Until then, the first empty currency field is still this one.
    await expect(panel.getByRole('button', { name: code })).toBeVisible();
  }
  for (const [field, figure] of Object.entries({ Paid: '10000', Received: '11660', 'Deal rate': '1.166' }))
    await panel.getByLabel(field, { exact: true }).fill(figure);
  // Selling 10,000 GBP at 1.1684 gives 11,684 EUR, and 11,660 was received, so the panel has to
  // show a difference of 24.00 EUR.
  await panel.getByLabel('Sell rate').fill('1.1684');
  await expect(panel.getByText('24.00 EUR')).toBeVisible();
  await expectAccessible(page);
  const countBefore = world.liquidity.topUps.length;
  // Two causes of a duplicate are combined: the response to the first request is lost, and the
  // button is clicked twice in quick succession. The form still has to close, with one more top-up
  // than before.
  world.faults.push({ method: 'POST', path: '/topUps/add', loseResponse: true, times: 1 });
  await panel.getByRole('button', { name: 'Add top-up' }).dblclick();
  await expect(panel).toBeHidden();
  await expect(page.getByRole('row', { name: /Aldgate FX.*10,000/ })).toBeVisible();
  await expect.poll(() => world.liquidity.topUps).toHaveLength(countBefore + 1);
});

const editedFields: {
  name: string;
  path: string;
  /**
   * Holds the arguments of `getByRole` as a tuple, so that each entry can pick its own role and
   * the test can spread them into the call.
   */
  editControl: Parameters<Page['getByRole']>;
  field: string;
  saveLabel: string;
  /**
   * A function, because `world` exists only while a test runs. It has to return the record that
   * the first match of `editControl` opens; otherwise the colleague's change would land on another
   * record and no conflict would arise.
   */
  recordOf: (world: World) => object;
}[] = [
  {
    name: 'dealRate',
    path: 'liquidity',
    editControl: ['button', { name: 'Edit LQ-7410' }],
    field: 'Deal rate',
    saveLabel: 'Save top-up',
    recordOf: ({ liquidity }) => liquidity.topUps[0],
  },
  {
    name: 'marginInBP',
    path: 'processors',
    editControl: ['row', { name: /EUR/ }],
    field: 'Margin',
    saveLabel: 'Save channel',
    recordOf: ({ liquidity }) => liquidity.channels[0],
  },
  {
    name: 'overriddenRate',
    path: 'custom-rates',
    editControl: ['button', { name: 'Edit GBP to' }],
    field: 'Rate from GBP to',
    saveLabel: 'Save GBP to',
    // The labels of this entry stop before the target currency, as names given as strings match on
    // a part. The first match on the page and the first rate in the data have to be the same one.
    recordOf: ({ treasury }) => treasury.rates[0],
  },
];
// Registers one test for each entry when the file is loaded. The name is both part of the title,
// which must be unique within the file, and the key of the field changed in the record.
for (const { name, path, editControl, field, saveLabel, recordOf } of editedFields)
  test(`the ${name} that a colleague has set is shown before it’s replaced`, async ({ page, world }) => {
    await signIn(page, idris);
    await page.goto(`/admin/treasury/${path}`);
    await page
      .getByRole(...editControl)
      .first()
      .click();
    const figure = page.getByLabel(field);
    // Selecting everything first makes the typed digits replace the old figure instead of adding
    // to it.
    await figure.press('ControlOrMeta+a');
    await figure.pressSequentially('1.21');
    // The colleague's edit comes after the form was opened, so the page still works from the old
    // figure. `Object.assign` changes the sandbox's own record and returns it, so `record` also
    // shows what is saved later.
    const record = Object.assign(recordOf(world), { [name]: 1.19 });
    const clickSave = async () => {
      await page.getByRole('button', { name: saveLabel }).click();
      // Only the custom rates ask for another confirmation, so both saves have to answer it there.
      if (path === 'custom-rates') await page.getByRole('button', { name: 'Change rate' }).click();
    };
    await clickSave();
    await expect(page.getByText('You now see its current status')).toBeVisible();
    // The first save must not write 1.21 over 1.19. The field switches to the colleague's figure,
    // which is why 1.21 has to be typed again; the second save goes through because the operator
    // has now seen the current value.
    await expect(figure).toHaveValue('1.19');
    expect(record).toHaveProperty(name, 1.19);

    await figure.press('ControlOrMeta+a');
    await figure.pressSequentially('1.21');
    await clickSave();
    await expect.poll(() => record).toHaveProperty(name, 1.21);
  });

test('an operator accepts a deal for a client only after seeing its amounts, and with a code', async ({
  page,
  world,
}) => {
  const deal = world.deals.find(({ referenceId }) => referenceId === 'TC-2303')!;
  // The setting is changed for everyone in the deal's company, since it is kept in each person's
  // record. The ids are compared as strings, so a number and a text with the same digits match.
  for (const { record } of world.people)
    if (`${record.companyId}` === `${deal.companyId}`) record.companySettings!.otcOfflineAccept = true;
  await signIn(page, idris);
  await page.goto('/admin/treasury/otc-deals');
  await page.getByRole('row', { name: 'TC-2303' }).getByText('TC-2303').click();
  await page.getByRole('button', { name: 'Accept for client' }).click();
  await expect(page.getByRole('dialog', { name: 'Accept this deal?' })).toContainText(
    /pays [\d,.]+ \w{3} and gets [\d,.]+/,
  );
  // Read once, without retrying: opening the question alone must not have accepted the deal.
  expect(deal.status).toBe('awaitingClientResponse');
  await confirm(page, 'accept this deal');
  await expect(page.getByText('OTC deal is accepted')).toBeVisible();
  // The deal is looked up again by its id, so this also holds if the sandbox replaces the record
  // instead of changing it.
  await expect.poll(() => world.deals.find(({ id }) => id === deal.id)!.status).toBe('clientAccepted');
});

test('a deal is offered again only after its rate was shown, and the copy is listed first', async ({ page, world }) => {
  const deal = world.deals.find(({ companyId, status }) => `${companyId}` === '501' && status === 'settled')!;
  const count = world.deals.length;
  await signIn(page, idris);
  await page.goto('/admin/treasury/otc-deals');
  await page.getByRole('row', { name: /Northgate Trading.*250,000.*settled/ }).click();
  await page.getByRole('button', { name: 'Duplicate deal' }).click();
  const question = page.getByRole('dialog', { name: /duplicate this deal/i });
  await expect(question.getByText(/250,000\.00 GBP again, at the rate of .*: 1 GBP = 1\.3418 USD/)).toBeVisible();
  // Showing the question must not create the copy yet; the count may grow only after "Offer it
  // again".
  expect(world.deals).toHaveLength(count);
  await question.getByRole('button', { name: 'Offer it again' }).click();
  await expect(page.getByText('Order Duplicated')).toBeVisible();
  // Row 0 is the table's header, so index 1 is the first deal. The copy also has to come first in
  // `world.deals`, unlike new rates, which go to the end.
  await expect(page.getByRole('row').nth(1)).toContainText(/250,000.*awaiting Client Response/);
  const today = new Date().toISOString().slice(0, 10);
  const [copy] = world.deals;
  expect(copy).toMatchObject({ status: 'awaitingClientResponse', sellAmount: deal.sellAmount });
  // Dates written as year, month and day sort as text in the same order as in time. The copy must
  // therefore not keep settlement days of the old deal that have already passed.
  for (const time of [copy.inwardSettlementTime, copy.outwardSettlementTime])
    expect(time!.date.slice(0, 10) >= today).toBe(true);
});

test('a maximum amount can’t be set below the minimum that was set in another window', async ({
  page,
  world,
  browser,
  baseURL,
}) => {
  const euro = world.money.currencies.find(({ currencyName }) => currencyName === 'EUR')!;
  Object.assign(euro, { minimumTransactionAmount: 10, maximumTransactionAmount: 50_000 });
  const otherPage = await (await browser.newContext({ baseURL })).newPage();
  // Leaves a tab with the limits open for editing. Both tabs get there before either saves, so the
  // second still works from a minimum of 10 after the first has stored 20,000.
  const open = async (tab: Page) => {
    await signIn(tab, idris);
    await tab.goto('/admin/treasury/spread-rates');
    await tab.getByRole('row', { name: /EUR/ }).click();
    await tab.getByRole('button', { name: 'Edit Limits' }).click();
  };
  await open(page);
  await open(otherPage);
  await page.getByLabel('Minimum Transaction Amount').fill('20000');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Currency updated')).toBeVisible();
  // 5,000 is above the minimum of 10 that this tab loaded but below the 20,000 now stored. It can
  // only be refused by comparing it with the current value, and the refusal must leave both limits
  // unchanged.
  await otherPage.getByLabel('Maximum Transaction Amount').fill('5000');
  await otherPage.getByRole('button', { name: 'Save' }).click();
  await expect(otherPage.getByText('Minimum transaction amount cannot be greater than maximum')).toBeVisible();
  expect(euro).toMatchObject({ minimumTransactionAmount: 20_000, maximumTransactionAmount: 50_000 });
  // Values that fit the colleague's are saved.
  await otherPage.getByLabel('Maximum Transaction Amount').fill('25000');
  await otherPage.getByRole('button', { name: 'Save' }).click();
  await expect(otherPage.getByText('Currency updated')).toBeVisible();
});
