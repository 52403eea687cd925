/*
 * Checks the row and filter functions against small tables of cases, then the list component
 * against a simulated back end. The periods are reckoned from the current day, so those cases hold
 * whenever they run. The last test drives the component through the real reducer, because its rows
 * are read from the store.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { endOfDay, startOfDay, startOfToday, subDays, subMonths } from 'date-fns';

import { updateOrder } from '@app/domain/orders/admin.orders.action';
import { adminOrdersReducer } from '@app/domain/orders/admin.orders.reducer';
import { ADMIN_ORDERS_FEATURE } from '@app/domain/orders/admin.orders.state';
import type { Order } from '@app/domain/orders/order';
import { initialParamsOf, transformParameters } from './order.filters';
import { getExecutedDate, awaitsMoney, stripOf, transferMode } from './order.rows';
import { TransactionOrdersComponent } from './transaction-orders.component';

/**
 * The cast allows incomplete orders, so a case names only the fields that matter to it. Anything
 * left out is undefined in the code under test.
 */
const order = (fields: object) => ({ amountFrom: 100, ...fields }) as Order;

// The first and third cases are live-rate orders awaiting money: grey once payment is reported, no
// colour before. The last has no `isLiveRate`, so it takes the colour of its outcome directly.
it.each([
  [{ isLiveRate: true, transactionState: 'inward_remittance_pending' }, 'strip-gray'],
  [{ isLiveRate: true, transactionState: 'outward_remittance_disputed' }, 'strip-danger'],
  [{ isLiveRate: true, status: 'recipient_added', transactionState: 'order_placed' }, undefined],
  [{ exchangeLaterStatus: 'complete', archive: true }, 'strip-black'],
  [{ exchangeLaterStatus: 'partial_complete' }, 'strip-warning'],
])('gives a row with %o the edge colour %s', (fields, strip) => {
  expect(stripOf(order(fields))).toBe(strip);
});

// The second case lacks `deliverToWallet`, which must give no mode at all instead of passing for a
// bank payout. The third has both flags but not the paid status.
it.each([
  [{ isLiveRate: true, status: 'deposit_recorded', isInitiatedFromWallet: true, deliverToWallet: false }, 'Wallet in'],
  [{ isLiveRate: true, status: 'deposit_recorded', isInitiatedFromWallet: true }, ''],
  [{ isLiveRate: true, status: 'order_placed', isInitiatedFromWallet: true, deliverToWallet: false }, ''],
])('shows how the money of %o moves: "%s"', (fields, mode) => {
  // Compares only the part before the comma: 'Wallet in, bank out' gives 'Wallet in', and an empty
  // mode stays empty.
  expect(transferMode(order(fields)).split(',')[0]).toBe(mode);
});

it('shows the latest time for an order that had to be paid out again', () => {
  // The later date comes first on purpose. Without sorting, the last audit would be the one of
  // 2026-12-24.
  const audits = ['2026-12-26', '2026-12-24'].map((createdAt) => ({
    subType: 'Acknowledge Outward Transfer',
    createdAt,
  }));
  expect(getExecutedDate(order({ audits }))).toBe('2026-12-26');
});

it('shows no payout time for an order whose audits are null', () => {
  expect(getExecutedDate(order({ audits: null }))).toBeUndefined();
});

// Money must be left and the trade must still be open. '0.00' is a non-empty string and so truthy,
// which is why the amount has to be read as a number first.
it.each([
  ['10.00', '2999-01-01', true],
  ['0.00', '2999-01-01', false],
  ['10.00', '2020-01-01', false],
])('treats a trade with %s left that ends on %s as awaiting money: %s', (pendingAmount, expiry, isExpected) => {
  const trade = order({ exchangeLaterStatus: 'pending', pendingExchangeLaterAmountFrom: pendingAmount, expiry });
  expect(awaitsMoney(trade)).toBe(isExpected);
});

// An unknown status falls back to the first of its type. '30' goes back one calendar month, not 30
// days, and without a duration the request has no dates at all.
it.each([
  ['at-lumra-rate', 'completed', '7', 'completed', subDays(startOfToday(), 7)],
  ['at-lumra-rate', 'unheard of', '30', 'pending', subMonths(startOfToday(), 1)],
  ['at-desired-rate', undefined, undefined, 'marketplace_pending', null],
] as const)(
  'a list of type %s with filter %s and %s days requests %s',
  (type, filter, duration, expectedFilter, from) => {
    expect(transformParameters(initialParamsOf(type, filter, duration), type, 'normal')).toEqual({
      listAll: false,
      marketplace: type === 'at-desired-rate',
      mode: 'normal',
      filter: expectedFilter,
      ...(from && { dateFrom: startOfDay(from).getTime(), dateTo: endOfDay(new Date()).getTime() }),
    });
  },
);

it('keeps an order as it was changed while its list was loading', async () => {
  TestBed.configureTestingModule({
    providers: [
      ...[provideHttpClient(), provideHttpClientTesting()],
      provideState(ADMIN_ORDERS_FEATURE, adminOrdersReducer),
    ],
  });
  // The requests and the `orders` signal are all that is tested, so the template and its child
  // components are left out.
  TestBed.overrideComponent(TransactionOrdersComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(TransactionOrdersComponent);
  fixture.componentRef.setInput('type', 'at-lumra-rate');
  // Lets the component's effect run, which sends the first request.
  await fixture.whenStable();
  const changed = order({ id: 1, archive: true });
  // The first request is still unanswered here, so the component reloads and a second one goes
  // out.
  TestBed.inject(Store).dispatch(updateOrder({ order: changed }));
  // In the order they were sent: the first from before the change, the second from after it.
  const [stale, current] = TestBed.inject(HttpTestingController).match(({ method }) => method === 'GET');
  stale.flush({ items: [order({ id: 1 })] });
  await fixture.whenStable();
  // Still null, so the outdated response was dropped and the unarchived order never replaced the
  // changed one. The brackets give access to a protected member.
  expect(fixture.componentInstance['orders']()).toBeNull();
  current.flush({ items: [changed] });
  await vi.waitFor(() => expect(fixture.componentInstance['orders']()).toEqual([changed]));
});
