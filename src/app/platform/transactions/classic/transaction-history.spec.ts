/*
 * Checks the mapping functions of the classic history with tables, and then its list component
 * together with the real filters against a mocked back end. `create` builds the list with the
 * given inputs, runs change detection so that loading starts, and returns the means to inspect the
 * requests. The two list tests cover a load that starts at once and one that has to wait for an
 * account.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { getTransactionType } from './bank-transactions.component';
import { OrdersComponent } from './orders.component';
import { filtersOfType } from './transaction.types';

// The second row is the one type that fills both criteria with different values.
it.each([
  ['order_placed', 'order_placed', ''],
  ['inward_remittance_pending', 'deposit_recorded', 'inward_remittance_pending'],
  ['refunded', '', 'refunded'],
  ['', '', ''],
])('filters by the type "%s"', (type, status, transactionState) => {
  expect(filtersOfType(type)).toEqual({ status, transactionState });
});

it.each([
  ['EL-7', 'Exchange Later'],
  ['en-7', 'NA'],
  ['E', 'NA'],
  [undefined, 'NA'],
])('shows the type of the payment %s as "%s"', (transactionReference, type) => {
  expect(getTransactionType({ transactionReference })).toBe(type);
});

describe('a list of the classic history', () => {
  function create(inputs: Record<string, unknown>) {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideRouter([]), provideState(eWalletFeature), provideHttpClient(), provideHttpClientTesting()],
    });
    const fixture = TestBed.createComponent(OrdersComponent);
    // Set before the first change detection, since `actionType` is required and `ngOnInit` reads
    // it.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    TestBed.tick();
    const backEnd = TestBed.inject(HttpTestingController);
    // Unlike `expectOne`, `match` accepts zero results, which lets a test assert that nothing was
    // requested. It also takes the matches off the queue.
    const historyRequests = () => backEnd.match(({ url }) => url.includes('/transaction-history/'));
    return { fixture, backEnd, historyRequests };
  }

  it('loads the transactions of the wallet that was handed over, and shows why that failed', async () => {
    const { fixture, historyRequests } = create({ actionType: 'e-wallet', extras: { walletId: 702 } });
    // The filter component sends this on its own during the tick in `create`; no control has been
    // touched.
    const [request] = historyRequests();
    expect(request.request.url).toMatch(/e-wallet$/);
    expect(request.request.params.get('walletId')).toBe('702');
    request.flush({ message: 'The ledger is resting.' }, { status: 500, statusText: 'Broken' });
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('The ledger is resting.');
  });

  it('loads bank transactions once an account is selected, which is the first one by default', async () => {
    const { backEnd, historyRequests } = create({ actionType: 'bank-accounts' });
    // Without an account there is no path to load from, so the accounts have to arrive first.
    expect(historyRequests()).toHaveLength(0);
    const accounts = backEnd.expectOne(({ url }) => url.endsWith('/profile/bank-accounts'));
    accounts.flush({ items: [{ accountReference: 'BA-1', name: 'Payroll', currency: { currencyName: 'GBP' } }] });
    // Polls, because the dropdown selects the account some time after the response. A failed
    // attempt found nothing and so took nothing off the queue.
    const [{ request }] = await vi.waitFor(() => {
      const requests = historyRequests();
      expect(requests).toHaveLength(1);
      return requests;
    });
    expect(request.url).toMatch(/BA-1\/bank-accounts$/);
  });
});
