import { Directive, type Signal, inject, signal } from '@angular/core';
import { Router } from '@angular/router';

import type { BrioSeries } from '@brio/chart.component';
import type { BrioFigurePlace } from '@brio/figures.component';
import { DashboardStatsService } from '../dashboard.stats.service';
import { DashboardFilters } from './dashboard.filters';

export interface StatsChart {
  kind: 'line' | 'bars' | 'shares' | 'rows';
  labels: readonly string[];
  series: readonly BrioSeries[];
}

/** What the cards of the platform's statistics share: their figures, and the way to the list behind them. */
@Directive()
export abstract class AbstractDashboardStats<T> {
  protected readonly service = inject(DashboardStatsService);
  protected readonly router = inject(Router);

  abstract readonly heading: string;
  abstract readonly statsFilter: DashboardFilters<T>;
  /** Nothing while there is nothing to draw. */
  abstract readonly chart: Signal<StatsChart | null>;
  /** It tells of clients of the new onboarding or of the others. */
  readonly hasVersions: boolean = false;
  readonly isByUsers: boolean = false;
  /** What the list behind a figure shows besides. */
  readonly note: Signal<string> = signal('');
  /** Opens what is behind a figure. */
  open?: (place: BrioFigurePlace) => void;

  protected openClients(queryParams: Record<string, string>): void {
    const { showNewOnboarding, days } = this.statsFilter.choice();
    const path = showNewOnboarding ? '/admin/v2/users/onboarding' : '/admin/users/onboarding';
    void this.router.navigate([path], { queryParams: { ...queryParams, duration: days } });
  }
}
