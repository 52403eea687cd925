import { Store } from '@ngrx/store';
import { BehaviorSubject, Subject, firstValueFrom, of } from 'rxjs';

import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { ConversionUtils, LiveQuote } from './conversion.utils';

const limits = { minimumTransactionAmount: 10, maximumTransactionAmount: '5000', dailyLimit: 3000 };
const open = { isPayinEnabled: true, isPayoutEnabled: true, isDecimal: true };
const [gbp, usd, jpy] = [
  { id: 1, currencyName: 'GBP', countryName: 'United Kingdom', currencySymbol: '£', ...open, ...limits },
  { id: 2, currencyName: 'USD', countryName: 'United States', currencySymbol: '$', ...open, ...limits },
  { id: 3, currencyName: 'JPY', countryName: 'Japan', currencySymbol: '¥', ...open, ...limits, isDecimal: false },
];

describe('ConversionUtils', () => {
  const quote: LiveQuote = { rate: 2, rateAfterSpread: 1.9, unitSpread: 0.1, lfx_token: 'first' };

  async function setUp(profile: any = null) {
    const profiles = new BehaviorSubject(profile);
    const store = { select: (selector: unknown) => (selector === getCurrencyData ? of([gbp, usd, jpy]) : profiles) };
    const wallets = {
      getCurrencies: () => Promise.resolve(),
      getCurrencyDetails: (id: unknown) => of({ currency: [gbp, usd, jpy].find((one) => `${one.id}` === `${id}`)! }),
    };
    const quotes = { getLiveRate: vi.fn(async (): Promise<LiveQuote> => quote) };
    const toaster = { warning: vi.fn(), info: vi.fn(), error: vi.fn() };
    const orders = { bookOnce: vi.fn(async (): Promise<any> => ({ order: { id: 7 } })), convertOnce: vi.fn() };
    const loader = { setBusy: vi.fn(), unsetBusy: vi.fn() };
    const engine = new ConversionUtils(
      store as unknown as Store<any>,
      wallets as any,
      quotes,
      toaster as any,
      loader as any,
      orders,
    );
    await engine.init(false);
    return { engine, quotes, toaster, orders, profiles };
  }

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
    const { engine } = await setUp();
    await engine.getLiveRate();
    engine.customRate.set(!!customRate);
    engine.setRate(customRate);
    engine.setSellAmount(sell);
    engine.calculateSpread();
    expect(engine.order().amountTo).toBe(buy);
    expect(engine.disableExchangeButton()).toBe(!possible);
  });

  it.each(['maximumTransactionAmount', 'dailyLimit'])(
    'treats a %s of 0 as no limit, which is how a cleared limit is stored',
    async (limit) => {
      const { engine } = await setUp();
      await engine.getLiveRate();
      engine.selectedCurrency.set({ ...gbp, [limit]: '0' });
      engine.setSellAmount('2500');
      engine.calculateSpread();
      expect([engine.disableExchangeButton(), engine.minMaxAmountInfo()]).toEqual([false, false]);
    },
  );

  it('checks a typed buy amount against the current limits, not those of the listed currency', async () => {
    const { engine } = await setUp();
    await engine.getLiveRate();
    engine.selectedCurrency.set({ ...gbp, maximumTransactionAmount: '9000', dailyLimit: 9000 });
    engine.setBuyAmount('11400');
    engine.calculateReverseSpread();
    expect(engine.order().amountFrom).toBe('6000.00');
    expect(engine.disableExchangeButton()).toBe(false);
  });

  it('rounds to the decimals of the currency, also after the currencies are swapped', async () => {
    const { engine } = await setUp();
    await engine.setCurrencyTo(jpy);
    engine.setSellAmount('10.25');
    engine.calculateSpread();
    expect(engine.order().amountTo).toBe('19');

    await engine.swapCurrencies();
    expect(engine.order()).toMatchObject({ currencyFrom: 3, currencyTo: 1, amountFrom: '10', amountTo: '19.00' });
  });

  it('also checks the daily limit when the buy amount is typed', async () => {
    const { engine } = await setUp();
    await engine.getLiveRate();
    engine.setBuyAmount('6650');
    engine.calculateReverseSpread();
    expect(engine.order().amountFrom).toBe('3500.00');
    expect(engine.disableExchangeButton()).toBe(true);
  });

  it('applies only the newest quote, and makes earlier callers wait for it', async () => {
    const { engine, quotes } = await setUp();
    const [first, second] = [Promise.withResolvers<LiveQuote>(), Promise.withResolvers<LiveQuote>()];
    quotes.getLiveRate.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
    const older = engine.getLiveRate();
    void engine.setCurrencyTo(jpy);
    first.resolve({ ...quote, rate: 9, lfx_token: 'old' });
    setTimeout(() => second.resolve(quote));
    await older;
    expect(engine.lfx_token()).toBe('first');
    expect(engine.originalRate()).toBe(2);
  });

  it('places no order while there is no rate', async () => {
    const { engine, quotes, toaster, orders } = await setUp();
    await engine.getLiveRate();
    engine.setSellAmount('100');
    engine.calculateSpread();
    quotes.getLiveRate.mockRejectedValueOnce(new Error('offline'));
    await engine.setCurrencyTo(jpy);

    expect(toaster.warning).toHaveBeenCalledWith('Some error occurred while fetching rates. Please try again later.');
    expect(engine.order().amountTo).toBe('');
    expect(engine.lfx_token()).toBeUndefined();
    expect(engine.disableExchangeButton()).toBe(true);
    await engine.submit();
    expect(orders.bookOnce).not.toHaveBeenCalled();
    expect(toaster.warning).toHaveBeenLastCalledWith('There is no rate for this pair yet. Please try again.');
  });

  it('keeps the amount that was typed last, and clears the other one when the pair changes', async () => {
    const { engine, quotes } = await setUp();
    await engine.getLiveRate();
    engine.setBuyAmount('190');
    engine.calculateReverseSpread();
    quotes.getLiveRate.mockResolvedValue({ ...quote, rateAfterSpread: 2 });
    await engine.getLiveRate();
    expect(engine.order()).toMatchObject({ amountFrom: '95.00', amountTo: '190' });
    const priced = engine.setCurrencyTo(jpy);
    expect(engine.order()).toMatchObject({ amountFrom: '', amountTo: '190' });
    await priced;
    expect(engine.order()).toMatchObject({ amountFrom: '95.00', amountTo: '190' });
  });

  it("keeps the client's own rate through new quotes of the pair", async () => {
    const { engine } = await setUp();
    await engine.getLiveRate();
    engine.customRate.set(true);
    engine.setRate('2.2');
    await engine.getLiveRate();
    expect(engine.order().rate).toBe('2.2');
    engine.resetCustomRate();
    expect(engine.order().rate).toBe(2);
  });

  it('books once despite repeated clicks, with an expiry two hours after booking', async () => {
    const { engine, orders } = await setUp();
    const answer = new Subject();
    orders.bookOnce.mockReturnValue(firstValueFrom(answer));
    await engine.getLiveRate();
    engine.setSellAmount('1,000.50');
    engine.calculateSpread();
    vi.useFakeTimers({ now: Date.now() + 5 * 60 * 60 * 1000 });
    const booked = engine.submit();
    expect(await engine.submit()).toBeUndefined();
    answer.next({ order: { id: 7 } });
    expect(await booked).toEqual({ order: { id: 7 } });

    expect(orders.bookOnce).toHaveBeenCalledOnce();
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
    vi.useRealTimers();
  });

  it.each([
    ['Daily limit reached', 'info'],
    ['Rate has moved', 'error'],
  ] as const)('shows why an order was refused: %s', async (message, kind) => {
    const { engine, orders, toaster } = await setUp();
    await engine.getLiveRate();
    orders.bookOnce.mockRejectedValue({ error: { message } });
    expect(await engine.submit()).toBeUndefined();
    expect(toaster[kind]).toHaveBeenCalledWith(message);
  });

  it("starts with the client's default pair, and doesn't replace a chosen one", async () => {
    const profile = { profileSettings: { defaultCurrencies: { currencyFromId: 2, currencyToId: 3 } } };
    const { engine, profiles } = await setUp(profile);
    expect(engine.order()).toMatchObject({ currencyFrom: 2, currencyTo: 3 });
    expect(engine.isDecimalAllowedCurrencyTo()).toBe(false);
    await engine.setCurrencyTo(gbp as any, false);
    profiles.next({ ...profile });
    expect(engine.order()).toMatchObject({ currencyFrom: 2, currencyTo: 1 });
  });

  it("doesn't replace a pair that has a quote when the default pair arrives", async () => {
    const { engine, profiles } = await setUp();
    await engine.getLiveRate();
    profiles.next({ profileSettings: { defaultCurrencies: { currencyFromId: 2, currencyToId: 3 } } });
    expect(engine.order()).toMatchObject({ currencyFrom: 1, currencyTo: 2 });
  });
});
