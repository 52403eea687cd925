/*
 * Plays out conflicts between people who work on the same order, deposit, transfer, bid or card at
 * the same time. A test brings its windows to the point just before the decisive click, then lets
 * one of them act, or edits `world`, the sandbox's data, in place of a colleague. The windows left
 * behind still show the old state, and must notice the change when they act. The final checks read
 * `world`, to make sure that nothing was done twice or overwritten. That is why the order of steps
 * matters more here than elsewhere.
 */
import type { Browser, Page } from '@playwright/test';

import { ECartaCardStatus } from '../src/app/domain/company-cards/lumra.cards';
import { EClientRequestStatus } from '../src/app/domain/approvals/client.request';
import { openSession } from '../sandbox/routes/session';
import type { World } from '../sandbox/world';
import { CODE } from '../sandbox/world/people';
import { choosePurpose } from './faults/actions/steps';
import { confirm, enterCode, expect, inDays, test } from './test';

const mara = 'mara@northgate.example';
const idris = 'idris@lumra.example';
const CHANGE_NOTICE = /someone updated this/;

interface Fixtures {
  browser: Browser;
  world: World;
  baseURL?: string;
}

/** Opens a window for a user who has already signed in. */
async function openWindow({ browser, world, baseURL }: Fixtures, email: string, isClassic = false): Promise<Page> {
  // Each window has a context of its own, so the same user can have several independent sessions.
  const context = await browser.newContext({ baseURL });
  // Opens the session directly in the sandbox, which saves the way through the sign-in pages.
  const { token } = openSession(
    world,
    world.people.find(({ record }) => record.profile?.email === email)!,
  );
  // Runs before the scripts of the page at each load, so the token is there from the start. The
  // function runs in the browser and can't see the variables of the test, so the values are passed
  // as an argument.
  await context.addInitScript(
    ([token, showNewUI]) => {
      sessionStorage.setItem('token', token);
      localStorage.setItem('showNewUI', showNewUI);
    },
    [token, `${!isClassic}`],
  );
  return context.newPage();
}

/**
 * Takes an unpaid order from the choice of a recipient to the code. The caller goes on from there,
 * so a window with an outdated order can be led through the same steps.
 */
async function chooseRecipient(page: Page): Promise<void> {
  await page
    .getByRole('radio', { name: /Oakline/ })
    .first()
    .click();
  await choosePurpose(page, page);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Continue without' }).click();
  await page.getByLabel('Digit 1').pressSequentially(CODE);
}

test('an order open in several windows is paid once, and neither changed nor cancelled afterwards', async ({
  browser,
  world,
  baseURL,
}) => {
  const fixtures = { browser, world, baseURL };
  // Both windows use the classic interface, which the third argument selects.
  const [first, second] = [await openWindow(fixtures, mara, true), await openWindow(fixtures, mara, true)];
  await first.goto('/platform/order');
  await first.getByLabel('You sell', { exact: true }).fill('1000');
  await first.getByRole('button', { name: 'Exchange now' }).click();
  await first.getByRole('button', { name: /^Exchange \d/ }).click();
  // The address ends with the number of the order, which lets the other windows open the same one.
  await expect(first).toHaveURL(/\/platform\/orders\/\d+$/);
  await second.goto(first.url());
  // The second window must have loaded the unpaid order before the first one pays. Otherwise it
  // would show the paid order, and there would be no conflict.
  await expect(second.getByRole('button', { name: 'Cancel order' })).toBeVisible();
  const third = await openWindow(fixtures, mara, true);
  await third.goto(first.url());
  // Opens the question but leaves it unanswered until the order has been paid.
  await third.getByRole('button', { name: 'Cancel order' }).click();

  await chooseRecipient(first);
  await first.getByRole('radio', { name: 'From my Lumra balance' }).check();
  await first.getByRole('button', { name: 'Pay 1,000.00 GBP' }).click();
  await expect(first.getByText('Lumra is in the process of transferring funds')).toBeVisible();
  // A copy, because the sandbox may change the order in place, and comparing an object with itself
  // would prove nothing. New orders come first in the list, so index 0 is the one just made.
  const paidOrder = { ...world.money.orders[0] };

  await chooseRecipient(second);
  // The payment stops with a notice, and the window then shows the state that the first one
  // brought about.
  await expect(second.getByText(CHANGE_NOTICE)).toBeVisible();
  await expect(second.getByText('Lumra is in the process of transferring funds')).toBeVisible();

  await third.getByRole('dialog').getByRole('textbox').fill('cancel this order');
  await third.getByRole('dialog').getByRole('button', { name: 'Cancel order' }).click();
  await expect(third.getByText(CHANGE_NOTICE)).toBeVisible();
  expect(world.money.orders[0]).toEqual(paidOrder);
});

