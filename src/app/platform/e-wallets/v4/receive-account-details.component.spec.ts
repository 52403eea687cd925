import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import type { Wallet } from '@app/domain/wallets/wallet';
import { selectedWalletId, setMultiWallets } from '@app/domain/wallets/e-wallet.actions';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { layerStub } from '@brio/layer.testing';
import { ReceiveAccountDetailsComponent } from './receive-account-details.component';

const open = () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideState(eWalletFeature),
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  const fixture = TestBed.createComponent(ReceiveAccountDetailsComponent);
  return { fixture, page: fixture.nativeElement as HTMLElement };
};

it("shows the selected wallet's accounts if no wallet is given", async () => {
  const { fixture, page } = open();
  await fixture.whenStable();
  expect(page.textContent).toContain('Wallet not found');

  const virtualAccount = { accountMode: 'LOCAL', accountNumber: '41729930' };
  const wallet = { id: 7, currencyId: 1, currency: { currencyName: 'GBP' }, walletAccounts: [{ virtualAccount }] };
  const store = TestBed.inject(Store);
  store.dispatch(setMultiWallets({ currencyId: 1, payload: [wallet as unknown as Wallet] }));
  store.dispatch(selectedWalletId({ selectedWalletId: 7 }));
  await fixture.whenStable();
  expect(page.textContent).toContain('41729930');
});

it.each([
  [[], 'No bank account is linked'],
  [[{ accountMode: 'LOCAL', status: 'CLOSED' }], 'This account is closed'],
  // The back end may use a status or kind that isn't known here.
  [[{ accountMode: 'LOCAL', status: 'UNDER_REVIEW' }], 'We can’t tell yet whether this account takes payments'],
  [[{ accountMode: 'REGIONAL', status: 'ACTIVE' }], 'A bank account is linked'],
])('says about the accounts %j: "%s"', async (accounts, text) => {
  const { fixture, page } = open();
  const walletAccounts = accounts.map((virtualAccount) => ({ virtualAccount }));
  fixture.componentRef.setInput('wallet', { id: 7, currency: { currencyName: 'GBP' }, walletAccounts });
  await fixture.whenStable();
  expect(page.textContent).toContain(text);
});
