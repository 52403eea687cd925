/*
 * Shows a draft before it is sent, with its invoice and payment page a click away, and lets the
 * client choose how the payer is told. The draft and the form's choices come in from the parent.
 * The two checkboxes write back to the parent, which reads the combined result from
 * notifications() when it sends the link.
 */
import { Component, computed, input, model } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import type { CreatePaymentLinkRq } from '@app/domain/payment-links/payment.link';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { nameOfWallet } from '@app/domain/wallets/wallet-select.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import type { linkChoices } from '@app/platform/payment-links/link.choices';
import { invoiceDownload } from '@app/platform/payment-links/link.invoice';

/** A last look at a link, and the choice of how its payer is notified. */
@Component({
  selector: 'app-preview-payment-link',
  imports: [BrioButtonComponent, BrioCheckboxComponent, DetailRowsComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <h3 class="text-lg font-bold">Take a last look</h3>
    <app-detail-rows [rows]="rows()" />
    <div class="flex flex-wrap gap-3">
      <br-button variant="secondary" label="Preview the payment page" (onClick)="previewPaymentPage()" />
      @if (formData().invoiceDocumentLink; as key) {
        <br-button
          variant="secondary"
          icon="download"
          label="Download invoice"
          [busy]="invoice.busy()"
          (onClick)="invoice.open(key)"
        />
      }
    </div>
    <fieldset class="flex flex-col gap-3">
      <legend class="mb-2 font-bold">Tell {{ formData().customerName }}</legend>
      <br-checkbox [label]="'By email to ' + formData().customerEmail" [(checked)]="byEmail" />
      @if (formData().customerPhone; as phone) {
        <br-checkbox [label]="'By text message to ' + phone" [(checked)]="bySms" />
      }
    </fieldset>
  `,
})
export class PreviewPaymentLinkComponent {
  readonly formData = input.required<CreatePaymentLinkRq>();
  /**
   * The form's own object, so the wallet and the purpose names are the ones already loaded there.
   */
  readonly choices = input.required<ReturnType<typeof linkChoices>>();
  /**
   * Both are two-way models because this component is removed when the client goes back; the
   * parent's signals keep the values.
   */
  readonly byEmail = model.required<boolean>();
  readonly bySms = model.required<boolean>();

  protected readonly invoice = invoiceDownload();
  /**
   * With bySms true and no phone number, notifyViaSmsUponGeneration is false. The checkbox is
   * hidden then, so the client couldn't untick it.
   */
  readonly notifications = computed(() => ({
    notifyViaEmailUponGeneration: this.byEmail(),
    notifyViaSmsUponGeneration: this.bySms() && !!this.formData().customerPhone,
  }));

  protected readonly rows = computed(() => {
    const [link, { wallet, purposeName }] = [this.formData(), this.choices()];
    // The pipe is created by hand because it is used in code here, not in the template.
    const formatDay = (date: string) => new FormatDayPipe().transform(date);
    const rows = [
      { key: 'Payer', value: link.customerName },
      { key: 'Amount', value: amountText(link.amount, wallet()?.currency.currencyName) },
      { key: 'Wallet', value: wallet() ? nameOfWallet(wallet()!) : '' },
      { key: 'Purpose', value: purposeName(link.paymentPurposeId) },
      { key: 'Invoice', value: link.invoiceReferenceId ?? '' },
      { key: 'Due', value: formatDay(link.dueDate) },
      { key: 'Expires', value: formatDay(link.expiryDate) },
      { key: 'Comments', value: link.comments ?? '' },
    ];
    // Leaves out rows without a value: a link with neither an invoice reference nor comments shows
    // six rows at most.
    return rows.filter(({ value }) => value);
  });

  protected previewPaymentPage(): void {
    // The assertion relies on the form, which doesn't submit until a wallet has been selected.
    this.choices().preview(this.formData(), this.choices().wallet()!);
  }
}
