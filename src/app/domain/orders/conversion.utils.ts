import { WritableSignal, computed, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { max } from 'date-fns';
import { Observable, Subscription, firstValueFrom } from 'rxjs';

import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { getUserProfileData } from '@app/core/session/session.selector';
import { UserRecord } from '@app/core/session/user.record';
import { Currency, decimalsOf } from '@app/domain/currencies/currency';
import type { OrderResponse } from './order';
import type { LoaderService } from '@app/core/notices/loader.service';
import type { ToasterService } from '@app/core/notices/toaster.service';
import { fixed, multiply, readTypedAmount, round } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { breaksLimit, feeOf, isMalformed, isZero } from './conversion.rules';
import { isSameId } from '@app/core/lists/by.id';
import { ConnectionFailure, isResponseLost, messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { now, today } from '@brio/now';
import { plainAmount } from '@brio/plain-amount';

type CurrencyId = number | string;

export interface LiveQuote {
  rate: number | string;
  rateAfterSpread: number | string;
  unitSpread: number | string;
  /** Binds an order to this quote, which is valid for 30 seconds. */
  lfx_token: string;
  expiry?: string;
}

/** The conversion being prepared. */
export interface ConversionOrder {
  /** ID of the order to change; `undefined` for a new order. */
  id?: Seen<number>;
  currencyFrom: CurrencyId;
  currencyTo: CurrencyId;
  amountFrom: string;
  amountTo: string;
  spread: number;
  rate: number | string;
  isLiveRate: boolean;
  isCurrent: boolean;
  /** Two hours after booking, unless set. */
  expiry?: Date;
  /** The client's own rate, or else the quote's rate before the spread. */
  customRate?: number | string;
  /** The account that the conversion was started from, if any: the recipient's, or the one that will pay. */
  preselectPayment?: CurrencyId | null;
  customReferenceLabel?: string | null;
  /** Token of the quote. */
  lfx_token?: string;
}

interface Wallets {
  getCurrencies(): Promise<void>;
  getCurrencyDetails(id: CurrencyId): Observable<{ currency: Currency }>;
}

interface Quotes {
  getLiveRate(from: Currency, to: Currency, bypassSubscriptionProcessing?: boolean): Promise<LiveQuote>;
}

interface Orders {
  bookOnce(order: ConversionOrder): Promise<OrderResponse>;
  convertOnce(order: ConversionOrder): Promise<OrderResponse>;
}

const HOUR = 60 * 60 * 1000;
const MALFORMED = 'Amount format is invalid';

/**
 * Prepares one currency conversion for a screen: currencies, amounts, live quote, limits and the order. Each screen creates its
 * own instance and destroys it on leaving.
 */
export class ConversionUtils {
  readonly order = signal<ConversionOrder>({
    currencyFrom: '',
    currencyTo: '',
    amountFrom: '',
    amountTo: '',
    spread: 0,
    rate: 0,
    isLiveRate: true,
    isCurrent: true,
  });
  readonly currencies = signal<Currency[] | undefined>(undefined);
  readonly profile = signal<UserRecord | null>(null);
  /** Whether the order is placed at the client's own rate. */
  readonly customRate = signal(false);

  readonly originalRate = signal<number | undefined>(undefined);
  readonly rateAfterSpread = signal<number | undefined>(undefined);
  readonly unitSpread = signal<number | undefined>(undefined);
  /** The lower of the quote's two rates, shown with charts. The rate that applies is `lumraRate`. */
  readonly lumra_rate = signal<number | undefined>(undefined);
  /** The rate of this conversion: the one after the spread, or the client's own. */
  readonly lumraRate = signal<number | undefined>(undefined);
  readonly divison = signal<number | undefined>(undefined);
  /** The house spread as a percentage of the rate. */
  readonly finalFee = signal<number | undefined>(undefined);
  readonly lfx_token = signal<string | undefined>(undefined);
  readonly selectedCurrency = signal<Currency | undefined>(undefined);
  readonly otherCurrency = signal<Currency | undefined>(undefined);
  /** Marketplace fee in the sell currency. Neither of the two amounts includes it. */
  readonly fees = signal(0);

  readonly disableExchangeButton = signal<boolean | undefined>(undefined);
  private readonly refusedToken = signal('');
  /** Whether the back end has refused this quote as expired, whatever the clock says. */
  readonly isQuoteRefused = computed(() => !!this.refusedToken() && this.refusedToken() === this.lfx_token());
  readonly disableCurrencySelectors = signal(false);
  readonly showWarning = signal(false);
  readonly amountFromInvalidFormat = signal<string | null>(null);
  readonly amountToInvalidFormat = signal<string | null>(null);
  readonly invalidAmountMessage = signal('');
  readonly dailyLimitMessage = signal('');
  readonly isDecimalAllowedCurrencyFrom = linkedSignal(() => decimalsOf(this.currencyFrom()) > 0);
  readonly isDecimalAllowedCurrencyTo = linkedSignal(() => decimalsOf(this.currencyTo()) > 0);

  carryForwardBeneficiary?: CurrencyId;
  customReferenceLabel?: string;
  submitted = false;
  /** An hour ago, but not before today: an order that expired yesterday would already be over. */
  readonly minDate = max([now() - HOUR, today()]);
  readonly maxDate = new Date(now() + 30 * 24 * HOUR);

  private readonly subscriptions = new Subscription();
  private defaultsApplied = false;
  private hasSelectedPair = false;
  /** Whether the buy amount was typed last. The amount typed last stays, and the other one follows the rate. */
  private isBuyAmountTyped = false;
  private lastQuoteNumber = 0;
  private pendingQuote = Promise.resolve();
  private quotedPair = '';
  /** The client's own rates, by pair. */
  private readonly ownRates = new Map<string, number | string>();
  private isPlacing = false;

  constructor(
    private readonly store?: Store,
    private readonly wallets?: Wallets,
    private readonly quotes?: Quotes,
    private readonly toaster?: ToasterService,
    private readonly loader?: LoaderService,
    private readonly orders?: Orders,
  ) {}

  /** The spread as shown to the client. */
  static calc_transparent_spread(rate: number, rateAfterSpread: number) {
    const conversationFeePerc = ((rate - rateAfterSpread) / rate) * 100;
    return { lumraRate: rate, conversationFeePerc, conversionfeeFactor: conversationFeePerc / 100 };
  }

  async init(triggerRateCalculation = true): Promise<void> {
    const updateQuote = () => triggerRateCalculation && this.currencies() && void this.getLiveRate();
    this.subscriptions.add(
      this.store!.select(getUserProfileData).subscribe((profile) => {
        this.profile.set(profile);
        if (this.applyDefaults()) updateQuote();
      }),
    );
    this.subscriptions.add(
      this.store!.select(getCurrencyData).subscribe((currencies) => {
        if (!currencies.length) return;
        this.currencies.set(currencies);
        this.preselect();
        updateQuote();
      }),
    );
    await this.wallets!.getCurrencies();
    this.disableExchangeButton.set(!this.customRate());
  }

  /** Ends the subscriptions of `init`, and ignores quotes that are still on their way. */
  destroy(): void {
    this.subscriptions.unsubscribe();
    this.lastQuoteNumber++;
    this.pendingQuote = Promise.resolve();
  }

  /** Requests a quote for the selected pair. Stale responses are dropped, and their callers wait for the newest one. */
  getLiveRate(): Promise<void> {
    this.pendingQuote = this.loadQuote(++this.lastQuoteNumber);
    return this.pendingQuote;
  }

  private async loadQuote(quoteNumber: number): Promise<void> {
    this.clearRate();
    this.resolveCodes();
    const [from, to] = [this.currencyFrom(), this.currencyTo()];
    this.disableCurrencySelectors.set(!!from && !!to);
    if (!from || !to) return;
    this.changePair(this.pair());

    this.loader!.setBusy();
    const responses = await Promise.all([
      this.quotes!.getLiveRate(from, to, false),
      firstValueFrom(this.wallets!.getCurrencyDetails(from.id)),
      firstValueFrom(this.wallets!.getCurrencyDetails(to.id)),
    ]).catch(() => undefined);
    this.loader!.unsetBusy();

    if (quoteNumber !== this.lastQuoteNumber) return this.pendingQuote;
    if (responses) this.applyQuote(...responses);
    else this.toaster!.warning('Some error occurred while fetching rates. Please try again later.');
    this.disableCurrencySelectors.set(false);
    this.recalculate();
  }

  /** Calculates the amount that wasn't typed last. */
  recalculate(): void {
    if (this.isBuyAmountTyped) this.calculateReverseSpread();
    else this.calculateSpread();
  }

  /** Calculates the buy amount from the sell amount. */
  calculateSpread(): void {
    this.isBuyAmountTyped = false;
    const text = this.order().amountFrom;
    const sell = this.readTyped(text, this.amountFromInvalidFormat);
    this.showWarning.set(!!this.amountFromInvalidFormat());
    const rate = this.applyRate();
    if (sell === undefined) return;
    if (!rate) return this.changeOrder({ amountTo: '' });

    const currency = this.selectedCurrency();
    this.changeOrder({
      spread: multiply(this.unitSpread() ?? 0, sell),
      amountTo: fixed(multiply(rate, sell), decimalsOf(this.currencyTo())),
    });
    this.fees.set(feeOf(sell, currency?.spreadRatePercentForMarketplace));
    if (!this.customRate() && currency) return this.disableExchangeButton.set(breaksLimit(sell, currency));
    this.disableExchangeButton.set(sell === 0);
    this.showWarning.set(sell === 0);
  }

  /** Calculates the sell amount from the buy amount. */
  calculateReverseSpread(): void {
    this.isBuyAmountTyped = true;
    const buy = this.readTyped(this.order().amountTo, this.amountToInvalidFormat);
    const rate = this.applyRate();
    if (buy === undefined) return;
    if (!rate) return this.changeOrder({ amountFrom: '' });

    const sell = divide(buy, rate);
    const currency = this.currencyFrom();
    this.changeOrder({
      spread: multiply(this.unitSpread() ?? 0, sell),
      amountFrom: fixed(sell, decimalsOf(this.currencyFrom())),
    });
    this.fees.set(feeOf(sell, currency?.spreadRatePercentForMarketplace));
    // The currency list may have been loaded before the limits changed.
    const limits = { ...currency, ...this.selectedCurrency() };
    this.disableExchangeButton.set(this.customRate() ? buy === 0 : breaksLimit(sell, limits));
  }

  async setCurrencyFrom(currency: Currency, triggerRateCalculation = true): Promise<void> {
    const { amountFrom, currencyTo } = this.order();
    this.hasSelectedPair = true;
    this.changeOrder({ currencyFrom: currency.id, amountFrom: reformat(amountFrom, currency) });
    const [alternative] = this.listCurrenciesTo() ?? [];
    if (isSameId(currencyTo, currency.id) && alternative) this.changeOrder({ currencyTo: alternative.id });
    if (triggerRateCalculation) await this.getLiveRate();
  }

  async setCurrencyTo(currency: Currency, triggerRateCalculation = true): Promise<void> {
    if (!this.currencies()?.length) return;
    const { amountTo, currencyFrom } = this.order();
    this.hasSelectedPair = true;
    this.changeOrder({ currencyTo: currency.id, amountTo: reformat(amountTo, currency) });
    const [alternative] = this.listCurrenciesFrom() ?? [];
    if (isSameId(currencyFrom, currency.id) && alternative) this.changeOrder({ currencyFrom: alternative.id });
    if (triggerRateCalculation) await this.getLiveRate();
  }

  /** Swaps the currencies. Each amount stays on its side, formatted for its new currency. */
  async swapCurrencies(): Promise<void> {
    const { currencyFrom, currencyTo, amountFrom, amountTo } = this.order();
    this.hasSelectedPair = true;
    this.changeOrder({
      currencyFrom: currencyTo,
      currencyTo: currencyFrom,
      amountFrom: this.isDecimalAllowedCurrencyTo() ? amountFrom : reformat(amountFrom, { isDecimal: false }),
      amountTo: this.isDecimalAllowedCurrencyFrom() ? amountTo : reformat(amountTo, { isDecimal: false }),
    });
    await this.getLiveRate();
  }

  interchangeCurrencies(): Promise<void> {
    return this.swapCurrencies();
  }

  listCurrenciesFrom(exLater?: boolean): Currency[] | undefined {
    return this.otherCurrencies()?.filter((currency) => exLater || currency.isPayinEnabled);
  }

  listCurrenciesTo(exLater?: boolean): Currency[] | undefined {
    return this.otherCurrencies()?.filter((currency) => exLater || currency.isPayoutEnabled);
  }

  currencyFrom(): Currency | null {
    return this.findCurrency(this.order().currencyFrom);
  }

  currencyTo(): Currency | null {
    return this.findCurrency(this.order().currencyTo);
  }

  shouldShowReverseIcon(): boolean {
    return !!this.currencyFrom()?.isPayoutEnabled && !!this.currencyTo()?.isPayinEnabled;
  }

  setRate(rate?: number | string): void {
    if (rate) this.enterRate(rate);
  }

  /** Sets the client's own rate as typed, which may be empty or incomplete. */
  enterRate(rate: number | string): void {
    this.ownRates.set(this.pair(), rate);
    this.changeOrder({ rate });
  }

  /** The client's own rate for the selected pair, if they have set one. */
  ownRate(): number | string | undefined {
    return this.ownRates.get(this.pair());
  }

  resetCustomRate(): void {
    this.changeOrder({ rate: this.originalRate() ?? 0 });
  }

  setAccountTo(id: CurrencyId): void {
    this.carryForwardBeneficiary = id;
  }

  setSellAmount(amount: number | string): void {
    this.changeOrder({ amountFrom: `${amount}` });
  }

  setBuyAmount(amount: number | string): void {
    this.changeOrder({ amountTo: `${amount}` });
  }

  setOrderExpiry(expiry: Date): void {
    this.changeOrder({ expiry });
  }

  /** Filters the keys of an amount field: only digits for currencies without decimals, any key for others. */
  checkDecimal(type: 'amountFrom' | 'amountTo', event: KeyboardEvent): boolean | null {
    const allowsDecimals =
      type === 'amountTo' ? this.isDecimalAllowedCurrencyTo() : this.isDecimalAllowedCurrencyFrom();
    return allowsDecimals ? null : /^\d$/.test(event.key);
  }

  /** Whether the sell amount breaks the minimum or maximum; sets a message if so. Also true until the limits have loaded. */
  minMaxAmountInfo(): boolean {
    const currency = this.currencies() && this.selectedCurrency();
    if (!currency) return true;
    const [minimum, maximum] = [currency.minimumTransactionAmount, currency.maximumTransactionAmount].map((limit) =>
      round(limit),
    );
    const amount = readTypedAmount(this.order().amountFrom) ?? 0;
    const brokenLimit =
      amount > (maximum || Infinity)
        ? (['Maximum', maximum] as const)
        : amount < minimum && (['Minimum', minimum] as const);
    if (!brokenLimit) return false;
    const [limitName, limit] = brokenLimit;
    const { countryName, currencyName, currencySymbol } = currency;
    this.invalidAmountMessage.set(
      `${limitName} transaction amount for <strong>${countryName}[${currencyName}]</strong> is <strong>${limit} ${currencySymbol}</strong>`,
    );
    this.showWarning.set(true);
    return true;
  }

  dailyLimitInfo(): boolean {
    const currency = this.currencies() && this.selectedCurrency();
    if (!Number(currency?.dailyLimit)) return false;
    const { dailyLimit, currencyName } = currency!;
    this.dailyLimitMessage.set(`Daily total transaction limit is <strong>${dailyLimit} ${currencyName}</strong><br>`);
    return true;
  }

  isAmountFormatCorrect(text: string): boolean {
    return isMalformed(text);
  }

  numberContainsOnlyZero(text: string): boolean {
    return isZero(text);
  }

  submit(): Promise<OrderResponse | undefined> {
    return this.place((order) => this.orders!.bookOnce(order));
  }

  /** `onLost` is called if the request failed without being refused. */
  quickWalletConversion(onLost: () => void): Promise<OrderResponse | undefined> {
    return this.place((order) => this.orders!.convertOnce(order), onLost);
  }

  /** Sends the order once: further calls do nothing until the response arrives. */
  private async place(
    send: (order: ConversionOrder) => Promise<OrderResponse>,
    onLost?: () => void,
  ): Promise<OrderResponse | undefined> {
    const rate = this.applyRate();
    if (this.isPlacing) return undefined;
    if (!rate) {
      const isOwnRate = this.customRate();
      this.toaster!.warning(
        isOwnRate ? 'Enter your rate first.' : 'There is no rate for this pair yet. Please try again.',
      );
      return undefined;
    }
    if (this.profile()?.company?.isKYBDone === false) {
      this.toaster!.warning('Please complete your KYC and profile to use LumraFX platform');
      return undefined;
    }
    this.isPlacing = true;
    this.loader!.setBusy();
    try {
      return await send(this.payload(rate));
    } catch (failure) {
      const message = messageOf(failure);
      if (isResponseLost(failure) || failure instanceof ConnectionFailure) onLost?.();
      if (message.includes('FX Rate has expired')) this.refusedToken.set(this.lfx_token() ?? '');
      if (message.includes('Daily')) this.toaster!.info(message);
      else this.toaster!.error(message);
      return undefined;
    } finally {
      this.isPlacing = false;
      this.loader!.unsetBusy();
    }
  }

  private payload(rate: number): ConversionOrder {
    const order = this.order();
    return {
      ...order,
      amountFrom: plainAmount(order.amountFrom) ?? '',
      amountTo: plainAmount(order.amountTo) ?? '',
      rate,
      isLiveRate: !this.customRate(),
      expiry: order.expiry ?? new Date(now() + 2 * HOUR),
      customRate: readTypedAmount(order.rate),
      preselectPayment: this.carryForwardBeneficiary,
      customReferenceLabel: this.customReferenceLabel,
      lfx_token: this.lfx_token(),
    };
  }

  private pair(): string {
    const { currencyFrom, currencyTo } = this.order();
    return `${currencyFrom}/${currencyTo}`;
  }

  private changeOrder(fields: Partial<ConversionOrder>): void {
    this.order.update((order) => ({ ...order, ...fields }));
  }

  private findCurrency(id: CurrencyId): Currency | null {
    return this.currencies()?.find((currency) => isSameId(currency.id, id)) ?? null;
  }

  private otherCurrencies(): Currency[] | undefined {
    const { currencyFrom, currencyTo } = this.order();
    return this.currencies()?.filter(({ id }) => !isSameId(id, currencyFrom) && !isSameId(id, currencyTo));
  }

  /** Applies the client's default pair once, unless they have chosen currencies, typed an amount or got a quote. */
  private applyDefaults(): boolean {
    const { currencyFromId, currencyToId } = this.profile()?.profileSettings?.defaultCurrencies ?? {};
    if (this.defaultsApplied || !currencyFromId || !currencyToId) return false;
    this.defaultsApplied = true;
    const { amountFrom, amountTo } = this.order();
    if (this.hasSelectedPair || amountFrom || amountTo || this.originalRate()) return false;
    this.changeOrder({ currencyFrom: currencyFromId, currencyTo: currencyToId });
    return true;
  }

  private preselect(): void {
    const list = this.currencies()!;
    const from = this.order().currencyFrom || list.find((currency) => currency.isPayinEnabled)?.id || '';
    const to =
      this.order().currencyTo ||
      list.find((currency) => !isSameId(currency.id, from) && currency.isPayoutEnabled)?.id ||
      '';
    this.changeOrder({ currencyFrom: from, currencyTo: to });
  }

  /** Replaces currencies given by code with their IDs. */
  private resolveCodes(): void {
    const idOf = (idOrCode: CurrencyId) =>
      /^\d/.test(`${idOrCode}`)
        ? idOrCode
        : (this.currencies()?.find(({ currencyName }) => currencyName === idOrCode)?.id ?? idOrCode);
    const { currencyFrom, currencyTo } = this.order();
    this.changeOrder({ currencyFrom: idOf(currencyFrom), currencyTo: idOf(currencyTo) });
  }

  /** Reads a typed amount. The order button stays disabled until the amount has passed all checks. */
  private readTyped(text: string, invalidFormat: WritableSignal<string | null>): number | undefined {
    const malformed = !!text.trim() && isMalformed(text);
    invalidFormat.set(malformed ? MALFORMED : null);
    this.fees.set(0);
    this.disableExchangeButton.set(true);
    return malformed ? undefined : readTypedAmount(text);
  }

  private applyRate(): number | undefined {
    this.lumraRate.set(this.customRate() ? readTypedAmount(this.order().rate) || undefined : this.rateAfterSpread());
    return this.lumraRate();
  }

  private clearRate(): void {
    for (const field of [this.lumra_rate, this.finalFee, this.originalRate, this.rateAfterSpread, this.lumraRate])
      field.set(undefined);
    if (!this.customRate()) this.disableExchangeButton.set(true);
  }

  /** When the pair changes, clears what belongs to the previous one, and returns to the client's own rate for the new one. */
  private changePair(pair: string): void {
    // A rate may have been entered before the currencies were known.
    if (!this.quotedPair) this.setRate(this.order().rate);
    else if (this.quotedPair !== pair) {
      for (const field of [this.unitSpread, this.lfx_token, this.selectedCurrency, this.otherCurrency])
        field.set(undefined);
      const rate = (this.customRate() && this.ownRate()) || 0;
      this.changeOrder({ rate, ...(this.isBuyAmountTyped ? { amountFrom: '' } : { amountTo: '' }) });
    }
    this.quotedPair = pair;
  }

  private applyQuote(quote: LiveQuote, from: { currency: Currency }, to: { currency: Currency }): void {
    const [rate, rateAfterSpread] = [Number(quote.rate), Number(quote.rateAfterSpread)];
    this.lumra_rate.set(Math.min(rate, rateAfterSpread));
    if (!this.customRate() || !this.order().rate) this.changeOrder({ rate });
    this.originalRate.set(rate);
    this.unitSpread.set(Number(quote.unitSpread));
    this.rateAfterSpread.set(rateAfterSpread);
    this.divison.set(rateAfterSpread / rate);
    this.finalFee.set((1 - rateAfterSpread / rate) * 100);
    this.selectedCurrency.set(from.currency);
    this.lfx_token.set(quote.lfx_token);
    this.otherCurrency.set(to.currency);
  }
}

/** Formats a typed amount with the decimals of another currency. Text that isn't a number stays as it is. */
function reformat(text: string, currency: Pick<Currency, 'isDecimal'>): string {
  const amount = readTypedAmount(text);
  return amount === undefined ? text : fixed(amount, decimalsOf(currency));
}
