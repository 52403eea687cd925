import { Service } from '@angular/core';
import { type Observable } from 'rxjs';

import { backEndClient } from '@app/core/requests/back.end.client';
import { environment } from '@env';

/** Its total counts only with a length. */
export interface StatsAnswer<T> {
  items: T;
  metadata?: { total: number; length?: number };
}

export interface InvestorFigures {
  totalUsers: number;
  newUsersLastMonth: number;
  totalTransactions: number;
  totalRevenue: number;
  currenciesTraded: number;
  activeUserCAGR: number;
  newUserCAGR: number;
  avgMonthlyTransactionPerUser: number;
  avgMonthlyRevenuePerUser: number;
  avgCAC: number;
}

export const totalOf = ({ metadata }: StatsAnswer<unknown>): number => (metadata?.length ? metadata.total : 0);

/** What the dashboards of the back office ask. */
@Service()
export class DashboardStatsService {
  private readonly api = backEndClient(`${environment.apiUrl}/admin`);

  getFilteredReminders<T>(query: object): Observable<StatsAnswer<T[]>> {
    return this.api.get('/dashboard/reminder-stats/filter', query);
  }

  getDateBasedDashboardStats<T>(query: object, action: string): Observable<StatsAnswer<T>> {
    return this.api.get(`/dashboard/${action}/filter`, query);
  }

  getInvestorDashboardStats(): Observable<InvestorFigures> {
    return this.api.get('/investor-dashboard/stats');
  }

  getDateBasedInvestorDashboardStats<T>(query: object, action: string): Observable<{ data: T }> {
    return this.api.get(`/investor-dashboard/${action}/filter`, query);
  }
}
