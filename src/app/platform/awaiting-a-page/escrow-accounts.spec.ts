/*
 * Renders the real component against a test back end and checks both the accounts shown and the
 * payment reference. Each row fills the store first, then answers the request for currency 3 and
 * reads the page. The rows cover a full reference, a currency without a prefix and a company
 * without a reference.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { EscrowAccountsComponent } from './escrow-accounts.component';

describe('accounts to pay into', () => {
  it.each([
    [{ referencePrefix: 'GB' }, 'CO-48231', 'GB-48231'],
    [{}, 'CO-48231', ''],
    [{ referencePrefix: 'GB' }, undefined, ''],
  ])('include only active ones, with the reference for %j and %j', async (currency, reference, expected) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const store = TestBed.inject(Store);
    store.dispatch(SetProfile({ id: 1, company: { reference } } as UserRecord));
    store.dispatch(SetCurrencies([{ id: 3, currencyName: 'GBP', ...currency }] as Currency[]));
    const fixture = TestBed.createComponent(EscrowAccountsComponent);
    // Runs the effects, so that the resource sends its request. Without this, expectOne would find
    // none and throw.
    TestBed.tick();
    // The second account has no isAccountActive at all, which must count as active.
    const accounts = [
      { id: 1, bankName: 'Old Bank', accountNumber: '1', isAccountActive: false },
      { id: 2, bankName: 'Clearbank', accountNumber: '2' },
    ];
    TestBed.inject(HttpTestingController)
      .expectOne(({ url }) => url.includes('/3/receiving-accounts'))
      .flush({ accounts });
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).toContain('Clearbank');
    expect(fixture.nativeElement.textContent).not.toContain('Old Bank');
    expect(fixture.componentInstance.reference()).toBe(expected);
  });
});
