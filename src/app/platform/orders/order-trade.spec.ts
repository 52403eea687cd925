/*
 * Checks the heading and the explanation that a trade gets in states where it is over or can't be
 * judged. The component is rendered with a minimal order, so each case shows which fields are
 * enough to decide the wording.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { OrderTradeComponent } from './order-trade.component';

/**
 * One hour from now and one hour ago, as ISO strings, so the cases don't depend on the day they
 * run.
 */
const [later, earlier] = [1, -1].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());

// The second case is still 'pending' with time left, so the archive flag alone must end it. The
// fourth has a status that the rules don't know, and must claim neither that the trade is open nor
// that it has ended.
it.each([
  ['Your trade was not sold', 'This trade has expired.', { exchangeLaterStatus: 'incomplete', expiry: earlier }],
  [
    'Your trade was not sold',
    'This trade was taken off the marketplace.',
    { exchangeLaterStatus: 'pending', expiry: later, archive: true },
  ],
  // The order may not list the bids that have bought part of it.
  ['Part of your trade is sold', 'Nobody took the rest in time.', { exchangeLaterStatus: 'partial', expiry: earlier }],
  ['Your trade', 'We can’t tell yet whether it still takes bids.', { exchangeLaterStatus: 'paused', expiry: later }],
])('shows what has become of a trade: %s. %s', async (heading, text, fields) => {
  // Grants each permission that is asked for, so the buttons don't depend on a session.
  const permissions = { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } };
  const otherProviders = [provideHttpClient(), provideHttpClientTesting(), provideRouter([])];
  TestBed.configureTestingModule({ providers: [permissions, ...otherProviders] });
  const fixture = TestBed.createComponent(OrderTradeComponent);
  // Lists no bids, so a part that is sold can be recognised by the status alone.
  fixture.componentRef.setInput('order', {
    id: 1,
    currencyFrom: { currencyName: 'GBP' },
    currencyTo: { currencyName: 'EUR' },
    ...fields,
  });
  await fixture.whenStable();
  expect(fixture.nativeElement.querySelector('h2').textContent).toBe(heading);
  expect(fixture.nativeElement.textContent).toContain(text);
});
