/*
 * Tests the settlement desk as a whole: renders the order details against a fake back end and
 * checks what the page offers, warns about and sends. A shared setup replaces the confirmation
 * dialogs and toasts with arrays and returns helpers that answer requests, click buttons and
 * change inputs. The tests feed in the server's replies step by step, since a reply needs a
 * pending request. A confirmation is answered by calling its recorded callback, which can set off
 * a fresh round of requests before anything is posted.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { ToasterService } from '@app/core/notices/toaster.service';
import { type CodeConfirmationConfig, ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { Order } from '@app/domain/orders/order';
import { AdminOrderDetailsComponent } from './admin-order-details.component';
import { OrderStopsComponent } from './order-stops.component';

/**
 * The base order, which tests copy and change. Its money is in but not yet paid out, so a payout
 * of 120.00 EUR is on offer (100 GBP at 1.2). The blank updatedAt means that the time of its last
 * change is not known.
 */
const order = {
  id: 1,
  reference: 'EN-1',
  rate: 1.2,
  amountFrom: 100,
  amountTo: 120,
  createdAt: '',
  updatedAt: '',
  status: 'deposit_recorded',
  transactionState: 'inward_remittance_confirmed',
  isLiveRate: true,
  currencyFrom: { id: 3, currencyName: 'GBP' },
  currencyTo: { id: 2, currencyName: 'EUR' },
  depositAccountId: 901,
  executedRate: 1.21,
} as Order;
const account = { id: 901, representativeName: 'Oakline', adminVerified: 'approved' };

/**
 * Renders the desk with every permission check passing. Requests raised on the way stay pending
 * for the test to answer, and the returned arrays fill up as the replaced services are called.
 */
async function openDesk() {
  const confirmations: CodeConfirmationConfig[] = [];
  const blocked: string[] = [];
  const warned: string[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      onceOnlyStub,
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      { provide: ToasterService, useValue: { warning: (text: string) => warned.push(text), error: () => undefined } },
      {
        provide: ConfirmationModalService,
        useValue: {
          // Records the dialog instead of opening it, so nothing is confirmed until a test calls
          // the callback in the config.
          showWithCode: (config: CodeConfirmationConfig) => confirmations.push(config),
          showBlockerMessage: (text: string) => blocked.push(text),
        },
      },
    ],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(AdminOrderDetailsComponent);
  const page: HTMLElement = fixture.nativeElement;
  // A real pause of 50 ms, which gives promises, effects and rendering time to run before the next
  // step.
  const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
  const input = async (name: string, value: unknown) => {
    fixture.componentRef.setInput(name, value);
    await settled();
  };
  // Answers the pending requests whose URL ends in the path. It waits for at least one, so naming
  // a request that the component never makes fails the test.
  const respond = async (path: string, body: object | null, status = 200) => {
    // On a busy machine, the request may come late.
    const pending = await vi.waitFor(() => {
      // match takes requests off the controller's list, so none is answered twice. Cancelled ones
      // are dropped because flushing them throws.
      const requests = backEnd.match(({ url }) => url.endsWith(path)).filter(({ cancelled }) => !cancelled);
      // A failure here makes waitFor try again; the path is the message if it gives up.
      expect(requests, path).not.toEqual([]);
      return requests;
    });
    // A status outside the 200s, such as 404 or 500, reaches the caller as an HTTP error.
    for (const request of pending) request.flush(body, { status, statusText: '' });
    await settled();
  };
  const clickButton = async (name: string) => {
    const buttons = [...page.querySelectorAll('button')];
    // Takes the first button that contains the text. If none does, the call on undefined throws
    // and the test fails.
    buttons.find(({ textContent }) => textContent.includes(name))!.click();
    await settled();
  };
  fixture.componentRef.setInput('atDesk', true);
  fixture.componentRef.setInput('canWrite', true);
  fixture.componentRef.setInput('showCommunication', false);
  // Null says that the order is known to have no fraud mark; undefined, which one test sets, says
  // that this is not known yet.
  fixture.componentRef.setInput('fraudMark', null);
  await input('order', order);
  // From here on, changes render without calls to detectChanges.
  fixture.autoDetectChanges();
  await settled();
  // Looked up only now, because the query finds nothing before the page has rendered.
  const menu: OrderStopsComponent = fixture.debugElement.query(By.directive(OrderStopsComponent)).componentInstance;
  // Bracket access reaches a member that is not public without a type error.
  const stops = () => menu['stopActions']().map(({ title }) => title);
  return {
    confirmations,
    blocked,
    warned,
    backEnd,
    page,
    input,
    respond,
    clickButton,
    menu,
    stops,
    component: fixture.componentInstance,
  };
}

