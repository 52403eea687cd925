import { Component, computed, effect, inject, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCompanyId } from '@app/core/session/session.selector';
import { PlanLeftComponent } from '@app/domain/subscriptions/plan-left.component';
import {
  getLumraSubscriptionState,
  getLumraUserSubscriptions,
  loadLumraUserPlans,
  loadLumraUserSubscriptions,
  refreshLumraUserSubscriptions,
} from '@app/domain/subscriptions/subscriptions.feature';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { planWays } from './dashboard.ways';
import { WidgetComponent } from './widget.component';

/** What is left of the company's plan this month. */
@Component({
  selector: 'subscription-widget',
  imports: [BrioSkeletonComponent, BrioStateComponent, PlanLeftComponent, WidgetComponent],
  host: { class: 'block' },
  template: `
    <app-widget [heading]="currentPlan() ? currentPlan()!.name + ' plan' : 'Your plan'">
      @if (mayChange) {
        <button widgetTool type="button" class="br-link text-sm" (click)="plan.showPlan()">
          {{ currentPlan() ? 'Manage plan' : 'See plans' }}
        </button>
      }
      @if (currentPlan()) {
        <app-plan-left class="mt-3 gap-y-3" />
      } @else if (state().loading) {
        <span role="status" class="sr-only">Loading</span>
        <br-skeleton class="h-3 w-full" />
        <br-skeleton class="mt-6 h-3 w-full" />
      } @else if (subscriptions().length || state().error) {
        <br-state class="min-h-0!" kind="failed" heading="No plans found" [text]="state().error" (action)="refresh()" />
      } @else {
        <p class="text-ink-soft">You are on no plan yet. Plans include transfers each month.</p>
      }
    </app-widget>
  `,
})
export class SubscriptionWidgetComponent {
  private readonly store = inject(Store);
  private readonly companyId = this.store.selectSignal(getCompanyId);
  protected readonly mayChange = inject(AppDataService).checkIfPermissionExist(CorePermission.writeSubscriptionsMenu);
  protected readonly plan = planWays();

  protected readonly state = this.store.selectSignal(getLumraSubscriptionState);
  protected readonly subscriptions = this.store.selectSignal(getLumraUserSubscriptions);
  protected readonly currentPlan = computed(() => this.state().currentPlan);

  constructor() {
    this.store.dispatch(loadLumraUserSubscriptions());
    effect(() => {
      const companyId = this.companyId();
      if (!companyId || !this.subscriptions().length) return;
      untracked(() => this.store.dispatch(loadLumraUserPlans({ companyId: `${companyId}` })));
    });
  }

  protected refresh(): void {
    this.store.dispatch(refreshLumraUserSubscriptions({ companyId: `${this.companyId()}` }));
  }
}