test('a conversion that waits for approval is not paid from another window', async ({ browser, world, baseURL }) => {
  const fixtures = { browser, world, baseURL };
  // Payments of this company now need approval, so sending one creates a request instead of
  // paying.
  world.companiesWithApproval.add(501);
  const windows = [await openWindow(fixtures, mara), await openWindow(fixtures, mara)];
  const [first, second] = windows;
  await first.goto('/platform/convert-and-pay');
  await first.getByLabel('You send', { exact: true }).fill('1000');
  await first.getByRole('button', { name: 'Continue' }).click();
  // The button appears once the order exists, so `world` is read only after that.
  await first.getByRole('button', { name: 'Send to bank account' }).waitFor();
  const [order] = world.money.orders;
  await second.goto('/platform/history');
  // The second window opens the order while it can still be sent. Both windows then go through the
  // same steps.
  await second.getByText(order.reference).click();
  const send = async (page: Page) => {
    await page
      .getByRole('radio', { name: /Harbour & Pine/ })
      .first()
      .click();
    await choosePurpose(page, page);
    await page.getByRole('button', { name: 'Send to bank account' }).click();
    await page.getByLabel('Digit 1').pressSequentially(CODE);
  };
  await send(first);
  await expect(first.getByText('Your payment is waiting for approval')).toBeVisible();
  await send(second);
  await expect(second.getByText('Your payment is waiting for approval')).toBeVisible();
  // Requests without an order are ignored. One match means that the second attempt did not add a
  // request of its own.
  expect(
    world.approvals.filter(({ status, order: queuedOrder }) => status === 'REQUESTED' && queuedOrder),
  ).toHaveLength(1);
});

test('a deposit that two operators are about to book is booked once, but another one still can be', async ({
  browser,
  world,
  baseURL,
}) => {
  const fixtures = { browser, world, baseURL };
  const windows = [await openWindow(fixtures, idris), await openWindow(fixtures, idris)];
  // A function, so that the ledger is read anew at each call. The count before is kept because the
  // sandbox may hold such entries already.
  const bookedEntries = () => world.money.ledger.filter(({ type }) => type === 'admin-initiated');
  const countBefore = bookedEntries().length;
  const book = async (page: Page) => {
    await page.getByRole('button', { name: 'Book 125.50 GBP' }).click();
    await confirm(page, 'book this payment');
  };
  // Both forms are filled in completely before either is sent, so neither operator can know of the
  // other's booking.
  for (const page of windows) {
    await page.goto('/admin/onboarding/profile/501?companyId=501');
    await page.getByRole('tab', { name: 'Account Details' }).click();
    await page
      .getByRole('row', { name: /Main account/ })
      .first()
      .click();
    await page.getByRole('button', { name: 'Record an incoming payment' }).click();
    await page.getByLabel(/^Amount/).fill('125.50');
    await page.getByLabel("Partner's transaction ID").fill('CLR-1');
    await page.getByLabel('Reason').fill('Came without a reference');
  }
  const [first, second] = windows;
  await book(first);
  await expect(first.getByText(/Manual Inbound Payment successful/)).toBeVisible();
  // Sends the same transaction ID, CLR-1, a second time. The answer names the amount and quotes
  // the reason that the first operator gave.
  await book(second);
  await expect(second.getByText(/a colleague has credited 125\.50 GBP, “Came without a reference”/)).toBeVisible();
  expect(bookedEntries()).toHaveLength(countBefore + 1);
  // Amount and reason stay the same. The other transaction ID alone makes this a separate deposit,
  // so the count rises from one to two above the start.
  await second.getByLabel("Partner's transaction ID").fill('CLR-2');
  await book(second);
  await expect(second.getByText(/Manual Inbound Payment successful/)).toBeVisible();
  expect(bookedEntries()).toHaveLength(countBefore + 2);
});

