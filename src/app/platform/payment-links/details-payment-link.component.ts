/*
 * Turns one payment link into a list of labelled rows, with the invoice download and the comments
 * below when the link has them. The rows are a computed value: each new input rebuilds the whole
 * list, and rows without a value drop out before the template sees them. Copying goes through the
 * clipboard service, and downloading through the helper from `invoiceDownload`, whose busy state
 * also drives the button.
 */
import { Component, computed, inject, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { PayByLinkService } from '@app/domain/payment-links/pay-by-link.service';
import { PaymentLinkUrlPipe } from '@app/domain/payment-links/payment-link-url.pipe';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { typesMappingEnums } from '@app/domain/wallets/transfer.request';
import { nameOfWallet } from '@app/domain/wallets/wallet-select.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { reminderDays, shortKey } from './link.form';
import { invoiceDownload } from './link.invoice';
import { durationOf } from './link.frequencies';

/**
 * One line of the list. The template tracks rows by `name`, so names must be unique within the
 * list. The name is also lower-cased into the label of the copy button, for example "Copy email".
 */
interface Row {
  name: string;
  /**
   * Null, undefined and an empty string all mean that there's nothing to show, and the row is left
   * out.
   */
  value?: string | null;
  /** Explains the name. */
  hint?: string;
  /** The text to copy, for values that are needed elsewhere. */
  copy?: string;
}

/** All details of a payment link. */
@Component({
  selector: 'app-details-payment-link',
  imports: [BrioButtonComponent, BrioIconButtonComponent],
  host: { class: 'block' },
  template: `
    <dl class="text-control">
      @for (row of rows(); track row.name) {
        <div class="flex min-h-11 items-center gap-4 border-b border-line py-1.5 last:border-0">
          <dt class="max-w-1/2 shrink-0 text-ink-soft">
            {{ row.name }}
            @if (row.hint; as hint) {
              <span class="block text-sm text-ink-faint">{{ hint }}</span>
            }
          </dt>
          <dd class="ml-auto flex min-w-0 items-center gap-1 text-right">
            <span class="min-w-0 wrap-anywhere">{{ row.value }}</span>
            @if (row.copy; as text) {
              <br-icon-button
                size="sm"
                icon="content_copy"
                class="-mr-1.5"
                [label]="'Copy ' + row.name.toLowerCase()"
                (onClick)="clipboard.copy(text)"
              />
            }
          </dd>
        </div>
      }
    </dl>
    @if (paymentLinkDetails().invoiceDocumentLink; as key) {
      <div class="mt-4 flex flex-wrap items-center gap-3">
        <br-button
          variant="secondary"
          icon="download"
          label="Download invoice"
          [busy]="invoice.busy()"
          (onClick)="invoice.open(key)"
        />
        <span class="text-sm text-ink-soft">{{ shortKey(key) }}</span>
      </div>
    }
    @if (paymentLinkDetails().comments; as comments) {
      <p class="mt-4 rounded-md bg-sunken/60 p-4 wrap-anywhere whitespace-pre-line">{{ comments }}</p>
    }
  `,
})
export class DetailsPaymentLinkComponent {
  readonly paymentLinkDetails = input.required<PaymentLinkDetails>();

  protected readonly clipboard = inject(ClipboardService);
  /**
   * Created in a field initialiser because `invoiceDownload` calls `inject`, which needs an
   * injection context. A click handler would be too late for that.
   */
  protected readonly invoice = invoiceDownload();
  /**
   * Templates reach only members of the class, so the imported function is exposed as a field. It
   * shortens keys over 14 characters: "invoices/2024-report.pdf" is shown as "...024-report.pdf".
   */
  protected readonly shortKey = shortKey;
  /**
   * Works out the settled amount for the "You receive" row from the link's amount and currency, so
   * that row can differ from the amount in the heading.
   */
  private readonly links = inject(PayByLinkService);

  /**
   * Builds every row unconditionally, in display order, and leaves it to the filter at the end to
   * remove those that don't apply. A new optional row therefore needs no condition around it, just
   * an empty value when it has nothing to say.
   */
  protected readonly rows = computed(() => {
    const link = this.paymentLinkDetails();
    const { currency } = link.wallet;
    // The pipe is created by hand, as a plain class outside dependency injection. A pipe that
    // called `inject` in its constructor would fail here, since a computed value has no injection
    // context.
    const formatDay = (date: string) => new FormatDayPipe().transform(date);
    // Parsed from a comma-separated string. "1" gives [1] and the text "1 day before it is due";
    // "1,3" gives [1, 3] and "1 and 3 days before it is due". Without reminders the array is empty
    // and so is the text.
    const days = reminderDays(link.paymentReminder);
    const rows: Row[] = [
      { name: 'Link', value: new PaymentLinkUrlPipe().transform(link.shortenedURL), copy: link.shortenedURL },
      { name: 'Payer', value: link.customerName },
      { name: 'Email', value: link.customerEmail, copy: link.customerEmail },
      { name: 'Phone', value: link.customerPhone },
      {
        name: 'You receive',
        value: amountText(this.links.calculatePayByLinkFee(link.amount, currency).settledAmount, currency.currencyName),
        hint: 'This is the amount that would be sent into your account after processing the payment from your client',
      },
      { name: 'Wallet', value: nameOfWallet(link.wallet) },
      {
        name: 'Paid into',
        value: link.transferRequest?.type === typesMappingEnums.PAY_BY_LINK_TO_WALLET ? 'Wallet' : '',
      },
      { name: 'Purpose', value: link.paymentPurpose?.documentType?.title },
      { name: 'Invoice', value: link.invoiceReferenceId },
      {
        name: 'Due',
        value: formatDay(link.dueDate),
        hint: 'This is the date where the client would be notified to pay you.',
      },
      { name: 'Expires', value: formatDay(link.expiryDate), hint: 'This is the date that the link expires' },
      {
        name: 'Repeats for',
        value: durationOf(link),
        hint: 'This is how long the frequency of the recurring link would occur.',
      },
      {
        name: 'Reminders',
        value: days.length ? `${days.join(' and ')} ${days.join() === '1' ? 'day' : 'days'} before it is due` : '',
      },
      { name: 'Created', value: new FormatTimePipe().transform(link.createdAt, 'day') },
    ];
    // Drops rows whose value is empty. This is what hides "Paid into" for other transfer types,
    // "Repeats for" on links that are paid once, and "Reminders" when none are set.
    return rows.filter(({ value }) => value);
  });
}
