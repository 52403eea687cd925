/*
 * Checks that a panel waiting for a response opens on the page that asked for it, but not after
 * the user has moved on. `isLineOpen` holds responses back: each case clicks while it is false,
 * and the test then leaves the page or stays there before setting it to true. Opening is counted
 * by one mock in place of both `open` and `openDialog`, so no real panel appears.
 */
import { type HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { Component, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { BehaviorSubject, first, map } from 'rxjs';

import { PanelHandle, PanelService } from '@brio/panel.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { SetProfile } from '@app/core/session/auth.action';
import { RemindersCardComponent } from '@app/admin/dashboard/reminders-card.component';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { unifiedTransactionHistoryFeature } from '@app/domain/history/unified-transaction-history.feature';
import { PlanPaymentComponent } from '@app/domain/subscriptions/plan-payment.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { PendingRequestComponent } from '@app/platform/e-wallets/pending-request.component';
import { UnifiedTransactionHistoryComponent } from '@app/platform/history/unified-transaction-history.component';
import { MarketplaceNewOrderComponent } from '@app/platform/marketplace/v4/marketplace-new-order.component';
import { TradePanels } from '@app/platform/marketplace/v4/trade.panels';
import { ConversionComponent } from '@app/platform/order/conversion.component';

@Component({ template: '' })
class PageComponent {}

const currencies = ['GBP', 'EUR', 'USD'].map((currencyName, index) => ({
  id: index + 1,
  currencyName,
  isPayinEnabled: true,
  isPayoutEnabled: true,
}));
const record = { id: 7, walletId: 5, reference: 'TR-7', state: 'requested' };
const wallet = { id: 5, balance: 900, currency: currencies[0] };
/** Has the fields of every response that the pages need. */
const body = {
  id: 7,
  currency: currencies[0],
  items: [{ groupTransaction: 'TR-7', type: 1 }],
  lfx_token: 'quote',
  order: { id: 7 },
  rate: 1.2,
  rateAfterSpread: 1.2,
  request: record,
  result: wallet,
  wallet,
};

const isLineOpen = new BehaviorSubject(true);
/**
 * Emits the response once the line is open, then completes. With an open line this happens at
 * once; with a closed one the caller waits, and gets nothing if it unsubscribes in the meantime.
 */
const onceOpen = <T>(response: T) =>
  isLineOpen.pipe(
    first(Boolean),
    map(() => response),
  );
const backEnd: HttpInterceptorFn = () => onceOpen(new HttpResponse({ status: 200, body }));
const settle = () => new Promise((resolve) => setTimeout(resolve, 20));

interface Case {
  opened: string;
  /**
   * Without a page of its own, a case starts from the empty `PageComponent`, and its `click` calls
   * a service.
   */
  page?: Type<unknown>;
  /**
   * Passed as route data, which the router binds to the inputs of the page.
   */
  inputs?: object;
  click: (page: any) => unknown;
}

it.each<Case>([
  {
    opened: 'a transaction',
    page: UnifiedTransactionHistoryComponent,
    click: (page) => page.handleRowClick({ type: 'wallet_to_wallet', getAPIItem: () => record }),
  },
  {
    opened: 'a top-up to continue',
    page: UnifiedTransactionHistoryComponent,
    click: (page) => page.handleRowClick({ type: 'account_to_wallet', getAPIItem: () => record }),
  },
  { opened: 'a pending request', page: PendingRequestComponent, click: (page) => page.selectRequest(record) },
  {
    opened: "a reminder's order",
    page: RemindersCardComponent,
    inputs: { reminder: { caseManagement: { reference: 'EL-7' } } },
    click: (page) => page.onClicked(),
  },
  { opened: '"Add money" for a plan', page: PlanPaymentComponent, click: (page) => page.addMoney() },
  {
    opened: '"Pay from a bank account"',
    // The balance is passed in as a stream, so it is held back by the line just like a response.
    click: () => TestBed.inject(WalletModalService).withdrawMoney({ balance: onceOpen(900) } as never),
  },
  { opened: 'a trade named in the URL', click: () => TestBed.inject(TradePanels).openFromUrl() },
  {
    opened: 'the question before a trade',
    page: MarketplaceNewOrderComponent,
    click: ({ marketplaceOrdersUtils: utils }) => {
      utils.sellAmount.set('10');
      utils.currentRateToDisplay.set('1.3');
      return utils.bookOrder();
    },
  },
  {
    opened: "the question before an order at the client's own rate, whose quote has expired",
    page: ConversionComponent,
    inputs: { draft: { isLiveRate: false, amountFrom: 10, rate: 1.3, currencyFrom: 'GBP', currencyTo: 'EUR' } },
    click: (page) => {
      page.conversionDate.set(page.tomorrow);
      // Starting the clock at 0 leaves no time on the quote, so the question has to wait for a new
      // one.
      page.conversion.clock.start(0);
      return page.showModal();
    },
  },
])('opens $opened, but not over the next page', async ({ page = PageComponent, inputs, click }) => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideHttpClient(withInterceptors([backEnd])),
      provideRouter(
        [
          { path: 'page', component: page, data: inputs },
          { path: 'next', component: PageComponent },
        ],
        withComponentInputBinding(),
      ),
      provideState(unifiedTransactionHistoryFeature),
    ],
  });
  vi.spyOn(TestBed.inject(AppDataService), 'checkIfPermissionExist').mockReturnValue(true);
  TestBed.inject(Store).dispatch(SetProfile({ id: 101, company: { id: 501 } } as never));
  TestBed.inject(Store).dispatch(SetCurrencies(currencies));
  const panels = TestBed.inject(PanelService);
  const open = vi.fn(() => new PanelHandle<any>());
  vi.spyOn(panels, 'open').mockImplementation(open);
  vi.spyOn(panels, 'openDialog').mockImplementation(open);
  const harness = await RouterTestingHarness.create();

  // Leaving comes first because `open` is not reset between the rounds: it must have no calls
  // after the first round and exactly one after the second.
  for (const isLeft of [true, false]) {
    const component = await harness.navigateByUrl('/page?orderId=7');
    await settle();
    // Closed only after the page has settled, so the page's own first responses arrive and those
    // to the click are held back.
    isLineOpen.next(false);
    // Not awaited, because the click may finish only when its response arrives, and the line opens
    // further down.
    click(component);
    await settle();
    if (isLeft) await harness.navigateByUrl('/next');
    isLineOpen.next(true);
    await settle();
    // `waitFor` would pass at once for a call that must not happen, so this check relies on the
    // fixed wait above. The opposite check is retried, as opening may take longer than those 20
    // ms.
    if (isLeft) expect(open).not.toHaveBeenCalled();
    else await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
  }
});
