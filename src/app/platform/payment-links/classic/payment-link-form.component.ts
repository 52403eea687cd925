/*
 * Collects the details of a payment link and emits them as a request once they are valid and the
 * invoice has a storage key. LinkForm holds the controls, linkChoices the wallets and purposes,
 * and LinkInvoice the file. Signals made from the controls' changes feed the earliest dates, the
 * reminders and the amount received after the fee. A link passed in fills the form on init. The
 * parent reads busy and choices from here, so both are public.
 */
import { Component, DestroyRef, OnInit, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import { amountText } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { PayByLinkService } from '@app/domain/payment-links/pay-by-link.service';
import type { CreatePaymentLinkRq, PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { WalletSelectComponent } from '@app/domain/wallets/wallet-select.component';
import { decimalsOf } from '@app/domain/currencies/currency';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { LinkInvoiceComponent } from '@app/platform/payment-links/link-invoice.component';
import { LinkInvoice } from '@app/platform/payment-links/link.invoice';
import { linkChoices } from '@app/platform/payment-links/link.choices';
import { LinkForm, remindersFor } from '@app/platform/payment-links/link.form';

/** The form for a payment link that is paid once. The invoice is uploaded when the form is submitted. */
@Component({
  selector: 'app-payment-link-form',
  imports: [
    BrioAmountInputComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    LinkInvoiceComponent,
    ReactiveFormsModule,
    WalletSelectComponent,
  ],
  host: { class: 'block' },
  template: `
    <form id="payment-link" class="flex flex-col gap-5" [formGroup]="form.group" (ngSubmit)="submitForm()">
      <br-input formControlName="customerName" label="Payer" autocomplete="off" [error]="form.errors" />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-input
          formControlName="customerEmail"
          label="Email address"
          type="email"
          autocomplete="off"
          [error]="form.errors"
        />
        <br-input optional formControlName="customerPhone" label="Phone" inputmode="tel" autocomplete="off" />
      </div>
      <app-wallet-select
        label="Into the wallet"
        [error]="choices.walletProblem()"
        [loading]="choices.areWalletsLoading()"
        [wallets]="choices.wallets()"
        [(wallet)]="choices.wallet"
      />
      <br-amount-input
        formControlName="amount"
        [decimals]="decimalsOf(choices.wallet()?.currency)"
        label="Your customer pays"
        [hint]="receivedText()"
      >
        <span currency class="flex h-control items-center gap-2 font-bold">{{ code() }}</span>
      </br-amount-input>
      <br-select
        formControlName="paymentPurposeId"
        label="Purpose of payment"
        placeholder="Select a purpose"
        [options]="choices.purposes()"
        [error]="form.errors"
        (opened)="choices.purposes().length || choices.loadPurposes()"
      />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-date
          formControlName="dueDate"
          label="Due date"
          [min]="minDueDate()"
          [error]="{ required: 'Choose a day.' }"
        />
        <br-date formControlName="expiryDate" label="Expiry date" [min]="minExpDate()" [error]="form.errors" />
      </div>
      <br-select
        multiple
        optional
        formControlName="paymentReminder"
        label="Reminders"
        placeholder="None"
        [options]="reminders()"
      />
      <br-input optional formControlName="invoiceReferenceId" label="Invoice reference" />
      <app-link-invoice accept=".pdf, .jpg, .jpeg, .png" [maxMegabytes]="5" [invoice]="invoice" />
      <br-textarea optional formControlName="comments" label="Comments" hint="Only your team can see them." />
    </form>
  `,
})
export class PaymentLinkFormComponent implements OnInit {
  /** The link to start from. */
  readonly formData = input<PaymentLinkDetails>();
  /**
   * Emits after the invoice has been dealt with, so the parent can use the request straight away.
   */
  readonly onSubmit = output<CreatePaymentLinkRq>();
  protected readonly decimalsOf = decimalsOf;

  private readonly links = inject(PayByLinkService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly submission = oneAtATime();
  /**
   * The parent shows this on its panel and on the Continue button, which lies outside this form
   * and submits it by id.
   */
  readonly busy = this.submission.busy;
  /**
   * Takes a function because the input has no value yet while the fields are initialised. The
   * parent hands the same object to the preview, which therefore shows the wallet selected here.
   */
  readonly choices = linkChoices(() => this.formData());
  protected readonly form = new LinkForm();
  protected readonly invoice = new LinkInvoice();
  /**
   * valueChanges doesn't emit the current value on subscription, hence the initial value. The
   * subscription exists before ngOnInit fills the form.
   */
  private readonly amount = toSignal(this.form.group.controls.amount.valueChanges, { initialValue: '' });
  private readonly dueDate = toSignal(this.form.group.controls.dueDate.valueChanges, { initialValue: null });
  protected readonly code = computed(() => this.choices.wallet()?.currency.currencyName);
  protected readonly minDueDate = computed(() => this.form.minDueDate(this.dueDate()));
  /**
   * Follows the due date, so picking another one moves the earliest expiry date as well.
   */
  protected readonly minExpDate = computed(() => this.form.minExpiryDate(this.dueDate()));
  private readonly selectedReminders = toSignal(this.form.group.controls.paymentReminder.valueChanges);
  /**
   * Depends on the due date and on what is already selected; the selection is undefined until its
   * control first changes.
   */
  protected readonly reminders = computed(() => remindersFor(this.dueDate(), this.selectedReminders()));
  /**
   * Recalculated when the amount or the wallet's currency changes. With no settled amount, or
   * zero, the hint is empty.
   */
  protected readonly receivedText = computed(() => {
    const { settledAmount } = this.links.calculatePayByLinkFee(this.amount(), this.choices.wallet()?.currency);
    return settledAmount ? `You receive ${amountText(settledAmount, this.code())} after the fee.` : '';
  });

  /**
   * Inputs are set by now, which they weren't in the constructor. Without a link the form keeps
   * the values LinkForm starts with.
   */
  ngOnInit(): void {
    const link = this.formData();
    if (!link) return;
    this.form.fill(link);
    // The invoice of the link being changed or copied is already stored, so its key is taken over.
    this.invoice.stored.set(link.invoiceDocumentLink);
  }

  protected submitForm(): Promise<void> {
    return this.submission.run(async () => {
      const wallet = this.choices.wallet();
      // The wallet isn't a control of the group, so the group can be valid without one. In either
      // case nothing is uploaded or emitted.
      if (this.form.group.invalid || !wallet) return;
      try {
        const invoiceDocumentLink = await this.invoice.storageKey();
        // The panel may have been closed during the wait. Angular throws when an output emits
        // after its component is destroyed.
        if (this.destroyRef.destroyed) return;
        const companyName = this.choices.company();
        this.onSubmit.emit(this.form.request({ walletId: wallet.id, invoiceDocumentLink, companyName }));
      } catch (failure) {
        // Nothing has been reset at this point, so the client can submit the same entries again.
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }
}
