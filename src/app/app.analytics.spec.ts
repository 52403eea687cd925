/*
 * Runs one user action per case and compares the analytics events it causes with an exact list.
 * `openAndClose` renders a panel without its dialog, lets the case drive it and destroys it, while
 * `PanelService.open` does nothing. Spies on the three analytics services write into one array as
 * text, so order and duplicates count across the services. Requests share one answer, and some
 * cases replace steps of the panel that would need more preparation.
 */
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
import { IntercomAnalytics } from '@app/core/analytics/intercom.analytics';
import { Mparticle } from '@app/core/analytics/mparticle';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { SetProfile } from '@app/core/session/auth.action';
import { RequestAccountComponent } from '@app/domain/accounts/wallets/request-account.component';
import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { OrderAddRecipientComponent } from '@app/domain/order-steps/order-add-recipient.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { AddMoneyComponent } from '@app/platform/e-wallets/classic/add-money/add-money.component';
import { WithdrawMoneyComponent } from '@app/platform/e-wallets/classic/withdraw-money.component';
import { MarketplaceNewOrderComponent } from '@app/platform/marketplace/v4/marketplace-new-order.component';
import { TradePanels } from '@app/platform/marketplace/v4/trade.panels';
import { PaymentLinkPanels } from '@app/platform/payment-links/v4/payment.link.panels';
import { ChooseAmountComponent } from '@app/platform/send-money/choose-amount/choose-amount.component';
import { ConvertMoneyComponent } from '@app/platform/send-money/classic/convert-money.component';
import { FundingSourceComponent } from '@app/platform/send-money/funding-source.component';

const order = {
  id: 7,
  status: 'recipient_added',
  amountFrom: '10',
  amountTo: '12',
  rate: 1.2,
  currencyFrom: { id: 3, currencyName: 'GBP' },
  currencyTo: { id: 2, currencyName: 'EUR' },
};
/**
 * Answers all requests alike: one body carries the fields of several responses, and each caller
 * picks its own.
 */
const backEnd: HttpInterceptorFn = () =>
  of(
    new HttpResponse({
      status: 200,
      body: { items: [], wallets: [], accounts: [], metadata: { total: 0 }, request: { id: 1 }, order },
    }),
  );

/** Opens a panel, runs `act` in it, and closes it from outside. */
async function openAndClose<T>(
  panel: Type<T>,
  inputs = {},
  act: (panel: any, page: HTMLElement) => unknown = () => undefined,
): Promise<void> {
  const fixture = TestBed.createComponent(panel);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  // Lets the first rendering and its effects finish before `act` touches the panel.
  await fixture.whenStable();
  await act(fixture.componentInstance, fixture.nativeElement);
  // Destroying the fixture stands for closing from outside, so events sent on destruction are
  // recorded too. As `act` is awaited, they come after the events of the action itself.
  fixture.destroy();
}

const account = { id: 5, balance: 100, currency: { id: 3, currencyName: 'GBP' } };
/**
 * Asks for 10 out of the balance of 100 in `account`, and returns the result so that
 * `openAndClose` can wait for it before it destroys the panel.
 */
const withdraw = (panel: any) => {
  panel.withdrawAmount.set('10');
  return panel.submitWithdrawRequest();
};
/**
 * The event bubbles, so it also reaches listeners above the input field.
 */
const inputEvent = () => new InputEvent('beforeinput', { bubbles: true, inputType: 'insertText', data: '1' });
/**
 * Returns a function because the table is built before the test module is configured; the panel
 * can be created only once a case runs.
 */
const inAmountStep =
  (act: (panel: any, page: HTMLElement) => unknown, isSameCurrency = true) =>
  () =>
    openAndClose(ChooseAmountComponent, { workflow: { name: 'new-wallet' }, isSameCurrency }, (panel, page) => {
      // Lifts the panel's own conditions, so that no valid amount has to be entered first.
      panel.canContinue = () => true;
      return act(panel, page);
    });
/**
 * Shared by the three ways to pay an order. The order steps send one or two click events before
 * these; the send panel sends none.
 */
const paymentEvents = [
  'order_request click',
  'transfer_money_acknowledge success',
  'messenger transfer_money_acknowledge',
];
/**
 * Both posting cases expect these three events in this order: `convert_money_side_panel_submit
 * click`, then `success`, then `close`.
 */
const postingEvents = ['click', 'success', 'close'].map((action) => `convert_money_side_panel_submit ${action}`);

