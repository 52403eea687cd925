import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { SubscriptionItem } from './subscriptions.feature';
import { environment } from '@env';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { Seen } from '@app/core/requests/seen';
import type { MonthlyAllowances, PricingPlan } from './pricing.service';

const { subscriptions } = endpoints;

export interface PlanChange {
  newSubscription?: Pick<SubscriptionItem, 'startedAt'>;
}

/** Plans and subscriptions, for the client's own company. */
@Service()
export class LumraSubscriptionsService {
  private readonly api = backEndClient(environment.subscriptionsApiUrl);

  getUserSubscriptionPlans(): Promise<{ items: SubscriptionItem[] }> {
    return firstValueFrom(this.api.list<{ items: SubscriptionItem[] }>(subscriptions.own));
  }

  getAllSubscriptionPlans(): Promise<{ items: PricingPlan[] }> {
    return firstValueFrom(this.api.list<{ items: PricingPlan[] }>(subscriptions.plans));
  }

  async getPlanDetails(id: string): Promise<PricingPlan | undefined> {
    const plan = await firstValueFrom(this.api.get<Partial<PricingPlan>>(endpoint(agreedEndpoints.plans.one, { id })));
    return plan.id ? (plan as PricingPlan) : undefined;
  }

  getAllowancesBySubscriptionId(id: string): Promise<{ items: MonthlyAllowances[] }> {
    return firstValueFrom(this.api.list<{ items: MonthlyAllowances[] }>(endpoint(subscriptions.allowances, { id })));
  }

  /** Takes effect immediately. */
  upgradeSubscription(companyId: string, planId: Seen<string>): Promise<PlanChange> {
    return firstValueFrom(this.api.post<PlanChange>(endpoint(subscriptions.upgrade, { companyId }), { planId }));
  }

  /** Takes effect in the next billing period. */
  downgradeSubscription(companyId: string, planId: Seen<string>): Promise<PlanChange> {
    return firstValueFrom(this.api.post<PlanChange>(endpoint(subscriptions.downgrade, { companyId }), { planId }));
  }

  /** Releases a usage claim that a payment didn't use. */
  reverseUsageAsync(subscriptionId: string, usageId: string): Promise<unknown> {
    return firstValueFrom(this.api.delete(endpoint(subscriptions.usage, { id: subscriptionId, usageId })));
  }
}
