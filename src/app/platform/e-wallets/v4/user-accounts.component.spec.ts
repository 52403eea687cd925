import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { SetProfile } from '@app/core/session/auth.action';
import type { UserRecord } from '@app/core/session/user.record';
import { selectWalletCurrency, setEWallets, setMultiWallets } from '@app/domain/wallets/e-wallet.actions';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import type { Wallet } from '@app/domain/wallets/wallet';
import { UserAccountsComponent } from './user-accounts.component';

const currency = { id: 1, currencyName: 'GBP', currencySymbol: '£' };
const wallet = {
  id: 7,
  currencyId: 1,
  currency,
  customReferenceLabel: 'Payroll',
  balance: '10.00',
} as unknown as Wallet;
const client = { id: 9 } as UserRecord;

it.each([
  { viewer: 'a client', inputs: {}, isPayer: true, canRename: true, owner: '4' },
  { viewer: 'an operator', inputs: { isAdmin: true, overrideUser: client }, owner: '9' },
  {
    viewer: 'an operator who may edit',
    inputs: { isAdmin: true, overrideUser: client, allowEdit: true },
    canRename: true,
    owner: '9',
  },
])('offers $viewer what they may do', async ({ inputs, isPayer = false, canRename = false, owner }) => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideState(eWalletFeature), provideHttpClient(), provideHttpClientTesting()],
  });
  const { addWallets, addFunds, writeBeneficiaryMenu } = CorePermission;
  TestBed.inject(NgxPermissionsService).loadPermissions([...addWallets, ...addFunds, ...writeBeneficiaryMenu]);
  const store = TestBed.inject(Store);
  store.dispatch(SetProfile({ id: 4 } as UserRecord));
  const fixture = TestBed.createComponent(UserAccountsComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  store.dispatch(setEWallets({ payload: { items: [wallet], metadata: { total: 1 } }, version: 'v4' }));
  store.dispatch(selectWalletCurrency({ currencyId: 1 }));
  store.dispatch(setMultiWallets({ currencyId: 1, payload: [wallet] }));
  await fixture.whenStable();

  const button = (name: string) =>
    [...document.querySelectorAll('button')].find(
      (element) => (element.getAttribute('aria-label') ?? element.textContent.trim()) === name,
    );
  expect(!!button('Add money')).toBe(isPayer);

  button('More for Payroll')!.click();
  await fixture.whenStable();
  const entries = [...document.querySelectorAll('[role=menuitem]')].map(({ textContent }) => textContent.trim());
  expect(entries.some((entry) => entry.includes('Rename'))).toBe(canRename);

  const open = vi.spyOn(TestBed.inject(SharedPanels), 'open').mockReturnValue(undefined as never);
  button('Add wallet')!.click();
  const search = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/wallets/search'));
  expect(search.request.params.get('userRecordId')).toBe(owner);
  search.flush({ items: [{ ...wallet }], metadata: { total: 1 } });
  const expectedInputs = { existingWallets: [expect.objectContaining({ id: wallet.id })], userId: owner };
  await vi.waitFor(() => expect(open).toHaveBeenCalledWith('AddWalletComponent', { inputs: expectedInputs }));
});
