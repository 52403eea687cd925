/*
 * Guides a client through payer, payment and additional details, then sends the link and either
 * closes the panel or keeps the created links to show. `LinkForm` holds the values, and signals
 * made from its controls drive the fee, limits, durations and allowed dates. Effects feed results
 * back into the validators, since the limits depend on the selected wallet and a live rate.
 * `changeStepper` is the way forward: it submits only from the third step, once every step is
 * valid.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  OnInit,
  TemplateRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { addDays, isSameDay, max } from 'date-fns';
import { distinctUntilChanged } from 'rxjs';

import { dayOf } from '@app/core/format/read.date';
import { amountText, readTypedAmount, subtract } from '@app/core/format/amount';
import { notBlank } from '@app/core/forms/not.blank';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { getUsdCurrency } from '@app/domain/currencies/currencies.selector';
import { FixerService } from '@app/domain/orders/fixer.service';
import { PayByLinkV4Service } from '@app/domain/payment-links/pay-by-link.v4.service';
import { type PaymentLinkDetails, isRecurringFrequency } from '@app/domain/payment-links/payment.link';
import { WalletSelectComponent, nameOfWallet } from '@app/domain/wallets/wallet-select.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { PaymentLinkSuccessComponent } from '@app/platform/payment-links/payment-link-success.component';
import { LinkInvoiceComponent } from '@app/platform/payment-links/link-invoice.component';
import { LinkInvoice } from '@app/platform/payment-links/link.invoice';
import { linkActions } from '@app/platform/payment-links/link.actions';
import { linkChoices } from '@app/platform/payment-links/link.choices';
import { LinkForm, remindersFor } from '@app/platform/payment-links/link.form';
import { durationsOf, frequencies, seriesNote } from '@app/platform/payment-links/link.frequencies';
import { trackLinks } from './link.events';
import { type LinkLimits, isOutside, limitsAt, limitsHint } from './link.limits';

/**
 * The event is tracked when a step is completed. Step 3 submits instead of going on, so its event
 * isn't read.
 */
const steps = [
  { id: 1, title: 'Payer details', event: 'CONTINUE_PAYMENT_LINKS_PAYER_DETAILS' },
  { id: 2, title: 'Payment details', event: 'CONTINUE_PAYMENT_LINKS_PAYMENT_DETAILS' },
  { id: 3, title: 'Additional details', event: '' },
];
/**
 * Listed in the order of the steps, so index 0 belongs to step 1. `firstInvalidStep` looks at
 * these names alone: a control that isn't listed can't hold up a step.
 */
const fieldsByStep = [
  ['customerName', 'customerEmail'],
  ['amount', 'paymentPurposeId', 'paymentFrequency', 'duration'],
  ['dueDate', 'expiryDate', 'paymentReminder', 'invoiceReferenceId'],
] as const;

/** Creates, copies or changes a payment link or a series of them, in three steps. */
@Component({
  selector: 'v-generate-payment-link',
  imports: [
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioStepperComponent,
    LinkInvoiceComponent,
    PaymentLinkSuccessComponent,
    ReactiveFormsModule,
    WalletSelectComponent,
  ],
  templateUrl: './generate-payment-link.component.html',
})
export class GeneratePaymentLinkComponent implements OnInit {
  /** The link to change or to copy. */
  readonly formData = input<PaymentLinkDetails>();
  /**
   * Matters together with `formData`: true replaces that link, false makes a copy of it.
   */
  readonly isUpdateSelected = input(false);
  /** Emitted whenever a link was created or replaced. */
  readonly newPaymentLinkEvent = output<boolean>();

