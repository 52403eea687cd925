/*
 * Checks the wallet-choice functions on plain lists, then the amount step as a real component on a
 * fake HTTP back end. `open` puts the currencies into the store, creates the component with its
 * inputs and hands back helpers. No response comes by itself: a test picks a request, flushes it
 * and settles, so it decides which response arrives first. `match` also takes the requests it
 * returns off the open list, which is why a later `quotes()[0]` is a newer request and not the one
 * already answered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule, NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Currency } from '@app/domain/currencies/currency';
import type { Wallet } from '@app/domain/wallets/wallet';
import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { ChooseAmountComponent } from './choose-amount.component';
import { conversionTargets, keepOrDefault, transferTargets } from './wallet.choice';

/**
 * IDs follow the order of the list: GBP is 1, USD is 2 and EUR is 3. The tests below pass these
 * bare numbers.
 */
const currencies = ['GBP', 'USD', 'EUR'].map((currencyName, index) => ({ id: index + 1, currencyName }) as Currency);
/**
 * The second argument is a currency ID, so `wallet(4, 3)` is wallet 4 in EUR. Each holds 1000.00
 * unless `more` says otherwise, which covers the amounts sent below.
 */
const wallet = (id: number, currencyId: number, more: Partial<Wallet> = {}) =>
  ({ id, currencyId, currency: currencies[currencyId - 1], balance: '1000.00', ...more }) as Wallet;

describe('the choice of wallets', () => {
  const [main, other, fx] = [
    wallet(1, 1, { isDefault: true }),
    wallet(2, 1),
    wallet(3, 1, { type: 'fx_balance' as never }),
  ];

  it('keeps the selected wallet as long as it is offered', () => {
    expect(keepOrDefault(other, [main, other])).toBe(other);
    // USD wallet 9 isn't offered, so the default wallet is taken, although it comes second in the
    // list.
    expect(keepOrDefault(wallet(9, 2), [other, main])).toBe(main);
  });

  it('transfers to another wallet in the same currency, and converts into the FX balance', () => {
    // Three wallets drop out: the paying one itself, the FX balance and the one in USD.
    expect(transferTargets([main, other, fx, wallet(9, 2)], main)).toEqual([other]);
    expect(conversionTargets([main, fx])).toEqual([fx]);
  });
});

