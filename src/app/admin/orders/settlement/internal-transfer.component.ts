import {
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { countdown } from '@app/core/helpers/countdown';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { rateText } from '@app/domain/currencies/rate.text';
import { updateOrder } from '@app/domain/orders/admin.orders.action';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { orderObstacle } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { OrderUtils, quotedPair } from '@app/domain/orders/order.utils';
import { AdminService } from '@app/domain/people/admin.service';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { now } from '@brio/now';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { LiquidityService, type LiquidityTopUpRecord } from '../../treasury/liquidity.service';
import { type EscrowQuote, MANUALLY, methodOptions, quoteOf } from './escrow.methods';
import type { OrderActions } from './order.actions';
import { earlierConversionWarning } from './earlier.conversion.warning';

type Stage = 'fresh' | 'quote' | 'manual' | 'executed';

const EXPIRED = 'Quote expired, please click on "Get Quote" to get live rate';
const captions: Record<Stage, string> = { fresh: '', quote: 'Current', manual: 'Manual', executed: 'Executed' };

/** Converts what a client has paid in, at a vendor's live quote or from currency that the platform has bought in advance. */
@Component({
  selector: 'app-internal-transfer',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioSelectComponent, BrioStateComponent],
  host: { class: 'block' },
  templateUrl: './internal-transfer.component.html',
})
export class InternalTransferComponent {
  readonly order = input.required<Order>();
  /** Whether the operator may change this order. Defaults to the `writeExchangeNow` permission. */
  readonly canWrite = input<boolean>();
  /** The best vendors for this conversion, in words. */
  readonly bestVendors = input('');
  /** Whether the routing queue converts the order. Doing it by hand as well would convert it twice. */
  readonly isQueued = input(false);
  /** Whether the conversion is the next step. */
  readonly isNext = input(false);
  /** Checks that the order is unchanged since it was shown, and in no queue that would do the same. */
  readonly recheck = input.required<OrderActions['recheck']>();
  readonly onOrderModifiedCallback = output<{ order: Order }>();

  private readonly admin = inject(AdminService);
  private readonly liquidity = inject(LiquidityService);
  private readonly orders = inject(OrderService);
  private readonly store = inject(Store);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly money = moneyActionsOf(() => this.order().id);
  private readonly destroyRef = inject(DestroyRef);
  private readonly hasLeftPage = watchPageLeave();
  private readonly canExchange = inject(AppDataService).checkIfPermissionExist(CorePermission.writeExchangeNow);
  protected readonly allowExchangeNowActions = computed(() => this.canWrite() ?? this.canExchange);

  /** Once the order is paid out, nothing is converted any more; only the records can be corrected, by hand. */
  protected readonly methods = computed(() =>
    methodOptions.filter(
      ({ value }) => !orderObstacle(this.order(), value === MANUALLY ? 'convert by hand' : 'convert'),
    ),
  );
  protected readonly stage = signal<Stage>('fresh');
  readonly canReset = computed(
    () => this.stage() === 'executed' && this.allowExchangeNowActions() && !orderObstacle(this.order(), 'reset rates'),
  );
  protected readonly exchangeMethod = linkedSignal({
    source: computed(() => [this.order().id, this.methods().length].join()),
    // `methods()` changes whenever the order is reloaded, which must not reset the selected vendor.
    computation: () => untracked(this.methods)[0]?.value ?? MANUALLY,
  });
  protected readonly executedRate = signal<number | null>(null);
  private readonly quote = signal<EscrowQuote | null>(null);
  private readonly seconds = countdown();
  private expiryTimer?: ReturnType<typeof setTimeout>;
  protected readonly quoteExpiry = computed(() => (this.quote() ? this.seconds.secondsLeft() : null));
  protected readonly isLoadingQuote = signal(false);
  protected readonly busy = this.money.busy;
  /** `null` until loaded. */
  protected readonly vendors = signal<readonly LiquidityTopUpRecord[] | null>(null);
  /** Why the top-ups did not load. */
  protected readonly vendorsError = signal('');
  protected readonly activeVendorId = signal<number | null>(null);
  protected readonly vendorOptions = computed(() =>
    (this.vendors() ?? []).map(({ id, reference, provider, sellRate }) => ({
      name: reference || 'No deal code',
      value: id,
      detail: [provider?.providerName, sellRate].filter(Boolean).join(', '),
    })),
  );

  /** Warning that a vendor has already converted the order: resetting its rates doesn't undo that. */
  protected readonly conversionWarning = computed(() => earlierConversionWarning(this.order()));
  protected readonly profit = computed(() => {
    const executedRate = this.executedRate();
    return executedRate ? OrderUtils.getProfit({ ...this.order(), executedRate }) : null;
  });
  protected readonly rateLabel = computed(() => captions[this.stage()]);
  protected readonly figures = computed(() => {
    const [order, rate, profit] = [this.order(), this.executedRate(), this.profit()];
    const pair = quotedPair(order);
    return {
      sold: amountText(fxAmount(order), order.currencyFrom.currencyName),
      client: rateText(OrderUtils.getRate(order), pair),
      rate: !rate ? '-' : rateText(rate, pair),
      profit: profit === null ? '-' : amountText(profit, order.currencyTo.currencyName),
      isLoss: (profit ?? 0) < 0,
      vendor: methodOptions.find(({ value }) => value === this.quote()?.method)?.name,
    };
  });

