import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { layerStub } from '@brio/layer.testing';
import { NoticesService } from '@brio/notices.service';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import type { Wallet } from '@app/domain/wallets/wallet';
import { EWalletOptionsComponent } from '../wallets/e-wallet-options.component';
import { AddTransactionComponent } from './add-transaction.component';

const wallet = { id: 7, balance: '10', currency: { currencyName: 'GBP' } } as Wallet;

it('an operator credits a client once, however often the button is pressed, and never without a reason', async () => {
  const panel = { ...layerStub(), close: vi.fn() };
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: panel }],
  });
  const backEnd = TestBed.inject(HttpTestingController);
  const fixture = TestBed.createComponent(AddTransactionComponent);
  fixture.componentRef.setInput('selectedWallet', wallet);
  const page = fixture.componentInstance;
  page['actionableAmount'].set('1,250.50');
  await page['update']();
  expect(TestBed.inject(NoticesService).lastText).toBe('Please add a reason');

  page['comment'].set('Goodwill');
  void page['update']();
  void page['update']();
  const sent = await vi.waitUntil(() => {
    for (const look of backEnd.match(({ url }) => url.endsWith('/e-wallet'))) look.flush({ items: [] });
    return backEnd.match(({ method }) => method === 'POST').at(0);
  });
  expect(sent.request.body).toEqual({ actionType: 'credit', actionableAmount: 1250.5, comment: 'Goodwill' });
  expect(panel.close).not.toHaveBeenCalled();
  sent.flush({ wallet });
  await vi.waitFor(() => expect(panel.close).toHaveBeenCalledOnce());
  backEnd.expectNone(({ method }) => method === 'POST');
});

it.each([
  ['READ_ADMIN_ACTIONS', false],
  ['WRITE_ADMIN_ACTIONS', true],
])('an operator who holds %s alone acts on the money of a client: %s', (name, isOffered) => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideState(eWalletFeature),
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  TestBed.inject(NgxPermissionsService).loadPermissions([name]);
  const fixture = TestBed.createComponent(EWalletOptionsComponent);
  for (const [input, value] of Object.entries({ selectedWallet: wallet, isAdmin: true, allowEdit: false }))
    fixture.componentRef.setInput(input, value);
  TestBed.tick();
  const { tools, entries } = fixture.componentInstance as unknown as Record<string, () => { title: string }[]>;
  const offered = [...tools(), ...entries()].map(({ title }) => title);
  for (const title of ['Credit or debit', 'Record an incoming payment', 'Freeze wallet'])
    expect(offered.includes(title)).toBe(isOffered);
});
