import { Service } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import { environment } from '@env';
import type { ChangeBillingPlanModes, SubscriptionSearchParamsOrderByTypes } from './lumra.subscriptions';
import type { AnyRecord } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

export interface PricingPlan {
  id: string;
  name: string;
  /** Set on a plan made for one company. */
  companyId?: string;
  isDefault?: boolean;
  isActive?: boolean;
  price: { amount: number; currency: string };
  [field: string]: any;
}

interface SubscriptionSearch {
  limit: number;
  skip: number;
  companyId?: string;
  includeInactive?: boolean;
  orderBy?: SubscriptionSearchParamsOrderByTypes;
}

/** Pricing plans and the companies' subscriptions to them, as operators manage them. */
@Service()
export class LumraPricingService {
  private readonly api = backEndClient(environment.subscriptionsApiUrl);

  getAllActivePricingPlans(): Observable<PricingPlan[]> {
    return this.api.get('/plans');
  }

  getPricingPlans(query: object = {}): Observable<PricingPlan[]> {
    return this.api.get('/plans', query);
  }

  getAllActiveSubscriptions(): Observable<AnyRecord[]> {
    return this.api.get('/subscriptions');
  }

  getAllSubscriptions(): Observable<AnyRecord[]> {
    return this.api.get('/subscriptions?includeInactive=true');
  }

  /** Months count from 0. */
  getAllowancesBySubscriptionId(
    subscriptionId: string,
    startMonth?: number,
    endMonth?: number,
    year?: number,
  ): Observable<{ year: number; month: number; allowances: AnyRecord }[]> {
    const parts = { zeroBasedMonthStart: startMonth, zeroBasedMonthEnd: endMonth, year };
    const query = Object.entries(parts).flatMap(([name, value]) =>
      value === undefined || value === null ? [] : `${name}=${value}`,
    );
    return this.api.get(`/subscriptions/${subscriptionId}/usages/allowances?${query.join('&')}`);
  }

  searchSubscriptions(search: SubscriptionSearch): Observable<AnyRecord[]> {
    const { limit, skip, companyId, includeInactive, orderBy } = search;
    const set = { companyId: companyId || undefined, includeInactive: includeInactive || undefined, orderBy };
    return this.api.post('/subscriptions/search', {}, {}, { limit, skip, ...set });
  }

  addPricingPlan(plan: object): Observable<PricingPlan> {
    return this.api.post('/plans', plan);
  }

  makeDefaultPricingPlan(id: string): Observable<unknown> {
    return this.api.post(`/plans/${id}/makedefault`);
  }

  changePlan(
    companyId: string,
    mode: ChangeBillingPlanModes,
    newPlanId: string,
  ): Observable<{ newSubscription: AnyRecord }> {
    return this.api.post(`/subscriptions/${companyId}/changeplan`, { changeOn: mode, newPlanId });
  }

  createSubscriptionAsync(companyId: string, planId: string): Promise<AnyRecord> {
    return firstValueFrom(this.api.post<AnyRecord>('/subscriptions', { companyId, planId }));
  }

  movePlan(fromPlanId: string, mode: ChangeBillingPlanModes, newPlanId: string): Observable<unknown> {
    return this.api.post(`/plans/${fromPlanId}/move`, { changeOn: mode, newPlanId });
  }

  updatePricingPlan(plan: Partial<PricingPlan> & { id: string }): Observable<PricingPlan> {
    return this.api.put(`/plans/${plan.id}`, plan);
  }
}