  private readonly panel = inject(DialogRef);
  private readonly rates = inject(FixerService);
  private readonly wallets = inject(WalletService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly links = inject(PayByLinkV4Service);
  private readonly toaster = inject(ToasterService);
  private readonly usd = inject(Store).selectSignal(getUsdCurrency);
  private readonly actions = linkActions();
  private readonly sending = oneAtATime();
  /**
   * Takes a function because inputs have no value yet while fields are being initialised.
   */
  protected readonly choices = linkChoices(() => this.formData());
  protected readonly form = new LinkForm();
  protected readonly busy = this.sending.busy;
  protected readonly invoice = new LinkInvoice();
  /**
   * Filled after creating, not after replacing a link, which closes the panel.
   */
  protected readonly generatedLink = signal<readonly PaymentLinkDetails[]>([]);

  // The steps
  private readonly payer = viewChild.required<TemplateRef<unknown>>('payer');
  private readonly payment = viewChild.required<TemplateRef<unknown>>('payment');
  private readonly additional = viewChild.required<TemplateRef<unknown>>('additional');
  private readonly payerSummary = viewChild.required<TemplateRef<unknown>>('payerSummary');
  private readonly paymentSummary = viewChild.required<TemplateRef<unknown>>('paymentSummary');
  protected readonly step = signal(1);
  /**
   * Never goes down, so returning to an earlier step doesn't undo the progress shown for later
   * ones.
   */
  private readonly lastReachedStep = signal(1);
  protected readonly stepperContents = computed((): BrioStep[] => {
    const [contents, summaries] = [
      [this.payer(), this.payment(), this.additional()],
      [this.payerSummary(), this.paymentSummary()],
    ];
    // If step 3 was reached and step 1 is open again, step 1 is active, step 2 stays completed and
    // step 3 is neither. The third step has no summary, so its entry is undefined.
    return steps.map(({ id, title }, index) => ({
      id,
      title,
      active: id === this.step(),
      completed: id < this.lastReachedStep() && id !== this.step(),
      open: contents[index],
      summary: summaries[index],
    }));
  });

  // The amount and its limits
  private readonly typedAmount = toSignal(this.form.group.controls.amount.valueChanges, { initialValue: '' });
  /**
   * Undefined while the limits are unknown, which `isOutside` treats as no limits.
   */
  private readonly limits = signal<LinkLimits | undefined>(undefined);
  /**
   * Empty or unreadable text counts as 0, so the fee can be calculated while the user is typing.
   */
  protected readonly amount = computed(() => readTypedAmount(this.typedAmount() ?? '') ?? 0);
  protected readonly code = computed(() => this.choices.wallet()?.currency.currencyName);
  /**
   * The fee is the amount less what is settled, so the two figures shown come from the same
   * calculation.
   */
  protected readonly fee = computed(() => {
    const { settledAmount } = this.links.calculatePayByLinkFee(this.amount(), this.choices.wallet()?.currency);
    const fee = subtract(this.amount(), settledAmount);
    return { fee: amountText(fee, this.code()), settled: amountText(settledAmount, this.code()) };
  });
  protected readonly showAmountOutsideLimitsWarning = computed(() => isOutside(this.amount(), this.limits()));
  /**
   * Stays empty until there are limits and an amount other than 0, so an untouched field shows no
   * hint.
   */
  protected readonly limitsText = computed(() => {
    const limits = this.limits();
    return limits && this.amount()
      ? limitsHint(limits, this.choices.wallet()?.currency.currencySymbol, this.code())
      : '';
  });

  // Frequency and dates
  protected readonly frequencies = frequencies;
  protected readonly seriesNote = seriesNote;
  /**
   * `valueChanges` doesn't emit the current value, so this is undefined until the frequency is
   * first set. The durations are empty until then.
   */
  private readonly frequency = toSignal(this.form.group.controls.paymentFrequency.valueChanges);
  protected readonly durations = computed(() => (this.frequency() ? durationsOf(this.frequency()!) : []));
  protected readonly isRecurring = computed(() => isRecurringFrequency(this.frequency()));
  private readonly dueDate = toSignal(this.form.group.controls.dueDate.valueChanges, { initialValue: null });
  protected readonly minDueDate = computed(() => this.form.minDueDate(this.dueDate()));
  protected readonly minExpDate = computed(() => this.form.minExpiryDate(this.dueDate()));
  /** 14 days after the due date. A link that already has a later expiry date may keep it. */
  protected readonly maxExpDate = computed(() => {
    // Just a changed link counts as the original here; a copy gets the plain 14 days.
    const [dueDate, originalLink] = [this.dueDate(), this.isUpdateSelected() ? this.formData() : undefined];
    if (!dueDate) return null;
    const [originalDueDate, originalExpiryDate] = [dayOf(originalLink?.dueDate), dayOf(originalLink?.expiryDate)];
    // With a due date of 1 March and an original expiry date of 20 March, the 20th stays allowed
    // instead of the 15th. Moving the due date to 2 March ends that exception, and the limit
    // becomes 16 March.
    return max([
      addDays(dueDate, 14),
      ...(originalExpiryDate && originalDueDate && isSameDay(dueDate, originalDueDate) ? [originalExpiryDate] : []),
    ]);
  });
  private readonly selectedReminders = toSignal(this.form.group.controls.paymentReminder.valueChanges);
  /**
   * The selection is passed along so that a chosen reminder doesn't vanish from the options when
   * the due date changes.
   */
  protected readonly reminders = computed(() => remindersFor(this.dueDate(), this.selectedReminders()));

  protected readonly heading = computed(() => {
    if (this.isUpdateSelected()) return 'Change payment link';
    return this.formData() ? 'Duplicate payment link' : 'Create payment link';
  });
  protected readonly submitLabel = computed(() => {
    if (this.step() < 3) return 'Continue';
    return this.isUpdateSelected() ? 'Save changes' : 'Create payment link';
  });
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly amountText = amountText;
  protected readonly decimalsOf = decimalsOf;

  constructor() {
    const { amount, dueDate, expiryDate, duration, paymentReminder } = this.form.group.controls;
    // Angular validates a control before it emits the new value, so this reads the warning for the
    // previous amount. The effect below validates again when the warning changes.
    amount.addValidators(() => (this.showAmountOutsideLimitsWarning() ? { incorrect: true } : null));
    // The last expiry date that was chosen rather than calculated. It outlives the resets below,
    // so it can return when a later due date allows it again.
    let agreedExpiryDate: Date | null = null;
    // A re-rendered field emits its date again, which mustn't reset the expiry date.
    dueDate.valueChanges
      .pipe(
        distinctUntilChanged((previous, current) => previous?.getTime() === current?.getTime()),
        takeUntilDestroyed(),
      )
      .subscribe((newDueDate) => {
        // `reset` makes the field pristine, so a dirty field means that its date was chosen since
        // the last calculation.
        if (expiryDate.dirty) agreedExpiryDate = expiryDate.value;
        // These already reflect the new due date: the `dueDate` signal subscribed when the fields
        // were initialised, before this subscription, and so is updated first.
        const [min, max] = [this.minExpDate(), this.maxExpDate()];
        // Say 20 March was chosen with a due date of 10 March. Moving the due date to 12 March
        // keeps it, as the limit is 26 March. Moving it to 2 March doesn't, as the limit is 16
        // March, so 9 March is filled in.
        const isAllowed = agreedExpiryDate && max && agreedExpiryDate >= min && agreedExpiryDate <= max;
        // Clearing the due date clears the expiry date too.
        expiryDate.reset(isAllowed ? agreedExpiryDate : newDueDate && addDays(newDueDate, 7));
      });
    effect(() => {
      this.showAmountOutsideLimitsWarning();
      // `untracked` keeps signals read by validators from becoming dependencies of this effect.
      // Without `emitEvent: false`, the unchanged amount would be emitted again.
      untracked(() => amount.updateValueAndValidity({ emitEvent: false }));
    });
    // Only a series needs a duration and a reminder. `setValidators` replaces the earlier ones but
    // doesn't validate, so the update has to follow for the status to change.
    effect(() => {
      const isRecurring = this.isRecurring();
      for (const control of [duration, paymentReminder]) {
        control.setValidators(isRecurring ? notBlank : null);
        control.updateValueAndValidity({ emitEvent: false });
      }
    });
    // Compared by id, so switching between two wallets in the same currency doesn't load the
    // limits again.
    const currency = computed(() => this.choices.wallet()?.currency, {
      equal: (previous, current) => previous?.id === current?.id,
    });
    effect(() => {
      currency();
      // `loadLimits` reads further signals before its first await. Untracked, those can't start
      // another load; the currency alone does.
      untracked(() => void this.loadLimits());
    });
  }

  ngOnInit(): void {
    const link = this.formData();
    if (!link) return;
    // The second argument marks a copy, which gets new dates and leaves out the phone number and
    // comments.
    this.form.fill(link, !this.isUpdateSelected());
    // Marks the date as agreed, not calculated.
    if (this.isUpdateSelected()) this.form.group.controls.expiryDate.markAsDirty();
    this.invoice.stored.set(link.invoiceDocumentLink);
  }

  /** Completes the open step: goes on to the next one, or submits the link. */
  protected changeStepper(): void {
    const step = this.step();
    const invalidStep = this.firstInvalidStep();
    // Invalid fields in later steps don't matter yet: with step 1 open and the amount missing, the
    // result is 2 and the user may go on. An invalid earlier step is opened again, with its errors
    // showing.
    if (invalidStep <= step) {
      this.form.group.markAllAsTouched();
      return this.step.set(invalidStep);
    }
    // Reached only with the result 4, so the fields are valid and there is a wallet.
    if (step === 3) return void this.submitData();
    trackLinks(steps[step - 1].event);
    // An earlier attempt has marked all fields as touched, but those of the next step mustn't show errors yet.
    this.form.group.markAsUntouched();
    this.step.set(step + 1);
    this.lastReachedStep.update((lastReached) => Math.max(lastReached, step + 1));
  }

  /**
   * Opens a step without validating the one being left. `changeStepper` checks all earlier steps
   * again before going further.
   */
  protected edit({ id }: BrioStep): void {
    this.step.set(Number(id));
  }

  protected preview(): void {
    const wallet = this.choices.wallet();
    // `request` needs a wallet, hence the check. The preview takes the invoice as stored and
    // doesn't wait for `storageKey`, as submitting does.
    if (wallet) this.choices.preview(this.request(this.invoice.stored()), wallet);
  }

  protected close(): void {
    this.panel.close();
  }

  private submitData(): Promise<void> {
    const link = this.formData();
    // Undefined for a new link and for a copy, which are both sent as creations.
    const replaced = this.isUpdateSelected() ? link : undefined;
    if (!replaced) trackLinks('COMPLETE_PAYMENT_LINKS_CREATION');
    return this.sending.run(async () => {
      try {
        // The invoice's key is awaited first. If that fails, no link is sent and the error is
        // shown like any other.
        const created = await this.actions.send(this.request(await this.invoice.storageKey()), replaced);
        // The panel may have been closed while the request ran, and emitting from a destroyed
        // component throws. That would show an error for a link that was in fact sent.
        if (!this.destroyRef.destroyed) this.newPaymentLinkEvent.emit(true);
        if (replaced) this.close();
        else this.generatedLink.set(created);
      } catch (failure) {
        this.actions.showError(failure);
        // The link can't be replaced any more, and the list shows its current state.
        if (failure instanceof ConflictError) this.close();
      }
    });
  }

  /**
   * Callers must make sure that a wallet is selected: `preview` checks it, and submitting passes
   * `firstInvalidStep` first. The email address is put in lower case here because the form sends
   * it as typed.
   */
  private request(invoiceDocumentLink?: string) {
    const customerEmail = this.form.group.getRawValue().customerEmail.toLowerCase();
    return this.form.request({ customerEmail, walletId: this.choices.wallet()!.id, invoiceDocumentLink });
  }

  /** The first step with a missing or invalid value, or 4 if everything is valid. */
  private firstInvalidStep(): number {
    const { controls } = this.form.group;
    const index = fieldsByStep.findIndex((names) => names.some((name) => controls[name].invalid));
    // The wallet isn't a control of the form, so it is checked separately once the listed fields
    // are valid. Without one the answer is 2, the payment step.
    return index < 0 ? (this.choices.wallet() ? 4 : 2) : index + 1;
  }

  /** Loads the limits in the selected wallet's currency. While they're unknown, every amount is accepted. */
  private async loadLimits(): Promise<void> {
    // Cleared before anything is awaited, so that the limits of the previous currency aren't
    // applied to the new one.
    this.limits.set(undefined);
    const currency = this.choices.wallet()?.currency;
    if (!currency) return;
    // Dollars need no rate: the limits are 50 and 15,000 as they stand.
    if (currency.currencyName === 'USD') return this.limits.set(limitsAt(1));
    // The wallet may change while a rate is loading. A late answer for the old currency must not
    // overwrite the limits of the new one.
    const isCurrencyUnchanged = () => this.choices.wallet()?.currency.id === currency.id;
    try {
      if (!this.usd()) await this.wallets.getCurrencies();
      // Read again because loading the currencies may have put the dollar into the store. If it's
      // still missing, the limits stay unknown.
      const usd = this.usd();
      if (!usd) return;
      const { rateAfterSpread } = await this.rates.getLiveRate(currency, usd);
      // The rate is in dollars per unit of the wallet's currency: at 0.5 the limits become 100 and
      // 30,000. The currency is passed so that one without decimals gets whole limits.
      if (isCurrencyUnchanged()) this.limits.set(limitsAt(Number(rateAfterSpread), currency));
    } catch (failure) {
      // A failure for a currency that is no longer selected goes unreported, as it doesn't affect
      // the current amount.
      if (isCurrencyUnchanged()) this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }
}