  /**
   * What a quote or a selected top-up depends on. Other changes to the order, such as a message to the client, leave them as
   * they are. Once the queue converts the order, they are useless.
   */
  private readonly version = computed(() => {
    const { id, status, transactionState, archive, executedRate, amountFrom, amountTo } = this.order();
    return [id, status, transactionState, !!archive, executedRate, amountFrom, amountTo, this.isQueued()].join();
  });
  /** ID of the order on screen; responses for other orders are dropped. */
  private shownId?: Order['id'];
  private latestRequest = 0;

  constructor() {
    effect(() => {
      this.version();
      untracked(() => this.show(this.order()));
    });
    this.destroyRef.onDestroy(() => clearTimeout(this.expiryTimer));
  }

  /** Discards the quote, even one that is still loading, as it belongs to the previous vendor. */
  onChangeOption(value: string): void {
    if (value === this.exchangeMethod()) return;
    this.exchangeMethod.set(value);
    this.resetTo({ ...this.order(), executedRate: null });
    this.executedRate.set(null);
  }

  async getQuote(): Promise<void> {
    const [method, order, requestNumber] = [this.exchangeMethod(), this.order(), ++this.latestRequest];
    if (method === MANUALLY) return this.seManually();
    const { currencyFrom, currencyTo, amountTo } = order;
    const query = {
      conversionType: method,
      currencyFrom: currencyFrom.currencyName,
      currencyTo: currencyTo.currencyName,
      amount: readAmount(amountTo),
    };
    const isLate = () => requestNumber !== this.latestRequest || this.destroyRef.destroyed;
    this.loader.setBusy();
    this.isLoadingQuote.set(true);
    try {
      const response = await firstValueFrom(this.admin.getAllEscrowRates(query));
      if (!isLate()) this.showQuote(quoteOf(method, response));
    } catch (failure) {
      if (!isLate()) this.toaster.warning(messageOf(failure));
    } finally {
      if (!isLate()) this.isLoadingQuote.set(false);
      this.loader.unsetBusy();
    }
  }

  /** The quote may expire while the dialog is open. */
  showConvertDialog(): void {
    const quote = this.quote();
    this.confirmation.showWithCode({
      text: 'convert the funds now',
      summary: [this.conversionText(), this.conversionWarning()].filter(Boolean).join('. '),
      confirmLabel: `Convert ${this.figures().sold}`,
      isSidePanel: true,
      callback: (code) => this.convert(quote, code),
    });
  }

  async convert(quote: EscrowQuote | null, code: ConfirmationCode): Promise<void> {
    if (!quote || quote !== this.quote() || quote.endsAt <= now()) return this.expireQuote(quote);
    const { id } = this.order();
    const terms = { exchangeMethod: quote.method, ...(quote.id && { quoteId: quote.id }) };
    try {
      const order = await this.runConversion(id, { by: quote.method, rate: quote.rate }, (seen) =>
        firstValueFrom(this.admin.convertFromEscrow(seen, terms, code)),
      );
      this.applyOrder(order, 'Conversion processed successfully');
    } catch (failure) {
      // The quote was kept past its expiry while it was unclear whether it had been used.
      if (this.quote() === quote && quote.endsAt <= now()) this.expireQuote(quote);
      throw failure;
    }
  }

  async seManually(): Promise<void> {
    this.clearQuote();
    this.executedRate.set(null);
    this.stage.set('manual');
    await this.getAvailableVendors();
  }

  /**
   * Shows the selected top-up's rate, at which the order will be converted. If the top-up was paid in another currency,
   * only the back end knows the rate.
   */
  getVendorRate(id: number | null): void {
    this.activeVendorId.set(id);
    const vendor = this.vendors()?.find((topUp) => topUp.id === id);
    const isSameCurrency = `${vendor?.currencyFromId}` === `${this.order().currencyFromId}`;
    this.executedRate.set(vendor && isSameCurrency ? vendor.sellRate : null);
  }

  async saveManualRate(): Promise<void> {
    if (this.busy()) return;
    const [only, ...others] = this.vendors() ?? [];
    if (only && !others.length) this.getVendorRate(only.id);
    const [{ id }, rate, vendorId] = [this.order(), this.executedRate(), this.activeVendorId()];
    if (!vendorId) return this.toaster.warning('Please enter valid vendor');
    await this.runWithLoader(async () => {
      const order = await this.runConversion(id, { by: vendorId, rate }, (seen) =>
        firstValueFrom(this.admin.saveConversionRate(seen, vendorId)),
      );
      this.applyOrder({ ...order, executedRate: order.executedRate ?? rate ?? 0 }, 'Executed rate saved successfully');
    });
  }

