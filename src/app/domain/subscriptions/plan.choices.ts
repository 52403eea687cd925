import { computed, effect, inject, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCompanyId } from '@app/core/session/session.selector';
import {
  type ClientPlan,
  getLumraSubscriptionState,
  getLumraUserSubscriptions,
  loadLumraUserPlans,
  loadLumraUserSubscriptions,
  refreshLumraUserSubscriptions,
} from './subscriptions.feature';

const CURRENT_PLAN = 'Your Current Plan';

/** A plan, with what choosing it would mean. Without a current plan to compare with, `planAction` is missing. */
export interface LabelledPlan extends ClientPlan {
  planAction?: 'Upgrade' | 'Switch Plan' | 'Downgrade' | typeof CURRENT_PLAN;
}

export function formatPlans(plans: readonly ClientPlan[], current?: ClientPlan): LabelledPlan[] {
  if (!current) return [...plans];
  return plans.map((plan) => {
    const difference = plan.price.amount - current.price.amount;
    if (difference) return { ...plan, planAction: difference > 0 ? 'Upgrade' : 'Downgrade' };
    return { ...plan, planAction: plan.id === current.id ? CURRENT_PLAN : 'Switch Plan' };
  });
}

/** The plans of the signed-in company's subscription, for a page that shows them. */
export class PlanChoices {
  private readonly store = inject(Store);
  private readonly storedCompanyId = this.store.selectSignal(getCompanyId);
  private readonly subscriptions = this.store.selectSignal(getLumraUserSubscriptions);
  readonly state = this.store.selectSignal(getLumraSubscriptionState);
  readonly canChange = inject(AppDataService).checkIfPermissionExist(CorePermission.writeSubscriptionsMenu);

  readonly companyId = computed(() => (this.storedCompanyId() ? `${this.storedCompanyId()}` : ''));
  readonly planIsListed = computed(() => this.state().plans.some(({ id }) => id === this.state().currentPlan?.id));
  /** Includes the current plan, even if it's no longer offered. */
  readonly plans = computed((): LabelledPlan[] => {
    const { plans, currentPlan } = this.state();
    const labelled = formatPlans(plans, currentPlan);
    return currentPlan && !this.planIsListed() ? [{ ...currentPlan, planAction: CURRENT_PLAN }, ...labelled] : labelled;
  });

  constructor() {
    this.store.dispatch(loadLumraUserSubscriptions());
    effect(() => {
      const companyId = this.companyId();
      if (companyId && this.subscriptions().length)
        untracked(() => this.store.dispatch(loadLumraUserPlans({ companyId })));
    });
  }

  refresh(): void {
    const companyId = this.companyId();
    if (companyId) this.store.dispatch(refreshLumraUserSubscriptions({ companyId }));
  }

  /** Whether the user may choose this plan. The current one is open to everyone. */
  allowPermission({ planAction }: LabelledPlan): boolean {
    return planAction === CURRENT_PLAN || this.canChange;
  }
}
