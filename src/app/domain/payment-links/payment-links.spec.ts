/*
 * Tests the fee, the escaping of IDs, the paging of the list and two display pipes. The list test
 * runs the whole path: a dispatched action goes through the effect and the service to a fake back
 * end, and the answer returns through the reducer to the selector. That is why the store, the
 * effect and the HTTP client are all provided before each test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';

import { environment } from '@env';
import { PayByLinkService } from './pay-by-link.service';
import { PaymentLinkStatusPipe } from '@app/domain/awaiting-a-page/payment-link-status.pipe';
import { PaymentLinkUrlPipe } from './payment-link-url.pipe';
import * as actions from './paylinks.action';
import { paylinks$ } from './paylinks.effects';
import { getPaylinks, paylinksFeature } from './paylinks.feature';
import type { PaymentLinkDetails } from './payment.link';

/**
 * The cast lets a row have just the two fields that the list test compares.
 */
const link = (id: number) => ({ id, status: 'active' }) as PaymentLinkDetails;

describe('payment links', () => {
  let backEnd: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideState(paylinksFeature),
        provideEffects({ paylinks$ }),
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
  });

  it.each([
    [100, 2.7, 97.3],
    ['1,234,567.50', 33333.3225, 1201234.18],
    [123.45, 3.33315, 120.12],
    [1.005, 0.027135, 0.98],
    ['12 pounds', 0.324, 11.68],
  ])('the fee for %s is %s', (amount, fee, settled) => {
    const { feeAmt, settledAmount } = TestBed.inject(PayByLinkService).calculatePayByLinkFee(amount);
    // The fee isn't rounded, so it's compared to six decimals, while the settled amount must match
    // exactly: 12 − 0.324 = 11.676 becomes 11.68.
    expect(feeAmt).toBeCloseTo(fee, 6);
    expect(settledAmount).toBe(settled);
  });

  it('rounds yen to whole numbers', () => {
    const links = TestBed.inject(PayByLinkService);
    expect(links.calculatePayByLinkFee('10,001', { isDecimal: false }).settledAmount).toBe(9731);
  });

  it('has no fee without an amount', () => {
    // `toEqual` treats `NaN` as equal to itself, which `===` doesn't.
    expect(TestBed.inject(PayByLinkService).calculatePayByLinkFee('')).toEqual({ feeAmt: NaN, settledAmount: NaN });
  });

  it('escapes an ID from the URL, so that it reaches no other path', () => {
    void TestBed.inject(PayByLinkService).getPaymentLinkDetails('../pay-by-link/1');
    // With its slashes encoded, the ID stays a single path segment.
    backEnd.expectOne(({ url }) => url.endsWith('/api/pay-by-link/..%2Fpay-by-link%2F1'));
  });

  it('keeps the page size when links are added', () => {
    const store = TestBed.inject(Store);
    const list = store.selectSignal(getPaylinks);
    store.dispatch(actions.refreshPaylinks({ page: 1, customPageSize: 25, listAll: false }));
    const items = Array.from({ length: 25 }, (_, index) => link(index + 1));
    const request = backEnd.expectOne(({ url }) => url.endsWith('/pay-by-link'));
    // Shows that the action's `type` isn't sent along with the query.
    expect(request.request.params.keys().sort()).toEqual(['customPageSize', 'listAll', 'page']);
    request.flush({ items, metadata: { total: 40 } });
    store.dispatch(actions.addPaylinks({ paymentLink: link(99) }));
    store.dispatch(actions.cancelPaylink({ id: 2 }));
    // Link 99 goes to the top and pushes link 25 off the full page, while the total grows from 40
    // to 41.
    expect([list().items.length, list().items.at(0)!.id, list().total]).toEqual([25, 99, 41]);
    // Link 2 now comes after 99 and 1. The exact comparison also shows that cancelling adds no
    // other field.
    expect(list().items.at(2)).toEqual({ id: 2, status: 'cancelled' });
  });

  it('shows statuses and URLs in a readable form', () => {
    // Called without an instance, so this works only as long as `transform` doesn't use `this`.
    const { transform } = PaymentLinkStatusPipe.prototype;
    expect(['active', 'paid', 'expired'].map(transform)).toEqual(['pending', 'completed', 'expired']);
    const url = new PaymentLinkUrlPipe();
    expect(url.transform(`${environment.PAYMENT_PAGE_URL}k7qm`)).toBe('k7qm');
    // Splitting a URL that lacks the prefix gives a single part, so index 1 is `undefined`; null
    // returns before the split.
    expect([url.transform(null), url.transform('https://other.example/k7qm')]).toEqual([null, undefined]);
  });
});
