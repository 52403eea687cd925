/*
 * Checks how a change of plan is labelled and dated, and which page the invoice list asks for. The
 * invoice tests run the real store and effects against a mocked HTTP back end: an action leaves a
 * request pending, and the test answers it before it takes the next step. The store outlives a
 * filters object, so a second object made in the same test finds the page, page size and rows that
 * the first one left.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SetProfile } from '@app/core/session/auth.action';
import { BillingListComponent } from './billing-list.component';
import { LumraBillingsFilters } from './billings.filters';
import { getNextMonthDate, termsOf } from './plan.change';
import { formatPlans } from './plan.choices';
import { previousBillings$ } from './previous.billings.effects';

const plan = (id: string, amount: number) => ({ id, name: id, price: { amount, currency: 'GBP' } });

describe('a change of plan', () => {
  const current = plan('Grow', 100);

  // Prices are compared with the current 100: 250 is an upgrade, 50 a downgrade, and an equal 100
  // under another id a switch. The last row is the current plan itself, whose terms need only be
  // non-empty.
  it.each([
    ['Scale', 250, 'Upgrade', /immediately, for 250.00 GBP a month. We’ll charge it today/],
    ['Start', 50, 'Downgrade', /You’ll keep Grow until .* After that, you’ll be on Start, for 50.00 GBP a month/],
    ['Other', 100, 'Switch Plan', /immediately, for 100.00 GBP/],
    ['Grow', 100, 'Your Current Plan', /./],
  ])('to %s at %s is labelled "%s" and says what it costs', (id, amount, label, terms) => {
    const [labelledPlan] = formatPlans([plan(id, amount)], current);
    expect(labelledPlan.planAction).toBe(label);
    expect(termsOf(labelledPlan, current)).toMatch(terms);
  });

  it('is charged on the last day of a month that is too short', () => {
    // 31 January plus one month has no date of its own in February 2026. Date arithmetic that
    // overflows would give 3 March, so the expected pair is month 1 (February, counted from zero)
    // and day 28.
    const next = new Date(getNextMonthDate(new Date(2026, 0, 31).toISOString()));
    expect([next.getMonth(), next.getDate()]).toEqual([1, 28]);
  });
});

describe('the list of invoices', () => {
  it('starts at page 1 if the stored rows were filtered by dates that are no longer selected', async () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects({ previousBillings$ })],
    });
    const http = TestBed.inject(HttpTestingController);
    const openList = () => {
      // The filters call inject() in a field, which needs an injection context. A new object
      // starts without dates, as when the page is opened again.
      const filters = TestBed.runInInjectionContext(() => new LumraBillingsFilters());
      filters.setCompanyId('7');
      filters.load();
      return filters;
    };
    const respond = () => {
      // match() also takes the request off the pending list, so the next call sees just what was
      // sent since. If nothing was sent, pending is undefined and the test fails here.
      const [pending] = http.match(() => true);
      pending.flush({
        items: [
          { id: 'a', createdAt: '2026-01-01' },
          { id: 'b', createdAt: '2026-03-01' },
        ],
        totalCount: 42,
      });
      const { params } = pending.request;
      return Object.fromEntries(params.keys().map((key) => [key, params.get(key)]));
    };

    const first = openList();
    respond();
    expect(first.rows()?.map(({ id }) => id)).toEqual(['b', 'a']);
    first.setPageSize(25);
    respond();
    first.setPage(2);
    // Page 2 with 25 rows a page skips (2 - 1) * 25 = 25 rows.
    expect(respond()).toMatchObject({ limit: '25', skip: '25' });

    openList();
    // The stored rows were loaded without dates, so reopening keeps page 2.
    expect(respond()).toMatchObject({ skip: '25' });

    const day = new Date(2026, 2, 5);
    first.setDays({ from: day, to: day });
    expect(respond()).toMatchObject({
      skip: '0',
      startDate: day.toISOString(),
      endDate: new Date(2026, 2, 5, 23, 59, 59, 999).toISOString(),
    });
    const reopened = openList();
    // The stored rows were filtered by a day that the new object doesn't have, so the page falls
    // back to 1 while the page size of 25 stays.
    expect(respond()).toMatchObject({ limit: '25', skip: '0', startDate: new Date(2018, 0, 2).toISOString() });
    expect(reopened.state()).toMatchObject({ pageNumber: 1, total: 42 });
  });

  it('still says that money is owed while another page loads', async () => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects({ previousBillings$ })],
    });
    TestBed.inject(Store).dispatch(SetProfile({ id: 1, company: { id: 7 } } as never));
    const http = TestBed.inject(HttpTestingController);
    const { componentInstance: list } = TestBed.createComponent(BillingListComponent);
    const respond = () => {
      // The tick runs pending effects first, so that the requests they cause can be matched and
      // answered.
      TestBed.tick();
      const requests = http.match(() => true);
      for (const request of requests) request.flush({ items: [{ id: 'a', createdAt: '2026-01-01' }], totalCount: 42 });
      return requests.length;
    };
    // Answering one request can lead to another, so this repeats until none is left and the unpaid
    // invoice is known.
    await vi.waitUntil(() => !respond() && list['hasUnpaidInvoice']());
    list['filters'].setPage(2);
    expect(respond()).toBe(1);
    TestBed.tick();
    expect(list['hasUnpaidInvoice']()).toBe(true);
  });
});
