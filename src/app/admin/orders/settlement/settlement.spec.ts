/*
 * Checks rendered text and HTTP traffic rather than component internals. The table-driven test
 * feeds one transaction after another into the detail view and looks for texts that must or must
 * not appear. The second test walks the order page through a payout, answering each request by
 * hand, so the order of the answers is part of what it checks. Its helpers share one fixture and
 * one HTTP controller, and the steps build on each other, so they can't be reordered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { Currency } from '@app/domain/currencies/currency';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { AdminOrderDetailsComponent } from './admin-order-details.component';
import { TransactionDetailComponent } from './transaction-detail.component';

const accounts = { accountFrom: { bankName: 'Alder Bank' }, accountTo: { representativeName: 'Escrow' } };

// Each row holds a label, the transaction, the order, the texts that must appear and those that
// must not. A wallet amount is expected without grouping (1234.50), a bank amount with it
// (1,234.50). With a fee of 0.1 inside 100.3, the rows read 100.20, 0.10 and 100.30, and the
// transaction's own amount of 1 stays hidden.
it.each<[string, Partial<OrderTransaction>, Partial<Order> | null, string[], string[]]>([
  ['from a wallet', { isInitiatedFromWallet: true, amount: 1234.5 }, null, ['1234.50 GBP'], ['Lumra Account']],
  ['without a fee', { ...accounts, amount: 1234.5 }, { overageFee: '' }, ['1,234.50 GBP', 'Alder Bank'], ['Total']],
  [
    'with a fee included',
    { ...accounts, amount: 1 },
    { overageFee: 0.1, amountFrom: 100.3 },
    ['100.20 GBP', '0.10 GBP', '100.30 GBP'],
    ['1.00 GBP'],
  ],
  [
    'from an unknown bank',
    { amount: 'x', accountFrom: { bankName: '' } },
    null,
    ['0.00 GBP', 'Lumra Account'],
    ['User A'],
  ],
])('shows a transaction %s', async (_, transaction, order, shown, hidden) => {
  // Another transaction is rendered first and then replaced, so the test also fails if the view
  // keeps values from its first inputs.
  const fixture = TestBed.createComponent(TransactionDetailComponent);
  fixture.componentRef.setInput('transaction', { amount: 9 });
  fixture.componentRef.setInput('currency', 'GBP');
  await fixture.whenStable();
  fixture.componentRef.setInput('transaction', transaction);
  fixture.componentRef.setInput('order', order);
  await fixture.whenStable();
  for (const text of shown) expect(fixture.nativeElement.textContent).toContain(text);
  for (const text of hidden) expect(fixture.nativeElement.textContent).not.toContain(text);
});

it('pays the current recipient, and only for the order on screen', async () => {
  // The stubbed confirmation dialog stores its callback here, which lets the test decide when, and
  // on which screen, the user confirms.
  let confirm: () => unknown = () => undefined;
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      onceOnlyStub,
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      { provide: ToasterService, useValue: { warning: () => undefined } },
      {
        provide: ConfirmationModalService,
        useValue: { showWithCode: ({ callback }: { callback: () => unknown }) => (confirm = callback) },
      },
    ],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  // Account ids follow the order's id: order 1 pays to account 901, order 2 to 902. The embedded
  // account is called "Old name" to tell it from the one the server returns.
  const order = (id: number, fields: Partial<Order> = {}): Order => ({
    id,
    reference: `IN-${id}`,
    rate: 1.2,
    amountFrom: 100,
    amountTo: 120,
    createdAt: '',
    updatedAt: '',
    status: 'deposit_recorded',
    transactionState: 'inward_remittance_confirmed',
    isInternal: true,
    currencyFrom: { id: 3, currencyName: 'GBP' } as Currency,
    currencyTo: { id: 2, currencyName: 'EUR' } as Currency,
    depositAccountId: 900 + id,
    depositAccount: { id: 900 + id, representativeName: 'Old name' },
    ...fields,
  });
  const fixture = TestBed.createComponent(AdminOrderDetailsComponent);
  // The escrow balance never loads in this test, so `whenStable` would never resolve.
  const settled = () => new Promise((resolve) => setTimeout(resolve, 50));
  const page: HTMLElement = fixture.nativeElement;
  // Answers all open requests whose URL contains the path and takes them off the controller's
  // list. No match is not an error here, so a missing request shows up only in a later
  // expectation.
  const respond = async (path: string, body: object | null, options = {}) => {
    for (const request of backEnd.match(({ url }) => url.includes(path))) request.flush(body, options);
    await settled();
  };
  const show = async (shown: Order) => {
    fixture.componentRef.setInput('order', shown);
    await settled();
  };
  const payOut = () =>
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Pay out'))?.click();

  fixture.componentRef.setInput('order', order(1));
  fixture.autoDetectChanges();
  await settled();
  // Held back unanswered, to see below that switching to order 2 cancels them.
  const staleRequests = backEnd.match(({ url }) => url.includes('accounts/901'));
  // Clients' orders contain the account, but no `depositAccountId`.
  await show(order(2, { depositAccountId: undefined }));
  // The failure of one part doesn't affect the others.
  await respond('/2/transactions', {}, { status: 500, statusText: '' });
  expect(staleRequests.map(({ cancelled }) => cancelled)).toEqual([true]);
  const recipient = { account: { id: 902, representativeName: 'New name', adminVerified: 'approved' } };
  payOut();
  await respond('accounts/902', recipient);
  expect(page.textContent).toContain('New name');
  // The recipient and the order are checked before the confirmation, and again before the money is sent.
  payOut();
  await respond('accounts/902', recipient);
  await respond('orders/2', null);
  // After the confirmation the order is answered first and then the account, the reverse of the
  // sequence before it.
  confirm();
  await respond('orders/2', null);
  await respond('accounts/902', recipient);
  // `expectOne` fails on zero or several transfers, so this also proves that nothing was sent
  // twice. The amount of 120 is the order's `amountTo`.
  const sent = backEnd.expectOne(({ url }) => url.endsWith('transfers/recipient')).request.body;
  expect([sent.order, sent.accountTo.representativeName, sent.transaction.amount]).toEqual([2, 'New name', 120]);

  payOut();
  await respond('accounts/902', recipient);
  await respond('orders/2', null);
  // The confirmation for order 2 is still waiting when order 3 comes on screen, so confirming now
  // must send no transfer.
  await show(order(3));
  confirm();
  await settled();
  backEnd.expectNone(({ url }) => url.endsWith('transfers/recipient'));
});
