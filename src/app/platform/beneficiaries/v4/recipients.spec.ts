/*
 * Tests recipients at two levels. The first test renders the component with the real feature and
 * effects against a fake HTTP backend, and checks which user the account request is for. The
 * second skips rendering and counts the menu entries that BeneficiaryActions gives three kinds of
 * viewer.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { beneficiaryV4Feature } from '@app/domain/recipients/beneficiaries.v4.feature';
import { beneficiaryV4Effects } from '@app/domain/recipients/beneficiary.effects';
import { BeneficiaryActions } from './beneficiary.actions';
import { RecipientsComponent } from './recipients.component';

/**
 * The cast to never lets this partial account pass for any parameter type, so it holds just a few
 * fields.
 */
const account = { id: 1, adminVerified: 'approved', currency: { id: 3, currencyName: 'GBP' } } as never;

describe('recipients', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideState(beneficiaryV4Feature),
        provideEffects(beneficiaryV4Effects),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    const { updateBeneficiaryAccount, writeExchangeNowMenu } = CorePermission;
    // Both permission sets are loaded for every test, so differences in the counts below come from
    // the view options alone.
    TestBed.inject(NgxPermissionsService).loadPermissions([...updateBeneficiaryAccount, ...writeExchangeNowMenu]);
  });

  it('are those of the client that an operator is viewing', async () => {
    const fixture = TestBed.createComponent(RecipientsComponent);
    fixture.componentRef.setInput('isAdmin', true);
    fixture.componentRef.setInput('overrideUser', { id: 77 });
    fixture.detectChanges();
    // A macrotask runs after the pending microtasks, which gives the request time to be sent.
    await new Promise((resolve) => setTimeout(resolve));
    const requests = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/wallet/accounts'));
    // Comparing the whole array also proves that exactly one request was made; the numeric ID 77
    // reads back as text.
    expect(requests.map(({ request }) => request.params.get('userId'))).toEqual(['77']);
  });

  it.each([
    ['a client pays and edits', { isAdmin: false, allowEdit: true }, 2, 2],
    ['an operator with editing rights edits, but never pays', { isAdmin: true, allowEdit: true }, 0, 2],
    ['an operator without editing rights only views', { isAdmin: true, allowEdit: false }, 0, 0],
  ])('offer only what the viewer may do: %s', (_, viewOptions, paymentCount, changeCount) => {
    const actions = TestBed.runInInjectionContext(
      () => new BeneficiaryActions(() => ({ ...viewOptions, owner: 'own' })),
    );
    expect([actions.paymentEntries(account).length, actions.changeEntries(account).length]).toEqual([
      paymentCount,
      changeCount,
    ]);
  });
});
