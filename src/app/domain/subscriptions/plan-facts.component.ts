/*
 * Turns a plan into a price and a list of short facts. Both are computed from the plan input, so
 * they follow when another plan is passed in. Allowances, fees and the discount appear only where
 * the plan has them.
 */
import { Component, computed, input } from '@angular/core';

import { amountText, moneyText } from '@app/core/format/amount';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioIconComponent } from '@brio/icon.component';
import type { ClientPlan } from './subscriptions.feature';

/**
 * 1 gives "1 local transfer a month" and 20 gives "20 local transfers a month".
 */
const allowanceText = (number: number, unit: string) => `${number} ${unit}${number === 1 ? '' : 's'} a month`;

/** What a plan costs and includes. */
@Component({
  selector: 'app-plan-facts',
  imports: [BrioAmountComponent, BrioIconComponent],
  host: { class: 'block' },
  template: `
    <p>
      <br-amount size="headline" [text]="price()" [code]="plan().price.currency" />
      &ngsp;<span class="text-ink-soft">a month</span>
    </p>
    @if (plan().description; as description) {
      <p class="mt-2 text-ink-soft">{{ description }}</p>
    }
    <ul class="mt-4 flex flex-col gap-2 text-control">
      @for (fact of facts(); track fact) {
        <li class="flex gap-2"><br-icon name="check" class="shrink-0 text-brand" />{{ fact }}</li>
      }
    </ul>
  `,
})
export class PlanFactsComponent {
  readonly plan = input.required<ClientPlan>();

  protected readonly price = computed(() => moneyText('', this.plan().price.amount));
  /**
   * A missing or zero value makes its entry falsy, and the filter drops it, so a plan without
   * international transfers has no line saying 0. The wordings differ from one another, which lets
   * the template track facts by their text.
   */
  protected readonly facts = computed(() => {
    const plan = this.plan();
    // Fees can be in another currency than the price, which is used if the plan names none for
    // them.
    const fee = (amount: number) => amountText(amount, plan.overageTransactionFeeCurrency ?? plan.price.currency);
    return [
      plan.lumralocalAllowance && allowanceText(plan.lumralocalAllowance, 'local transfer'),
      plan.lumrainternationalAllowance && allowanceText(plan.lumrainternationalAllowance, 'international transfer'),
      plan.overageLocalTransactionFee && `${fee(plan.overageLocalTransactionFee)} for each extra local transfer`,
      plan.overageInternationalTransactionFee &&
        `${fee(plan.overageInternationalTransactionFee)} for each extra international transfer`,
      plan.marginDiscountPercent && `${plan.marginDiscountPercent}% off our margin on conversions`,
    ].filter((fact) => !!fact);
  });
}
