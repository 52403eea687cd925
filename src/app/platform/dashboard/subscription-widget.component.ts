/*
 * Shows the company's current plan, or explains why there is none to show. PlanChoices holds the
 * state, and the template tests it in a fixed order: a current plan wins over loading, loading
 * wins over an error or listed subscription items, and the plain no-plan text is what remains. So
 * as long as the state keeps its plan during a refresh, the plan stays visible instead of giving
 * way to a skeleton.
 */
import { Component, computed } from '@angular/core';

import { PlanChoices } from '@app/domain/subscriptions/plan.choices';
import { PlanLeftComponent } from '@app/domain/subscriptions/plan-left.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { planActions } from './dashboard.actions';
import { WidgetComponent } from './widget.component';

/** What's left of the company's plan this month. */
@Component({
  selector: 'subscription-widget',
  imports: [BrioSkeletonComponent, BrioStateComponent, PlanLeftComponent, WidgetComponent],
  host: { class: 'block' },
  template: `
    <app-widget [heading]="currentPlan() ? currentPlan()!.name + ' plan' : 'Your plan'">
      @if (choices.canChange) {
        <button widgetTool type="button" class="br-link text-sm" (click)="planActions.showPlan()">
          {{ currentPlan() ? 'Manage plan' : 'See plans' }}
        </button>
      }
      @if (currentPlan()) {
        <app-plan-left class="mt-3 gap-y-3" />
      } @else if (state().loading) {
        <span role="status" class="sr-only">Loading</span>
        <br-skeleton class="h-3 w-full" />
        <br-skeleton class="mt-6 h-3 w-full" />
      } @else if (state().subscriptionItems.length || state().error) {
        <br-state
          class="min-h-0!"
          kind="failed"
          heading="No plans found"
          [text]="state().error"
          (action)="choices.refresh()"
        />
      } @else {
        <p class="text-ink-soft">You aren’t on a plan yet. Plans include transfers each month.</p>
      }
    </app-widget>
  `,
})
export class SubscriptionWidgetComponent {
  protected readonly choices = new PlanChoices();
  protected readonly planActions = planActions();
  /**
   * Must stay below `choices`, since field initialisers run from top to bottom and this one reads
   * it. The template and `currentPlan` both read this state.
   */
  protected readonly state = this.choices.state;
  protected readonly currentPlan = computed(() => this.state().currentPlan);
}
