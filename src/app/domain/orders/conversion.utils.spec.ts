/*
 * Exercises the conversion form through its public methods: choosing a pair, fetching a quote,
 * typing either amount, setting an own rate and booking. Store, wallets, quotes, toaster, loader
 * and orders are plain fakes, so the tests control when a quote or a booking answers. Most tests
 * set a state up, fetch a quote, set an amount and calculate, and then read the order and whether
 * the button is disabled.
 */
import { Store } from '@ngrx/store';
import { BehaviorSubject, Subject, firstValueFrom, of } from 'rxjs';

import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { ConversionUtils, LiveQuote } from './conversion.utils';

/**
 * The types are mixed on purpose of coverage: limits may be numbers or text. The daily limit is
 * below the maximum, so 3,500 breaks only the daily one.
 */
const limits = { minimumTransactionAmount: 10, maximumTransactionAmount: '5000', dailyLimit: 3000 };
const enabled = { isPayinEnabled: true, isPayoutEnabled: true, isDecimal: true };
/**
 * JPY has no decimals, which the rounding tests rely on.
 */
const [gbp, usd, jpy] = [
  { id: 1, currencyName: 'GBP', countryName: 'United Kingdom', currencySymbol: '£', ...enabled, ...limits },
  { id: 2, currencyName: 'USD', countryName: 'United States', currencySymbol: '$', ...enabled, ...limits },
  { id: 3, currencyName: 'JPY', countryName: 'Japan', currencySymbol: '¥', ...enabled, ...limits, isDecimal: false },
];

