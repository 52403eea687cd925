/*
 * Drives the panel for posting a trade through its buttons and its `MarketplaceOrdersUtils`, while
 * a scripted back end answers the HTTP requests. `open` creates the component and runs `settle`,
 * which answers requests round by round, including those that earlier answers set off; a click
 * settles again. Requests are recorded in `sent`, from which `orders` picks the posted trades. The
 * platform's rate and whether the balance can be read are shared variables, put back after each
 * test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import type { Currency } from '@app/domain/currencies/currency';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { PanelService } from '@brio/panel.service';
import { MarketplaceNewOrderComponent } from './marketplace-new-order.component';

/**
 * IDs 1 and 6 match the USD and NGN that `MarketplaceOrdersUtils` starts with, so both defaults
 * are found in the store.
 */
const currencies = [
  { id: 1, currencyName: 'USD', countryName: 'United States' },
  { id: 3, currencyName: 'GBP', countryName: 'United Kingdom' },
  { id: 6, currencyName: 'NGN', countryName: 'Nigeria' },
] as Currency[];

describe('the form to post a trade', () => {
  let backEnd: HttpTestingController;
  let platformRate = 1450;
  let isBalanceAvailable = true;
  const sent: { url: string; body: any }[] = [];

  /** Answers every request, as a back end with 1,000 USD in the wallet, of which 200 are locked. */
  async function settle() {
    // An answer can set off another request, so one pass isn't enough. A chain that needs more
    // than 12 rounds would be left waiting.
    for (let round = 0; round < 12; round++) {
      // `match` takes requests off the open list, so each is answered once. `flush` is bound
      // because destructuring would lose its `this`.
      for (const { request, flush } of backEnd
        .match(() => true)
        .map((pending) => ({
          request: pending.request,
          flush: pending.flush.bind(pending),
        }))) {
        const { url, body, method } = request;
        sent.push({ url: `${method} ${url}`, body });
        // The first match wins, so `/wallets/currencies/` has to be tested before `/currencies/`,
        // which it contains.
        if (url.endsWith('/exchange-rate'))
          flush({ rate: platformRate, rateAfterSpread: platformRate, lfx_token: 'q' });
        else if (url.includes('/lock-percent/')) flush({ response: { tradeLockedPercent: 10 } });
        else if (url.endsWith('/locked-balance')) flush({ lockedBalance: [{ amount: '200' }] });
        else if (url.includes('/wallets/currencies/') && !isBalanceAvailable)
          flush({}, { status: 500, statusText: 'Error' });
        else if (url.includes('/wallets/currencies/'))
          flush({ wallet: { id: 7, balance: '1000', customReferenceLabel: 'Main account' } });
        else if (url.includes('/currencies/'))
          flush({ currency: currencies.find(({ id }) => url.endsWith(`/${id}`)) ?? null });
        else if (url.includes('/transaction-history')) flush({ items: [] });
        else if (url.endsWith('/orders')) flush({ order: { id: 9, reference: 'EL-9' } });
        else flush({});
      }
      // A timer fires after the pending promise callbacks, so code that awaited an answer can send
      // its next request before the next round.
      await new Promise((resolve) => setTimeout(resolve));
    }
  }

  async function open(inputs: Record<string, unknown> = {}) {
    sent.length = 0;
    TestBed.configureTestingModule({
      providers: [
        ...[provideHttpClient(), provideHttpClientTesting()],
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      ],
    });
    backEnd = TestBed.inject(HttpTestingController);
    TestBed.inject(Store).dispatch(SetCurrencies(currencies));
    const fixture = TestBed.createComponent(MarketplaceNewOrderComponent);
    // Inputs have to be set before `detectChanges`, which runs `ngOnInit`, where they are read
    // once.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const placed = vi.fn();
    fixture.componentInstance.newOrderEvent.subscribe(placed);
    fixture.detectChanges();
    await settle();
    const utils = fixture.componentInstance['marketplaceOrdersUtils'];
    const click = async (name: string) => {
      // Searches the whole document, not just the fixture. If several buttons share a label, the
      // last one is clicked.
      const button = [...document.querySelectorAll('button')].findLast(
        (element) => element.textContent?.trim() === name,
      );
      if (!button) throw new Error(`There is no button "${name}".`);
      button.click();
      await settle();
    };
    return { utils, click, placed, text: () => document.body.textContent };
  }
  const orders = () => sent.filter(({ url }) => /^POST .*\/orders$/.test(url)).map(({ body }) => body);

  afterEach(() => {
    [platformRate, isBalanceAvailable] = [1450, true];
  });

  // 1,000 less 200 locked leaves 800 available, and 10% of 5,000 locks 500, so the trade is
  // covered. 5,000 × 1,400 buys 7,000,000. The platform's 1,450 beats 1,400, so its rate is
  // offered first.
  it('posts at the requested rate once the better one is declined, and locks a share of the amount', async () => {
    const { utils, click, placed, text } = await open();
    utils.onSellAmountChange('5,000');
    utils.currentRateToDisplay.set('1,400');
    expect([utils.balance(), utils.amountToLock(), utils.isSufficient(), utils.buyAmount()]).toEqual([
      800,
      500,
      true,
      '7000000',
    ]);
    await click('Post trade');
    expect(text()).toContain('Better Lumra Rate');
    await click('Decline');
    expect(text()).toContain('You pay 5,000.00 USD from Main account and get 7,000,000.00 NGN');
    const closed = vi.spyOn(TestBed.inject(PanelService), 'closeAll');
    await click('Confirm');
    expect(placed).toHaveBeenCalledBefore(closed);
    expect(orders()).toEqual([
      expect.objectContaining({ currencyFrom: 1, currencyTo: 6, amountFrom: '5000', rate: 1400, isLiveRate: false }),
    ]);
    expect(placed).toHaveBeenCalledExactlyOnceWith(true);
    expect(utils.sellAmount()).toBe('');
  });

  // 10% of 8,000.01 is just over the 800 available, while 10% of 8,000 is exactly 800 and still
  // passes. A rate of 1,450 equals the platform's, and only a higher one is offered, so the
  // question comes at once.
  it('offers no other rate if the requested one is as good, and sends nothing without an amount', async () => {
    const { utils, click, text } = await open();
    await click('Post trade');
    expect(text()).toContain('Enter how much you sell.');
    utils.onSellAmountChange('8,000.01');
    utils.currentRateToDisplay.set('1450');
    expect(utils.isSufficient()).toBe(false);
    utils.onSellAmountChange('8,000');
    await click('Post trade');
    expect(text()).toContain('Are you sure you want to continue with this trade?');
    expect(orders()).toEqual([]);
  });

  // `isSufficient` is true while the balance is unknown, so `bookOrder` has to stop on
  // `isBalanceKnown`. It reads the balance again on each attempt, which is why the second click
  // gets through.
  it('posts nothing while the wallet balance is unknown', async () => {
    isBalanceAvailable = false;
    const { utils, click, text } = await open();
    utils.onSellAmountChange('8,000');
    utils.currentRateToDisplay.set('1450');
    await click('Post trade');
    expect(text()).not.toContain('Are you sure you want to continue with this trade?');
    isBalanceAvailable = true;
    await click('Post trade');
    expect(text()).toContain('Are you sure you want to continue with this trade?');
  });

  // Each given currency equals the default on the other side, so the side that wasn't given has to
  // move: USD to buy turns the sold USD into NGN, and NGN to sell turns the bought NGN into USD.
  it.each([
    [{ currencyToProp: currencies[0] }, 6, 1],
    [{ currencyFromProp: currencies[2] }, 6, 1],
  ])('never sells a currency for itself', async (inputs, from, to) => {
    const { utils } = await open(inputs);
    expect([utils.currencyFromSelector().id, utils.currencyToSelector().id]).toEqual([from, to]);
  });

  it('starts with the given pair and rate, and inverts the rate when the currencies are swapped', async () => {
    const { utils } = await open({ currencyFromProp: currencies[1], currencyToProp: currencies[0], rateProp: 1.25 });
    // Not awaited, as the requests it waits for are answered by `settle`. The pair and rate change
    // before its first `await`; 1 / 1.25 gives 0.8.
    void utils.interchange();
    await settle();
    expect([utils.currencyFromSelector().id, utils.currencyToSelector().id, utils.currentRateToDisplay()]).toEqual([
      1,
      3,
      '0.8',
    ]);
    utils.currentRateToDisplay.set('0.7');
    // The first swap turns 0.7 into 1.42857143. Inverting that again would give 0.699999999, so
    // the second swap has to restore the remembered rate.
    void utils.interchange();
    void utils.interchange();
    expect(utils.currentRateToDisplay()).toBe('0.7');
    await settle();
    void utils.setCurrencyTo(6);
    await settle();
    expect([utils.currencyToSelector().id, utils.currentRateToDisplay()]).toEqual([6, '']);
  });

  it('can be confirmed again after a refusal', async () => {
    const { utils, click } = await open();
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error');
    utils.onSellAmountChange('100');
    utils.currentRateToDisplay.set('1500');
    await click('Post trade');
    // The first call resolves to `undefined`, which counts as not placed; later calls reach the
    // real method. Hence two calls but one order.
    const place = vi.spyOn(utils.conversionUtils, 'submit').mockResolvedValueOnce(undefined);
    await click('Confirm');
    expect(error).not.toHaveBeenCalled();
    await click('Confirm');
    expect(place).toHaveBeenCalledTimes(2);
    expect(orders()).toHaveLength(1);
  });
});
