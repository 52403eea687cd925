/*
 * Drives the conversion panels through their class instances and checks what they would book,
 * display or warn about. An HTTP interceptor stands in for the back end: it answers with fixed
 * data and collects the bodies of POST requests in `bookings`. Each panel test calls `open` first,
 * which resets that shared state, creates the panel without its template and returns it with a spy
 * on warnings. The test then types amounts or switches currencies and compares the resulting order
 * with the collected bookings. The tests after the panels pass plain data straight to functions
 * and need no back end.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  HttpErrorResponse,
  HttpInterceptorFn,
  HttpResponse,
  provideHttpClient,
  withInterceptors,
} from '@angular/common/http';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { NEVER, of, throwError } from 'rxjs';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { UserRecord } from '@app/core/session/user.record';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { ConversionComponent } from '@app/platform/order/conversion.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { ConversionAmountsComponent } from './conversion-amounts.component';
import { ConvertMoneyComponent } from './convert-money.component';
import { OrderService } from '@app/domain/orders/order.service';
import { panelFor } from './panel.for';
import { type MarketRow, rowStatus } from '@app/domain/marketplace/market.row';
import { SendMoneyComponent } from './send-money.component';
import { transparentSpread } from './transparent.spread';
import { WalletExchangeComponent } from './wallet-exchange.component';

/**
 * The IDs follow the position, so GBP is 1, EUR is 2 and JPY is 3. The tests pick currencies by
 * index and expect these IDs in bookings, so a new currency belongs at the end.
 */
const currencies = ['GBP', 'EUR', 'JPY'].map((currencyName, index): Currency => ({
  id: index + 1,
  currencyName,
  isPayinEnabled: true,
  isPayoutEnabled: true,
  isDecimal: currencyName !== 'JPY',
}));