describe('ConversionUtils', () => {
  // The rate after the spread is 2 - 0.1 = 1.9, so selling 100 buys 190.
  const quote: LiveQuote = { rate: 2, rateAfterSpread: 1.9, unitSpread: 0.1, lfx_token: 'first' };

  async function setUp(profile: any = null) {
    const profiles = new BehaviorSubject(profile);
    // Tells only the currency selector apart; any other selector gets the profile. The subject
    // emits at once and lets a test send another profile later.
    const store = { select: (selector: unknown) => (selector === getCurrencyData ? of([gbp, usd, jpy]) : profiles) };
    const wallets = {
      getCurrencies: () => Promise.resolve(),
      // Compares ids as text, so both 1 and "1" find GBP.
      getCurrencyDetails: (id: unknown) =>
        of({ currency: [gbp, usd, jpy].find((currency) => `${currency.id}` === `${id}`)! }),
    };
    const quotes = { getLiveRate: vi.fn(async (): Promise<LiveQuote> => quote) };
    const toaster = { warning: vi.fn(), info: vi.fn(), error: vi.fn() };
    const orders = { bookOnce: vi.fn(async (): Promise<any> => ({ order: { id: 7 } })), convertOnce: vi.fn() };
    const loader = { setBusy: vi.fn(), unsetBusy: vi.fn() };
    // Created by hand without Angular's injector, so the arguments must keep the order of the
    // constructor.
    const conversion = new ConversionUtils(
      store as unknown as Store<any>,
      wallets as any,
      quotes,
      toaster as any,
      loader as any,
      orders,
    );
    // Waits until the currencies and any default pair are set, so that tests start from a complete
    // form.
    await conversion.init(false);
    return { conversion, quotes, toaster, orders, profiles };
  }

  // At the quoted rate, 5 is under the minimum of 10 and 3,500 is over the daily 3,000. With an
  // own rate, 3,500 and even 0.67 can be ordered, but zero can't. 0.67 × 1.5 = 1.005 must round up
  // to 1.01 despite floating-point errors. "1.234,50" is read as 1,234.50, which gives 2345.55 at
  // 1.9, while letters, inner spaces and two points give no amount.
  it.each([
    // sell amount, own rate, buy amount, can be ordered
    ['1,000', undefined, '1900.00', true],
    ['$100', undefined, '190.00', true],
    ['5', undefined, '9.50', false],
    ['3500', undefined, '6650.00', false],
    ['3500', 1.5, '5250.00', true],
    ['0.67', 1.5, '1.01', true],
    ['0.00', 1.5, '0.00', false],
    ['12a', undefined, '', false],
    ['1 000', undefined, '', false],
    ['1.234,50', undefined, '2345.55', true],
    ['100', '1,600.50', '160050.00', true],
    ['1.2.3', undefined, '', false],
    ['', undefined, '', false],
  ])('sells %s at %s for %s', async (sell, customRate, buy, possible) => {
    const { conversion } = await setUp();
    await conversion.getLiveRate();
    // Rows without an own rate pass `undefined` below, and the quoted 1.9 applies.
    conversion.customRate.set(!!customRate);
    conversion.setRate(customRate);
    conversion.setSellAmount(sell);
    conversion.calculateSpread();
    expect(conversion.order().amountTo).toBe(buy);
    expect(conversion.disableExchangeButton()).toBe(!possible);
  });

  it.each(['maximumTransactionAmount', 'dailyLimit'])(
    'treats a %s of 0 as no limit, which is how a cleared limit is stored',
    async (limit) => {
      const { conversion } = await setUp();
      await conversion.getLiveRate();
      // Clears one limit at a time. 2,500 stays within the other one, so only a 0 taken literally
      // could block it.
      conversion.selectedCurrency.set({ ...gbp, [limit]: '0' });
      conversion.setSellAmount('2500');
      conversion.calculateSpread();
      expect([conversion.disableExchangeButton(), conversion.minMaxAmountInfo()]).toEqual([false, false]);
    },
  );

  it('checks a typed buy amount against the current limits, not those of the listed currency', async () => {
    const { conversion } = await setUp();
    await conversion.getLiveRate();
    // 11,400 / 1.9 = 6,000, which breaks both limits of the listed GBP but neither of these, so
    // the result shows which ones were used.
    conversion.selectedCurrency.set({ ...gbp, maximumTransactionAmount: '9000', dailyLimit: 9000 });
    conversion.setBuyAmount('11400');
    conversion.calculateReverseSpread();
    expect(conversion.order().amountFrom).toBe('6000.00');
    expect(conversion.disableExchangeButton()).toBe(false);
  });

  it('rounds to the decimals of the currency, also after the currencies are swapped', async () => {
    const { conversion } = await setUp();
    // Changing the currency fetches a quote by itself. 10.25 × 1.9 = 19.475, which becomes 19 in
    // JPY.
    await conversion.setCurrencyTo(jpy);
    conversion.setSellAmount('10.25');
    conversion.calculateSpread();
    expect(conversion.order().amountTo).toBe('19');

    // The typed 10.25 is now in JPY and turns into 10. The 19.00 is worked out from that rounded
    // amount, in GBP with its two decimals.
    await conversion.swapCurrencies();
    expect(conversion.order()).toMatchObject({ currencyFrom: 3, currencyTo: 1, amountFrom: '10', amountTo: '19.00' });
  });

  it('also checks the daily limit when the buy amount is typed', async () => {
    const { conversion } = await setUp();
    await conversion.getLiveRate();
    // 6,650 / 1.9 = 3,500, under the maximum of 5,000 but over the daily 3,000.
    conversion.setBuyAmount('6650');
    conversion.calculateReverseSpread();
    expect(conversion.order().amountFrom).toBe('3500.00');
    expect(conversion.disableExchangeButton()).toBe(true);
  });

  it('applies only the newest quote, and makes earlier callers wait for it', async () => {
    const { conversion, quotes } = await setUp();
    // Lets the test answer the two requests separately, the outdated one first.
    const [first, second] = [Promise.withResolvers<LiveQuote>(), Promise.withResolvers<LiveQuote>()];
    quotes.getLiveRate.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
    const firstCall = conversion.getLiveRate();
    // Not awaited, as it can't finish before the second quote is resolved below.
    void conversion.setCurrencyTo(jpy);
    first.resolve({ ...quote, rate: 9, lfx_token: 'old' });
    // The delay leaves a gap after the outdated answer. A first call that didn't wait for the
    // newest quote would end within it, before any rate was applied.
    setTimeout(() => second.resolve(quote));
    await firstCall;
    // "first" is the token of the shared `quote`, which here answers the second request. The
    // outdated answer has "old" and a rate of 9.
    expect(conversion.lfx_token()).toBe('first');
    expect(conversion.originalRate()).toBe(2);
  });

  it('places no order while there is no rate', async () => {
    const { conversion, quotes, toaster, orders } = await setUp();
    await conversion.getLiveRate();
    // Starts from an order that could be placed, so the failed quote has to clear the old amount
    // and token.
    conversion.setSellAmount('100');
    conversion.calculateSpread();
    quotes.getLiveRate.mockRejectedValueOnce(new Error('offline'));
    await conversion.setCurrencyTo(jpy);

    expect(toaster.warning).toHaveBeenCalledWith('Some error occurred while fetching rates. Please try again later.');
    expect(conversion.order().amountTo).toBe('');
    expect(conversion.lfx_token()).toBeUndefined();
    expect(conversion.disableExchangeButton()).toBe(true);
    // Called directly, because `submit` has to refuse on its own and not rely on the disabled
    // button.
    await conversion.submit();
    expect(orders.bookOnce).not.toHaveBeenCalled();
    expect(toaster.warning).toHaveBeenLastCalledWith('There is no rate for this pair yet. Please try again.');
  });

  it('keeps the amount that was typed last, and clears the other one when the pair changes', async () => {
    const { conversion, quotes } = await setUp();
    await conversion.getLiveRate();
    // Buying 190 costs 100 at 1.9. At the new rate of 2 it costs 95, and the typed 190 stays.
    conversion.setBuyAmount('190');
    conversion.calculateReverseSpread();
    quotes.getLiveRate.mockResolvedValue({ ...quote, rateAfterSpread: 2 });
    await conversion.getLiveRate();
    expect(conversion.order()).toMatchObject({ amountFrom: '95.00', amountTo: '190' });
    // Not awaited yet, so that the next check sees the form while the quote is pending: the
    // calculated amount is empty, the typed one is kept.
    const newQuote = conversion.setCurrencyTo(jpy);
    expect(conversion.order()).toMatchObject({ amountFrom: '', amountTo: '190' });
    await newQuote;
    expect(conversion.order()).toMatchObject({ amountFrom: '95.00', amountTo: '190' });
  });

  it("keeps the client's own rate for its pair through new quotes and other pairs", async () => {
    const { conversion } = await setUp();
    await conversion.getLiveRate();
    conversion.customRate.set(true);
    // Given as text and expected back as text, so the client's input isn't reformatted.
    conversion.setRate('2.2');
    await conversion.getLiveRate();
    expect(conversion.order().rate).toBe('2.2');
    // The own rate belongs to GBP/USD. Another pair shows its quoted rate of 2, and going back
    // brings 2.2 again.
    await conversion.setCurrencyTo(jpy);
    expect(conversion.order().rate).toBe(2);
    await conversion.setCurrencyTo(usd);
    expect(conversion.order().rate).toBe('2.2');
    conversion.resetCustomRate();
    expect(conversion.order().rate).toBe(2);
  });

  it('books once despite repeated clicks, with an expiry two hours after booking', async () => {
    const { conversion, orders } = await setUp();
    // Keeps the booking open until the test answers it, so the second click falls into the wait.
    const response = new Subject();
    orders.bookOnce.mockReturnValue(firstValueFrom(response));
    await conversion.getLiveRate();
    conversion.setSellAmount('1,000.50');
    conversion.calculateSpread();
    // Moves the clock five hours past the quote, so an expiry counted from the quote would be
    // wrong. The clock also stands still, which allows an exact comparison.
    vi.useFakeTimers({ now: Date.now() + 5 * 60 * 60 * 1000 });
    const booking = conversion.submit();
    // The second call gives up at once and doesn't share the result of the first.
    expect(await conversion.submit()).toBeUndefined();
    response.next({ order: { id: 7 } });
    expect(await booking).toEqual({ order: { id: 7 } });

    expect(orders.bookOnce).toHaveBeenCalledOnce();
    // The comma is gone from the amount: 1000.50 × 1.9 = 1900.95, and the spread is 1000.50 × 0.1
    // = 100.05. `customRate` carries the quoted rate of 2, though the client set none.
    expect(orders.bookOnce.mock.calls[0]).toMatchObject([
      {
        currencyFrom: 1,
        currencyTo: 2,
        amountFrom: '1000.50',
        amountTo: '1900.95',
        spread: 100.05,
        rate: 1.9,
        customRate: 2,
        isLiveRate: true,
        lfx_token: 'first',
        expiry: new Date(Date.now() + 2 * 60 * 60 * 1000),
      },
    ]);
    // Later tests would otherwise run on the stopped clock.
    vi.useRealTimers();
  });

  it.each([
    ['Daily limit reached', 'info'],
    ['Rate has moved', 'error'],
  ] as const)('shows why an order was refused: %s', async (message, kind) => {
    const { conversion, orders, toaster } = await setUp();
    await conversion.getLiveRate();
    // Has the shape of a failed HTTP response, with the server's reason in its body. `submit` must
    // handle it and not reject.
    orders.bookOnce.mockRejectedValue({ error: { message } });
    expect(await conversion.submit()).toBeUndefined();
    expect(toaster[kind]).toHaveBeenCalledWith(message);
  });

  it("starts with the client's default pair, and doesn't replace a chosen one", async () => {
    const profile = { profileSettings: { defaultCurrencies: { currencyFromId: 2, currencyToId: 3 } } };
    const { conversion, profiles } = await setUp(profile);
    expect(conversion.order()).toMatchObject({ currencyFrom: 2, currencyTo: 3 });
    expect(conversion.isDecimalAllowedCurrencyTo()).toBe(false);
    await conversion.setCurrencyTo(gbp as any, false);
    // A new object with the same settings, as after an unrelated change to the profile. It must
    // not undo the chosen GBP.
    profiles.next({ ...profile });
    expect(conversion.order()).toMatchObject({ currencyFrom: 2, currencyTo: 1 });
  });

  it("doesn't replace a pair that has a quote when the default pair arrives", async () => {
    const { conversion, profiles } = await setUp();
    await conversion.getLiveRate();
    // The default arrives only after the quote, so the client may already be working with the
    // GBP/USD pair.
    profiles.next({ profileSettings: { defaultCurrencies: { currencyFromId: 2, currencyToId: 3 } } });
    expect(conversion.order()).toMatchObject({ currencyFrom: 1, currencyTo: 2 });
  });
});
