import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { PricingUtils } from './pricing.utils';
import { getLumraSubscriptionState } from './subscriptions.feature';

/** What is left of the company's plan this month. */
@Component({
  selector: 'app-plan-left',
  imports: [BrioProgressBarComponent],
  host: { class: 'grid gap-x-10' },
  template: `
    @if (state().allowances) {
      @for (row of rows(); track row.name) {
        <div>
          <div class="mb-1.5 flex justify-between gap-3 text-sm">
            <span>{{ row.name }}</span>
            <span class="text-ink-soft"
              ><b class="text-ink">{{ row.remaining }}</b> of {{ row.total }} left</span
            >
          </div>
          <br-progress-bar [label]="row.name" [value]="row.remaining" [max]="row.total" />
        </div>
      }
    } @else {
      <p class="text-ink-soft">We can’t show yet how much of your plan is left.</p>
    }
  `,
})
export class PlanLeftComponent {
  protected readonly state = inject(Store).selectSignal(getLumraSubscriptionState);
  protected readonly rows = computed(() => {
    const { currentPlan: plan, allowances: usage } = this.state();
    return [
      {
        name: 'Local transfers',
        total: PricingUtils.totalLocalAllowances(plan, usage),
        remaining: PricingUtils.remainingLocalAllowances(plan, usage),
      },
      {
        name: 'International transfers',
        total: PricingUtils.totalInternationalAllowances(plan, usage),
        remaining: PricingUtils.remainingInternationalAllowances(plan, usage),
      },
    ];
  });
}
