/*
 * Runs payment links from both ends in a browser: a client creates or changes them on the
 * platform, and a payer opens the resulting address, confirms a phone number and pays in a card
 * frame. The helpers chain in that order: startPaymentLink leaves the creation form open,
 * goToCardPage ends on the card page, and payByCard only clicks, so each test waits for the
 * outcome itself. Tests also read and alter the sandbox's world object, which holds the same links
 * and wallets that the pages show. Balances are therefore read before a payment and compared
 * afterwards, to prove that money was credited once or not at all.
 */
import type { Page } from '@playwright/test';

import { EPaymentLinkStatus } from '../src/app/domain/payment-links/payment.link';
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, inDays, signIn, test } from './test';

/**
 * The card page answers this number with a decline, and the payer can then try again.
 */
const REFUSED_CARD = '4000 0000 0000 0002';

/** Fills in the steps from the phone number to the card page. */
async function goToCardPage(page: Page): Promise<void> {
  // The page must already show the first step of an unpaid link. A payer who returns after a
  // decline starts further on, so this helper would wait in vain for the phone field there.
  await page.getByLabel('Mobile phone').fill('7700900318');
  await page.getByRole('button', { name: 'Send code' }).click();
  // Typing key by key sends each digit to whichever field has the focus at that moment, so the
  // code can spread over the digit fields. Calling fill would put the whole code into the first
  // one.
  await page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.getByLabel('Street').fill('7 Quay Street');
  await page.getByLabel('City').fill('Bristol');
  await page.getByLabel('Postcode').fill('BS1 4TB');
  await page.getByRole('button', { name: 'Continue to card' }).click();
  // Waiting for the heading means that callers can use the card frame, or change the link behind
  // the open page, as soon as this returns.
  await expect(page.getByRole('heading', { name: 'Your card' })).toBeVisible();
}

/**
 * Without a card number the field keeps what the frame already holds. Tests use that to pay with
 * the form's initial card, and to click again after entering the bank's code without touching the
 * number.
 */
async function payByCard(page: Page, cardNumber?: string): Promise<void> {
  const frame = page.frameLocator('iframe[title="Card payment"]');
  if (cardNumber) await frame.getByLabel('Card number').fill(cardNumber);
  await frame.getByRole('button', { name: 'Pay now' }).click();
}

async function startPaymentLink(page: Page, isNewInterface: boolean): Promise<void> {
  // Signing in comes first because local storage belongs to an origin, so the browser has to be on
  // the site before the flag is written. The page load that follows lets the app start with the
  // flag in place. Storage holds strings, hence 'true' or 'false' and not a boolean.
  await signIn(page, 'mara@northgate.example');
  await page.evaluate((showNewUI) => localStorage.setItem('showNewUI', showNewUI), `${isNewInterface}`);
  await page.goto('/platform/payment-links');
  // The list has to be filled before the accessibility check, or the check would judge a page that
  // is still loading.
  await expect(page.getByText('Iris Calder').first()).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Create payment link' }).click();
}

/**
 * Both names match as substrings, regardless of case. A label or option that also occurs inside
 * another one gives two matches, and the click then fails.
 */
async function chooseOption(page: Page, label: string, option: string): Promise<void> {
  await page.getByLabel(label).click();
  await page.getByRole('option', { name: option }).click();
}

