import { Component, computed, input } from '@angular/core';

import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { amountText, fixed } from '@app/core/format/amount';
import { BrioBannerComponent } from '@brio/banner.component';

/** A request whose money is on its way. */
@Component({
  selector: 'v-request-track',
  imports: [BrioBannerComponent, DetailLinesComponent],
  host: { class: 'flex flex-col gap-5', '[class.md:my-4]': 'isInline() === false' },
  template: `
    <br-banner
      kind="success"
      [text]="
        request().state === 'completed'
          ? 'The money is in your wallet.'
          : 'Thank you. We add the money to your wallet as soon as it arrives.'
      "
    />
    <app-detail-lines [lines]="lines()" />
  `,
})
export class RequestTrackComponent {
  readonly request = input.required<TransferRequest>();
  /** Inside another panel, which has room around it. */
  readonly isInline = input<boolean>();

  protected readonly lines = computed(() => {
    const { reference, amount, currency } = this.request();
    return [
      { label: 'Reference Number', value: reference },
      { label: 'Amount', value: amountText(amount, currency.currencyName), copied: fixed(amount) },
    ];
  });
}
