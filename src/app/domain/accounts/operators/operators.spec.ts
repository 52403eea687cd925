import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { layerStub } from '@brio/layer.testing';
import { NoticesService } from '@brio/notices.service';
import type { Wallet } from '@app/domain/wallets/wallet';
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
  backEnd.expectOne(({ url }) => url.endsWith('/e-wallet')).flush({ items: [] });
  const sent = await vi.waitUntil(() => backEnd.match(({ method }) => method === 'POST').at(0));
  expect(sent.request.body).toEqual({ actionType: 'credit', actionableAmount: 1250.5, comment: 'Goodwill' });
  expect(panel.close).not.toHaveBeenCalled();
  sent.flush({ wallet });
  await vi.waitFor(() => expect(panel.close).toHaveBeenCalledOnce());
  backEnd.expectNone(({ method }) => method === 'POST');
});