test('a client requests a payment with an invoice, and a stranger pays it into the wallet', async ({
  page,
  browser,
}) => {
  await startPaymentLink(page, false);
  await page.getByLabel('Payer', { exact: true }).fill('Rowan Blake');
  await page.getByLabel('Email address').fill('rowan@blake.example');
  await page.getByLabel('Your customer pays').fill('480');
  await chooseOption(page, 'Purpose of payment', 'Payment for goods');
  await page.getByLabel('Due date', { exact: true }).fill(inDays(9));
  await page.getByLabel('Expiry date', { exact: true }).fill(inDays(16));
  // The file exists only in memory. Its name matters, because the payer's download request is
  // recognised by it further down.
  const invoice = { name: 'invoice-20611.pdf', mimeType: 'application/pdf', buffer: Buffer.from('Invoice 20611') };
  await page.locator('input[type=file]').setInputFiles(invoice);
  await page.getByRole('button', { name: 'Continue' }).click();
  await expectAccessible(page);
  // The button that opened the form has the same name, so the last one in document order is taken
  // to submit it.
  await page.getByRole('button', { name: 'Create payment link' }).last().click();
  const address = await page.getByText(/^http.*\/pay\//).innerText();
  await page.getByRole('button', { name: 'Done', exact: true }).click();
  // Row 0 is the header, so this expects the new link at the top of the list.
  await expect(page.getByRole('row').nth(1)).toContainText('Rowan Blake');

  // A new context shares no cookies or storage with the client's page, so the payer arrives
  // without being signed in.
  const payer = await (await browser.newContext()).newPage();
  await payer.goto(address);
  // The wait starts before the click and is awaited after it; started later, it could miss a quick
  // request. A request that fails has no response, which gives undefined below and not true.
  const downloadRequest = payer.waitForRequest(/invoice-20611\.pdf\/download/);
  await payer.getByRole('button', { name: 'Download invoice' }).click();
  expect((await (await downloadRequest).response())?.ok()).toBe(true);
  await goToCardPage(payer);
  await payByCard(payer);
  await expect(payer.getByText('£ 480.00 went to Northgate Trading.')).toBeVisible();

  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(page.getByRole('row').nth(1)).toContainText('Completed');
  await page.goto('/platform/e-wallets');
  await expect(page.getByRole('row', { name: /Main account/ }).first()).toContainText('62,947.39');
});

test('a series has a payment link for each month, and each one is paid separately', async ({ page, world }) => {
  // The world is live, so the number has to be taken before the payment changes it.
  const balanceBefore = Number(world.money.wallets[0].balance);
  await startPaymentLink(page, true);
  await page.getByLabel('Name', { exact: true }).fill('Rowan Blake');
  await page.getByLabel('Email address').fill('rowan@blake.example');
  await page.getByRole('button', { name: 'Continue' }).click();
  // The user may start typing the amount in the focused field, which must not select another wallet.
  await expect(page.getByLabel('Into the wallet')).toBeFocused();
  await page.keyboard.type('4');
  await page.getByRole('heading', { name: 'Create payment link' }).click();
  // GBP shows that typing the 4 left the wallet as it was.
  await expect(page.getByRole('dialog').locator('[currency]')).toHaveText('GBP');
  await page.getByLabel('Your customer pays').fill('480');
  await chooseOption(page, 'Purpose of payment', 'Payment for goods');
  await chooseOption(page, 'Frequency', 'Monthly');
  await chooseOption(page, 'Duration', '3 months');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Due date', { exact: true }).fill(inDays(9));
  await chooseOption(page, 'Reminders', '1 day before due date');
  await page.keyboard.press('Tab');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Create payment link' }).last().click();
  await expect(page.getByText('3 payment links are ready')).toBeVisible();
  await page.goto(
    await page
      .getByText(/^http.*\/pay\//)
      .first()
      .innerText(),
  );
  await expect(page.getByText('Every month')).toBeVisible();
  await goToCardPage(page);
  // This number makes the frame ask for a code from the bank. The second payByCard call submits
  // that code.
  await payByCard(page, '4000 0000 0000 3220');
  await page.frameLocator('iframe').getByLabel('Code from your bank').fill('1234');
  await payByCard(page);
  await expect(page.getByRole('heading', { name: 'Your payment has arrived' })).toBeVisible();
  // The wallet gets 12.96 less than the 480 paid, which is 2.7 percent: 480 - 12.96 = 467.04.
  // Polling allows for a credit that lands after the heading appears, and toBeCloseTo absorbs
  // floating-point rounding.
  await expect.poll(() => Number(world.money.wallets[0].balance)).toBeCloseTo(balanceBefore + 467.04);
  // New links are at the front of the array, so the first three are this series. Sorting makes the
  // check independent of which position holds the paid one.
  await expect
    .poll(() =>
      world.paymentLinks
        .slice(0, 3)
        .map(({ status }) => status)
        .toSorted(),
    )
    .toEqual(['active', 'active', 'paid']);
});

test('a single payment that is changed to a series gets a link for each week', async ({ page, world }) => {
  await startPaymentLink(page, true);
  // Only the sign-in and the choice of interface are wanted from startPaymentLink here, so the
  // form it opened is closed again.
  await page.getByRole('button', { name: 'Close panel' }).click();
  await page.getByText('Iris Calder').first().click();
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Change' }).click();
  const panel = page.getByRole('dialog', { name: 'Change payment link' });
  await panel.getByRole('button', { name: 'Continue' }).click();
  await chooseOption(page, 'Frequency', 'Weekly');
  await chooseOption(page, 'Duration', '3 weeks');
  await panel.getByRole('button', { name: 'Continue' }).click();
  await panel.getByRole('button', { name: 'Save changes' }).click();
  // Waiting for three rows ensures that the change has been saved before the world is read without
  // polling.
  await expect(page.getByRole('row', { name: /Iris Calder.*Weekly/ })).toHaveCount(3);
  const schedule = world.paymentLinks.slice(0, 3).map(({ occurrence, dueDate }) => [occurrence, Date.parse(dueDate)]);
  const firstDate = Date.parse(world.paymentLinks[0].dueDate);
  const week = 7 * 24 * 3600_000;
  // The order is part of the expectation: the first occurrence leads, then the third, then the
  // second. A week is 604,800,000 ms, so the third is due 1,209,600,000 ms after the first.
  expect(schedule).toEqual([
    [1, firstDate],
    [3, firstDate + 2 * week],
    [2, firstDate + week],
  ]);
});

test('a payment that was refused at first is made once, with another card', async ({ page, world }) => {
  const link = world.paymentLinks.find(({ id }) => id === 'k7qm2x4c')!;
  const balanceBefore = Number(link.wallet.balance);
  await page.goto(`/pay/${link.id}`);
  await page.getByRole('heading', { level: 1 }).waitFor();
  await expectAccessible(page);
  await goToCardPage(page);
  await payByCard(page, REFUSED_CARD);
  await expect(page.getByText('Declined by card issuer. Your card was not charged.')).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The address survives the decline, so the payer goes straight on to the card and goToCardPage
  // isn't called again.
  await expect(page.getByLabel('Street')).toHaveValue('7 Quay Street');
  await page.getByRole('button', { name: 'Continue to card' }).click();
  await payByCard(page);
  await expect(page.getByRole('heading', { name: 'Your payment has arrived' })).toBeVisible();
  // A single credit adds 467.04; if the declined attempt had counted too, the difference would be
  // 934.08.
  await expect.poll(() => Number(link.wallet.balance)).toBeCloseTo(balanceBefore + 467.04);
  // Listening on the context catches the request even if the receipt opens in another tab.
  const receipt = page.context().waitForEvent('request', (request) => request.url().includes('/files/receipt-'));
  await page.getByRole('button', { name: 'Download receipt' }).click();
  await receipt;
  await page.reload();
  // The wording differs from the heading seen right after paying: this is what someone finds on
  // opening a link that is already paid.
  await expect(page.getByRole('heading', { name: 'The payment has arrived' })).toBeVisible();
});

test('after an unclear payment, no tab offers another charge until the link is known to be unpaid', async ({
  page,
  world,
}) => {
  const link = world.paymentLinks.find(({ id }) => id === 'k7qm2x4c')!;
  const balanceBefore = Number(link.wallet.balance);
  const unclearResult = { name: 'We do not know yet whether you have paid' };
  // The charge stays open however long the pages take to load.
  await page.clock.setFixedTime(Date.now());
  await page.goto(`/pay/${link.id}`);
  await goToCardPage(page);
  // With this card the outcome stays unknown, and a reload or a second tab must not hide that.
  await payByCard(page, '4000 0000 0000 0068');
  await expect(page.getByRole('heading', unclearResult)).toBeVisible();
  await page.reload();
  await expect(page.getByRole('heading', unclearResult)).toBeVisible();
  const otherTab = await page.context().newPage();
  await otherTab.goto(`/pay/${link.id}`);
  await expect(otherTab.getByRole('heading', unclearResult)).toBeVisible();
  // The heading check has to come first, since a count of zero would also pass on a page that
  // hasn't rendered yet.
  await expect(otherTab.getByRole('button', { name: 'Try again' })).toHaveCount(0);
  // The clock belongs to the whole browser context, so setting it through this page moves the
  // other tab as well. One minute past the current time is enough for the retry button to appear
  // there.
  await page.clock.setSystemTime(Date.now() + 60_000);
  await otherTab.getByRole('button', { name: 'Try again' }).click();
  await goToCardPage(otherTab);
  // This card is unclear at first too, but its payment then turns out to have arrived without
  // another click.
  await payByCard(otherTab, '4000 0000 0000 0009');
  await expect(otherTab.getByRole('heading', unclearResult)).toBeVisible();
  await expect(otherTab.getByRole('heading', { name: 'The payment has arrived' })).toBeVisible();
  // Two attempts were made, yet only one credit of 467.04 may show.
  expect(Number(link.wallet.balance)).toBeCloseTo(balanceBefore + 467.04);
});

test('if a link is cancelled or paid while the card page is open, no card is charged', async ({ page, world }) => {
  const link = world.paymentLinks.find(({ id }) => id === 'k7qm2x4c')!;
  const { balance } = link.wallet;
  for (const [status, heading] of [
    ['cancelled', 'This payment link was cancelled'],
    ['paid', 'This is settled'],
  ] as const) {
    // The second round needs this reset, because the first one leaves the link cancelled.
    link.status = EPaymentLinkStatus.ACTIVE;
    await page.goto(`/pay/${link.id}`);
    await goToCardPage(page);
    // The status changes behind the open card page, so the payer still sees a form that can be
    // submitted.
    link.status = status as EPaymentLinkStatus;
    await payByCard(page);
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await expect(page.getByText('Nothing was charged just now.')).toBeVisible();
  }
  expect(link.wallet.balance).toBe(balance);
});

test('a charge whose response is lost is found, and not made again', async ({ page, world }) => {
  const link = world.paymentLinks.find(({ id }) => id === 't4wn9z1b')!;
  const balanceBefore = Number(link.wallet.balance);
  // The charge itself goes through, as the balance below shows; only the answer to the page is
  // dropped. The page has to find out that the link was paid without posting a second charge.
  world.faults.push({ method: 'POST', path: '/files/card-payment', loseResponse: true });
  await page.goto(`/pay/${link.id}`);
  await goToCardPage(page);
  await payByCard(page);
  await expect(page.getByRole('heading', { name: 'The payment has arrived' })).toBeVisible();
  await expect.poll(() => Number(link.wallet.balance)).toBeCloseTo(balanceBefore + 3867.68);
});

// Each pair becomes its own test when the file loads. The heading is part of the title because
// Playwright rejects duplicate titles in a file.
for (const [id, heading] of [
  ['d3ls7q5v', 'This payment link has expired'],
  ['p9xc3r7j', 'The payment has arrived'],
  ['b8zf6w2n', 'This is settled'],
  ['w6jr4c9k', 'This payment link was cancelled'],
  ['nowhere', 'There is no such payment link'],
])
  test(`a link that can’t be paid says so at once: ${heading}`, async ({ page }) => {
    await page.goto(`/pay/${id}`);
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
    await expectAccessible(page);
  });

test('a payer’s page loads no more JavaScript than the sign-in page', async ({ browser, baseURL }) => {
  const scriptSizeOf = async (path: string) => {
    // A page opened from the browser gets its own context with an empty cache, so the second
    // measurement doesn't profit from scripts loaded in the first.
    const page = await browser.newPage({ baseURL });
    const scripts: Promise<number>[] = [];
    // The listener is attached before navigation so that the earliest scripts count. Bodies arrive
    // asynchronously, so their sizes are collected as promises and summed at the end.
    page.on('response', (response) => {
      if (response.url().endsWith('.js')) scripts.push(response.body().then(({ length }) => length));
    });
    await page.goto(path, { waitUntil: 'networkidle' });
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
    // The toaster loads last.
    await page.locator('ngx-sonner-toaster').waitFor({ state: 'attached' });
    return (await Promise.all(scripts)).reduce((sum, length) => sum + length, 0);
  };
  expect(await scriptSizeOf('/pay/k7qm2x4c')).toBeLessThanOrEqual(await scriptSizeOf('/auth/login'));
});
