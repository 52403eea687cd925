/*
 * Turns a selection of filters into a request for one named action, and its response into items
 * and a total. Callers pass load just the filters that change.
 */
import { firstValueFrom } from 'rxjs';

import { SelectedFigures } from '@app/core/lists/selected.figures';
import { EDateRange, EUserType } from '@app/domain/people/platform.statistics';
import { type DashboardStatsService, totalOf } from '../dashboard.stats.service';

export interface StatsFilters {
  days: string;
  userType: EUserType;
  showNewOnboarding: boolean;
  page: number;
  customPageSize: number;
}

/**
 * The initialFilters of the constructor override these one by one.
 */
const defaultFilters: StatsFilters = {
  days: EDateRange.THIS_WEEK,
  userType: EUserType.EXISTING_USER,
  showNewOnboarding: false,
  page: 1,
  customPageSize: 10,
};

/** The figures of one card or list, for the selected period or user group. */
export class DashboardFilters<T> extends SelectedFigures<StatsFilters, { items: T | undefined; total: number }> {
  constructor(service: DashboardStatsService, action: string, initialFilters: Partial<StatsFilters> = {}) {
    super({ ...defaultFilters, ...initialFilters }, async ({ page, customPageSize, ...filters }) => {
      // Only this list is paged. With the defaults it sends page 1 and customPageSize 10; another
      // action sends neither, though both stay in the selection.
      const pages = action === 'client-logins' ? { page, customPageSize } : {};
      const query = { ...filters, ...pages, listAll: false };
      const response = await firstValueFrom(service.getDateBasedDashboardStats<T>(query, action));
      return { items: response.items, total: totalOf(response) };
    });
  }
}
