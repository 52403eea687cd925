/*
 * Shows how far a request has come: a banner with the status, lines with the reference, amount and
 * destination, and a receipt button once the request is `completed`. Banner and lines are computed
 * from the `request` input, so a new request object updates them together. The receipt goes
 * through a helper of its own, whose `busy` signal drives the button.
 */
import { Component, computed, inject, input } from '@angular/core';

import { amountText, fixed } from '@app/core/format/amount';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { inwardTransferStatus, recipientType } from '@app/domain/payments/fund.request';
import { receipts } from '@app/domain/payments/receipts';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';

/** The state of a request, with its receipt once completed. */
@Component({
  selector: 'app-request-track',
  imports: [BrioBannerComponent, BrioButtonComponent, DetailLinesComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-banner [kind]="status().kind" [text]="status().text" />
    <app-detail-lines [lines]="lines()" />
    @if (request().state === 'completed') {
      <br-button
        class="w-fit"
        variant="secondary"
        icon="download"
        label="Download receipt"
        [busy]="receipts.busy()"
        (onClick)="receipts.open(request().id)"
      />
    }
  `,
})
export class RequestTrackComponent {
  readonly request = input.required<TransferRequest>();

  protected readonly receipts = receipts();
  private readonly isOperator = inject(AuthenticatorService).isAdmin();
  /**
   * An operator sees a text of their own only while the request is `requested` and not archived.
   * In other cases, say an operator with a `completed` request, the status is the one that clients
   * see.
   */
  protected readonly status = computed(() =>
    this.isOperator && this.request().state === 'requested' && !this.request().archive
      ? { kind: 'info' as const, text: 'The money is added to the client’s wallet once it has arrived.' }
      : inwardTransferStatus(this.request()),
  );
  protected readonly lines = computed(() => {
    const { reference, amount, currency } = this.request();
    return [
      { label: 'Reference Number', value: reference },
      { label: 'Amount', value: amountText(amount, currency?.currencyName), copyText: fixed(amount) },
      { label: 'Goes to', value: recipientType(this.request()) },
    ];
  });
}
