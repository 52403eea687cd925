/*
 * Lets an operator refund all or part of an order or wallet request, in one of the currencies it
 * can be refunded in. On opening, the payment is read again, and the result replaces the amounts
 * passed in by the page behind. Submitting freezes the form in a snapshot, asks for confirmation
 * and then compares the payment with what was shown, before the refund is sent. `shownPayment`
 * holds the reading that these comparisons start from, and `pairs` feeds the amount, the
 * currencies and the labels. References that start with "TO" are handled as wallet requests, all
 * others as orders.
 */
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
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { findRow } from '@app/core/requests/responses';
import { messageOf, reasonOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { type MoneyLocation, moneyOfOrder, moneyOfRequest } from '@app/domain/orders/money.location';
import { OrderService } from '@app/domain/orders/order.service';
import { refundableAmountsOfOrder, refundReasons, refundProblem } from '@app/domain/orders/refund';
import { AdminService } from '@app/domain/people/admin.service';
import { type CurrencyAmount, refundableAmountsOfRequest } from '@app/domain/wallets/refunds';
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
import { PayoutQueues, type QueuedAction } from '../../payments/payout.routing';
import { earlierPayoutWarning } from '../earlier.payout.text';

/** A payment as last read, and what can still be refunded of it. */
interface RefundablePayment {
  state?: string;
  money: MoneyLocation;
  /**
   * The order matters: the form starts with the currency of the first pair.
   */
  pairs: readonly CurrencyAmount[];
}

/** A refund as the operator submitted it. */
interface Refund {
  /**
   * In the currency of `pair`, not in that of the original payment.
   */
  amount: number;
  /** What was refundable at the time, in the selected currency; `pairs` has it in each currency. */
  pair: CurrencyAmount;
  pairs: readonly CurrencyAmount[];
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
          label="Amount"
          [decimals]="decimals()"
          [error]="isSubmitted() || refundAmount() ? incorrectAmount() : ''"
          [value]="refundAmount()"
          (valueChange)="enterAmount($event)"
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
        @if (refundError(); as text) {
          <br-banner kind="error" [text]="text" />
        }
        @if (isCurrencyUnknown()) {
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
          <br-button type="submit" variant="quiet-danger" [label]="confirmLabel()" [busy]="busy()" />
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
  readonly money = input.required<MoneyLocation>();
  /** What can still be refunded, in each currency of the payment. */
  readonly currencyAmountPairsRefund = input.required<readonly CurrencyAmount[]>();
  /** Emits after the refund, and when the payment turns out to have changed. */
  readonly onChanged = output();

  private readonly orders = inject(OrderService);
  private readonly admin = inject(AdminService);
  private readonly queues = inject(PayoutQueues);
  private readonly wallets = inject(WalletService);
  private readonly panels = inject(PanelService);
  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly platformCurrencies = inject(Store).selectSignal(getCurrencyData);
  private readonly action = moneyActions();
  protected readonly busy = this.action.busy;
  /**
   * Read after each wait, so that an operator who has moved on gets no notice and the page behind
   * isn't told to refresh.
   */
  private readonly hasLeftPage = watchPageLeave();
  protected readonly isDone = signal(false);
  protected readonly isSubmitted = signal(false);
  protected readonly failure = signal('');

  protected readonly reasons = refundReasons.map((reason) => ({ name: reason, value: reason }));
  /** Updated here, as a colleague may have refunded part of it since the page behind was loaded. */
  protected readonly pairs = linkedSignal(() => this.currencyAmountPairsRefund(), { equal: isSame });
  /**
   * Only used for the payout warning in the confirmation.
   */
  private readonly moneyLocation = linkedSignal(() => this.money());
  /**
   * A pair whose currency isn't on the platform is left out, so this list can be shorter than
   * `pairs`. It's empty until the platform's currencies are there.
   */
  protected readonly currencyList = computed(() =>
    this.pairs().flatMap(({ currency }) => this.platformCurrencies().find(({ id }) => isSameId(id, currency.id)) ?? []),
  );
  /**
   * Undefined means that the form follows the first pair. If the page behind listed francs first
   * and the new reading lists yen first, the form switches to yen.
   */
  private readonly selectedCurrencyId = signal<Currency['id'] | undefined>(undefined);
  /** The currency that the money is in now, until the operator enters an amount or selects another currency. */
  private readonly currencyId = computed(() => this.selectedCurrencyId() ?? this.pairs().at(0)?.currency.id);
  private readonly pair = computed(() => this.pairs().find(({ currency }) => isSameId(currency.id, this.currencyId())));
  protected readonly activeCurrency = computed(() =>
    this.currencyList().find(({ id }) => isSameId(id, this.currencyId())),
  );
  /**
   * Waits for the platform's currencies, as the warning would otherwise show up while they load.
   */
  protected readonly isCurrencyUnknown = computed(() => !!this.platformCurrencies().length && !this.activeCurrency());
  protected readonly decimals = computed(() => decimalsOf(this.pair()?.currency));

  private readonly fullAmount = computed(() => fixed(this.pair()?.amount, this.decimals()));
  /**
   * Undefined stands for the whole amount, so that selecting another currency brings that
   * currency's own total. An emptied field is stored as an empty text, which `??` lets through, so
   * the total doesn't jump back in while the operator is retyping.
   */
  private readonly typedAmount = signal<string | undefined>(undefined);
  /** The whole refundable amount, until another amount is typed. */
  protected readonly refundAmount = computed(() => this.typedAmount() ?? this.fullAmount());
  protected readonly selectedReason = signal<string | null>(null);
  protected readonly provider = signal('');
  protected readonly message = signal('');
  protected readonly incorrectAmount = computed(() =>
    refundProblem(readTypedAmount(this.refundAmount() || ''), this.pair()),
  );
  protected readonly confirmLabel = computed(
    () => `Refund ${amountText(readTypedAmount(this.refundAmount() || ''), this.activeCurrency()?.currencyName)}`,
  );

  /** Why the refund failed. Cleared when the amount or currency changes, as the new one may be accepted. */
  protected readonly refundError = linkedSignal({
    source: computed(() => [this.refundAmount(), this.currencyId()].join()),
    computation: () => '',
  });

  /** Takes a snapshot, as the refundable amount may change while the confirmation is open. */
  private readonly submission = snapshotRunner((): Refund => ({
    amount: readTypedAmount(this.refundAmount())!,
    pair: this.pair()!,
    pairs: this.pairs(),
    reason: this.selectedReason()!,
    provider: this.provider(),
    message: this.message(),
  }));
  /**
   * A promise, so that a refund confirmed before the first reading has finished waits for it. It
   * resolves to undefined if that reading failed or found nothing.
   */
  private shownPayment?: Promise<RefundablePayment | undefined>;

  constructor() {
    void this.loadCurrencies();
  }

  /** Wallet requests have a single currency, so there is nothing to select. */
  currencySelected({ id }: Currency): void {
    // The typed amount is left alone: 1,000.50 CHF becomes 1,000.50 EUR, without conversion.
    if (!this.reference().startsWith('TO')) this.selectedCurrencyId.set(id);
  }

  protected enterAmount(amount: string): void {
    // Fixes the currency along with the amount. Otherwise a reading that arrives later and lists
    // another currency first would turn a typed 1,000 CHF into 1,000 JPY.
    this.selectedCurrencyId.set(this.currencyId());
    // Compares numbers rather than texts, so "64000" counts as the full "64,000.00". The amount
    // then follows the currency and later readings again.
    const isFullAmount = readTypedAmount(amount) === readTypedAmount(this.fullAmount());
    this.typedAmount.set(isFullAmount ? undefined : amount);
  }

  ngOnInit(): void {
    // Starts here and not in the constructor, as required inputs can't be read before they are
    // set. If the reading fails, the form goes on with the amounts from the page behind.
    this.shownPayment = this.read().catch(() => undefined);
    void this.shownPayment.then((current) => this.showCurrent(current));
  }

  private showCurrent(current?: Partial<RefundablePayment>): void {
    // Missing parts leave what is shown as it is. Amounts that `isSame` considers equal don't
    // count as a change, so nothing that depends on them is computed again.
    if (current?.pairs) this.pairs.set(current.pairs);
    if (current?.money) this.moneyLocation.set(current.money);
  }

  /** Asks for confirmation before the money goes back. */
  refundDetails({ valid }: NgForm): void {
    // Comes before the checks, so that an empty amount shows its error once the operator has tried
    // to submit.
    this.isSubmitted.set(true);
    // A currency that left the platform stops the refund here. An active currency also implies a
    // `pair`, since `currencyList` is built from the pairs, and the snapshot relies on that.
    if (!valid || this.incorrectAmount() || !this.activeCurrency() || this.busy()) return;
    void this.submission.run(async (refund) => this.confirm(refund));
  }

  private confirm(refund: FormSnapshot<Refund>): void {
    const { amount, pair } = refund;
    const client = this.client() || 'the client';
    // Zero when everything is refunded, which selects the other wording below. With 1,000 of
    // 64,000 CHF, 63,000 remains and the text speaks of a part and of the other 63,000.00 CHF.
    const remaining = subtract(pair.amount, amount);
    const remainingText = amountText(remaining, pair.currency.currencyName);
    const payoutWarning = earlierPayoutWarning(this.moneyLocation());
    // Reads as `(payoutWarning || remaining) ? … : …`. With a payout warning, the texts don't
    // claim that the money won't be paid out.
    const ending = payoutWarning || remaining ? '.' : ', and will not be paid out.';
    // The warning may be empty and the last entry is 0 after a full refund. `filter(Boolean)`
    // drops both before the sentences are joined.
    const texts = [
      payoutWarning,
      `${remaining ? 'This part of' : 'The money for'} ${this.reference()} goes back to ${client}${ending}`,
      remaining && `The other ${remainingText} can be refunded later${payoutWarning ? '' : ', but won’t be paid out'}.`,
    ];
    const inputs = {
      heading: `${this.confirmLabel()}?`,
      text: texts.filter(Boolean).join(' '),
      confirmLabel: this.confirmLabel(),
      cancelLabel: 'Keep payout',
      danger: true,
      action: () => this.refundFund(refund),
    };
    // The confirmation also closes when the operator cancels. This panel follows only once
    // `isDone` is set, so that the filled-in form and a possible error stay.
    this.panels
      .openDialog(() => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent), {
        inputs,
      })
      .closed.subscribe(() => this.isDone() && this.close());
  }

  private async refundFund({ amount, pair, pairs, reason, provider, message }: FormSnapshot<Refund>): Promise<void> {
    const [reference, currencyId] = [this.reference(), pair.currency.id];
    // Removes the reason of an earlier attempt, since trying again with the same amount and
    // currency doesn't clear it.
    this.refundError.set('');
    try {
      await this.action.run<unknown, Seen<string>>({
        record: [reference.startsWith('TO') ? 'request' : 'order', this.id()],
        // Gets the pairs from the snapshot, so the payment is compared with what the operator saw
        // when submitting, even if the form has been updated since.
        check: () => this.recheck(reference, pairs),
        // Takes the checked reference as `seen` in place of the plain one. The last argument is
        // what was refundable at submission: a refund of 1,000 out of 64,000 sends both numbers.
        send: (seen, sendMoneyRequest) =>
          sendMoneyRequest(
            this.orders.refundPayoutOrder(
              ...([seen, amount, currencyId, reason] as const),
              ...([provider, message, readAmount(pair.amount)] as const),
            ),
          ),
        resultIfDone: async () => this.isRefunded(await this.shownPayment, amount, currencyId),
        message: `${amountText(amount, pair.currency.currencyName)} of ${reference} was refunded.`,
      });
      // The refund has gone through at this point. Only the notice and the refresh are skipped.
      if (this.hasLeftPage()) return;
      // Has to be set by the time the confirmation closes, as `confirm` then reads it to decide
      // whether to close this panel.
      this.isDone.set(true);
      this.toaster.success('Amount Refunded successfully');
      this.onChanged.emit();
    } catch (failure) {
      // Caught here, so the action of the confirmation ends normally and the reason appears in
      // this panel, below the amount.
      this.refundError.set(reasonOf(failure));
    }
  }

  close(): void {
    this.panel.close();
  }

  protected async loadCurrencies(): Promise<void> {
    this.failure.set('');
    try {
      // The result isn't used, as `platformCurrencies` reads the currencies from the store. The
      // banner's "Try again" comes back here.
      await this.wallets.getCurrencies();
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  /** If the payment has changed or is queued for payout by now, nothing is refunded, and the page behind shows the change. */
  private async recheck(reference: string, pairs: readonly CurrencyAmount[]): Promise<Seen<string>> {
    return ensureUnchanged<string, Partial<RefundablePayment> & { queuedAction: QueuedAction }>(reference, {
      recordLabel: 'payment',
      shown: { state: (await this.shownPayment)?.state, pairs, queuedAction: null },
      // Both lookups run side by side, and if either fails the whole check fails. A payment that
      // isn't found leaves `state` and `pairs` undefined.
      read: async () => {
        const queueCheck = this.queues.findQueuedAction({ id: this.id(), reference }, 'payout');
        const [current, queuedAction] = await Promise.all([this.read(), queueCheck]);
        return { ...current, queuedAction };
      },
      // Decides what counts as a change: the state, the amounts in the order of the pairs, and a
      // queued payout, for which null was shown. If a colleague has refunded 500 in the meantime,
      // the amounts differ. Where the money is isn't compared.
      dependsOn: ({ state, pairs, queuedAction }) => [
        state,
        pairs?.map(({ amount }) => readAmount(amount)),
        queuedAction,
      ],
      show: (current) => {
        const { state, pairs, money } = current ?? {};
        // The new reading becomes the basis for the next attempt, so the operator can submit again
        // from the figures now shown. Without pairs or a location there is no basis, and it
        // becomes undefined.
        this.shownPayment = Promise.resolve(pairs && money && { state, pairs, money });
        this.showCurrent(current);
        if (!this.hasLeftPage()) this.onChanged.emit();
      },
    });
  }

  /** Whether this refund went through, judged by the remaining amount, as there may be other refunds. */
  private async isRefunded(
    previous: RefundablePayment | undefined,
    amount: number,
    currencyId: number,
  ): Promise<true | undefined> {
    // A missing payment or currency counts as 0, so that the subtraction below has a number to
    // work with.
    const refundableIn = (payment?: RefundablePayment) =>
      readAmount(payment?.pairs.find(({ currency }) => isSameId(currency.id, currencyId))?.amount ?? 0);
    const current = await this.read();
    // The remaining amount alone isn't enough: the payment must also be in the refunded state.
    if (current?.state !== 'refunded') return undefined;
    // If 64,000 was refundable and 1,000 is refunded, exactly 63,000 must remain. With 62,000
    // left, another refund has changed it as well and the outcome stays open. That is why a
    // mismatch gives undefined and not false.
    return refundableIn(current) === subtract(refundableIn(previous), amount) || undefined;
  }

  /** A wallet payout is a request of its own, without an order. */
  private async read(): Promise<RefundablePayment | undefined> {
    const reference = this.reference();
    if (!reference.startsWith('TO')) {
      // The order is essential, so its failure is passed on. The transactions only help to locate
      // the money, so without them `moneyOfOrder` works from the order alone.
      const [{ order }, movements] = await Promise.all([
        firstValueFrom(this.orders.getOrderByID(this.id())),
        firstValueFrom(this.orders.getTransactions(this.id())).catch(() => undefined),
      ]);
      const money = moneyOfOrder(order, movements?.transactions);
      return { state: order.transactionState, pairs: refundableAmountsOfOrder(order), money };
    }
    // Looks the request up by searching for its reference. The exact comparison is needed because
    // a search may return other rows too.
    const request = await findRow(
      (page) => this.admin.getTransferRequests({ ...page, listAll: false, searchQuery: reference }),
      (row) => row.reference === reference,
    );
    // Stays undefined if no row matches, which callers treat as nothing read.
    return (
      request && { state: request.state, pairs: refundableAmountsOfRequest(request), money: moneyOfRequest(request) }
    );
  }
}