describe('the classic conversion panels', () => {
  // Both variables are shared with the interceptor and reset by `open`, so a test has to set
  // `isRateUnavailable` after opening its panel. Setting it earlier has no effect.
  let isRateUnavailable: boolean;
  let bookings: any[];
  // Never calls the next handler, so no request reaches a network. Apart from the rate, every URL
  // gets the same body, which combines the fields that different callers read.
  const backEnd: HttpInterceptorFn = ({ url, method, body }) => {
    const respond = (value: object) => of(new HttpResponse({ status: 200, body: value }));
    if (url.endsWith('/exchange-rate'))
      return isRateUnavailable
        ? throwError(() => ({ status: 500 }))
        : respond({ rate: 1.25, rateAfterSpread: 1.2375, unitSpread: 0.0125, lfx_token: 'token' });
    // Rate requests have already returned above, so they never count as bookings, whatever their
    // method.
    if (method === 'POST') bookings.push(body);
    return respond({
      currency: { maximumTransactionAmount: 5000 },
      wallet: { balance: '900.00' },
      order: { id: 7 },
      items: [],
    });
  };

  // Opens a panel with the given inputs and waits until its first requests are answered. Pass an
  // empty `loadedCurrencies` to start before the currencies have arrived.
  async function open<T>(panel: Type<T>, inputs: object = {}, loadedCurrencies = currencies) {
    [isRateUnavailable, bookings] = [false, []];
    // The empty template keeps child components out of the test, so only the panel's class runs.
    // Other components keep their own templates.
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(withInterceptors([backEnd])),
        { provide: DialogRef, useValue: { close: vi.fn(), config: {}, containerInstance: undefined } },
      ],
    }).overrideComponent(panel, { set: { template: '', imports: [] } });
    // The currencies have to be in the store before the panel is created, so that it finds them
    // when it starts.
    TestBed.inject(Store).dispatch(SetCurrencies(loadedCurrencies));
    const fixture = TestBed.createComponent(panel);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    // A timeout runs after the promise callbacks that are already queued, so awaiting it lets
    // chains of resolved requests finish.
    const settle = () => new Promise((resolve) => setTimeout(resolve));
    await settle();
    // Spying starts only now, so warnings from the opening phase don't appear in the calls that a
    // test checks.
    const warning = vi.spyOn(TestBed.inject(ToasterService), 'warning');
    return { panel: fixture.componentInstance as any, warning, settle };
  }

  it('never change the currency of a selected recipient', async () => {
    const account = { id: 5, currency: currencies[1] };
    const { panel, warning } = await open(SendMoneyComponent, {
      account,
      selectedCurrency: currencies[1],
      accountTo: true,
    });
    // Swapping the pair and picking JPY are both attempts to replace the recipient's EUR, which
    // has to survive the two of them.
    await panel.interchange();
    await panel.setCurrencyTo(currencies[2]);
    expect(panel.utils.currencyTo().currencyName).toBe('EUR');
    expect(warning).toHaveBeenCalledWith('Cannot change currency for selected beneficiaries.');
  });

  // The panel opens with no currencies at all. Once they're in the store, asking for the rate
  // again has to select JPY, the recipient's currency, so the booking buys currency 3 for account
  // 5.
  it("buy the recipient's currency, even if the currencies only load on the second attempt", async () => {
    const account = { id: 5, currency: currencies[2] };
    const { panel } = await open(SendMoneyComponent, { account, accountId: 5, accountTo: true }, []);
    TestBed.inject(Store).dispatch(SetCurrencies(currencies));
    await panel.conversion.getLiveRate();
    panel.conversion.sell('100');
    await panel.submit();
    expect(bookings).toMatchObject([{ currencyFrom: 1, currencyTo: 3, preselectPayment: 5 }]);
  });

  it('require the amount again after the currency to sell has changed', async () => {
    const { panel, warning } = await open(SendMoneyComponent);
    // 1,000 at the rate after spread, 1.2375, buys 1237.50. Changing the currency to sell then
    // empties the amount, which blocks the booking.
    panel.conversion.sell('1,000');
    expect([panel.utils.order().amountTo, panel.conversion.canBook()]).toEqual(['1237.50', true]);
    await panel.setCurrencyFrom(currencies[2]);
    expect([panel.utils.order().amountTo, panel.conversion.canBook()]).toEqual(['', false]);
    await panel.submit();
    expect([bookings.length, warning.mock.lastCall]).toEqual([0, ['Please enter conversion amount']]);
  });

  // The panel is given a balance of 5.00, but the wallet that the back end returns holds 900.00,
  // and that one has to be displayed.
  it('show the balance of the paying wallet, whichever wallet they were opened from', async () => {
    const { panel, settle } = await open(WalletExchangeComponent, { currencyFromProp: currencies[0], balance: '5.00' });
    await settle();
    expect(panel.availableBalance()).toContain('900.00');
  });

  it('book the rate that was typed last, with the amount that it buys', async () => {
    const { panel } = await open(ConvertMoneyComponent, { currencyFromProp: currencies[0], rateProp: 1.5 });
    // The client's rate of 1.5 belongs to GBP and EUR. JPY gets the live 1.25 instead, and
    // returning to EUR brings 1.5 back.
    await panel.setCurrencyTo(currencies[2]);
    expect(panel.rate()).toBe(1.25);
    await panel.setCurrencyTo(currencies[1]);
    expect(panel.rate()).toBe(1.5);
    panel.conversion.sell('100');
    // Typing passes through unfinished numbers such as "0.", which have to stay in the field as
    // typed. The finished 1.6 then turns 100 into 160.00.
    panel.conversion.setRate('0.');
    expect(panel.conversion.rateText()).toBe('0.');
    panel.conversion.setRate('1.6');
    await panel.submit();
    expect(bookings.at(-1)).toMatchObject({ amountFrom: '100', amountTo: '160.00', rate: 1.6, isLiveRate: false });
  });

  // The amount typed last stays fixed and the other one follows: 25000 / 1.6 = 15625.00 to sell.
  it('keep the amount to buy when a rate is typed after it', async () => {
    const { panel } = await open(ConvertMoneyComponent, { currencyFromProp: currencies[0] });
    panel.conversion.buy('25000');
    panel.conversion.setRate('1.6');
    await panel.submit();
    expect(bookings.at(-1)).toMatchObject({ amountFrom: '15625.00', amountTo: '25000', rate: 1.6 });
  });

  it("keep the client's own rate for its pair while the live rate is used", async () => {
    const { panel } = await open(ConversionComponent);
    // `switchRate(true)` selects the client's own rate and `switchRate(false)` the live one. The
    // own rate is kept as the typed text '1.6', while the live rate is a number. A new pair
    // discards the typed rate and starts from 1.25.
    panel.switchRate(true);
    panel.conversion.setRate('1.6');
    panel.switchRate(false);
    expect(panel.utils.order().rate).toBe(1.25);
    panel.switchRate(true);
    expect(panel.utils.order().rate).toBe('1.6');
    panel.switchRate(false);
    await panel.setCurrencyTo(currencies[2]);
    panel.switchRate(true);
    expect(panel.utils.order().rate).toBe(1.25);
  });

  // The amount to buy has to be recalculated along with the rate: 100 at 1.25 gives 125.00.
  it("switch from the client's own rate back to the current one", async () => {
    const { panel } = await open(ConvertMoneyComponent, { currencyFromProp: currencies[0], rateProp: 1.5 });
    panel.conversion.sell('100');
    await panel.useLiveRate();
    expect([panel.rate(), panel.utils.order().amountTo]).toEqual([1.25, '125.00']);
  });

  it("apply limits only at the platform's rate, even if the amount was typed before switching", async () => {
    const { panel } = await open(ConversionComponent);
    // 6,000 exceeds the back end's maximum of 5000. The amount isn't typed again, so the error has
    // to follow the switch of rates by itself.
    panel.conversion.sell('6,000');
    expect(panel.conversion.limitError()).toContain('Maximum transaction amount');
    panel.switchRate(true);
    expect(panel.conversion.limitError()).toBe('');
    panel.switchRate(false);
    expect(panel.conversion.limitError()).toContain('Maximum transaction amount');
  });

  it('forget the previous rate if the new pair has none', async () => {
    const { panel, warning } = await open(ConvertMoneyComponent, { currencyFromProp: currencies[0] });
    panel.conversion.sell('100');
    // Set only after opening, so the first pair has a rate that could wrongly be carried over to
    // the second.
    isRateUnavailable = true;
    await panel.setCurrencyTo(currencies[2]);
    expect(panel.conversion.rateText()).toBe('');
    await panel.submit();
    expect([bookings.length, warning.mock.lastCall]).toEqual([0, ['Please enter conversion amount']]);
  });

  it('track a conversion as failed if its response is lost, but not if it is refused', async () => {
    const { panel } = await open(WalletExchangeComponent, { balance: '900.00' });
    const track = vi.spyOn(TestBed.inject(GoogleAnalytics), 'trackEvent');
    const convert = vi.spyOn(TestBed.inject(OrderService), 'convertOnce');
    panel.conversion.sell('100');
    // Status 400 is a refusal by the back end, while Angular reports status 0 when no response
    // arrived. The order matters: 'failed' after the second click shows that the lost response
    // caused it.
    for (const status of [400, 0]) {
      convert.mockRejectedValueOnce(new HttpErrorResponse({ status }));
      await panel.submit();
    }
    expect(track.mock.calls.map(([, action]) => action)).toEqual(['click', 'click', 'failed']);
  });

  it('say nothing about a balance or a rate that is still loading', async () => {
    const { panel, settle } = await open(ConvertMoneyComponent, { currencyFromProp: currencies[0] });
    await settle();
    expect(panel.balanceText()).toBe('900.00 GBP');
    const wallets = TestBed.inject(WalletService);
    // `NEVER` keeps the balance request pending, so the panel stays in its loading state. The
    // currency change isn't awaited for the same reason, and the old 900.00 GBP must be gone
    // meanwhile.
    vi.spyOn(wallets, 'getWalletDetails').mockReturnValue(NEVER);
    void panel.setCurrencyFrom(currencies[1]);
    await settle();
    expect(panel.balanceText()).toBe('');

    isRateUnavailable = true;
    panel.utils.customRate.set(false);
    await panel.conversion.getLiveRate();
    // This component is rendered with its real template, because the messages about the rate are
    // part of its text.
    const amounts = TestBed.createComponent(ConversionAmountsComponent);
    amounts.componentRef.setInput('conversion', panel.conversion);
    await amounts.whenStable();
    expect(amounts.nativeElement.textContent).toContain('There is no rate');
    // A promise that never settles holds the next rate request open, so the message has to change
    // from the missing rate to the loading one.
    vi.spyOn(wallets, 'getCurrencies').mockReturnValue(new Promise(() => undefined));
    void panel.conversion.getLiveRate();
    await amounts.whenStable();
    expect(amounts.nativeElement.textContent).toContain('Getting the rate');
  });

  it('do not convert without a rate', async () => {
    const { panel, warning } = await open(WalletExchangeComponent, { balance: '900.00' });
    isRateUnavailable = true;
    panel.conversion.sell('100');
    // Swapping the currencies needs a new rate, which now fails, so the amount to buy is emptied
    // and nothing can be booked.
    await panel.interchange();
    expect(panel.utils.order().amountTo).toBe('');
    await panel.submit();
    expect([bookings.length, warning.mock.lastCall]).toEqual([0, ['Please enter conversion amount']]);
  });
});