test('a transfer that two operators are about to make is sent once, and again only if the second one insists', async ({
  browser,
  world,
  baseURL,
}) => {
  const fixtures = { browser, world, baseURL };
  // Keeps the sandbox's own object, so its `transactions` show what has really been sent.
  const [account] = world.partners.accounts;
  const windows = [await openWindow(fixtures, idris), await openWindow(fixtures, idris)];
  const send = async (page: Page) => {
    await page.getByRole('button', { name: 'Transfer 1,250.50 GBP' }).click();
    await confirm(page, 'make this transfer');
  };
  // The names differ in capitals and in the ending, but the account number and the amount are
  // equal. That must still count as the same transfer.
  for (const [page, name] of [
    [windows[0], 'Harbour Print Ltd.'],
    [windows[1], 'harbour print'],
  ] as const) {
    await page.goto('/admin/partners/clearbank');
    await page.getByRole('tab', { name: 'Lumra' }).click();
    await page.getByRole('combobox', { name: 'From' }).click();
    await page.getByRole('option', { name: /Operating GBP/ }).click();
    const form = page.getByRole('form', { name: 'Manual transfer' });
    // Waits for the balance before the transfer. It is also the figure to compare with later:
    // 482,310.55 less 1,250.50 leaves 481,060.05.
    await expect(form).toContainText('482,310.55');
    await form.getByLabel('Name').fill(name);
    await form.getByRole('textbox', { name: 'IBAN' }).fill('GB33BUKB20201555555555');
    // Typed with a point for thousands and a comma for decimals. The button "Transfer 1,250.50
    // GBP" shows that it was read that way.
    await form.getByLabel('Amount').fill('1.250,50');
  }
  const [first, second] = windows;
  await send(first);
  await expect(first.getByText('Transfer Initiated')).toBeVisible();
  await send(second);
  // The first attempt only brings the warning and the lower balance, and the number of
  // transactions stays at one.
  await expect(second.getByText(/^1,250\.50 GBP went to Harbour Print Ltd\. on .* press again/)).toBeVisible();
  await expect(second.getByRole('form', { name: 'Manual transfer' })).toContainText('481,060.05');
  expect(account.transactions).toHaveLength(1);
  // Pressing again after the warning means that the operator insists, so now a second transaction
  // is made.
  await send(second);
  await expect(second.getByText('Transfer Initiated')).toBeVisible();
  expect(account.transactions).toHaveLength(2);
});

test('after one operator has refunded an order, others can’t reset its rates or pay it out', async ({
  browser,
  world,
  baseURL,
}) => {
  const fixtures = { browser, world, baseURL };
  const [first, second, third] = [
    await openWindow(fixtures, idris),
    await openWindow(fixtures, idris),
    await openWindow(fixtures, idris),
  ];
  const order = world.money.orders.find(({ reference }) => reference === 'EN-73290')!;
  for (const page of [first, second, third]) {
    await page.goto('/admin/transactions/exchange');
    await page
      .getByRole('row', { name: /EN-73290/ })
      .getByText('EN-73290')
      .click();
    await page.getByRole('button', { name: 'Stop this order' }).waitFor();
  }
  // Finds the dialog by the question mark at the end of its name, enters the code, and presses the
  // button whose label begins as given.
  const confirmQuestion = async (page: Page, name: RegExp) => {
    const question = page.getByRole('dialog', { name: /\?$/ });
    await enterCode(question);
    await question.getByRole('button', { name }).click();
  };
  // The other two operators open their questions before the refund and leave them unanswered, so
  // both decide on the basis of the old state.
  await second.getByRole('button', { name: 'Stop this order' }).click();
  await second.getByRole('menuitem', { name: 'Reset rates' }).click();
  await third.getByRole('button', { name: 'Transfer to wallet' }).click();

  await first.getByRole('button', { name: 'Stop this order' }).click();
  await first.getByRole('menuitem', { name: 'Refund client' }).click();
  await first.getByRole('combobox', { name: 'Reason' }).click();
  await first.getByRole('option', { name: 'Account closed' }).click();
  await first.getByRole('button', { name: 'Refund 58,886.40 CHF' }).click();
  await confirmQuestion(first, /^Refund/);
  await expect(first.getByText('Amount Refunded successfully')).toBeVisible();
  // Copied after the refund was reported. The state is checked as well, so the comparison at the
  // end can't rest on a copy taken too early.
  const refundedOrder = { ...order };
  expect(refundedOrder.transactionState).toBe('refunded');

  // Notices disappear after three seconds, so each is checked before the next window.
  for (const [page, confirmLabel] of [
    [second, /^Reset/],
    [third, /^Transfer/],
  ] as const) {
    await confirmQuestion(page, confirmLabel);
    await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
    // Besides the notice, the dialog itself must now show the new state.
    await expect(page.getByRole('dialog').getByText('Refunded', { exact: true }).first()).toBeVisible();
  }
  expect(order).toEqual(refundedOrder);
});

