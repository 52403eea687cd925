/*
 * Checks which account a bank transfer is directed to, by amount, origin, active state and the
 * user's choice. `setUp` renders the component for an exchange in GBP and answers its one request
 * with the given accounts. The tests then read `account`, and change the origin, the selection or
 * the currency where needed.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ReceivingAccountComponent } from './receiving-account.component';

/**
 * The default range of 0 to 0 doesn't rule an account out: below, such an account is still chosen
 * for 500.
 */
const account = (id: number, incoming_capability: string, rangeMinimumAmount = 0, rangeMaximumAmount = 0) => ({
  id,
  fundType: 'exchange',
  isAccountActive: true,
  incoming_capability,
  rangeMinimumAmount,
  rangeMaximumAmount,
});

async function setUp(amount: number, accounts: object[]) {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: AuthenticatorService, useValue: { isAdmin: () => false } },
    ],
  });
  const fixture = TestBed.createComponent(ReceivingAccountComponent);
  for (const [name, value] of Object.entries({
    fundType: 'exchange',
    currency: { id: 1, currencyName: 'GBP' },
    amount,
    reference: 'EN-1',
  }))
    fixture.componentRef.setInput(name, value);
  // The inputs are required, so they are set before this first run, which also starts the effect
  // that requests the accounts.
  fixture.detectChanges();
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush({ accounts });
  await fixture.whenStable();
  return fixture;
}

// The origin starts as `local`. In the first case, 500 is below the minimum of 1000 but within 0
// to 999, so account 2 is chosen. In the second, 5 is below both minimums, so the first account is
// used.
it.each([
  ['the account for its amount', 500, [account(1, 'all', 1000), account(2, 'all', 0, 999)], 2],
  ['the first account if none is for its amount', 5, [account(1, 'all', 1000), account(2, 'all', 10, 999)], 1],
  ['the account for its origin', 500, [account(1, 'international'), account(2, 'all')], 2],
  ['no closed account', 500, [{ ...account(1, 'all'), isAccountActive: false }], undefined],
])('a transfer goes into %s', async (_, amount, accounts, id) => {
  expect((await setUp(amount, accounts)).componentInstance.account()?.id).toBe(id);
});

it('keeps the selected account whenever it is offered, even if the order is reloaded', async () => {
  const accounts = [account(1, 'local'), account(2, 'local'), account(3, 'international')];
  const fixture = await setUp(500, accounts);
  const { componentInstance: transfer } = fixture;
  transfer['selectedId'].set(2);
  // A new object with the same ID is still a change for the signal, so the accounts are requested
  // again.
  fixture.componentRef.setInput('currency', { id: 1, currencyName: 'GBP' });
  fixture.detectChanges();
  TestBed.inject(HttpTestingController)
    .expectOne(() => true)
    .flush({ accounts: structuredClone(accounts) });
  // The reloaded accounts are clones, so the selection can only be found again by ID.
  await fixture.whenStable();
  const accountFor = (origin: string) => {
    transfer.incoming_capability.set(origin);
    return transfer.account()?.id;
  };
  // Account 2 isn't offered for `international`, so 3 stands in. The selection itself stays, and
  // going back to `local` gives 2 again.
  expect(['local', 'international', 'local'].map(accountFor)).toEqual([2, 3, 2]);
});

it('shows no account if none takes payments from the selected origin', async () => {
  const fixture = await setUp(500, [account(1, 'local')]);
  await vi.waitFor(() => expect(fixture.componentInstance.account()?.id).toBe(1));
  fixture.componentInstance.incoming_capability.set('international');
  await fixture.whenStable();
  expect(fixture.componentInstance.account()).toBeUndefined();
  expect(fixture.nativeElement.textContent).toContain('No account for this payment');
});
