import { DialogRef } from '@angular/cdk/dialog';
import { type HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { of } from 'rxjs';

import { layerStub } from '@brio/layer.testing';
import { PanelService } from '@brio/panel.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { Mparticle } from '@app/core/analytics/mparticle';
import { sentAtOnce } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import { RequestAccountComponent } from '@app/domain/accounts/wallets/request-account.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { AddMoneyComponent } from '@app/platform/e-wallets/classic/add-money/add-money.component';
import { WithdrawMoneyComponent } from '@app/platform/e-wallets/classic/withdraw-money.component';
import { TradePanels } from '@app/platform/marketplace/v4/trade.panels';
import { PaymentLinkPanels } from '@app/platform/payment-links/v4/payment.link.panels';

const backEnd: HttpInterceptorFn = () =>
  of(new HttpResponse({ status: 200, body: { items: [], wallets: [], metadata: { total: 0 }, request: { id: 1 } } }));

/** Opens a panel, does something there, and closes it by its frame. */
async function leave<T>(panel: Type<T>, inputs = {}, act: (panel: any) => unknown = () => undefined): Promise<void> {
  const fixture = TestBed.createComponent(panel);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  await act(fixture.componentInstance);
  fixture.destroy();
}

const account = { id: 5, balance: 100, currency: { id: 3, currencyName: 'GBP' } };
const move = (panel: any) => {
  panel.withdrawAmount.set('10');
  return panel.submitWithdrawRequest();
};

it.each<[string, () => unknown, string[]]>([
  [
    'a panel that asks for accounts is closed',
    () => leave(RequestAccountComponent),
    ['get_virtual_account_side_panel close'],
  ],
  [
    'a panel that fills a wallet is closed',
    () => leave(AddMoneyComponent),
    ['close_add_money_to_e_wallet_side_panel close'],
  ],
  [
    'a panel that withdraws is closed',
    () => leave(WithdrawMoneyComponent),
    ['close_withdraw_request_from_bank_account click'],
  ],
  [
    'money moves into an own wallet',
    () => leave(WithdrawMoneyComponent, { account, transferToSelfWallet: true }, move),
    [],
  ],
  ['a trade begins among active ones', () => TestBed.inject(TradePanels).post(true), ['NEW_TRADE_OPEN']],
  ['a trade begins among expired ones', () => TestBed.inject(TradePanels).post(), []],
  ['a payment link begins', () => TestBed.inject(PaymentLinkPanels).create(), ['INITIATE_PAYMENT_LINKS_CREATION']],
])('analytics hear what they should when %s', async (_, act, events) => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideHttpClient(withInterceptors([backEnd])),
      sentAtOnce,
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  TestBed.inject(Store).dispatch(SetProfile({ id: 101, company: { id: 501 } } as never));
  const heard: string[] = [];
  vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent').mockImplementation((category, action) => {
    heard.push(`${category} ${action}`);
  });
  vi.spyOn(Mparticle, 'track').mockImplementation(async (...[, , , event]) => void heard.push(event));
  vi.spyOn(TestBed.inject(WalletModalService), 'convertMoney').mockReturnValue(undefined as never);
  vi.spyOn(TestBed.inject(PanelService), 'open').mockReturnValue(undefined as never);
  await act();
  expect(heard).toEqual(events);
});