test('an order that was paid in the meantime can’t be given another amount or rate', async ({
  browser,
  world,
  baseURL,
}) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  const paidFields = { status: 'deposit_recorded', transactionState: 'inward_remittance_pending' } as const;
  // The two interfaces offer different actions: one changes the amount, the other the rate.
  // Neither may touch a paid order.
  for (const [isClassic, button] of [
    [false, 'Edit amount'],
    [true, 'Use the new rate'],
  ] as const) {
    // Makes the order unpaid. The second round needs this too, because the first one leaves it
    // paid.
    Object.assign(order, { status: 'order_placed', transactionState: 'order_placed', rate: 1.5 });
    const page = await openWindow({ browser, world, baseURL }, mara, isClassic);
    await page.goto(isClassic ? '/platform/transactions' : '/platform/history');
    await page.getByText(order.reference).click();
    await expect(page.getByRole('button', { name: button })).toBeVisible();
    // The payment arrives after the button is visible, so the page still offers an action that is
    // no longer allowed.
    Object.assign(order, paidFields);
    await page.getByRole('button', { name: button }).click();
    await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
    // The rate of 1.5 and the paid state must both survive the click.
    expect(order).toMatchObject({ ...paidFields, rate: 1.5 });
    expect(order.archive).toBeFalsy();
  }
});

test('an order whose payment now waits for approval can’t be given another amount', async ({
  browser,
  world,
  baseURL,
}) => {
  const order = world.money.orders.find(({ status }) => status === 'recipient_added')!;
  Object.assign(order, { status: 'order_placed', transactionState: 'order_placed' });
  const page = await openWindow({ browser, world, baseURL }, mara);
  await page.goto('/platform/history');
  await page.getByText(order.reference).click();
  const edit = page.getByRole('button', { name: 'Edit amount' });
  await expect(edit).toBeVisible();
  const [request] = world.approvals;
  // The payload is a new object, so pointing it at this order leaves the request it was copied
  // from unchanged.
  const requestPayload = { ...request.requestPayload, orderId: order.id };
  world.approvals.push({ ...request, id: 900, requestPayload, status: EClientRequestStatus.REQUESTED });
  // The order still counts as unpaid in `world`. The waiting request is the one thing that has
  // changed, so the check has to look at the approvals too.
  await edit.click();
  await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
  await expect(page.getByText('Your payment is waiting for approval')).toBeVisible();
  expect(order.archive).toBeFalsy();
});