// Goes through three stages: the transactions are pending, then fail to load, then arrive with an
// approval that is waiting. The payout must be absent in all three.
it('offers no payout while another one is waiting, or until that is known', async () => {
  const { page, input, respond, stops } = await openDesk();
  await respond('accounts/901', { account });
  await respond('EN-1/monitoring', { response: null });
  expect(page.textContent).not.toContain('Queue payout of 120.00 EUR');
  await respond('1/transactions', {}, 500);
  expect(page.textContent).toContain('The payments of this order did not load');
  expect(page.textContent).not.toContain('Queue payout of 120.00 EUR');

  // Handing in a changed order after the failure leads to a new request for the transactions,
  // answered here with a pending approval.
  await input('order', { ...order, updatedAt: '2026-01-01' });
  await respond('1/transactions', {
    transactions: [],
    paymentApproval: { id: 7, vendor: 'Manual', status: 'pending' },
  });
  expect(page.textContent).toContain('awaits approval');
  expect(page.textContent).not.toContain('Queue payout of 120.00 EUR');
  expect(page.textContent).not.toContain('Transfer to wallet');
  // Nothing that would change the payout is offered either.
  expect(page.textContent).not.toContain('Edit recipient');
  // Without a pending approval, the menu also offers to dispute the payout, reset the rates and
  // archive the order, as a later test shows.
  expect(stops()).toEqual(['Mark as fraud']);
});

// The recipient is unapproved and the monitoring report fails in each row, so the transaction
// state alone decides whether the two warnings show.
it.each([
  ['inward_remittance_confirmed', true],
  ['outward_remittance_complete', false],
  ['refunded', false],
] as const)('shows payout warnings for an order in "%s": %s', async (transactionState, warns) => {
  const { page, input, respond } = await openDesk();
  await input('order', { ...order, transactionState });
  await respond('accounts/901', { account: { ...account, adminVerified: 'pending' } });
  await respond('1/transactions', { transactions: [] });
  await respond('EN-1/monitoring', {}, 500);
  expect(page.textContent).toContain('The monitoring report did not load.');
  const warnings = ['has to be approved before it is paid', 'Check this payment carefully'];
  // Both warnings have to agree: [true, true] while the payout is still to come, [false, false]
  // once it is complete or the order is refunded.
  expect(warnings.map((text) => page.textContent.includes(text))).toEqual([warns, warns]);
});

// The account of Oakline has loaded and the order still points to it through depositAccountId, so
// the name is at hand; the delivery to the wallet has to keep it off the page.
it('names no recipient once the money is in the client’s wallet', async () => {
  const { page, input, respond } = await openDesk();
  await respond('accounts/901', { account });
  await input('order', { ...order, transactionState: 'outward_remittance_complete', deliverToWallet: true });
  const payout = { mode: 'escrow_to_user', amount: 120, createdAt: '2026-01-01', isInitiatedFromWallet: true };
  await respond('1/transactions', { transactions: [payout] });
  expect(page.textContent).toContain("This order has gone into the client's wallet.");
  expect(page.textContent).not.toContain('Oakline');
});