  showResetDialog(): void {
    this.confirmation.confirm({
      text: 'reset the rates',
      summary: `${this.conversionText()}. This only changes our own books: what a vendor has converted stays converted.`,
      cancelLabel: 'Keep rates',
      callback: () => this.resetRates(),
    });
  }

  private conversionText(): string {
    const { reference, userRecord } = this.order();
    return `${this.figures().sold} for ${userRecord?.company?.companyName ?? 'the client'}, order ${reference}`;
  }

  /** The order stays converted until the reset succeeds; otherwise it could be converted twice. */
  async resetRates(): Promise<void> {
    if (this.busy()) return;
    const { id, reference } = this.order();
    await this.runWithLoader(async () => {
      const { order } = await this.money.run<{ order: Order }, Seen<string>>({
        record: ['order', id],
        check: () => this.recheck()(reference, 'payout'),
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.liquidity.undoTopUpBalance({ reference: seen })),
        resultIfDone: async () => {
          const response = await firstValueFrom(this.orders.getOrderByID(id));
          return response.order.executedRate ? undefined : response;
        },
        message: 'Order reset successful',
      });
      this.applyOrder(order, 'Order reset successful');
    });
    if (id === this.shownId) await this.getAvailableVendors();
  }

  async getAvailableVendors(): Promise<void> {
    const { id, currencyFrom, currencyTo, amountTo, isLiveRate } = this.order();
    const { currencyFromId = currencyFrom.id, currencyToId = currencyTo.id } = this.order();
    const query = { currencyFromId, currencyToId, transactionAmount: amountTo, isLiveRate };
    this.vendorsError.set('');
    // An empty list says nothing about the top-ups there are now.
    this.vendors.update((vendors) => (vendors?.length ? vendors : null));
    this.loader.setBusy();
    try {
      const { availableTopups } = await firstValueFrom(this.liquidity.getAvailableVendors(query));
      if (id !== this.shownId) return;
      this.vendors.set(availableTopups);
      if (!availableTopups.some((topUp) => topUp.id === this.activeVendorId())) this.activeVendorId.set(null);
    } catch (failure) {
      if (id === this.shownId) this.vendorsError.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Both ways of converting an order count as the same action, so neither can start while the other is running. */
  private async runConversion(
    id: Order['id'],
    details: object,
    send: (seen: Seen<Order['id']>) => Promise<{ order: Order; rate?: number }>,
  ): Promise<Order> {
    const { order, rate } = await this.money.run<{ order: Order; rate?: number }, Seen<Order['id']>>({
      record: ['order', id],
      details,
      check: () => this.recheck()(id, 'conversion'),
      send,
      resultIfDone: async () => {
        const response = await firstValueFrom(this.orders.getOrderByID(id));
        return response.order.executedRate ? response : undefined;
      },
      message: ({ order }) => `Order ${order.reference} has been converted`,
    });
    return { ...order, executedRate: order.executedRate ?? rate };
  }

  /** Applies the order after an action: always to the lists, but to this widget and its host only if they still show it. */
  private applyOrder(order: Order, message: string): void {
    this.store.dispatch(updateOrder({ order }));
    if (this.hasLeftPage() || order.id !== this.shownId) return;
    this.resetTo(order);
    this.onOrderModifiedCallback.emit({ order });
    this.toaster.success(message);
  }

  private show(order: Order): void {
    if (order.id !== this.shownId) {
      this.shownId = order.id;
      this.vendors.set(null);
      this.vendorsError.set('');
      this.executedRate.set(null);
    }
    this.resetTo(order);
  }

  /** Resets the widget to the order's state in the back end. */
  private resetTo({ executedRate }: Order): void {
    this.latestRequest++;
    this.isLoadingQuote.set(false);
    this.clearQuote();
    this.activeVendorId.set(null);
    const rate = readAmount(executedRate);
    const isExecuted = executedRate !== null && executedRate !== undefined && !Number.isNaN(rate);
    if (!isExecuted || rate) this.executedRate.set(isExecuted ? rate : null);
    this.stage.set(isExecuted ? 'executed' : 'fresh');
  }

  private showQuote(quote: EscrowQuote): void {
    const lifetime = quote.endsAt - now();
    clearTimeout(this.expiryTimer);
    this.executedRate.set(quote.rate);
    this.quote.set(quote);
    this.stage.set('quote');
    this.seconds.start(Math.max(0, Math.round(lifetime / 1000)));
    this.expiryTimer = setTimeout(() => !this.busy() && this.expireQuote(quote), lifetime);
  }

  private expireQuote(quote: EscrowQuote | null): void {
    if (quote && quote === this.quote()) {
      this.executedRate.set(null);
      this.stage.set('fresh');
      this.clearQuote();
    }
    this.toaster.warning(EXPIRED);
  }

  private clearQuote(): void {
    clearTimeout(this.expiryTimer);
    this.quote.set(null);
  }

  private async runWithLoader(action: () => Promise<void>): Promise<void> {
    this.loader.setBusy();
    try {
      await action();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
