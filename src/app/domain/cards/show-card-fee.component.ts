import { Component, input } from '@angular/core';

import { type Amount, amountText } from '@app/core/format/amount';

/** The cost of a card payment: amount, fee and total. */
@Component({
  selector: 'v-show-card-fee',
  host: { class: 'block' },
  template: `
    <dl class="divide-y divide-line border-y border-line">
      @for (line of lines(); track line.label) {
        <div class="flex justify-between py-2.5">
          <dt class="text-ink-soft">{{ line.label }}</dt>
          <dd [class.font-bold]="$last">{{ line.text }}</dd>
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

  protected lines() {
    const line = (label: string, amount: Amount) => ({ label, text: amountText(amount, this.currency()) });
    return [line('Amount', this.amount()), line('Card fee', this.fee()), line('Your card is charged', this.totalAmt())];
  }
}
