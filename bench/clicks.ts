/*
 * Drives a real Chromium through the sandbox's lists, and fails the run if a click takes longer
 * than `LIMIT` or a list draws more rows than one page. The world is filled first, then served,
 * and a single page is used throughout: as a client for accounts, a wallet and transactions, then
 * as an operator for the orders. Each group of clicks hands its locators to `measure`, which reads
 * the timings that `recordTimings` keeps on the page's `window`. Clicks build on the state that
 * earlier ones left behind, so their order matters.
 */
import { type Locator, type Page, chromium } from '@playwright/test';

import { launchOptions } from '../e2e/launch.options';
import { signIn, useNewInterface } from '../e2e/sign-in';
import { startSandbox } from '../sandbox/server';
import { type World, createWorld } from '../sandbox/world';
import { createTransfers } from '../sandbox/world/transfers';

/** The longest time allowed from a click to the next paint, in milliseconds. */
const LIMIT = 100;
/**
 * A total, not a number to add: `fill` only tops up what the world already has.
 */
const WALLETS = 200;
const ENTRIES = 5_000;
/** Orders of all clients, which operators see. */
const ORDERS = 100_000;

interface Result {
  click: string;
  milliseconds: number;
  /** Milliseconds until the rows of the response are drawn. 0 if none have changed. */
  untilRowsDrawn: number;
  rows: number;
  'rows of a page': number;
}

const world = createWorld({ pastOrders: ORDERS });
// Filled before the server starts, so that no request is answered from the smaller world.
fill(world);
const sandbox = await startSandbox(world);
const browser = await chromium.launch(launchOptions);
const page = await browser.newPage({ baseURL: sandbox.address, viewport: { width: 1440, height: 900 } });
// Must come before the first navigation, as an init script only runs in documents loaded after it
// was added.
await page.addInitScript(recordTimings);
await signIn(page, 'mara@northgate.example');

/**
 * The calls are awaited from left to right, and `measureWallet` needs the page that
 * `measureAccounts` leaves open.
 */
const results = [...(await measureAccounts()), ...(await measureWallet()), ...(await measureTransactions())];
// Ends the client's session before the operator signs in on the same page.
await page.context().clearCookies();
await page.evaluate(() => sessionStorage.clear());
await signIn(page, 'idris@lumra.example');
results.push(...(await measureOrderDesk()));
console.table(results);
await browser.close();
sandbox.close();
// Browsers round event timings to 8 ms, so 96 passes and 104 fails. `untilRowsDrawn` is printed,
// but not checked.
if (results.some((result) => result.milliseconds > LIMIT || result.rows > result['rows of a page'])) {
  console.error(`Too slow: a click may take up to ${LIMIT} ms, and a list may draw no more than one page.`);
  // `process.exit()` is called without an argument, so it keeps this code.
  process.exitCode = 1;
}
// The timer of `now()`, which the sandbox uses, would keep this process running.
process.exit();

async function measureAccounts(): Promise<Result[]> {
  await useNewInterface(page);
  await page.goto('/platform/e-wallets');
  const currencies = page.getByRole('region', { name: 'Currencies' });
  const kinds = page.getByRole('radiogroup', { name: 'Accounts' });
  const wallets = page.getByRole('table', { name: 'Wallets' });
  await rowsOf(wallets).first().waitFor();
  return [
    await measure(
      'Accounts: next page of currencies',
      button(currencies, 'Next page'),
      currencies.getByRole('listitem'),
      10,
    ),
    await measure('Accounts: previous page of currencies', button(currencies, 'Previous page'), rowsOf(wallets), 5),
    await measure('Accounts: select a currency', currencies.getByRole('button', { name: /EUR/ }), rowsOf(wallets), 5),
    await measure('Accounts: next page of wallets', button(page, 'Next page').last(), rowsOf(wallets), 5),
    await measure('Accounts: local only', kinds.getByText('Local'), rowsOf(wallets), 5),
    await measure('Accounts: all', kinds.getByText('All active'), rowsOf(wallets), 5),
  ];
}

async function measureWallet(): Promise<Result[]> {
  const panel = page.getByRole('dialog', { name: 'Account details' });
  // Hidden tables are included so that rows still count while something else covers the list. A
  // count of 0 would pass the check.
  const rows = rowsOf(panel.getByRole('table', { name: 'Transactions', includeHidden: true }));
  return [
    await measure('Wallet: open', page.getByText('Ends 4471'), rows, 5),
    await measure('Wallet: next page of transactions', button(panel, 'Next page'), rows, 5),
    await measure('Wallet: open a transaction', rows.first(), rows, 5),
  ];
}

