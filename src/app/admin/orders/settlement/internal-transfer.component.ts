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
import { watchPageLeave } from '@app/core/pages/has.left';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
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
import { standingConversion } from './standing.conversion';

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
  readonly mayWrite = input<boolean>();
  /** The best vendors for this conversion, in words. */
  readonly best = input('');
  /** Whether the routing queue converts the order. Doing it by hand as well would convert it twice. */
  readonly isQueued = input(false);
  /** Whether the conversion is the next step. */
  readonly isNext = input(false);
  /** Checks that the order is unchanged since it was shown, and in no queue that would do the same. */
  readonly look = input.required<OrderActions['look']>();
  readonly onOrderModifiedCallback = output<{ order: Order }>();

  private readonly admin = inject(AdminService);
  private readonly liquidity = inject(LiquidityService);
  private readonly orders = inject(OrderService);
  private readonly store = inject(Store);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly money = moneyActionsOf(() => this.order().id);
  private readonly page = inject(DestroyRef);
  private readonly isLeft = watchPageLeave();
  private readonly mayExchange = inject(AppDataService).checkIfPermissionExist(CorePermission.writeExchangeNow);
  protected readonly allowExchangeNowActions = computed(() => this.mayWrite() ?? this.mayExchange);

  /** Once the order is paid out, nothing is converted any more; only the records can be corrected, by hand. */
  protected readonly methods = computed(() =>
    methodOptions.filter(
      ({ value }) => !orderObstacle(this.order(), value === MANUALLY ? 'convert by hand' : 'convert'),
    ),
  );
  protected readonly stage = signal<Stage>('fresh');
  readonly mayReset = computed(
    () => this.stage() === 'executed' && this.allowExchangeNowActions() && !orderObstacle(this.order(), 'reset rates'),
  );
  protected readonly exchangeMethod = linkedSignal({
    source: computed(() => [this.order().id, this.methods().length].join()),
    computation: () => this.methods()[0]?.value ?? MANUALLY,
  });
  protected readonly executedRate = signal<number | null>(null);
  private readonly quote = signal<EscrowQuote | null>(null);
  private readonly seconds = countdown();
  private expiry?: ReturnType<typeof setTimeout>;
  protected readonly quoteExpiry = computed(() => (this.quote() ? this.seconds.left() : null));
  protected readonly asking = signal(false);
  protected readonly busy = this.money.busy;
  /** `null` until loaded. */
  protected readonly vendors = signal<readonly LiquidityTopUpRecord[] | null>(null);
  /** Why the top-ups did not load. */
  protected readonly noVendors = signal('');
  protected readonly activeVendorId = signal<number | null>(null);
  protected readonly vendorOptions = computed(() =>
    (this.vendors() ?? []).map(({ id, reference, provider, sellRate }) => ({
      name: reference || 'No deal code',
      value: id,
      detail: [provider?.providerName, sellRate].filter(Boolean).join(', '),
    })),
  );

  /** Warning that a vendor has already converted the order: resetting its rates doesn't undo that. */
  protected readonly before = computed(() => standingConversion(this.order()));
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

  /** ID of the order on screen; responses for other orders are dropped. */
  private shown?: Order['id'];
  private asked = 0;

  constructor() {
    effect(() => {
      const order = this.order();
      // Tracked, because a quote is useless once the queue converts the order.
      this.isQueued();
      untracked(() => this.show(order));
    });
    this.page.onDestroy(() => clearTimeout(this.expiry));
  }

  /** Discards the quote, even one that is still loading, as it belongs to the previous vendor. */
  onChangeOption(value: string): void {
    if (value === this.exchangeMethod()) return;
    this.exchangeMethod.set(value);
    this.settle({ ...this.order(), executedRate: null });
    this.executedRate.set(null);
  }

  async getQuote(): Promise<void> {
    const [method, order, asked] = [this.exchangeMethod(), this.order(), ++this.asked];
    if (method === MANUALLY) return this.seManually();
    const { currencyFrom, currencyTo, amountTo } = order;
    const query = {
      conversionType: method,
      currencyFrom: currencyFrom.currencyName,
      currencyTo: currencyTo.currencyName,
      amount: readAmount(amountTo),
    };
    const isLate = () => asked !== this.asked || this.page.destroyed;
    this.loader.setBusy();
    this.asking.set(true);
    try {
      const answer = await firstValueFrom(this.admin.getAllEscrowRates(query));
      if (!isLate()) this.begin(quoteOf(method, answer));
    } catch (failure) {
      if (!isLate()) this.toaster.warning(messageOf(failure));
    } finally {
      if (!isLate()) this.asking.set(false);
      this.loader.unsetBusy();
    }
  }

  /** The quote may expire while the dialog is open. */
  showConvertDialog(): void {
    const quote = this.quote();
    this.confirmation.showWithCode({
      text: 'convert the funds now',
      about: [this.about(), this.before()].filter(Boolean).join('. '),
      verb: `Convert ${this.figures().sold}`,
      isSidePanel: true,
      callback: (code) => this.convert(quote, code),
    });
  }

  async convert(quote: EscrowQuote | null, code: ConfirmationCode): Promise<void> {
    if (!quote || quote !== this.quote() || quote.endsAt <= now()) return this.lapse(quote);
    const { id } = this.order();
    const terms = { exchangeMethod: quote.method, ...(quote.id && { quoteId: quote.id }) };
    try {
      const order = await this.execute(id, { by: quote.method, rate: quote.rate }, (seen) =>
        firstValueFrom(this.admin.convertFromEscrow(seen, terms, code)),
      );
      this.take(order, 'Conversion processed successfully');
    } catch (failure) {
      // The quote was kept past its expiry while it was unclear whether it had been used.
      if (this.quote() === quote && quote.endsAt <= now()) this.lapse(quote);
      throw failure;
    }
  }

  async seManually(): Promise<void> {
    this.endQuote();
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
    const vendor = this.vendors()?.find((one) => one.id === id);
    const isMeant = `${vendor?.currencyFromId}` === `${this.order().currencyFromId}`;
    this.executedRate.set(vendor && isMeant ? vendor.sellRate : null);
  }

  async saveManualRate(): Promise<void> {
    if (this.busy()) return;
    const [only, ...others] = this.vendors() ?? [];
    if (only && !others.length) this.getVendorRate(only.id);
    const [{ id }, rate, vendorId] = [this.order(), this.executedRate(), this.activeVendorId()];
    if (!vendorId) return this.toaster.warning('Please enter valid vendor');
    await this.reported(async () => {
      const order = await this.execute(id, { by: vendorId, rate }, (seen) =>
        firstValueFrom(this.admin.saveConversionRate(seen, vendorId)),
      );
      this.take({ ...order, executedRate: order.executedRate ?? rate ?? 0 }, 'Executed rate saved successfully');
    });
  }

  showResetDialog(): void {
    this.confirmation.ask({
      text: 'reset the rates',
      about: `${this.about()}. This only changes our own books: what a vendor has converted stays converted.`,
      cancelLabel: 'Keep rates',
      callback: () => this.resetRates(),
    });
  }

  private about(): string {
    const { reference, userRecord } = this.order();
    return `${this.figures().sold} for ${userRecord?.company?.companyName ?? 'the client'}, order ${reference}`;
  }

  /** The order stays converted until the reset succeeds; otherwise it could be converted twice. */
  async resetRates(): Promise<void> {
    if (this.busy()) return;
    const { id, reference } = this.order();
    await this.reported(async () => {
      const { order } = await this.money.run<{ order: Order }, Seen<string>>({
        record: ['order', id],
        check: () => this.look()(reference, 'payout'),
        send: (seen, move) => move(this.liquidity.undoTopUpBalance({ reference: seen })),
        done: async () => {
          const answer = await firstValueFrom(this.orders.getOrderByID(id));
          return answer.order.executedRate ? undefined : answer;
        },
        told: 'Order reset successful',
      });
      this.take(order, 'Order reset successful');
    });
    if (id === this.shown) await this.getAvailableVendors();
  }

  async getAvailableVendors(): Promise<void> {
    const { id, currencyFrom, currencyTo, amountTo, isLiveRate } = this.order();
    const { currencyFromId = currencyFrom.id, currencyToId = currencyTo.id } = this.order();
    const query = { currencyFromId, currencyToId, transactionAmount: amountTo, isLiveRate };
    this.noVendors.set('');
    this.loader.setBusy();
    try {
      const { availableTopups } = await firstValueFrom(this.liquidity.getAvailableVendors(query));
      if (id !== this.shown) return;
      this.vendors.set(availableTopups);
      if (!availableTopups.some((one) => one.id === this.activeVendorId())) this.activeVendorId.set(null);
    } catch (failure) {
      if (id === this.shown) this.noVendors.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Both ways of converting an order count as the same action, so neither can start while the other is running. */
  private async execute(
    id: Order['id'],
    details: object,
    send: (seen: Seen<Order['id']>) => Promise<{ order: Order; rate?: number }>,
  ): Promise<Order> {
    const { order, rate } = await this.money.run<{ order: Order; rate?: number }, Seen<Order['id']>>({
      record: ['order', id],
      details,
      check: () => this.look()(id, 'conversion'),
      send,
      done: async () => {
        const answer = await firstValueFrom(this.orders.getOrderByID(id));
        return answer.order.executedRate ? answer : undefined;
      },
      told: ({ order }) => `Order ${order.reference} has been converted`,
    });
    return { ...order, executedRate: order.executedRate ?? rate };
  }

  /** Applies the order after an action: always to the lists, but to this widget and its host only if they still show it. */
  private take(order: Order, told: string): void {
    this.store.dispatch(updateOrder({ order }));
    if (this.isLeft() || order.id !== this.shown) return;
    this.settle(order);
    this.onOrderModifiedCallback.emit({ order });
    this.toaster.success(told);
  }

  private show(order: Order): void {
    if (order.id !== this.shown) {
      this.shown = order.id;
      this.vendors.set(null);
      this.noVendors.set('');
      this.executedRate.set(null);
    }
    this.settle(order);
  }

  /** Resets the widget to the order's state in the back end. */
  private settle({ executedRate }: Order): void {
    this.asked++;
    this.asking.set(false);
    this.endQuote();
    this.activeVendorId.set(null);
    const rate = readAmount(executedRate);
    const isExecuted = executedRate !== null && executedRate !== undefined && !Number.isNaN(rate);
    if (!isExecuted || rate) this.executedRate.set(isExecuted ? rate : null);
    this.stage.set(isExecuted ? 'executed' : 'fresh');
  }

  private begin(quote: EscrowQuote): void {
    const lifetime = quote.endsAt - now();
    clearTimeout(this.expiry);
    this.executedRate.set(quote.rate);
    this.quote.set(quote);
    this.stage.set('quote');
    this.seconds.start(Math.max(0, Math.round(lifetime / 1000)));
    this.expiry = setTimeout(() => !this.busy() && this.lapse(quote), lifetime);
  }

  private lapse(quote: EscrowQuote | null): void {
    if (quote && quote === this.quote()) {
      this.executedRate.set(null);
      this.stage.set('fresh');
      this.endQuote();
    }
    this.toaster.warning(EXPIRED);
  }

  private endQuote(): void {
    clearTimeout(this.expiry);
    this.quote.set(null);
  }

  private async reported(action: () => Promise<void>): Promise<void> {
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
