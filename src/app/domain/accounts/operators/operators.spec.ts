import { DialogRef } from '@angular/cdk/dialog';
import { type HttpRequest, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { layerStub } from '@brio/layer.testing';
import { NoticesService } from '@brio/notices.service';
import type { RowsPage } from '@app/core/lists/rows.page';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { moneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { EWalletOptionsComponent } from '../wallets/e-wallet-options.component';
import { AddTransactionComponent } from './add-transaction.component';
import { LockedStatementComponent } from './locked-statement.component';

const wallet = { id: 7, balance: '10', currency: { currencyName: 'GBP' } } as Wallet;

describe('crediting a client as an operator', () => {
  const panel = { ...layerStub(), close: vi.fn() };
  let backEnd: HttpTestingController;
  let page: AddTransactionComponent;

  beforeEach(() => {
    panel.close.mockReset();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: panel }],
    });
    backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(AddTransactionComponent);
    fixture.componentRef.setInput('selectedWallet', wallet);
    page = fixture.componentInstance;
    page['actionableAmount'].set('1,250.50');
  });

  /** Waits for the next matching request. Requests for the wallet's history are answered with `items`. */
  const nextRequest = (matches: (request: HttpRequest<unknown>) => boolean, items: object[] = []) =>
    vi.waitUntil(() => {
      for (const historyRequest of backEnd.match(({ url }) => url.endsWith('/e-wallet')))
        historyRequest.flush({ items });
      return backEnd.match(matches).at(0);
    });

  it('requires a reason, and sends the credit once even if submitted twice', async () => {
    await page['update']();
    expect(TestBed.inject(NoticesService).lastText).toBe('Please add a reason');

    page['comment'].set('Goodwill');
    void page['update']();
    void page['update']();
    const sent = await nextRequest(({ method }) => method === 'POST');
    expect(sent.request.body).toEqual({ actionType: 'credit', actionableAmount: 1250.5, comment: 'Goodwill' });
    expect(panel.close).not.toHaveBeenCalled();
    sent.flush({ wallet });
    await vi.waitFor(() => expect(panel.close).toHaveBeenCalledOnce());
    backEnd.expectNone(({ method }) => method === 'POST');
  });

  it('reads the wallet again if the response does not contain it', async () => {
    page['comment'].set('Goodwill');
    void page['update']();
    (await nextRequest(({ method }) => method === 'POST')).flush(null);
    const entry = { mode: 'admin-initiated', amount: 1250.5, comment: 'Goodwill', isCredited: true };
    const read = await nextRequest(({ url }) => url.endsWith('/7'), [{ id: 9, ...entry, wallet: { id: 7 } }]);
    read.flush({ result: wallet });
    await vi.waitFor(() => expect(panel.close).toHaveBeenCalledOnce());
  });
});

it.each([
  ['READ_ADMIN_ACTIONS', false],
  ['WRITE_ADMIN_ACTIONS', true],
])('an operator with only %s can credit, debit and freeze wallets: %s', (name, isOffered) => {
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
  const { operatorActions, menuEntries } = fixture.componentInstance as unknown as Record<
    string,
    () => { title: string }[]
  >;
  const titles = [...operatorActions(), ...menuEntries()].map(({ title }) => title);
  for (const title of ['Credit or debit', 'Record an incoming payment', 'Freeze wallet'])
    expect(titles.includes(title)).toBe(isOffered);
});

it('shows the page before once the only locked amount on the last one is released', async () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  TestBed.overrideComponent(LockedStatementComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(LockedStatementComponent);
  fixture.componentRef.setInput('walletId', 7);
  const { list } = fixture.componentInstance as unknown as { list: RowsPage<object> };
  const respond = async (page: number, total: number, ...items: object[]) => {
    await fixture.whenStable();
    TestBed.inject(HttpTestingController)
      .expectOne(({ params }) => params.get('page') === `${page}`)
      .flush({ lockedAmountLogs: { items, metadata: { total } } });
    await fixture.whenStable();
  };
  await respond(1, 11, { id: 1 });
  void list.show(2);
  await respond(2, 11, { id: 11 });
  TestBed.inject(Store).dispatch(moneyMoved());
  await respond(2, 10);
  await respond(1, 10, { id: 1 });
  await vi.waitFor(() => expect([...list.rows()!]).toEqual([{ id: 1 }]));
});