async function measureTransactions(): Promise<Result[]> {
  await page.goto('/platform/history');
  const rows = rowsOf(page.getByRole('table', { name: 'Transactions', includeHidden: true }));
  // Keeps the loading of the page out of the first measurement.
  await rows.first().waitFor();
  return [
    await measure('Transactions: next page', button(page, 'Next page'), rows, 10),
    await measure('Transactions: money out', page.getByRole('tab', { name: 'Money out' }), rows, 10),
    await measure(
      'Transactions: open the list of currencies',
      page.getByRole('combobox', { name: 'Currency' }),
      rows,
      10,
    ),
    await measure('Transactions: select a currency', page.getByRole('option', { name: /GBP/ }), rows, 10),
    await measure('Transactions: open one', rows.first(), rows, 10),
  ];
}

async function measureOrderDesk(): Promise<Result[]> {
  await page.goto('/admin/transactions/exchange');
  const rows = rowsOf(page.getByRole('table', { name: 'Orders', includeHidden: true }));
  await rows.first().waitFor();
  const status = page.getByRole('radiogroup', { name: 'Status' });
  return [
    await measure('Orders: all', status.getByText('All orders'), rows, 10),
    await measure('Orders: next page', button(page, 'Next page'), rows, 10),
    await measure('Orders: last page', page.getByRole('button', { name: /^Page \d+$/ }).last(), rows, 10),
    await measure('Orders: complete', status.getByText('Complete'), rows, 10),
    await measure('Orders: open the list of currencies', page.getByRole('combobox', { name: 'From' }), rows, 10),
    await measure('Orders: select a currency', page.getByRole('option', { name: /GBP/ }), rows, 10),
    await measure('Orders: Exchange Later', page.getByRole('tab', { name: 'Exchange Later' }), rows, 10),
    await measure('Orders: manual payouts', page.getByRole('tab', { name: 'Manual payments' }), rows, 10),
  ];
}

/** Clicks, and counts the rows once the page has settled. */
async function measure(click: string, target: Locator, rows: Locator, pageSize: number): Promise<Result> {
  await target.waitFor();
  // `lastClick` needs no reset, since the click overwrites it.
  await page.evaluate(() => (window.slowestClick = window.lastRowChange = 0));
  await target.click();
  await page.waitForLoadState('networkidle');
  // Timing entries arrive only after a paint, so this gives the observers time to report before
  // their values are read.
  await page.waitForTimeout(500);
  const { slowestClick, lastClick, lastRowChange } = await page.evaluate(() => {
    const { slowestClick, lastClick, lastRowChange } = window;
    return { slowestClick, lastClick, lastRowChange };
  });
  // A click at 5,200 and a last change at 5,345.4 give 145. If no row has changed, 0 − 5,200 is
  // negative and becomes 0.
  const untilRowsDrawn = Math.max(0, Math.round(lastRowChange - lastClick));
  return { click, milliseconds: slowestClick, untilRowsDrawn, rows: await rows.count(), 'rows of a page': pageSize };
}

function button(container: Page | Locator, name: string): Locator {
  return container.getByRole('button', { name });
}

function rowsOf(table: Locator): Locator {
  return table.locator('tbody tr');
}

/** Records the browser's longest event timing. The browser reports none below 16 ms. */
function recordTimings(): void {
  // This function is sent to the browser as text, so it can't use constants or functions of this
  // module.
  window.slowestClick = window.lastClick = window.lastRowChange = 0;
  // Listening in the capture phase notes the time before the handlers of the page's elements run,
  // even if one of them stops the event.
  addEventListener('click', () => (window.lastClick = performance.now()), true);
  // Removed rows count as a change too. The document itself can be a target and has no `closest`,
  // hence the optional call.
  new MutationObserver((changes) => {
    if (changes.some(({ target }) => (target as Element).closest?.('tbody'))) window.lastRowChange = performance.now();
  }).observe(document, { subtree: true, childList: true });
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) window.slowestClick = Math.max(window.slowestClick, duration);
  }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
}

/** Copies wallets and ledger entries until there are as many as a busy client has. */
function fill({ money }: World): void {
  const { currencies, wallets, ledger, recipients } = money;
  for (let index = wallets.length; index < WALLETS; index++) {
    const currency = currencies[index % currencies.length];
    // The wallet at index 150 gets id 851, reference W-30150 and the label "Account 150". All else
    // comes from the first wallet.
    wallets.push({
      ...wallets[0],
      id: 701 + index,
      currency,
      currencyId: currency.id,
      reference: `W-${30_000 + index}`,
      customReferenceLabel: `Account ${index}`,
      isDefault: false,
      walletAccounts: [],
    });
  }
  // The entries to copy are fixed before the loop. In the growing ledger, `index` would equal the
  // length, so the remainder would be 0 and each copy would be of the first entry.
  const firstEntries = [...ledger];
  for (let index = ledger.length; index < ENTRIES; index++)
    ledger.push({
      ...firstEntries[index % firstEntries.length],
      id: 100_000 + index,
      reference: `WP${900_000 + index}`,
    });
  // Derived from the ledger and the wallets, so it's rebuilt after both have grown.
  money.requests = createTransfers(ledger, wallets, recipients);
}

declare global {
  interface Window {
    slowestClick: number;
    lastClick: number;
    lastRowChange: number;
  }
}
