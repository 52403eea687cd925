/*
 * Shows the plan that a company is on, what remains of it and what comes next. PlanChoices
 * supplies the state, and the template tries the current plan first, then loading, then the
 * fallback for no plan. A plan that is already known therefore stays on screen during a refresh
 * instead of giving way to the skeleton. Whether payment is overdue comes separately, from the
 * subscription in the store.
 */
import { Component, inject, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { NoPlansComponent } from './no-plans.component';
import { PlanLeftComponent } from './plan-left.component';
import { PlanPaymentComponent } from './plan-payment.component';
import { PlanChoices } from './plan.choices';
import { getCurrentLumraUserSubscription } from './subscriptions.feature';

/** The current plan, what's left of it this month, and the next plan. */
@Component({
  selector: 'current-billing, v-current-billing',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioSkeletonComponent,
    FormatDatePipe,
    NoPlansComponent,
    PlanLeftComponent,
    PlanPaymentComponent,
  ],
  host: { class: 'block max-w-3xl' },
  template: `
    @let state = choices.state();
    @if (state.currentPlan; as plan) {
      @if (subscription()?.status === 'pastDue') {
        <app-plan-payment class="mb-5" />
      }
      <div class="flex flex-wrap items-start justify-between gap-4">
        <div>
          <p class="text-lg font-black">{{ plan.name }}</p>
          <p>
            <br-amount size="headline" [text]="moneyText('', plan.price.amount)" [code]="plan.price.currency" />
            &ngsp;<span class="text-ink-soft">a month</span>
          </p>
        </div>
        <div class="flex items-center gap-2">
          <br-icon-button label="Refresh" icon="refresh" (onClick)="choices.refresh()" />
          <br-button variant="secondary" label="Manage plan" (onClick)="openSubscriptionScreen.emit()" />
        </div>
      </div>
      <p class="mt-8 mb-4 font-bold">Left this month</p>
      <app-plan-left class="gap-y-5 md:grid-cols-2" />
      <dl class="mt-8 grid grid-cols-[auto_1fr] gap-x-8 gap-y-2 border-t border-line pt-5 text-control">
        <dt class="text-ink-soft">On this plan since</dt>
        <dd>{{ plan.startedAt | formatDate }}</dd>
        <dt class="text-ink-soft">Next period</dt>
        <dd>
          @if (state.nextPlan; as next) {
            {{ next.name }}, from {{ next.startedAt | formatDate }}
          } @else {
            {{ plan.name }}
          }
        </dd>
      </dl>
    } @else if (state.loading) {
      <br-skeleton role="status" aria-label="Loading your plan" class="h-56" />
    } @else {
      <app-no-plans [choices]="choices" />
    }
  `,
})
export class CurrentBillingComponent {
  /**
   * Carries no value. The parent decides how the subscription screen is opened.
   */
  readonly openSubscriptionScreen = output();

  /**
   * Created in a field initialiser, where inject() is available. The same instance goes to
   * app-no-plans, so a retry there updates the state that this template reads. Without a nextPlan
   * in that state, the next period is shown under the current plan's name.
   */
  protected readonly choices = new PlanChoices();
  /**
   * Can be empty, hence the optional access in the template. The payment panel sits inside the
   * branch for a current plan, so a past-due status without such a plan doesn't show it.
   */
  protected readonly subscription = inject(Store).selectSignal(getCurrentLumraUserSubscription);
  /**
   * Templates reach class members, not imports. The currency argument is left empty there because
   * br-amount gets the code separately.
   */
  protected readonly moneyText = moneyText;
}