// 1,000 buys 1237.50 after the spread, which is worth 990 at the original rate of 1.25. The
// missing 10 is the fee, or 1% of the amount. An empty amount counts as zero.
it('calculates the cost of the spread', () => {
  const quote = { originalRate: 1.25, rateAfterSpread: 1.2375 };
  expect(transparentSpread({ amountFrom: '1,000', ...quote })).toEqual({
    conversationFeePerc: '1.000',
    conversionFee: '10.000',
    convertedAmount: 990,
  });
  expect(transparentSpread({ amountFrom: '', ...quote })).toMatchObject({ convertedAmount: 0 });
});

describe('a recommended order', () => {
  const user = { id: 1, company: { id: 501 } } as UserRecord;
  const ownItem = { userRecord: { company: { id: 501 } } };
  // A bid on the user's own item, made with an order of user 1. The cases below vary its state and
  // the owner of that order.
  const bid = { ...ownItem, destinationOrderId: 9, destinationOrder: { userRecordId: 1 } };

  // Another company's item can be bid on. On the own company's items, bids open only while they're
  // offered and the destination order belongs to the user.
  it.each([
    [{ userRecord: { company: { id: 611 } } }, 'placebid'],
    [ownItem, undefined],
    [{ ...bid, state: 'offered' }, 'viewBids'],
    [{ ...bid, state: 'accepted' }, undefined],
    [{ ...bid, state: 'offered', destinationOrder: { userRecordId: 2 } }, undefined],
  ])('%o opens %s', (item, expected) => expect(panelFor(item as MarketRow, user)).toBe(expected));

  // The first element of the returned status is its label. 'partial' takes precedence over
  // 'accepted', and a row with neither counts as pending.
  it('shows the badge of its progress rather than that of its state', () => {
    expect(rowStatus({ exchangeLaterStatus: 'partial', state: 'accepted' })[0]).toBe('Bidder Payment Pending');
    expect(rowStatus({})[0]).toBe('Pending');
  });
});
