/*
 * Requests figures for the dashboards and describes the shape of the answers. The methods return
 * the client's observables without handling failures, which is left to the subscriber. Callers
 * choose the type `T` of the rows, and nothing here checks it at runtime.
 */
import { Service } from '@angular/core';
import { type Observable } from 'rxjs';

import type { PageRows } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { endpoint } from '@app/core/requests/endpoints';
import { environment } from '@env';

/** `total` is ignored if `length` is 0 or missing. */
export interface StatsResponse<T> {
  items?: T;
  metadata?: { total: number; length?: number };
}

/** A total is missing if there's no data to calculate it from. */
export type InvestorFigures = Partial<
  Record<
    | 'totalUsers'
    | 'newUsersLastMonth'
    | 'totalTransactions'
    | 'totalRevenue'
    | 'currenciesTraded'
    | 'activeUserCAGR'
    | 'newUserCAGR'
    | 'avgMonthlyTransactionPerUser'
    | 'avgMonthlyRevenuePerUser'
    | 'avgCAC',
    number
  >
>;

/**
 * `{ total: 500, length: 0 }` gives 0, and so does an answer without metadata; `{ total: 500,
 * length: 20 }` gives 500.
 */
export const totalOf = ({ metadata }: StatsResponse<unknown>): number => (metadata?.length ? metadata.total : 0);

/** Requests the figures of the operators' dashboards. */
@Service()
export class DashboardStatsService {
  private readonly api = backEndClient(environment.apiUrl);

  /**
   * The intersection makes `items` required here, although `StatsResponse` leaves it optional.
   */
  getFilteredReminders<T>(query: object): Observable<StatsResponse<PageRows<T>> & { items: PageRows<T> }> {
    return this.api.list(agreedOperatorEndpoints.statistics.reminders, query);
  }

  /**
   * `action` selects the endpoint, while `query` is passed separately to the client.
   */
  getDateBasedDashboardStats<T>(query: object, action: string): Observable<StatsResponse<T>> {
    return this.api.get(endpoint(agreedOperatorEndpoints.statistics.dashboard, { action }), query);
  }

  getInvestorDashboardStats(): Observable<InvestorFigures> {
    return this.api.get(agreedOperatorEndpoints.statistics.investor);
  }

  /**
   * The figures come under `data`, not `items`, so `totalOf` doesn't apply to them.
   */
  getDateBasedInvestorDashboardStats<T>(query: object, action: string): Observable<{ data?: T }> {
    return this.api.get(endpoint(agreedOperatorEndpoints.statistics.investorChart, { action }), query);
  }
}
