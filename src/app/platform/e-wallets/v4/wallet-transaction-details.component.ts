/*
 * Shows one entry of a wallet statement with its amount, its progress and, where one was charged,
 * the fee, and lets the user download the receipt. Each new entry triggers a load of additional
 * details, which are looked up by a key derived from the entry. The loaded status is turned into
 * steps for the stepper, and those steps also decide whether the warning about a dispute appears.
 * The amount and the receipt button depend on the entry alone, so they remain available while the
 * details are loading or have failed.
 */
import { Component, computed, effect, inject, input, signal } from '@angular/core';

import type { StatementEntry } from '@app/domain/wallets/statement.entry';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { LoaderService } from '@app/core/notices/loader.service';
import { type PaymentDetails, TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { amountText, moneyText, readAmount } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { RaiseServiceRequestCardComponent } from '@app/domain/cases/raise-service-request-card.component';
import { orderReceipts } from '@app/domain/order-steps/order.receipts';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { refundedText } from '@app/domain/wallets/refunds';
import { PLAN_FEE } from '@app/domain/subscriptions/pricing.utils';

/**
 * Several statuses share a number because they mean the same progress. The parity matters:
 * progress treats 2 and 4 as a failed step and 1 and 3 as an active one. The status 'refunded' is
 * missing here because progress handles it before it looks up a number.
 */
const steps: Record<string, number> = {
  inward_remittance_pending: 1,
  inward_remittance_disputed: 2,
  inward_remittance_confirmed: 3,
  requested: 3,
  pending: 3,
  outward_remittance_disputed: 4,
  disputed: 4,
  outward_remittance_complete: 5,
  wallet_transfer_completed: 5,
  completed: 5,
};

/** Progress of a payment: 0 if unknown, 2 and 4 if disputed, otherwise 1, 3 or 5. */
export const statusNumber = (status?: string) => steps[status ?? ''] ?? 0;

/** The details of a statement entry, with its progress and receipt. */
@Component({
  selector: 'v-wallet-transaction-details',
  imports: [
    BrioAmountComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioStepperComponent,
    EnumFormatterPipe,
    FormatTimePipe,
    RaiseServiceRequestCardComponent,
  ],
  template: `
    <br-panel heading="Transaction details">
      @let entry = activeTransaction();
      <div>
        <br-amount
          size="headline"
          [text]="moneyText('', entry.amount).replace('-', '')"
          [code]="entry.currency"
          [direction]="entry.type === 1 ? 'in' : 'out'"
        />
        <p class="mt-1 text-ink-soft">{{ entry.misc }}</p>
      </div>
      @if (failure(); as text) {
        <br-state kind="failed" heading="The details did not load" [text]="text" (action)="load()" />
      } @else if (additionalDetails(); as details) {
        <br-stepper vertical [steps]="progress()" />
        @if (isDisputed()) {
          <br-banner kind="warning" text="This payment is disputed. Don’t send it again until that is settled." />
        }
        <dl class="grid grid-cols-[auto_1fr] gap-x-6 gap-y-2 border-t border-line pt-5">
          <dt class="text-ink-soft">Reference</dt>
          <dd>{{ entry.groupTransaction }}</dd>
          @if (wallet(); as name) {
            <dt class="text-ink-soft">Wallet</dt>
            <dd>{{ name }}</dd>
          }
          <dt class="text-ink-soft">Date</dt>
          <dd>{{ entry.createdAt | formatTime: 'day' }}</dd>
          @if (details.type; as type) {
            <dt class="text-ink-soft">{{ isMarketplaceTransaction() ? 'Trade' : 'Type' }}</dt>
            <dd>{{ type | enumFormatter }}</dd>
          }
          @if (paidAmounts(); as amounts) {
            <dt class="text-ink-soft">Payment</dt>
            <dd>{{ amounts.payment }}</dd>
            <dt class="text-ink-soft">{{ feeName }}</dt>
            <dd>{{ amounts.fee }}</dd>
          }
        </dl>
      } @else {
        <br-skeleton rows="3" />
      }
      <v-raise-service-request-card [againstReference]="entry.groupTransaction!" />
      <br-button
        panelFooter
        variant="secondary"
        icon="download"
        label="Download receipt"
        [busy]="busy()"
        (onClick)="getTransactionDetails()"
      />
    </br-panel>
  `,
})
export class WalletTransactionDetailsComponent {
  readonly activeTransaction = input.required<StatementEntry>();
  /** The user on whose behalf the receipt is requested. */
  readonly userId = input<string | number | null>(null);
  /** The wallet's name, which users look for when they check a balance. */
  readonly wallet = input<string>();

  private readonly history = inject(TransactionHistoryService);
  private readonly loader = inject(LoaderService);
  /**
   * Fetches the receipt, with this text for a failure. Its busy signal drives the download button,
   * separately from the loading of the details.
   */
  private readonly receipt = orderReceipts(
    'Some error occurred while downloading  transaction receipt. Please try again.',
  );

  protected readonly busy = this.receipt.busy;
  protected readonly additionalDetails = signal<PaymentDetails | undefined>(undefined);
  protected readonly failure = signal('');
  protected readonly moneyText = moneyText;
  /**
   * Recognised by the prefix of the reference alone. It changes the lookup key and the label of
   * the type in the template.
   */
  protected readonly isMarketplaceTransaction = computed(
    () => !!this.activeTransaction().groupTransaction?.startsWith('EL'),
  );
  /** Trades are looked up by their order and offer. */
  private readonly key = computed(() => {
    // A trade with the reference EL12 and the misc text 7 gives the key “EL12+7”. For any other
    // entry the key is the reference by itself.
    const { groupTransaction, misc } = this.activeTransaction();
    return this.isMarketplaceTransaction() ? `${groupTransaction}+${misc}` : `${groupTransaction}`;
  });

  protected readonly progress = computed((): BrioStep[] => {
    // Before the details arrive, the empty object leaves the status undefined, which later gives
    // step 0.
    const { status, refunds = [] } = this.additionalDetails() ?? {};
    if (status === 'refunded') {
      // The refunded amount is known, but not whether that's all of it if it was refunded in another currency.
      const refundTitle = refunds.length ? `${refundedText(refunds)} refunded` : 'Refunded';
      // The titles serve as IDs, which works because the two differ. Neither step can fail, so a
      // refunded payment shows no warning about a dispute.
      return ['Funding', refundTitle].map((title) => ({ id: title, title, completed: true }));
    }
    // The number is compared with each step. For 'disputed' it is 4: Funding is completed as 4 >
    // 2, Transfer has failed and Completed is still open. For 'pending' it is 3, so Transfer is
    // active instead. An unknown status gives 0, which marks no step at all.
    const step = statusNumber(status);
    return [
      { id: 1, title: 'Funding', completed: step > 2, active: step === 1, failed: step === 2 },
      { id: 2, title: 'Transfer', completed: step > 4, active: step === 3, failed: step === 4 },
      { id: 3, title: 'Completed', completed: step === 5 },
    ];
  });
  /**
   * Derived from the steps instead of the status, so the warning can't contradict the stepper.
   */
  protected readonly isDisputed = computed(() => this.progress().some(({ failed }) => failed));
  protected readonly feeName = PLAN_FEE;
  protected readonly paidAmounts = computed(() => {
    const breakup = this.additionalDetails()?.paymentBreakup;
    // Without a fee there is nothing to split, so neither the payment nor the fee gets a row. The
    // assertions on breakup below rely on this check, since a fee that isn't zero can only come
    // from an existing breakup.
    if (!readAmount(breakup?.overageFee)) return undefined;
    const code = this.activeTransaction().currency;
    return { payment: amountText(fxAmount(breakup!), code), fee: amountText(breakup!.overageFee, code) };
  });

  constructor() {
    // Reading the entry makes it a dependency, so the details load on creation and again for each
    // new entry. The part of load before its await runs inside the effect as well, so the signals
    // read there, such as key, are tracked too.
    effect(() => {
      if (this.activeTransaction()) void this.load();
    });
  }

  /**
   * Also serves as the retry of the failed state. The earlier failure is cleared first, as the
   * template would otherwise keep showing it in place of the details. Errors end up in the failure
   * signal, so callers needn't handle a rejection.
   */
  protected async load(): Promise<void> {
    this.failure.set('');
    this.loader.setBusy();
    try {
      this.additionalDetails.set(await this.history.getAdditionalDetails(this.key()));
    } catch (failure) {
      this.failure.set(messageOf(failure, GENERIC_ERROR));
    } finally {
      // Runs after success and failure alike, so each setBusy is matched by an unsetBusy.
      this.loader.unsetBusy();
    }
  }

  protected getTransactionDetails(): Promise<void> {
    // The plain reference and the lookup key are passed separately, because they differ for
    // trades.
    return this.receipt.open(`${this.activeTransaction().groupTransaction}`, this.userId(), this.key());
  }
}
