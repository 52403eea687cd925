/*
 * Confirms that one or more links were created, says how the payer hears about them, and lists the
 * addresses to copy. The heading, delivery text and mail button all use the first link, while the
 * list below shows every link with its own due date. Nothing is sent from here: the text goes by
 * the channels recorded on the link, and the button opens a mailto address.
 */
import { Component, computed, inject, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';

/** The links that were just created, to copy or to email the payer about. */
@Component({
  selector: 'app-payment-link-success',
  imports: [BrioButtonDirective, BrioIconButtonComponent, BrioIconComponent, FormatDayPipe],
  host: { class: 'flex flex-col gap-6' },
  template: `
    @let first = links()[0];
    <div role="status">
      <br-icon name="check_circle-fill" class="size-10! text-success" />
      <h3 class="mt-3 text-lg font-bold">
        {{ links().length > 1 ? links().length + ' payment links are ready' : 'Your payment link is ready' }}
      </h3>
      <p class="mt-1 text-ink-soft">
        {{ amountText(first.amount, first.wallet.currency.currencyName) }} from {{ first.customerName }}.
        {{ deliveryText() }}
        Whoever opens it can pay by card.
      </p>
    </div>
    <ul class="divide-y divide-line border-y border-line">
      @for (link of links(); track link.id) {
        <li class="flex items-center gap-3 py-2">
          <span class="min-w-0 flex-1">
            <span class="block truncate font-bold">{{ link.shortenedURL }}</span>
            <span class="block text-sm text-ink-soft">Due {{ link.dueDate | formatDay }}</span>
          </span>
          <br-icon-button
            icon="content_copy"
            [label]="links().length > 1 ? 'Copy link ' + ($index + 1) : 'Copy link'"
            (onClick)="clipboard.copy(link.shortenedURL)"
          />
        </li>
      }
    </ul>
    <a brButton variant="secondary" class="self-start" [href]="'mailto:' + first.customerEmail.toLowerCase()">
      <br-icon name="mail" />Write to {{ first.customerName }}
    </a>
  `,
})
export class PaymentLinkSuccessComponent {
  /**
   * Has to contain at least one link, because the template and `deliveryText` read the first one
   * without a check.
   */
  readonly links = input.required<readonly PaymentLinkDetails[]>();
  /** Whether we have sent the link or the client has to, depending on what was chosen. */
  protected readonly deliveryText = computed(() => {
    const [link] = this.links();
    // A text message counts only if it was chosen and there is a phone number. Channels that don't
    // apply leave a falsy value, which the filter removes.
    const channels = [
      link.notifyViaEmailUponGeneration && `by email to ${link.customerEmail.toLowerCase()}`,
      link.notifyViaSmsUponGeneration && link.customerPhone && `by text message to ${link.customerPhone}`,
    ].filter(Boolean);
    // With both channels the sentence reads "by email to …, and by text message to …". With none,
    // the client is told to send the link.
    return channels.length
      ? `We have sent the link ${channels.join(', and ')}.`
      : `We have not sent the link: copy it, and send it to ${link.customerName} yourself.`;
  });
  /**
   * Protected and not private, since the template calls it for the copy buttons.
   */
  protected readonly clipboard = inject(ClipboardService);
  protected readonly amountText = amountText;
}
