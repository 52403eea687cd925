import { firstValueFrom } from 'rxjs';

import { ChosenFigures } from '@app/core/lists/chosen.figures';
import { EDateRange, EUserType } from '@app/domain/people/dashboard-stats.model';
import { type DashboardStatsService, totalOf } from '../dashboard.stats.service';

export interface StatsChoice {
  days: string;
  userType: EUserType;
  showNewOnboarding: boolean;
  page: number;
  customPageSize: number;
}

const first: StatsChoice = {
  days: EDateRange.THIS_WEEK,
  userType: EUserType.EXISTING_USER,
  showNewOnboarding: false,
  page: 1,
  customPageSize: 10,
};

/** The figures of one card or list, for the selected period or user group. */
export class DashboardFilters<T> extends ChosenFigures<StatsChoice, { items: T | undefined; total: number }> {
  constructor(service: DashboardStatsService, action: string, start: Partial<StatsChoice> = {}) {
    super({ ...first, ...start }, async ({ page, customPageSize, ...choice }) => {
      const pages = action === 'client-logins' ? { page, customPageSize } : {};
      const query = { ...choice, ...pages, listAll: false };
      const answer = await firstValueFrom(service.getDateBasedDashboardStats<T>(query, action));
      return { items: answer.items, total: totalOf(answer) };
    });
  }
}
