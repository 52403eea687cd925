/*
 * Shows the word Fraud as a badge whose popover lists the certainty, who bears the loss and the
 * reason. The rows are derived from the mark, so they follow when the host passes another one.
 */
import { Component, computed, input } from '@angular/core';

import type { FraudMark } from '@app/domain/orders/order.service';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { fraudLosses, fraudReasons, nameOf } from './fraud.terms';

/** Badge for what is marked as fraud; a click shows the details. */
@Component({
  selector: 'app-mark-fraud-details-badge',
  imports: [BrioIconComponent, BrioPopoverDirective],
  host: { class: 'inline-flex' },
  template: `
    <button type="button" class="br-badge br-badge-error" [brPopover]="details">
      <br-icon name="gpp_maybe" />
      Fraud
    </button>
    <ng-template #details>
      <dl class="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1">
        @for (row of rows(); track row[0]) {
          <dt class="text-ink-soft">{{ row[0] }}</dt>
          <dd class="font-bold">{{ row[1] }}</dd>
        }
      </dl>
    </ng-template>
  `,
})
export class MarkFraudDetailsBadgeComponent {
  readonly fraudOrder = input.required<FraudMark>();

  protected readonly rows = computed(() => {
    // A mark of 70 with loss `client` and reason `payment_scam` gives "70%", "Client" and "Payment
    // scam"; a code missing from the lists is shown as it is.
    const { percentage, loss, reason } = this.fraudOrder();
    return [
      ['Certainty', `${percentage}%`],
      ['Loss borne by', nameOf(fraudLosses, loss)],
      ['Reason', nameOf(fraudReasons, reason)],
    ];
  });
}
