/*
 * Shows which business asks for the payment, the price, and details such as the invoice and the
 * due date. The texts are computed from the link and the verified contact, so the panel follows
 * when either input changes. One template holds the rows and the invoice button: phones draw it
 * only while `expandInvoice` is true, wider screens at all times. A click on the button is only
 * passed on through an output, and `downloading` disables the button in the meantime.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output, signal } from '@angular/core';

import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { maskPhone } from '@app/core/format/mask.phone';
import { PaymentFrequencies, type PayerContact, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioIconComponent } from '@brio/icon.component';
import { isPhone } from '@brio/phone';
import { companyNameOf, priceOf } from './link.outcome';
import { PaymentRegulationsComponent } from './payment-regulations.component';

/**
 * Partial, because a frequency may have no text here. The lookup then gives undefined, and `rows`
 * leaves out the row for it.
 */
const frequencyTexts: Partial<Record<PaymentFrequencies, string>> = {
  [PaymentFrequencies.WEEKLY]: 'Every week',
  [PaymentFrequencies.MONTHLY]: 'Every month',
  [PaymentFrequencies.QUARTERLY]: 'Every quarter',
};

/** Who requests how much, and what for. On phones, the details open on a click. */
@Component({
  selector: 'v-payment-link-right-block',
  imports: [
    BrioAmountComponent,
    BrioAvatarComponent,
    BrioIconComponent,
    FormatDayPipe,
    NgTemplateOutlet,
    PaymentRegulationsComponent,
  ],
  host: { class: 'flex flex-col' },
  template: `
    @let link = paymentLinkDetails();
    <div class="flex items-center gap-3">
      <br-avatar aria-hidden="true" [avatars]="[company()]" />
      <div>
        <p class="font-bold">{{ company() }}</p>
        <p class="text-sm text-ink-soft">is asking you to pay</p>
      </div>
    </div>
    <br-amount class="mt-2 self-start text-left!" size="headline" [text]="price()" />
    @if (isPhone()) {
      <button
        type="button"
        class="mt-1 flex min-h-10 items-center gap-1 text-left text-ink-soft"
        [attr.aria-expanded]="expandInvoice()"
        (click)="expandInvoice.set(!expandInvoice())"
      >
        <span
          >{{ link.invoiceReferenceId ? 'Invoice ' + link.invoiceReferenceId + ', due' : 'Due' }}
          {{ link.dueDate | formatDay }}</span
        >
        <br-icon name="keyboard_arrow_down" class="ml-auto" [class.rotate-180]="expandInvoice()" />
      </button>
      @if (expandInvoice()) {
        <ng-container [ngTemplateOutlet]="details" />
      }
    } @else {
      <ng-container [ngTemplateOutlet]="details" />
      <v-payment-regulations class="mt-auto pt-8" [company]="company()" />
    }

    <ng-template #details>
      <dl class="mt-3 divide-y divide-line border-y border-line md:mt-6">
        @for (row of rows(); track row.name) {
          <div class="flex justify-between gap-4 py-2.5">
            <dt class="text-ink-soft">{{ row.name }}</dt>
            <dd class="min-w-0 text-right wrap-anywhere">{{ row.day ? (row.text | formatDay) : row.text }}</dd>
          </div>
        }
      </dl>
      @if (link.invoiceDocumentLink) {
        <button
          type="button"
          class="br-link mt-3 inline-flex h-control items-center gap-2 self-start"
          [disabled]="downloading()"
          (click)="downloadInvoiceEmitter.emit()"
        >
          <br-icon name="download" />Download invoice
        </button>
      }
    </ng-template>
  `,
})
export class PaymentLinkRightBlockComponent {
  readonly paymentLinkDetails = input.required<PaymentLinkDetails>();
  /** The payer's contact, once verified. */
  readonly otpDetails = input<PayerContact>();
  readonly downloading = input(false);
  readonly downloadInvoiceEmitter = output<void>();

  /**
   * Not a plain boolean: the template calls the result of the helper again to read it.
   */
  protected readonly isPhone = isPhone();
  /**
   * Matters only on phones, where the details start closed.
   */
  protected readonly expandInvoice = signal(false);
  protected readonly company = computed(() => companyNameOf(this.paymentLinkDetails()));
  protected readonly price = computed(() => priceOf(this.paymentLinkDetails()));
  /**
   * The order here is the order on the page. The names must stay unique, as the template tracks
   * the rows by them.
   */
  protected readonly rows = computed(() => {
    const link = this.paymentLinkDetails();
    const contact = this.otpDetails();
    // `day` marks a text that the template still has to format as a day; the other texts are shown
    // as they are. The phone number is joined with a hyphen, as in +44-7700900318, and masked
    // before it is shown. Without a verified contact, its text is undefined.
    const rows: { name: string; text?: string; day?: boolean }[] = [
      { name: 'For', text: link.paymentPurpose?.documentType?.title },
      { name: 'Invoice', text: link.invoiceReferenceId },
      { name: 'Due', text: link.dueDate, day: true },
      { name: 'Repeats', text: link.paymentFrequency && frequencyTexts[link.paymentFrequency] },
      { name: 'Payer', text: link.customerName },
      { name: 'Phone', text: contact && maskPhone(`${contact.countryCode}-${contact.telephone}`) },
    ];
    // Drops rows without a text, both undefined and empty, so no name stands without a value. A
    // link that has only the customer name Iris gives the single row Payer until a contact is
    // verified, which adds Phone.
    return rows.filter(({ text }) => text);
  });
}