// Each row has the end of the test's title, the action and the expected events. An empty list is a
// check as well: a move into the client's own wallet, for example, must send nothing.
it.each<[string, () => unknown, string[]]>([
  [
    'the panel for requesting an account is closed',
    () => openAndClose(RequestAccountComponent),
    ['get_virtual_account_side_panel close'],
  ],
  [
    'the panel for adding money is closed',
    () => openAndClose(AddMoneyComponent),
    ['close_add_money_to_e_wallet_side_panel close'],
  ],
  [
    'the panel for withdrawing money is closed',
    () => openAndClose(WithdrawMoneyComponent),
    ['close_withdraw_request_from_bank_account click'],
  ],
  [
    'money is moved into the client’s own wallet',
    () => openAndClose(WithdrawMoneyComponent, { account, transferToSelfWallet: true }, withdraw),
    [],
  ],
  [
    'a trade is started from the list of active trades',
    () => TestBed.inject(TradePanels).post(true),
    ['NEW_TRADE_OPEN'],
  ],
  ['a trade is started from the list of expired trades', () => TestBed.inject(TradePanels).post(), []],
  [
    'an amount is typed',
    inAmountStep((_, page) => page.querySelector('v-currency-selector input')!.dispatchEvent(inputEvent())),
    ['CHOOSE_AMOUNT_WALLET'],
  ],
  [
    'the user continues with an amount from a wallet',
    inAmountStep((panel) => panel.continue()),
    ['CHOOSE_AMOUNT_CONTINUE'],
  ],
  [
    'the user continues twice while a code is being sent',
    inAmountStep((panel) => {
      panel.isTransferWithinWallets.set(true);
      panel.transfer = () => Promise.resolve();
      // The second call starts before the first has settled, and must not send the event again.
      return Promise.all([panel.continue(), panel.continue()]);
    }, false),
    ['CHOOSE_AMOUNT_CONTINUE'],
  ],
  [
    'a recipient is added to an order',
    () =>
      openAndClose(OrderAddRecipientComponent, { order }, (panel) => {
        panel.selectDelivery('wallet');
        return panel.addRecipient(order, null);
      }),
    ['added_recipient click', 'messenger added_recipient'],
  ],
  [
    'an order is paid by bank transfer',
    () => openAndClose(OrderAddMoneyComponent, { order }, (panel) => panel.onSubmit({ paymentMode: 'bank_transfer' })),
    ['transferred_funds click', 'transfer_money_acknowledge click', ...paymentEvents],
  ],
  [
    'an order is paid from a wallet',
    () => openAndClose(OrderAddMoneyComponent, { order }, (panel) => panel.onSubmit({ paymentMode: 'wallet' })),
    ['transfer_money_acknowledge click', ...paymentEvents],
  ],
  [
    'an order is paid in the send panel',
    () =>
      openAndClose(FundingSourceComponent, { order }, (panel) =>
        panel.payment().onSubmit({ paymentMode: 'bank_transfer' }),
      ),
    paymentEvents,
  ],
  [
    'an order is posted',
    () =>
      openAndClose(ConvertMoneyComponent, {}, (panel) => {
        // One function replaces both members, so `rate()` and `hasAmounts()` return true without a
        // quote or typed amounts.
        panel.rate = panel.conversion.hasAmounts = () => true;
        panel.utils.submit = async () => ({ order });
        return panel.submit();
      }),
    postingEvents,
  ],
  [
    'a trade is posted',
    () =>
      openAndClose(MarketplaceNewOrderComponent, {}, ({ marketplaceOrdersUtils: utils }) => {
        utils.sellAmount.set('10');
        utils.currentRateToDisplay.set('1.2');
        // The stub sits one level deeper than in the case above, on `conversionUtils`, so the code
        // of `utils.submit` itself still runs.
        utils.conversionUtils.submit = async () => ({ order });
        return utils.submit();
      }),
    postingEvents,
  ],
  ['a payment link is started', () => TestBed.inject(PaymentLinkPanels).create(), ['INITIATE_PAYMENT_LINKS_CREATION']],
])('sends the expected analytics events when %s', async (_, act, events) => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideHttpClient(withInterceptors([backEnd])),
      onceOnlyStub,
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  TestBed.inject(Store).dispatch(SetProfile({ id: 101, company: { id: 501 } } as never));
  vi.spyOn(TestBed.inject(AppDataService), 'checkIfPermissionExist').mockReturnValue(true);
  const sentEvents: string[] = [];
  vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent').mockImplementation((category, action) => {
    sentEvents.push(`${category} ${action}`);
  });
  // The prefix keeps these events apart from those of the spy above with the same name, such as
  // `added_recipient`.
  vi.spyOn(TestBed.inject(IntercomAnalytics), 'trackEvent').mockImplementation((category) => {
    sentEvents.push(`messenger ${category}`);
  });
  // The event is the fourth argument of `track`. `void` drops the new length that `push` returns,
  // so the stub resolves to undefined.
  vi.spyOn(Mparticle, 'track').mockImplementation(async (...[, , , event]) => void sentEvents.push(event));
  vi.spyOn(TestBed.inject(WalletModalService), 'convertMoney').mockReturnValue(undefined as never);
  vi.spyOn(TestBed.inject(PanelService), 'open').mockReturnValue(undefined as never);
  // The spies must be in place before this, since a panel may send events as soon as it is
  // created.
  await act();
  expect(sentEvents).toEqual(events);
});