// The columns are the monitoring reply, its status, whether the confirmation warns, and the text
// on the page. A 404 counts as no report yet, whereas a 500 counts as a failed load and warns,
// just as a held report does.
it.each([
  [{}, 500, true, 'The monitoring report did not load'],
  [{}, 200, false, 'No report yet'],
  [{ response: null }, 200, false, 'No report yet'],
  [{}, 404, false, 'No report yet'],
  [{ response: { state: 'held' } }, 200, true, 'Held'],
])('with the monitoring response %j (%s), warns: %s, and queues a payout once', async (report, status, warns, text) => {
  const { confirmations, backEnd, page, respond, clickButton, component } = await openDesk();
  await respond('accounts/901', { account });
  await respond('1/transactions', { transactions: [] });
  await respond('EN-1/monitoring', report, status);
  expect(page.textContent).toContain(text);
  // A null preBookingStatus means that the routing queue has not taken the order, so it can still
  // be paid out.
  await respond('1/details', { response: { preBookingStatus: null } });
  await clickButton('Queue payout of 120.00 EUR');
  // A manual payout needs a source first.
  backEnd.expectNone(({ url }) => url.endsWith('accounts/901'));
  // Sets the mode on the signal instead of through the form, and copies the rest so that nothing
  // else in the entry changes.
  component['settlement'].payout.update(({ choice, ...payout }) => ({
    ...payout,
    choice: { ...choice, paymentMode: 'bankingCircle' },
  }));
  // With a source chosen, the same button goes ahead: the account and the order are fetched again
  // before the confirmation appears.
  await clickButton('Queue payout of 120.00 EUR');
  await respond('accounts/901', { account });
  // Without a date, the order counts as unchanged while its state is the same.
  await respond('orders/1', { order });
  await vi.waitFor(() => expect(confirmations).toHaveLength(1));
  // A held or failed report adds a warning to the confirmation but does not block the payout,
  // which is posted below in each row.
  expect(confirmations[0].transactionMonitoringWarning).toBe(warns);

  // Not awaited, because the callback has to wait for the requests answered below; awaiting it
  // here would hang the test.
  void confirmations[0].callback('' as ConfirmationCode);
  // Answering the confirmation starts a second round of checks: the order, the account, the
  // routing details and the reference. A null body for the order does not stop the payout.
  await respond('orders/1', null);
  await respond('accounts/901', { account });
  await respond('1/details', { response: { preBookingStatus: null } });
  await respond('references/EN-1', {});
  // expectOne also fails if two requests match, which proves that the payout is queued only once.
  const sent = backEnd.expectOne(({ url, method }) => method === 'POST' && url.endsWith('/payment-approval'));
  expect(sent.request.body).toMatchObject({ reference: 'EN-1', amount: 120, recipientId: 901 });
  expect(sent.request.body.payload).toMatchObject({ order: 1, paymentMode: 'bankingCircle', flutterwaveBankCode: -1 });
  // The approval in this reply has to be enough to remove the button, since the test sends no new
  // list of transactions.
  sent.flush({ record: { id: 7, vendor: 'Manual', status: 'pending' } });
  await vi.waitFor(() => expect(page.textContent).toContain('awaits approval'));
  expect(page.textContent).not.toContain('Queue payout of 120.00 EUR');
});

// A payout goes ahead for an order without a date, as the test above shows, but a dispute must
// not.
it.each([
  ['', 0],
  ['2026-01-01', 1],
])('disputes an order only if the time of its last change is known: "%s"', async (updatedAt, questions) => {
  const { confirmations, blocked, input, respond, menu } = await openDesk();
  await input('order', { ...order, updatedAt });
  menu.showOutwardDisputeModal();
  await respond('orders/1', { order: { ...order, updatedAt } });
  // Exactly one of the two happens: [0, 1], a blocker message, without a date, and [1, 0], a
  // confirmation, with one.
  expect([confirmations.length, blocked.length]).toEqual([questions, 1 - questions]);
});

it('reports that the state was not set if a refusal has no message, and keeps its status code', async () => {
  const { confirmations, input, respond, menu } = await openDesk();
  // The date is needed here, because without it the dispute would be blocked and there would be no
  // callback to call.
  const dated = { ...order, updatedAt: '2026-01-01' };
  await input('order', dated);
  menu.showOutwardDisputeModal();
  await respond('orders/1', { order: dated });
  // The expectation is attached before the replies are sent, so the rejection already has a
  // handler when the 403 arrives and is not reported as unhandled.
  const rejection = expect(confirmations[0].callback('' as ConfirmationCode)).rejects.toMatchObject({
    status: 403,
    error: { message: 'Error occurred while setting the new transaction state' },
  });
  await respond('orders/1', { order: dated });
  await respond('1/details', {});
  await respond('references/EN-1', null);
  // The null body carries no message, so the default text has to step in while the 403 passes
  // through unchanged.
  await respond('1/state', null, 403);
  await rejection;
});