test('a colleague’s change to an order is shown before an edit is saved, and both are kept', async ({
  browser,
  world,
  baseURL,
}) => {
  const page = await openWindow({ browser, world, baseURL }, mara, true);
  await page.goto('/platform/order');
  await page.getByRole('switch', { name: 'Exchange later, at my own rate' }).check();
  await page.getByLabel('You sell', { exact: true }).fill('2000');
  await page.getByLabel('Your rate', { exact: true }).fill('1.25');
  await page.getByRole('textbox', { name: 'Expiry date' }).fill(inDays(7));
  await page.getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Post order' }).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  // Goes from the posted order back to its form, which is now an edit of an existing order.
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(page.getByLabel('Your rate', { exact: true })).toHaveValue('1.25');
  const [order] = world.money.orders;
  // Five hours earlier than the date from the form, which lies seven days ahead, so the order has
  // not expired. A different time shows later whether saving keeps it.
  const expiry = new Date(Date.parse(order.expiry!) - 5 * 60 * 60 * 1000).toISOString();
  // The colleague changes the rate and the expiry, while the user changes the amount. As the
  // fields differ, both changes can be kept.
  Object.assign(order, { rate: 1.3, expiry });

  await page.getByLabel('You sell', { exact: true }).fill('1500');
  const save = async () => {
    await page.getByRole('button', { name: 'Save order' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Save order' }).click();
  };
  // The first attempt saves nothing: the amount in `world` stays at 2000. The form takes over the
  // new rate of 1.3 and keeps the 1500 that was typed.
  await save();
  await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
  await expect(page.getByLabel('Your rate', { exact: true })).toHaveValue('1.3');
  // The field may show the amount with or without a comma for thousands.
  await expect(page.getByLabel('You sell', { exact: true })).toHaveValue(/1,?500/);
  expect(Number(order.amountFrom)).toBe(2000);
  await save();
  // The second attempt saves the typed amount together with the colleague's rate and expiry.
  // `Number` makes the comparison independent of whether amounts are stored as text.
  await expect.poll(() => [Number(order.amountFrom), Number(order.rate), order.expiry]).toEqual([1500, 1.3, expiry]);
});

test('a new rate for all bidders is sent as typed, after changes to their bids were shown', async ({
  browser,
  world,
  baseURL,
}) => {
  const [first] = world.offers;
  // Deep copies, so that the bids share no nested objects. Each gets its own id, and there are now
  // three bids to negotiate with.
  const second = { ...structuredClone(first), id: 6991 };
  const third = { ...structuredClone(first), id: 6992 };
  world.offers.push(second, third);
  const page = await openWindow({ browser, world, baseURL }, idris);
  await page.goto('/kit/orders?order=EL-51203');
  await page
    .getByRole('button', { name: /Negotiate/ })
    .first()
    .click();
  const chat = page.getByRole('dialog');
  await chat.getByLabel('Rate').fill('1.17');
  // One bid was rejected, and one withdrawn.
  first.state = 'rejected';
  // `indexOf` finds the bid by identity, which works because this very object was pushed above.
  world.offers.splice(world.offers.indexOf(second), 1);
  const rate = first.rate;
  const send = async () => {
    await chat.getByRole('button', { name: 'Send rate' }).click();
    await confirm(page, 'Offer these terms');
  };
  // The first attempt sends nothing. Of three bids, one was rejected and one is gone, so the chat
  // now says that one bid gets the rate.
  await send();
  await expect(page.getByText(CHANGE_NOTICE).first()).toBeVisible();
  await expect(chat.getByText('One bid gets the new rate')).toBeVisible();
  expect(Number(third.rate)).toBe(Number(rate));
  await send();
  await expect(page.getByText('Your offer went to the bidder.')).toBeVisible();
  // The rejected bid keeps its old rate, and the remaining one gets exactly the 1.17 that was
  // typed before the notice.
  expect([first, third].map((bid) => Number(bid.rate))).toEqual([Number(rate), 1.17]);
  await chat.getByRole('button', { name: 'Close panel' }).click();
  await expect(chat).toHaveCount(0);
});

test('a card that was blocked in the meantime says so, and stays blocked when its limits are saved', async ({
  browser,
  world,
  baseURL,
}) => {
  const card = world.cards.find(({ reference }) => reference === 'CARD-2208')!;
  const page = await openWindow({ browser, world, baseURL }, mara);
  await page.goto('/platform/cards');
  await page.getByRole('main').getByText('Mara Okafor').first().click();
  const panel = page.getByRole('dialog').first();
  await panel.getByRole('button', { name: 'Edit limits' }).click();
  const limits = page.getByRole('dialog', { name: 'Edit limits' });
  // There is more than one field with this label. The last one belongs to the online limits, which
  // are saved below.
  await limits.getByLabel('Per month').last().fill('4700');
  // Blocks the card while the dialog with its limits is already open, so the dialog still works
  // with the active card.
  card.status = ECartaCardStatus.SUSPENDED;
  await limits.getByRole('button', { name: 'Save online limits' }).click();
  await expect(page.getByText(CHANGE_NOTICE)).toBeVisible();
  await expect(panel.getByText('Suspended')).toBeVisible();
  // After the notice, the limits may be saved. The save must send them alone, or it would bring
  // back the old status and unblock the card.
  await limits.getByRole('button', { name: 'Save online limits' }).click();
  await expect(page.getByText('Your card spending settings has been updated')).toBeVisible();
  await expect(panel.getByText('Suspended')).toBeVisible();
});
