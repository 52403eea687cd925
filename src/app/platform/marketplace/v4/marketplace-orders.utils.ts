import { DestroyRef, WritableSignal, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { addHours } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { now } from '@brio/now';
import { PanelService } from '@brio/panel.service';
import { ConversionUtils } from '@app/domain/orders/conversion.utils';
import { FixerService } from '@app/domain/orders/fixer.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { LoaderService } from '@app/core/notices/loader.service';
import { type LockInRule, LockInRuleService } from '@app/domain/marketplace/lock-in-rule.service';
import { MarketplaceConstants, type TradeSource } from '@app/domain/marketplace/marketplace.constants';
import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import type { ConvertOptions } from '@app/domain/wallets/send.options';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSameId } from '@app/core/lists/by.id';
import { LockinInfoState, lockIn } from '@app/domain/marketplace/lock.in';
import { type MarketplaceOrder, toMarketplaceOrder } from '@app/domain/marketplace/marketplace.order';
import { amountText, fixed, multiply, readTypedAmount, readAmount } from '@app/core/format/amount';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { OrderService } from '@app/domain/orders/order.service';
import { MarketplaceConfirmation } from './confirm-modal.component';

/** Only ID and name at first; the whole record once it's loaded. */
type TradeCurrency = Pick<Currency, 'id' | 'currencyName'> & Partial<Currency>;

interface Balance {
  total: number;
  available: number;
  /** The name of the wallet that pays. Clients can't choose another one for a trade. */
  name?: string;
}

const { CUSTOM_CURRENCY_LIST, EXPIRY_TIME_VALUES, SOURCE_UTILS, TRADE_COMPONENTS } = MarketplaceConstants;
const noBalance: Balance = { total: 0, available: 0 };
const DOLLARS: TradeCurrency = { id: 1, currencyName: 'USD' };
const NAIRA: TradeCurrency = { id: 6, currencyName: 'NGN' };

/**
 * A trade or bid while a screen prepares it: the pair, the amounts at the client's own rate, the balance, and what is locked
 * while it's open. Each screen creates its own instance in an injection context; it's cleaned up with the screen.
 */
export class MarketplaceOrdersUtils {
  readonly expiryTimeValues = EXPIRY_TIME_VALUES;
  readonly selectedExpiryTime = signal(EXPIRY_TIME_VALUES[0].value);

  readonly currencyFromSelector = signal(DOLLARS);
  readonly currencyToSelector = signal(NAIRA);
  readonly sellAmount = signal('');
  /** The client's own rate: units bought per unit sold. */
  readonly currentRateToDisplay = signal('');
  readonly buyAmount = computed(() => {
    const [sell, rate] = [readTypedAmount(this.sellAmount()), readTypedAmount(this.currentRateToDisplay())];
    if (!sell || !rate) return '';
    const amount = multiply(sell, rate);
    return decimalsOf(this.currencyToSelector()) ? `${amount}` : fixed(amount, 0);
  });
  /** The rate before and after the currencies were last swapped. */
  private lastSwap?: { from: string; to: string };
  readonly reverseToDisplay = computed(() => reverse(this.currentRateToDisplay()));

  /** `undefined` until it's loaded. */
  private readonly wallet = signal<Balance | undefined>(undefined);
  readonly balance = computed(() => this.wallet()?.available ?? 0);
  readonly totalBalance = computed(() => this.wallet()?.total ?? 0);
  readonly isBalanceKnown = computed(() => !!this.wallet());
  /** Until the balance has loaded, nobody can say what the wallet covers. */
  readonly isBalanceLoading = signal(false);
  readonly walletName = computed(() => this.wallet()?.name ?? `your ${this.lockedCurrency().currencyName} wallet`);
  private readonly lockInRule = signal<LockInRule>({});
  readonly offerAmount = signal<number | string>(0);
  readonly lockedPercent = computed(() =>
    this.isTrade ? this.lockInRule().tradeLockedPercent : this.lockInRule().offerLockedPercent,
  );
  /** For this bid, so only the excess has to be available. */
  readonly alreadyLocked = signal(0);
  private readonly lock = computed(() =>
    this.isTrade
      ? lockIn(this.sellAmount(), this.lockedPercent(), this.balance())
      : lockIn(this.offerAmount(), this.lockedPercent(), this.balance() + this.alreadyLocked()),
  );
  readonly amountToLock = computed(() => this.lock().amount);
  readonly lockinInfoState = computed(() => this.lock().state);
  readonly isSufficient = computed(() => {
    if (!this.isBalanceKnown()) return true;
    // A bid can also be paid by bank transfer, so the wallet only has to cover the locked share.
    return this.isTrade ? this.lock().isSufficient : this.lock().state !== LockinInfoState.Danger;
  });