// Each row changes one of the three replies that follow the confirmation: the order, the routing
// details or the approval found by reference. Any one of them has to stop the payout.
it.each<[string, object | null, object, object]>([
  ['a colleague has paid it out', { order: { ...order, transactionState: 'outward_remittance_complete' } }, {}, {}],
  [
    'the routing queue has taken it',
    null,
    { response: { preBookingStatus: { isQueued: { paymentQueued: true } } } },
    {},
  ],
  ['it is waiting for approval', null, {}, { paymentApproval: { id: 7, vendor: 'Manual', status: 'pending' } }],
])('does not pay out an order once %s', async (_, currentOrder, routing, approval) => {
  const { confirmations, blocked, backEnd, respond, clickButton } = await openDesk();
  await respond('accounts/901', { account });
  await respond('1/transactions', { transactions: [] });
  await respond('EN-1/monitoring', { response: null });
  await respond('1/details', {});
  await clickButton('Transfer to wallet');
  // At this point the order still counts as unchanged, so the change falls between the question
  // and its answer.
  await respond('orders/1', null);
  void confirmations[0].callback('' as ConfirmationCode);
  await respond('orders/1', currentOrder);
  await respond('1/details', routing);
  await respond('references/EN-1', approval);
  backEnd.expectNone(({ method }) => method === 'POST');
  expect(blocked).toEqual(['Looks like someone updated this order recently. You now see its current status.']);
});

it('offers no payout until it is known whether it is marked as fraud, and then warns', async () => {
  const { confirmations, backEnd, input, respond, clickButton } = await openDesk();
  await input('fraudMark', undefined);
  await respond('accounts/901', { account });
  await respond('1/transactions', { transactions: [] });
  await respond('EN-1/monitoring', { response: null });
  await respond('1/details', {});
  await clickButton('Transfer to wallet');
  // Fetching the order is what a working click does next, so the absence of that request shows
  // that the click led nowhere.
  backEnd.expectNone(({ url }) => url.endsWith('orders/1'));
  await input('fraudMark', { percentage: 80, loss: 'client', reason: 'fraud' });
  await clickButton('Transfer to wallet');
  await respond('orders/1', null);
  // The mark does not forbid the payout: one confirmation still appears, with the warning in its
  // summary.
  expect(confirmations.map(({ summary }) => summary)).toEqual([
    expect.stringContaining('This payment is marked as fraud.'),
  ]);
});

it('says so if a payout is already on its way when the confirmation is answered', async () => {
  const { confirmations, warned, input, respond, clickButton, backEnd } = await openDesk();
  await respond('accounts/901', { account });
  await respond('1/transactions', { transactions: [] });
  await respond('EN-1/monitoring', { response: null });
  await respond('1/details', {});
  await clickButton('Transfer to wallet');
  await respond('orders/1', null);
  // The confirmation has already been asked when the desk learns of the pending approval, so the
  // recorded callback now belongs to an outdated state.
  await input('order', { ...order, updatedAt: '2026-01-01' });
  await respond('1/transactions', {
    transactions: [],
    paymentApproval: { id: 7, vendor: 'Manual', status: 'pending' },
  });
  // Can be awaited at once, because it ends without a request that the test would have to answer.
  await confirmations[0].callback('' as ConfirmationCode);
  backEnd.expectNone(({ method }) => method === 'POST');
  expect(warned).toEqual([
    'Order EN-1 is being changed right now, or its payout is already on its way, so nothing was done.',
  ]);
});

// A refund is offered only if the routing details have loaded and say that nothing is queued. In
// the last row, paymentQueued is false but the 504 leaves the answer unknown, so there is no
// refund.
it.each([
  [false, 200, true],
  [true, 200, false],
  [false, 504, false],
])('with the payout queued: %s (status %s), offers a refund: %s', async (paymentQueued, status, canRefund) => {
  const { respond, stops } = await openDesk();
  await respond('1/transactions', { transactions: [] });
  // The routing details are still pending here, and "Refund client" is missing from the list.
  expect(stops()).toEqual(['Dispute payout', 'Reset rates', 'Mark as fraud', 'Archive order']);
  await respond('1/details', { response: { preBookingStatus: { isQueued: { paymentQueued } } } }, status);
  expect(stops().includes('Refund client')).toBe(canRefund);
});

it('keeps how an order is to be paid out until its state changes', async () => {
  const { input, component } = await openDesk();
  const payout = component['settlement'].payout;
  // Picks a mode other than the initial "manual", so that a reset would be noticed.
  payout.update(({ choice, ...others }) => ({ ...others, choice: { ...choice, paymentMode: 'escrow' } }));
  // Several fields change, the date among them, but transactionState does not, so the entry has to
  // survive.
  await input('order', { ...order, outwardAcknowledge: true, executedRate: 1.22, updatedAt: '2026-01-02' });
  expect(payout().choice.paymentMode).toBe('escrow');
  // A different transactionState starts a fresh entry, and the mode is back to "manual".
  await input('order', { ...order, transactionState: 'outward_remittance_disputed' });
  expect(payout().choice.paymentMode).toBe('manual');
});