describe('the amount step', () => {
  let backEnd: HttpTestingController;

  // With an empty list of currencies the component can't start, which lets a test look at the
  // state before loading. `isSameCurrency` is set for `new-wallet` alone; every other workflow
  // name given here leaves the step converting.
  async function open(workflow = 'new-send-money', loadedCurrencies = currencies) {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    TestBed.inject(NgxPermissionsService).loadPermissions([...CorePermission.makePaymentToAccount]);
    backEnd = TestBed.inject(HttpTestingController);
    // Dispatched before the component exists, so that its first effects already find the
    // currencies.
    TestBed.inject(Store).dispatch(SetCurrencies(loadedCurrencies));
    const fixture = TestBed.createComponent(ChooseAmountComponent);
    fixture.componentRef.setInput('workflow', { name: workflow });
    fixture.componentRef.setInput('isSameCurrency', workflow === 'new-wallet');
    fixture.componentRef.setInput('isFromWallet', true);
    await fixture.whenStable();
    // The cast gives the tests access to protected and private members, so renaming one breaks
    // them at run time and not when compiling.
    const step = fixture.componentInstance as any;
    // The timeout lets pending promise chains finish first. They may change signals or send
    // further requests, and `whenStable` then waits for the rendering.
    const settle = async () => {
      await new Promise((resolve) => setTimeout(resolve));
      await fixture.whenStable();
    };
    // An answer can set off another search, for example when a transfer falls back to converting,
    // so three rounds pick up the follow-up requests too.
    const respondWithWallets = async (items: Wallet[]) => {
      for (let round = 0; round < 3; round++) {
        for (const search of backEnd.match(({ url }) => url.endsWith('/wallets/search'))) search.flush({ items });
        await settle();
      }
    };
    return { step, settle, fixture, respondWithWallets };
  }
  const quotes = () => backEnd.match(({ url }) => url.endsWith('/orders/exchange-rate'));
  const quote = (rateAfterSpread: number) => ({
    rateAfterSpread,
    unitSpread: 0.01,
    lfx_token: `at ${rateAfterSpread}`,
  });

  it('calculates the received amount once the rate arrives', async () => {
    const { step, settle } = await open();
    step.amountFromChanged('1,000');
    // Without a rate the received amount stays empty, and an empty amount blocks continuing.
    expect([step.ccy2Amount(), step.canContinue()]).toEqual(['', false]);
    quotes()[0].flush(quote(1.25));
    await settle();
    // 1,000 at 1.25 gives 1250.00. The comma is read as a thousands separator.
    expect(step.ccy2Amount()).toBe('1250.00');
  });

  it('does not continue without a currency while the currencies are loading', async () => {
    // No rate is needed in the same currency, so the missing currency is what has to block this
    // payment.
    const { step } = await open('new-wallet', []);
    step.amountFromChanged('100');
    expect(step.canContinue()).toBe(false);
  });

  it('starts once the currencies load on the second attempt', async () => {
    const { step, settle } = await open('new-send-money', []);
    const respondWithCurrencies = (options: object) =>
      backEnd.match(({ url }) => url.endsWith('/currencies')).map((request) => request.flush({ currencies }, options));
    respondWithCurrencies({ status: 500, statusText: 'Down' });
    await settle();
    expect(step.failure()).not.toBe('');
    // The component hasn't started yet, so this asks for the currencies again and not for the
    // wallets.
    void step.load();
    respondWithCurrencies({});
    await settle();
    // Exactly one quote request shows that the step started once, on the default source currency.
    expect([step.failure(), step.from()?.currencyName, quotes().length]).toEqual(['', 'GBP', 1]);
  });

  it('keeps the amount that was typed last when a new rate arrives', async () => {
    const { step, settle } = await open();
    step.amountToChanged('25,000.00');
    quotes()[0].flush(quote(1.25));
    await settle();
    // 25,000 received at 1.25 takes 20,000 sent. At 1.6, further down, it takes 15,625, while the
    // typed text keeps its comma.
    expect([step.ccy1Amount(), step.ccy2Amount()]).toEqual(['20000.00', '25,000.00']);
    step.quote.renew(1, 2);
    quotes().at(-1)!.flush(quote(1.6));
    await settle();
    expect([step.ccy1Amount(), step.ccy2Amount()]).toEqual(['15625.00', '25,000.00']);
  });

  it('asks for the rate again after five seconds if the response was lost', async () => {
    const { step, settle } = await open();
    // Faked only after `open`, which settles on real timers. The request must fail while the clock
    // is fake, or the retry would be scheduled on the real one.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    quotes()[0].error(new ProgressEvent('error'));
    await vi.advanceTimersByTimeAsync(5000);
    // `settle` waits for a real timeout, so it would hang on the fake clock.
    vi.useRealTimers();
    quotes()[0].flush(quote(1.25));
    await settle();
    expect(step.rateAfterSpread()).toBe(1.25);
  });

  it('ignores the rate of a pair that is no longer selected', async () => {
    const { step, settle } = await open();
    // Taking the request out here keeps it unanswered while the pair changes, and leaves the
    // request for EUR as the next `quotes()[0]`.
    const first = quotes()[0];
    void step.currencyToChanged(3);
    expect(step.rateAfterSpread()).toBeUndefined();
    const second = quotes()[0];
    second.flush(quote(1.16));
    await settle();
    // The GBP to USD rate arrives last and must not replace the 1.16 of GBP to EUR.
    first.flush(quote(1.25));
    await settle();
    expect(step.rateAfterSpread()).toBe(1.16);
  });

  it('swaps the currencies if the other one is selected', async () => {
    const { step } = await open();
    void step.currencyFromChanged(2);
    // The pair was GBP to USD. Selecting USD as the source moves GBP to the other side, so both
    // sides never hold the same currency.
    expect([step.from().currencyName, step.to().currencyName]).toEqual(['USD', 'GBP']);
  });

  it('does not continue with a wallet of the previous pair while the new ones are loading', async () => {
    const { step, settle } = await open();
    step.ccy1Wallet.set(wallet(1, 1));
    void step.currencyFromChanged(3);
    // The request of the first pair is still open as well, so the last one is the one for EUR to
    // USD.
    quotes().at(-1)!.flush(quote(1.1));
    await settle();
    step.amountFromChanged('100');
    // 100 at 1.1 gives 110.00, so amounts and rate are fine. What blocks is the GBP wallet,
    // because the source is now EUR.
    expect([step.ccy2Amount(), step.canContinue()]).toEqual(['110.00', false]);
    step.ccy1Wallet.set(wallet(4, 3));
    expect(step.canContinue()).toBe(true);
  });

  it('goes back to converting if the new currency has no other wallet to transfer to', async () => {
    const { step, fixture, respondWithWallets } = await open('new-send-money-within-wallets');
    fixture.componentRef.setInput('walletFX', true);
    // Two wallets in GBP make a transfer possible. The single one in USD has no partner.
    const wallets = [wallet(1, 1), wallet(2, 1), wallet(3, 2)];
    await respondWithWallets(wallets);
    void step.setWalletTransactionType('transfer');
    await respondWithWallets(wallets);
    expect([step.isTransferWithinWallets(), step.ccy2Wallet().id]).toEqual([true, 2]);
    void step.currencyFromChanged(2);
    // Typed after the change of currency has cleared the amounts, but before the wallets arrive.
    // The fallback to converting clears them again and has to put this one back.
    step.amountFromChanged('250');
    await respondWithWallets(wallets);
    expect([step.isTransferWithinWallets(), step.currencyWithoutWallet(), step.ccy1Amount()]).toEqual([
      false,
      undefined,
      '250',
    ]);
    // USD was the hidden conversion target, so selecting it as the source swapped the pair: wallet
    // 3 in USD now pays into wallet 1 in GBP.
    expect([step.ccy1Wallet().id, step.ccy2Wallet().id]).toEqual([3, 1]);
  });

  it('converts into the currency and the wallet chosen before if the client only looked at transfers', async () => {
    const { step, fixture, respondWithWallets } = await open('new-send-money-within-wallets');
    fixture.componentRef.setInput('walletFX', true);
    const wallets = [wallet(1, 1), wallet(2, 1), wallet(3, 3), wallet(4, 3)];
    void step.currencyToChanged(3);
    await respondWithWallets(wallets);
    // Wallet 4 is not the first EUR wallet, so getting it back proves that the choice was
    // remembered and not made anew.
    step.ccy2Wallet.set(wallets[3]);
    const targetOf = async (type: string) => {
      void step.setWalletTransactionType(type);
      await respondWithWallets(wallets);
      return [step.to().currencyName, step.ccy2Wallet()?.id];
    };
    // The calls run one after the other, since the second type change has to start from the state
    // that the first one left.
    expect([await targetOf('transfer'), await targetOf('conversion')]).toEqual([
      ['GBP', 2],
      ['EUR', 4],
    ]);
  });

  it('says that there is no wallet for the money only once the wallets have loaded', async () => {
    const { settle, fixture } = await open('new-send-money-within-wallets');
    fixture.componentRef.setInput('walletFX', true);
    await settle();
    const text = () => fixture.nativeElement.textContent;
    // The searches are still open here. An empty list that merely hasn't loaded must not be
    // reported as a missing wallet.
    expect(text()).not.toContain('No wallet for this money');
    for (let round = 0; round < 2; round++) {
      for (const search of backEnd.match(({ url }) => url.endsWith('/wallets/search'))) search.flush({ items: [] });
      await settle();
    }
    expect(text()).toContain('No wallet for this money');
  });

  it('passes on the wallet it started with, even if the list of wallets has not loaded', async () => {
    const { step, settle } = await open();
    const sources: any[] = [];
    step.updateSourceType.subscribe((source: unknown) => sources.push(source));
    const balance = wallet(3, 1, { type: 'fx_balance' as never });
    step.ccy1Wallet.set(balance);
    step.amountFromChanged('600');
    quotes()[0].flush(quote(1.25));
    await settle();
    void step.continue();
    // Checked without settling: the source is emitted before the booking waits for its first
    // response. The wallet searches are left unanswered on purpose.
    expect(sources).toEqual([{ sourceType: 'wallet', sourceWallet: balance }]);
  });

  it('offers only wallets in the currency of a recipient who is paid without conversion', async () => {
    const { step, settle } = await open('new-beneficiary-same-currency');
    // Replaces the input signal with a plain function, which is enough because the search reads it
    // when the results arrive.
    step.whitelistedCurrencies = () => ['EUR'];
    void step.searchSources('');
    await settle();
    const searches = backEnd.match(({ url }) => url.endsWith('/wallets/search'));
    // The last search is the one from `searchSources`. The earlier ones come from loading the
    // wallets of the pair.
    searches.at(-1)!.flush({ items: [wallet(1, 1), wallet(4, 3)] });
    await settle();
    expect(step.fromWalletList().map(({ id }: Wallet) => id)).toEqual([4]);
  });

  it('finds a booking whose response was lost by the booked amounts, not by those of a newer rate', async () => {
    const { step, settle } = await open();
    const payments: any[] = [];
    step.updateFxRequestPayload.subscribe((payment: unknown) => payments.push(payment));
    step.ccy1Wallet.set(wallet(1, 1));
    step.amountFromChanged('100');
    quotes()[0].flush(quote(1.25));
    await settle();
    const history = () => backEnd.match(({ url }) => url.includes('/transaction-history'));
    void step.continue();
    await settle();
    // An empty history before the order is posted means that there is no earlier booking to pick
    // up.
    history()[0].flush({ items: [] });
    await settle();
    backEnd
      .match(({ method, url }) => method === 'POST' && url.endsWith('/orders'))[0]
      .error(new ProgressEvent('error'));
    await settle();
    // The lookup after the lost response fails too, so it's still open whether the order exists
    // when the rate changes.
    history()[0].error(new ProgressEvent('error'));
    await settle();
    step.quote.renew(1, 2);
    quotes().at(-1)!.flush(quote(1.5));
    const order = { id: 7, reference: 'EN-7', amountFrom: '100', currencyTo: { id: 2 } };
    // `history()[0]` is undefined until the next lookup is sent, so the callback throws and
    // `waitFor` tries again.
    await vi.waitFor(() => history()[0].flush({ items: [order] }), { timeout: 15_000 });
    await settle();
    // 100 at the booked 1.25 gives 125. The newer rate of 1.5 would give 150 and another token.
    expect(payments).toEqual([expect.objectContaining({ targetAmount: 125, lfxToken: 'at 1.25' })]);
  });
});
