import { Service } from '@angular/core';
import { Observable, firstValueFrom, map } from 'rxjs';

import { environment } from '@env';
import type { ChangeBillingPlanModes, PlanTypes, SubscriptionSearchParamsOrderByTypes } from './lumra.subscriptions';
import type { PlanAllowances, PlanUsages } from '@app/domain/wallets/wallet';
import type { SubscriptionItem } from './subscriptions.feature';
import { type CountedPage, normaliseList } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { EditWithout, Seen } from '@app/core/requests/seen';

export interface PricingPlan extends PlanAllowances {
  id: string;
  name: string;
  description?: string;
  /** Set on a plan made for one company. */
  companyId?: string | null;
  isDefault?: boolean;
  isActive?: boolean;
  planType?: keyof typeof PlanTypes;
  /** Per `durationUnit`. */
  price: { amount: number; currency: string };
  durationUnit?: string;
  products?: string[];
  marginDiscountPercent?: number;
  /** For transactions beyond the allowances. */
  overageLocalTransactionFee?: number;
  overageInternationalTransactionFee?: number;
  overageTransactionFeeCurrency?: string;
  forexSpreadRate?: number;
  exoticForexSpreadRate?: number;
  marketplaceSellerFee?: number;
  taxRate?: number;
  rateLimit?: number;
}

/** What a company has used of its plan in one month. */
export interface MonthlyAllowances {
  year: number;
  /** Counted from 0. */
  month: number;
  /** The month's allowances, how much of them was used, and the total volumes. */
  allowances: PlanUsages & PlanAllowances & { paymentsVolume?: number; fxVolume?: number };
}

interface Items<T> {
  items: T[];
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

  /** No page uses this yet. */
  getAllActivePricingPlans(): Observable<Items<PricingPlan>> {
    return this.api.list(agreedEndpoints.plans.all);
  }

  getPricingPlans(query: object = {}): Observable<Items<PricingPlan>> {
    return this.api.list(agreedEndpoints.plans.all, query);
  }

  getAllActiveSubscriptions(): Observable<Items<SubscriptionItem>> {
    return this.api.list(agreedEndpoints.subscriptions.all);
  }

  /** No page uses this yet. */
  getAllSubscriptions(): Observable<Items<SubscriptionItem>> {
    return this.api.list(agreedEndpoints.subscriptions.all, { includeInactive: true });
  }

  /** Months count from 0. */
  getAllowancesBySubscriptionId(
    subscriptionId: string,
    startMonth?: number,
    endMonth?: number,
    year?: number,
  ): Observable<Items<MonthlyAllowances>> {
    const parameters = { zeroBasedMonthStart: startMonth, zeroBasedMonthEnd: endMonth, year };
    const query = Object.entries(parameters).flatMap(([name, value]) =>
      value === undefined || value === null ? [] : `${name}=${value}`,
    );
    return this.api.list(
      `${endpoint(agreedEndpoints.subscriptions.allowances, { id: subscriptionId })}?${query.join('&')}`,
    );
  }

  searchSubscriptions(search: SubscriptionSearch): Observable<CountedPage<SubscriptionItem>> {
    const { limit, skip, companyId, includeInactive, orderBy } = search;
    const filters = { companyId: companyId || undefined, includeInactive: includeInactive || undefined, orderBy };
    return this.api
      .post<CountedPage<SubscriptionItem>>(agreedEndpoints.subscriptions.search, {}, {}, { limit, skip, ...filters })
      .pipe(map((response) => normaliseList(response)));
  }

  addPricingPlan(plan: Omit<PricingPlan, 'id'>): Observable<PricingPlan> {
    return this.api.post(agreedEndpoints.plans.all, plan);
  }

  makeDefaultPricingPlan(id: Seen<string>): Observable<unknown> {
    return this.api.post(endpoint(agreedEndpoints.plans.makeDefault, { id }));
  }

  changePlan(
    companyId: string,
    mode: ChangeBillingPlanModes,
    newPlanId: Seen<string>,
  ): Observable<{ newSubscription: SubscriptionItem }> {
    return this.api.post(endpoint(agreedEndpoints.subscriptions.changePlan, { companyId }), {
      changeOn: mode,
      newPlanId,
    });
  }

  createSubscriptionAsync(companyId: string, planId: Seen<string>): Promise<SubscriptionItem> {
    return firstValueFrom(this.api.post<SubscriptionItem>(agreedEndpoints.subscriptions.all, { companyId, planId }));
  }

  movePlan(
    fromPlanId: string,
    mode: ChangeBillingPlanModes,
    newPlanId: Seen<string>,
    code: ConfirmationCode,
  ): Observable<unknown> {
    return this.api.requestWithCode(
      code,
      'POST',
      agreedEndpoints.plans.move,
      { id: fromPlanId },
      { changeOn: mode, newPlanId },
    );
  }

  updatePricingPlan(plan: Partial<EditWithout<PricingPlan, 'isActive'>> & { id: string }): Observable<PricingPlan>;
  updatePricingPlan(plan: Partial<PricingPlan> & { id: Seen<string> }): Observable<PricingPlan>;
  updatePricingPlan(plan: Partial<PricingPlan> & { id: string }): Observable<PricingPlan> {
    return this.api.put(endpoint(agreedEndpoints.plans.one, { id: plan.id }), plan);
  }
}
