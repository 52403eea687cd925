/*
 * Turns the state of a request into a banner and lists its reference and amount below. Both are
 * computed from the request input, so a changed request updates them without further calls.
 */
import { Component, computed, input } from '@angular/core';

import { deletedRequest } from '@app/domain/payments/fund.request';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { amountText, fixed } from '@app/core/format/amount';
import { BrioBannerComponent } from '@brio/banner.component';

/**
 * Used for disputed payments and also as the fallback for a state without an entry below.
 */
const unmatched = {
  kind: 'warning',
  text: 'We could not match this payment yet, and it is not in your wallet. Please write to us in the chat.',
} as const;
/**
 * The satisfies check makes a new TransferState without a notice fail to compile, while as const
 * keeps each kind as the literal that the banner expects.
 */
const notices = {
  requested: { kind: 'success', text: 'Thank you. We’ll add the money to your wallet as soon as it arrives.' },
  completed: { kind: 'success', text: 'The money is in your wallet.' },
  disputed: unmatched,
  refunded: { kind: 'info', text: 'This payment was sent back to you.' },
} as const satisfies Record<TransferState, object>;

/** The state of a request to add money. */
@Component({
  selector: 'v-request-track',
  imports: [BrioBannerComponent, DetailLinesComponent],
  host: { class: 'flex flex-col gap-5', '[class.md:my-4]': 'isInline() === false' },
  template: `
    <br-banner [kind]="notice().kind" [text]="notice().text" />
    <app-detail-lines [lines]="lines()" />
  `,
})
export class RequestTrackComponent {
  readonly request = input.required<TransferRequest>();
  /** Whether this is inside another panel, which has its own padding. Only an explicit `false` adds a margin. */
  readonly isInline = input<boolean>();

  protected readonly notice = computed(() => {
    const { state, archive } = this.request();
    // An archived request shows as deleted even if it was completed, but a refunded one keeps its
    // own notice, which tells the user where the money went.
    return archive && state !== 'refunded' ? deletedRequest : (notices[state] ?? unmatched);
  });
  protected readonly lines = computed(() => {
    const { reference, amount, currency } = this.request();
    return [
      { label: 'Reference Number', value: reference },
      { label: 'Amount', value: amountText(amount, currency.currencyName), copyText: fixed(amount) },
    ];
  });
}
