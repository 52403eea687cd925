import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText, fixed, readTypedAmount, readAmount, subtract } from '@app/core/format/amount';
import { isSame } from '@app/core/helpers/changes';
import { type FormSnapshot, snapshotRunner } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/has.left';
import { findRow } from '@app/core/requests/answers';
import { messageOf, reasonOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { type MoneyPlace, moneyOfOrder, moneyOfRequest } from '@app/domain/orders/money.place';
import { OrderService } from '@app/domain/orders/order.service';
import { refundPairs, refundReasons, wrongRefund } from '@app/domain/orders/refund';
import { AdminService } from '@app/domain/people/admin.service';
import { type RefundPair, refundPairsOf } from '@app/domain/wallets/refunds';
import { moneyActions } from '@app/domain/wallets/money.action';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { PayoutQueues, type Waiting } from '../../payments/payout.routing';
import { earlierPayoutWarning } from '../paid.before';

/** A payment as last read, and what can still be refunded of it. */
interface Read {
  state?: string;
  money: MoneyPlace;
  pairs: readonly RefundPair[];
}

/** A refund as the operator submitted it. */
interface Refund {
  amount: number;
  /** What was refundable at the time, in the selected currency; `pairs` has it in each currency. */
  pair: RefundPair;
  pairs: readonly RefundPair[];
  reason: string;
  provider: string;
  message: string;
}

/** Refunds a client all or part of the money that was to be paid out. */
@Component({
  selector: 'app-refund-payment-sidepanel',
  imports: [
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    CurrencySelectorComponent,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" (ngSubmit)="refundDetails(form)">
      <br-panel [heading]="client() || 'Refund'" [busy]="busy()" [done]="isDone()">
        <span panelStatus class="text-ink-soft">Refund {{ reference() }}</span>
        @if (failure(); as text) {
          <br-banner kind="error" action="Try again" [text]="text" (onAction)="loadCurrencies()" />
        }
        <br-amount-input
          required
          name="amount"
          label="Amount"
          [decimals]="decimals()"
          [error]="isAsked() || refundAmount() ? incorrectAmount() : ''"
          [(ngModel)]="refundAmount"
        >
          <app-currency-selector
            currency
            isTransparent
            class="mt-2"
            [currencies]="currencyList()"
            [activeCurrency]="activeCurrency()"
            [disableCurrencySelectors]="pairs().length === 1"
            (onClick)="currencySelected($event)"
          />
        </br-amount-input>
        @if (refusal(); as text) {
          <br-banner kind="error" [text]="text" />
        }
        @if (isUnknown()) {
          <br-banner kind="warning" text="This currency is no longer on the platform. Choose another to refund in." />
        }
        <br-select
          required
          searchable
          name="reason"
          label="Reason"
          placeholder="Choose a reason"
          [options]="reasons"
          [error]="{ required: 'Choose a reason for the refund.' }"
          [(ngModel)]="selectedReason"
        />
        <br-input optional name="provider" label="Provider" autocomplete="off" [(ngModel)]="provider" />
        <br-textarea optional name="message" label="Message" rows="3" [(ngModel)]="message" />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
          <br-button type="submit" variant="quiet-danger" [label]="verb()" [busy]="busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class RefundPaymentSidepanelComponent implements OnInit {
  /** ID of the order or wallet request that was to be paid out. */
  readonly id = input.required<number | string>();
  readonly reference = input.required<string>();
  /** Name of the client whose money it is. */
  readonly client = input<string>();
  /** Where the money is, as far as the page behind knows. */
  readonly money = input.required<MoneyPlace>();
  /** What can still be refunded, in each currency of the payment. */
  readonly currencyAmountPairsRefund = input.required<readonly RefundPair[]>();
  /** Emits after the refund, and when the payment turns out to have changed. */
  readonly onChanged = output();

  private readonly orders = inject(OrderService);
  private readonly admin = inject(AdminService);
  private readonly queues = inject(PayoutQueues);
  private readonly wallets = inject(WalletService);
  private readonly panels = inject(PanelService);
  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly platform = inject(Store).selectSignal(getCurrencyData);
  private readonly action = moneyActions();
  protected readonly busy = this.action.busy;
  private readonly isLeft = watchPageLeave();
  protected readonly isDone = signal(false);
  protected readonly isAsked = signal(false);
  protected readonly failure = signal('');

  protected readonly reasons = refundReasons.map((reason) => ({ name: reason, value: reason }));
  /** Updated here, as a colleague may have refunded part of it since the page behind was loaded. */
  protected readonly pairs = linkedSignal(() => this.currencyAmountPairsRefund(), { equal: isSame });
  private readonly place = linkedSignal(() => this.money());
  protected readonly currencyList = computed(() =>
    this.pairs().flatMap(({ currency }) => this.platform().find(({ id }) => isSameId(id, currency.id)) ?? []),
  );
  private readonly currencyId = linkedSignal(() => this.pairs().at(0)?.currency.id);
  private readonly pair = computed(() => this.pairs().find(({ currency }) => isSameId(currency.id, this.currencyId())));
  protected readonly activeCurrency = computed(() =>
    this.currencyList().find(({ id }) => isSameId(id, this.currencyId())),
  );
  protected readonly isUnknown = computed(() => !!this.platform().length && !this.activeCurrency());
  protected readonly decimals = computed(() => decimalsOf(this.pair()?.currency));

  /** The whole refundable amount, until another amount is typed. */
  protected readonly refundAmount = linkedSignal<RefundPair | undefined, string>({
    source: this.pair,
    computation: (pair, before) => {
      const all = (one?: RefundPair) => fixed(one?.amount, this.decimals());
      const isTyped = !!before && readTypedAmount(before.value) !== readTypedAmount(all(before.source));
      return isTyped && isSameId(before.source?.currency.id, pair?.currency.id) ? before.value : all(pair);
    },
  });
  protected readonly selectedReason = signal<string | null>(null);
  protected readonly provider = signal('');
  protected readonly message = signal('');
  protected readonly incorrectAmount = computed(() =>
    wrongRefund(readTypedAmount(this.refundAmount() || ''), this.pair()),
  );
  protected readonly verb = computed(
    () => `Refund ${amountText(readTypedAmount(this.refundAmount() || ''), this.activeCurrency()?.currencyName)}`,
  );

  /** Why the refund failed. Cleared when the amount or currency changes, as the new one may be accepted. */
  protected readonly refusal = linkedSignal({
    source: computed(() => [this.refundAmount(), this.currencyId()].join()),
    computation: () => '',
  });

  /** Takes a snapshot, as the refundable amount may change while the confirmation is open. */
  private readonly press = snapshotRunner((): Refund => ({
    amount: readTypedAmount(this.refundAmount())!,
    pair: this.pair()!,
    pairs: this.pairs(),
    reason: this.selectedReason()!,
    provider: this.provider(),
    message: this.message(),
  }));
  private shown?: Promise<Read | undefined>;

  constructor() {
    void this.loadCurrencies();
  }

  /** Wallet requests have a single currency, so there is nothing to select. */
  currencySelected({ id }: Currency): void {
    if (!this.reference().startsWith('TO')) this.currencyId.set(id);
  }

  ngOnInit(): void {
    this.shown = this.read().catch(() => undefined);
    void this.shown.then((now) => this.take(now));
  }

  private take(now?: Partial<Read>): void {
    if (now?.pairs) this.pairs.set(now.pairs);
    if (now?.money) this.place.set(now.money);
  }

  /** Asks for confirmation before the money goes back. */
  refundDetails({ valid }: NgForm): void {
    this.isAsked.set(true);
    if (!valid || this.incorrectAmount() || !this.activeCurrency() || this.busy()) return;
    void this.press.run(async (refund) => this.ask(refund));
  }

  private ask(refund: FormSnapshot<Refund>): void {
    const { amount, pair } = refund;
    const client = this.client() || 'the client';
    const left = subtract(pair.amount, amount);
    const rest = amountText(left, pair.currency.currencyName);
    const before = earlierPayoutWarning(this.place());
    const end = before || left ? '.' : ', and will not be paid out.';
    const texts = [
      before,
      `${left ? 'This part of' : 'The money for'} ${this.reference()} goes back to ${client}${end}`,
      left && `The other ${rest} can be refunded later${before ? '' : ', but won’t be paid out'}.`,
    ];
    const inputs = {
      heading: `${this.verb()}?`,
      text: texts.filter(Boolean).join(' '),
      verb: this.verb(),
      cancelLabel: 'Keep payout',
      danger: true,
      action: () => this.refundFund(refund),
    };
    this.panels
      .openDialog(() => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent), {
        inputs,
      })
      .closed.subscribe(() => this.isDone() && this.close());
  }

  private async refundFund({ amount, pair, pairs, reason, provider, message }: FormSnapshot<Refund>): Promise<void> {
    const [reference, currencyId] = [this.reference(), pair.currency.id];
    this.refusal.set('');
    try {
      await this.action.run<unknown, Seen<string>>({
        record: [reference.startsWith('TO') ? 'request' : 'order', this.id()],
        check: () => this.look(reference, pairs),
        send: (seen, move) =>
          move(
            this.orders.refundPayoutOrder(
              ...([seen, amount, currencyId, reason] as const),
              ...([provider, message, readAmount(pair.amount)] as const),
            ),
          ),
        done: async () => this.isRefunded(await this.shown, amount, currencyId),
        told: `${amountText(amount, pair.currency.currencyName)} of ${reference} was refunded.`,
      });
      if (this.isLeft()) return;
      this.isDone.set(true);
      this.toaster.success('Amount Refunded successfully');
      this.onChanged.emit();
    } catch (failure) {
      this.refusal.set(reasonOf(failure));
    }
  }

  close(): void {
    this.panel.close();
  }

  protected async loadCurrencies(): Promise<void> {
    this.failure.set('');
    try {
      await this.wallets.getCurrencies();
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  /** If the payment has changed or is queued for payout by now, nothing is refunded, and the page behind shows the change. */
  private async look(reference: string, pairs: readonly RefundPair[]): Promise<Seen<string>> {
    return ensureUnchanged<string, Partial<Read> & { waiting: Waiting }>(reference, {
      what: 'payment',
      shown: { state: (await this.shown)?.state, pairs, waiting: null },
      read: async () => {
        const waits = this.queues.waiting({ id: this.id(), reference }, 'payout');
        const [now, waiting] = await Promise.all([this.read(), waits]);
        return { ...now, waiting };
      },
      on: ({ state, pairs, waiting }) => [state, pairs?.map(({ amount }) => readAmount(amount)), waiting],
      show: (now) => {
        const { state, pairs, money } = now ?? {};
        this.shown = Promise.resolve(pairs && money && { state, pairs, money });
        this.take(now);
        if (!this.isLeft()) this.onChanged.emit();
      },
    });
  }

  /** Whether this refund went through, judged by the remaining amount, as there may be other refunds. */
  private async isRefunded(before: Read | undefined, amount: number, currencyId: number): Promise<true | undefined> {
    const leftIn = (one?: Read) =>
      readAmount(one?.pairs.find(({ currency }) => isSameId(currency.id, currencyId))?.amount ?? 0);
    const now = await this.read();
    if (now?.state !== 'refunded') return undefined;
    return leftIn(now) === subtract(leftIn(before), amount) || undefined;
  }

  /** A wallet payout is a request of its own, without an order. */
  private async read(): Promise<Read | undefined> {
    const reference = this.reference();
    if (!reference.startsWith('TO')) {
      const [{ order }, movements] = await Promise.all([
        firstValueFrom(this.orders.getOrderByID(this.id())),
        firstValueFrom(this.orders.getTransactions(this.id())).catch(() => undefined),
      ]);
      const money = moneyOfOrder(order, movements?.transactions);
      return { state: order.transactionState, pairs: refundPairs(order), money };
    }
    const request = await findRow(
      (page) => this.admin.getTransferRequests({ ...page, listAll: false, searchQuery: reference }),
      (one) => one.reference === reference,
    );
    return request && { state: request.state, pairs: refundPairsOf(request), money: moneyOfRequest(request) };
  }
}
