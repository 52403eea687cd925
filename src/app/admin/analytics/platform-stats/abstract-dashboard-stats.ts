import { Directive, type Signal, inject, signal } from '@angular/core';
import { Router } from '@angular/router';

import type { BrioSeries } from '@brio/chart.component';
import type { BrioFigurePosition } from '@brio/figures.component';
import { DashboardStatsService } from '../dashboard.stats.service';
import { DashboardFilters } from './dashboard.filters';

export interface StatsChart {
  kind: 'line' | 'bars' | 'shares' | 'rows';
  labels: readonly string[];
  series: readonly BrioSeries[];
}

/** Base class of the statistics cards: their figures, and the way to the lists behind them. */
@Directive()
export abstract class AbstractDashboardStats<T> {
  protected readonly service = inject(DashboardStatsService);
  protected readonly router = inject(Router);

  abstract readonly heading: string;
  abstract readonly statsFilter: DashboardFilters<T>;
  /** `null` if there's nothing to draw. */
  abstract readonly chart: Signal<StatsChart | null>;
  /** Whether a switch chooses between clients of the new onboarding and the others. */
  readonly hasVersions: boolean = false;
  readonly isByUserType: boolean = false;
  /** Explains how the lists behind the figures differ from them, if they do. */
  readonly note: Signal<string> = signal('');
  /** Opens the list behind a figure. */
  open?: (position: BrioFigurePosition) => void;

  protected openClients(queryParams: Record<string, string>): void {
    const { showNewOnboarding, days } = this.statsFilter.selection();
    const path = showNewOnboarding ? '/admin/v2/users/onboarding' : '/admin/users/onboarding';
    void this.router.navigate([path], { queryParams: { ...queryParams, duration: days } });
  }
}
