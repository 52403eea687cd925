/*
 * Shows the amount of a link, who pays it and a status badge, with a button that copies the short
 * link. The button appears just while the status is active. The status is turned into a badge
 * class and a name by `statusOf`, so the template holds no wording for it.
 */
import { Component, inject, input } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { statusOf } from './link.status';

/** The amount, payer and status of a link, and the link itself to pass on. */
@Component({
  selector: 'app-link-heading',
  imports: [BrioAmountComponent, BrioButtonComponent],
  host: { class: 'flex flex-wrap items-center justify-between gap-4' },
  template: `
    @let link = paymentLink();
    <div>
      <br-amount size="headline" [text]="moneyText('', link.amount)" [code]="link.wallet.currency.currencyName" />
      <p class="mt-1 flex items-center gap-2 text-ink-soft">
        from {{ link.customerName }}
        <span class="br-badge" [class]="statusOf(link.status).badgeClass">{{ statusOf(link.status).name }}</span>
      </p>
    </div>
    @if (link.status === 'active') {
      <br-button
        variant="secondary"
        icon="content_copy"
        label="Copy link"
        (onClick)="clipboard.copy(link.shortenedURL)"
      />
    }
  `,
})
export class LinkHeadingComponent {
  /**
   * The template reads the nested wallet currency without a guard, so the link must come with its
   * wallet.
   */
  readonly paymentLink = input.required<PaymentLinkDetails>();
  protected readonly clipboard = inject(ClipboardService);
  protected readonly moneyText = moneyText;
  /**
   * Exposed for the template, which calls it twice per render: once for the badge's class and once
   * for its text.
   */
  protected readonly statusOf = statusOf;
}