  /** Other businesses' trades that sell what this one buys. */
  readonly activeOrders = signal<MarketplaceOrder[] | undefined>(undefined);
  readonly totalOrders = signal(0);
  readonly currentPage = signal(1);
  readonly customPageSize = signal(10);
  readonly isLoading = signal(false);
  readonly failure = signal('');
  private isBusy = false;
  private latestListRequest = 0;
  private latestWalletRequest = 0;
  private latestRuleRequest = 0;

  private readonly store = inject(Store);
  private readonly fixer = inject(FixerService);
  private readonly toaster = inject(ToasterService);
  private readonly loader = inject(LoaderService);
  private readonly wallets = inject(WalletService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly panels = inject(PanelService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly hasLeftPage = watchPageLeave();
  private readonly lockInRules = inject(LockInRuleService);
  private readonly confirmation = inject(MarketplaceConfirmation);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  private readonly loggedInUser = this.store.selectSignal(getUserProfileData);
  private readonly isTrade: boolean;

  /** The currencies that can be traded. */
  readonly whitelistedCurrencies = computed(() =>
    this.currencies().filter(({ currencyName }) => CUSTOM_CURRENCY_LIST.some(({ name }) => name === currencyName)),
  );

  readonly conversionUtils = new ConversionUtils(
    this.store,
    this.wallets,
    this.fixer,
    this.toaster,
    this.loader,
    inject(OrderService),
  );

  /** `onPlaced` is called once a trade is on the marketplace. */
  constructor(
    private readonly source: TradeSource,
    private readonly onPlaced: () => void = () => undefined,
  ) {
    this.isTrade = TRADE_COMPONENTS.includes(source);
    this.destroyRef.onDestroy(() => this.conversionUtils.destroy());
    onMoneyMoved(() => void this.getWalletDetails(this.lockedCurrency().id));
  }

  /** Starts with what the caller knows about the trade. */
  async setInitialData(options: ConvertOptions = {}): Promise<void> {
    const { currencyFromProp: from, currencyToProp: to, amountFromProp, rateProp } = options;
    if (from) this.currencyFromSelector.set(from);
    if (to) this.currencyToSelector.set(to);
    // If both sides have the same currency, the side that wasn't given changes.
    if (isSameId(this.currencyFromSelector().id, this.currencyToSelector().id))
      (from ? this.currencyToSelector : this.currencyFromSelector).update(({ id }) =>
        isSameId(id, DOLLARS.id) ? NAIRA : DOLLARS,
      );
    this.sellAmount.set(`${amountFromProp ?? ''}`);
    this.currentRateToDisplay.set(`${rateProp ?? ''}`);
    this.conversionUtils.customRate.set(true);
    this.readWallet();
    await this.conversionUtils.init(false);
    for (const side of [this.currencyFromSelector, this.currencyToSelector])
      side.set((await this.findCurrency(side().id)) ?? side());
    await this.pairChanged();
  }

  /** Selecting the other side's currency swaps the two, unless `isSwappable` is false. */
  async setCurrencyFrom(id: number | string, { isSwappable = true } = {}): Promise<void> {
    if (isSwappable && isSameId(this.currencyToSelector().id, id)) return this.interchange();
    if (!(await this.selectCurrency(this.currencyFromSelector, id))) return;
    this.readWallet();
    await this.pairChanged();
  }

  async setCurrencyTo(id: number | string, { isSwappable = true } = {}): Promise<void> {
    if (isSwappable && isSameId(this.currencyFromSelector().id, id)) return this.interchange();
    if (await this.selectCurrency(this.currencyToSelector, id)) await this.pairChanged();
  }

  /** Swaps the two currencies. The amount stays the same, and the rate is inverted. */
  async interchange(): Promise<void> {
    const [from, to] = [this.currencyFromSelector(), this.currencyToSelector()];
    const [rate, lastSwap] = [this.currentRateToDisplay(), this.lastSwap];
    // Swapping back restores the original rate, without rounding errors.
    this.currentRateToDisplay.set(lastSwap && lastSwap.to === rate ? lastSwap.from : this.reverseToDisplay());
    this.lastSwap = { from: rate, to: this.currentRateToDisplay() };
    this.currencyFromSelector.set(to);
    this.currencyToSelector.set(from);
    this.readWallet();
    await this.pairChanged();
  }

  onSellAmountChange(amount: string): void {
    this.sellAmount.set(amount);
  }

  /** Whether the wallet can pay the whole bid at once. */
  covers(amount: number): boolean {
    return this.isBalanceKnown() && this.balance() + this.alreadyLocked() >= amount;
  }

  setOfferAmount(amount: number | string): void {
    this.offerAmount.set(amount);
  }

  /** Loads the balance of the wallet in a currency. */
  async getWalletDetails(currencyId?: number | string): Promise<void> {
    if (!currencyId) return;
    const request = ++this.latestWalletRequest;
    const isLatest = () => request === this.latestWalletRequest;
    this.isBalanceLoading.set(true);
    try {
      const { wallet } = await firstValueFrom(this.wallets.getWalletDetails(Number(currencyId)));
      const balance = wallet && (await this.wallets.getWalletBalance(wallet));
      if (!isLatest()) return;
      if (!balance)
        this.toaster.warning(
          `Wallet not found for ${(await this.findCurrency(currencyId))?.currencyName ?? 'this'} currency`,
        );
      this.wallet.set(
        balance
          ? {
              total: readAmount(balance.totalBalance),
              available: readAmount(balance.availableBalance),
              name: wallet.customReferenceLabel || undefined,
            }
          : noBalance,
      );
    } catch (failure) {
      if (!isLatest()) return;
      // The previous balance may be out of date.
      this.wallet.set(undefined);
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    } finally {
      if (isLatest()) this.isBalanceLoading.set(false);
    }
  }

  /** Loads which share of a trade or bid in this currency is locked. */
  async loadLockedPercentage(currencyId?: number | string): Promise<void> {
    if (!currencyId) return;
    const request = ++this.latestRuleRequest;
    const response = await this.lockInRules.getLockInRule(currencyId).catch(() => undefined);
    if (response && request === this.latestRuleRequest) this.lockInRule.set(response.response ?? {});
  }

  /**
   * Offers the platform's own rate if it's better. Otherwise, or if that is declined, asks for confirmation and places the trade.
   */
  async bookOrder(): Promise<void> {
    void Mparticle.track(
      UserJourney.FX_CONVERSIONS,
      UserSubJourney.OTC_TRADES,
      Page.MARKETPLACE,
      'NEW_TRADE_BOOK_ORDER',
    );
    const [from, to] = [this.currencyFromSelector(), this.currencyToSelector()];
    if (from.id === to.id) return this.toaster.error('Buy and Sell currency can not be same.');
    // While the balance is unknown, so is how much can be sold.
    if (!this.isBalanceKnown()) await this.getWalletDetails(from.id);
    if (!this.isBalanceKnown() || !this.isSufficient()) return;
    try {
      const { rateAfterSpread } = await this.fixer.getLiveRate(from as Currency, to as Currency);
      if (this.hasLeftPage()) return;
      if (readAmount(rateAfterSpread) > readAmount(this.currentRateToDisplay())) this.offerLumraRate();
      else this.confirmationModal();
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }

  setBusy(): void {
    this.isBusy = true;
  }

  unsetBusy(): void {
    this.isBusy = false;
  }

  /** Loads the trades that match the pair. Stale responses are dropped. */
  async refresh(): Promise<void> {
    if (this.isBusy) return;
    const request = ++this.latestListRequest;
    this.isLoading.set(true);
    this.failure.set('');
    const isBooking = this.source === SOURCE_UTILS.bookTrade;
    const opposite = {
      currencyFromId: this.currencyToSelector().id,
      currencyToId: this.currencyFromSelector().id,
      myOrder: false,
    };
    const query = { expired: false, customPageSize: this.customPageSize(), page: this.currentPage(), listAll: false };
    try {
      const response = await this.wallets.getMarketplaceDataV2<Order>({ ...query, ...(isBooking && opposite) });
      if (request !== this.latestListRequest) return;
      this.activeOrders.set([...response.items].map((order) => toMarketplaceOrder(order, this.loggedInUser(), true)));
      this.totalOrders.set(response.metadata?.total ?? 0);
    } catch (failure) {
      if (request !== this.latestListRequest) return;
      this.activeOrders.set([]);
      this.failure.set(messageOf(failure));
    } finally {
      if (request === this.latestListRequest) this.isLoading.set(false);
    }
  }

  onPageChange(page: number): Promise<void> {
    this.currentPage.set(page);
    return this.refresh();
  }

  pageSizeChanged(size: number): Promise<void> {
    this.customPageSize.set(size);
    return this.onPageChange(1);
  }

  private offerLumraRate(): void {
    this.confirmation.confirm(
      {
        fromComponent: 'new-order-lumra-rate',
        heading: 'Better Lumra Rate',
        content:
          'This Price is not as good as Lumra Rate. Accept to place trade at Lumra Rate and Decline to place trade at your desired rate.',
        buttonLabel: 'Accept',
        action: async () => this.acceptLumra(),
      },
      () => this.confirmationModal(),
    );
  }

  private confirmationModal(): void {
    this.confirmation.confirm({
      fromComponent: 'new-order-placed',
      content: `Are you sure you want to continue with this trade? ${this.summary()}`,
      action: () => this.submit(),
    });
  }

  private summary(): string {
    const [sold, bought] = [
      amountText(this.sellAmount(), this.currencyFromSelector().currencyName),
      amountText(this.buyAmount(), this.currencyToSelector().currencyName),
    ];
    return `You pay ${sold} from ${this.walletName()} and get ${bought}, once another business accepts.`;
  }

  /** Converts between the client's own wallets instead of posting a trade. */
  private acceptLumra(): void {
    const [currency, currencyTo] = [this.currencyFromSelector(), this.currencyToSelector()].map(
      ({ currencyName }) => currencyName,
    );
    const amount = readTypedAmount(this.sellAmount());
    this.walletPanels.sendMoneyV4({
      name: 'new-send-money-within-wallets',
      fromWallet: true,
      currency,
      currencyTo,
      amount,
    });
    this.clear();
  }

  /** Resolves to `false` if nothing was placed. */
  private async submit(): Promise<boolean> {
    const [amount, rate] = [readTypedAmount(this.sellAmount()), readTypedAmount(this.currentRateToDisplay())];
    this.trackGA(GA_EVENTS.CLICK);
    if (!amount || !rate) {
      this.toaster.warning('Please enter conversion amount and selling amount');
      this.trackGA(GA_EVENTS.FAILURE);
      return false;
    }
    await this.updateConversionPair();
    this.conversionUtils.setSellAmount(amount);
    this.conversionUtils.setRate(rate);
    this.conversionUtils.calculateSpread();
    this.conversionUtils.setOrderExpiry(addHours(now(), this.selectedExpiryTime()));
    if (!(await this.conversionUtils.submit())) return false;

    this.toaster.success('Trade placed successfully');
    this.trackGA(GA_EVENTS.SUCCESS);
    if (this.destroyRef.destroyed) return true;
    this.clear();
    // Called first, as a closed panel can't notify its opener any more.
    this.onPlaced();
    this.panels.closeAll();
    if (this.source === SOURCE_UTILS.bookTrade) void this.router.navigateByUrl('/platform/marketplace/active');
    this.trackGA(GA_EVENTS.CLOSE);
    return true;
  }

  private clear(): void {
    this.sellAmount.set('');
    this.currentRateToDisplay.set('');
  }

  /** Reloads what depends on the pair: the quote, and the trades that match it. */
  private async pairChanged(): Promise<void> {
    this.currentPage.set(1);
    const quote = this.updateConversionPair().then(() => this.conversionUtils.getLiveRate());
    await Promise.all([quote, this.source === SOURCE_UTILS.bookTrade && this.refresh()]);
  }

  private async updateConversionPair(): Promise<void> {
    await this.conversionUtils.setCurrencyFrom(this.currencyFromSelector() as Currency, false);
    await this.conversionUtils.setCurrencyTo(this.currencyToSelector() as Currency, false);
  }

  /** Loads everything about the wallet in another currency. The previous balance isn't shown in the meantime. */
  readWallet(id: number | string = this.currencyFromSelector().id): void {
    this.wallet.set(undefined);
    void this.getWalletDetails(id);
    void this.loadLockedPercentage(id);
  }

  /** Returns whether the currency has changed. The rate is then cleared, as it belonged to the previous pair. */
  private async selectCurrency(side: WritableSignal<TradeCurrency>, id: number | string): Promise<boolean> {
    const currency = await this.findCurrency(id);
    if (!currency || currency.id === side().id) return false;
    side.set(currency);
    this.currentRateToDisplay.set('');
    return true;
  }

  private async findCurrency(id: number | string): Promise<Currency | undefined> {
    await this.wallets.getCurrencies();
    return this.currencies().find((currency) => isSameId(currency.id, id));
  }

  /** A trade locks the currency it sells, a bid the currency it pays. */
  lockedCurrency(): TradeCurrency {
    return this.isTrade ? this.currencyFromSelector() : this.currencyToSelector();
  }

  private trackGA(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.CONVERT_MONEY_SIDE_PANEL_SUBMIT, action, GA_LABEL.CONVERT_MONEY_SIDE_PANEL);
  }
}

/** Shown before the client accepts something that the wallet doesn't cover, or may not cover. */
export const shortfallNotice = (amount: string, isBalanceKnown: boolean) =>
  isBalanceKnown
    ? `Your wallet does not have enough available to settle this at once: ${amount} is still to be sent. The payment opens next.`
    : `We could not read your balance. If your wallet has ${amount} available, it is paid at once. Otherwise, the payment opens next.`;

function reverse(rate: string): string {
  const number = readTypedAmount(rate);
  return number ? `${Number((1 / number).toPrecision(9))}` : '';
}
