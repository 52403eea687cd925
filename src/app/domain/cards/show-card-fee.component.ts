/*
 * Lists the three amounts of a card payment in one currency, as the parent passes them. The total
 * isn't calculated here, so the parent must keep it in line with the amount and the fee.
 */
import { Component, input } from '@angular/core';

import { type Amount, amountText } from '@app/core/format/amount';

/** The cost of a card payment: amount, fee and total. */
@Component({
  selector: 'v-show-card-fee',
  host: { class: 'block' },
  template: `
    <dl class="divide-y divide-line border-y border-line">
      @for (row of rows(); track row.label) {
        <div class="flex justify-between py-2.5">
          <dt class="text-ink-soft">{{ row.label }}</dt>
          <dd [class.font-bold]="$last">{{ row.text }}</dd>
        </div>
      }
    </dl>
  `,
})
export class ShowCardFeeComponent {
  readonly currency = input<string>();
  readonly amount = input<Amount>();
  readonly fee = input<Amount>();
  readonly totalAmt = input<Amount>();

  /**
   * The template prints the last row in bold, so the total has to stay last.
   */
  protected rows() {
    const row = (label: string, amount: Amount) => ({ label, text: amountText(amount, this.currency()) });
    return [row('Amount', this.amount()), row('Card fee', this.fee()), row('Your card is charged', this.totalAmt())];
  }
}
