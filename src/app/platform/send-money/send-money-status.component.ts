/*
 * Renders a compact summary of one payment from its inputs: an amount heading and, where there is
 * something to show, the destination and a reference that can be copied. A request takes
 * precedence over an order, and the same-currency payload feeds the heading when neither is set.
 * The displayed texts are computed from the inputs, so they follow them without further state, and
 * editing is left to the parent through an output.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import type { Recipient } from '@app/domain/wallets/recipient';
import type { MayNeedApproval } from '@app/domain/wallets/wallet';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { amountText } from '@app/core/format/amount';
import { Mparticle } from '@app/core/analytics/mparticle';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import type { SameCurrencyPayload } from './send.types';

/** Summary of the payment so far: its amounts, destination and reference. */
@Component({
  selector: 'v-send-money-status',
  imports: [BrioButtonComponent, BrioIconButtonComponent],
  host: { class: 'flex items-center gap-4 rounded-md bg-sunken/60 px-4 py-3' },
  template: `
    <div class="mr-auto min-w-0">
      <h2 class="font-bold text-balance">{{ amounts() }}</h2>
      @if (accountLabel(); as label) {
        <p class="truncate text-sm text-ink-soft">To {{ label }}</p>
      }
      @if (reference(); as text) {
        <p class="flex items-center gap-1 text-sm text-ink-soft">
          {{ text }}
          <br-icon-button size="sm" icon="content_copy" label="Copy reference" (onClick)="copy(text)" />
        </p>
      }
    </div>
    @if (editable()) {
      <br-button size="sm" variant="quiet" label="Edit amount" (onClick)="onClickEdit.emit()" />
    }
  `,
})
export class SendMoneyStatusComponent {
  readonly order = input<Order>();
  readonly request = input<Partial<TransferRequest> & MayNeedApproval>();
  readonly editable = input(false);
  readonly sameCurrencyPayload = input<SameCurrencyPayload>({});
  readonly onClickEdit = output<void>();

  private readonly clipboard = inject(ClipboardService);
  /**
   * Stays undefined when a request is set but has no reference, even if the order has one, because
   * ?? picks the object before the field is read. The template then leaves the line out.
   */
  protected readonly reference = computed(() => (this.request() ?? this.order())?.reference as string | undefined);
  protected readonly accountLabel = computed(() => {
    const [order, request] = [this.order(), this.request()];
    // A request without an account doesn't fall back to the order's recipient: the label becomes
    // null, and the company name from the client request is tried next.
    const label = generateAccountLabel(request ? request.account : order && recipientAccountOf(order));
    return label ?? request?.clientRequest?.requestPayload?.toCompany?.companyName;
  });
  protected readonly amounts = computed(() => {
    const [order, request] = [this.order(), this.request()];
    if (request) return amountText(request.amount, request.currency?.currencyName);
    // The payload defaults to an empty object, so both arguments can be undefined here.
    if (!order) return amountText(this.sameCurrencyPayload().amount, this.sameCurrencyPayload().currency);
    const sold = amountText(fxAmount(order), order.currencyFrom.currencyName);
    return `${sold} to ${amountText(order.amountTo, order.currencyTo.currencyName)}`;
  });

  protected copy(reference: string): void {
    this.clipboard.copy(reference);
    void Mparticle.track(
      UserJourney.FX_CONVERSIONS,
      UserSubJourney.EN_FROM_ACCOUNT,
      Page.CONVERT_AND_PAY,
      'COPY_TRANSACTION_ID',
    );
  }
}

/**
 * Returns the first name that isn't empty, using || so that empty strings are skipped too: with
 * representativeName '' and bankName 'Bank A' alone, the result is 'Bank A'. No account gives null
 * and an account without names gives undefined, which the ?? in accountLabel treats alike.
 */
export function generateAccountLabel(account?: Recipient | null): string | null | undefined {
  if (!account) return null;
  const { representativeName, beneficiaryCompanyName, beneficiaryFirstName, bankName } = account;
  return representativeName || beneficiaryCompanyName || beneficiaryFirstName || bankName || undefined;
}
