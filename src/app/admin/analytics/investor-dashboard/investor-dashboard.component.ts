/*
 * Shows the totals of the business as a grid of tiles, with a grid of trend cards below. One
 * request fills a signal with the totals, and a computed list turns them into display text. A
 * failed request replaces the tiles with a message whose button repeats the request. The trend
 * cards stay visible meanwhile, since they load their own figures.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { Constants } from '@app/core/constants';
import { NumberSuffixPipe } from '@app/core/format/number-suffix.pipe';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { BrioStateComponent } from '@brio/state.component';
import { DashboardStatsService, type InvestorFigures } from '../dashboard.stats.service';
import { TrendCardComponent } from './trend-card.component';
import type { Aggregation } from './trends';

/**
 * The order here is the order on the page. A currency unit starts with a space that separates it
 * from the number; getInvestorStats also uses the length of the unit to choose the decimals.
 */
const tiles: { heading: string; field: keyof InvestorFigures; unit?: string }[] = [
  { heading: 'Total Users', field: 'totalUsers' },
  { heading: 'New Users Last Month', field: 'newUsersLastMonth' },
  { heading: 'Total Transactions', field: 'totalTransactions' },
  { heading: 'Total Revenue', field: 'totalRevenue', unit: ` ${Constants.PRICING_PLAN_CURRENCY}` },
  { heading: 'Currency Traded', field: 'currenciesTraded' },
  { heading: 'Active User CAGR', field: 'activeUserCAGR', unit: '%' },
  { heading: 'New User CAGR', field: 'newUserCAGR', unit: '%' },
  { heading: 'Avg. Monthly Transaction per User', field: 'avgMonthlyTransactionPerUser' },
  {
    heading: 'Avg. Monthly Revenue per User',
    field: 'avgMonthlyRevenuePerUser',
    unit: ` ${Constants.PRICING_PLAN_CURRENCY}`,
  },
  { heading: 'Avg. CAC', field: 'avgCAC' },
];

/**
 * The action names the figures to request. With 'entries' a month's value is the number of its
 * entries; the other two aggregations add up their counts.
 */
const trends: { heading: string; action: string; aggregation: Aggregation }[] = [
  { heading: 'Sign-ups', action: 'signup-trend', aggregation: 'figures' },
  { heading: 'Active users', action: 'active-user-trend', aggregation: 'entries' },
  { heading: 'Transactions', action: 'transaction-trend', aggregation: 'figures' },
  { heading: 'Revenue', action: 'revenue-trend', aggregation: 'sums' },
  { heading: 'Churn', action: 'churn-trend', aggregation: 'entries' },
];

/** Key figures of the business, for investors. */
@Component({
  selector: 'app-investor-dashboard',
  imports: [BrioStateComponent, TrendCardComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-6 text-control' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The totals did not load" [text]="text" (action)="refresh()" />
    } @else {
      <dl class="grid grid-cols-2 gap-px overflow-hidden rounded-lg border border-line bg-line md:grid-cols-5">
        @for (tile of getInvestorStats(); track tile.heading) {
          <div class="flex flex-col justify-between gap-1 bg-raised p-4">
            <dt class="text-ink-soft">{{ tile.heading }}</dt>
            <dd class="min-h-8 text-2xl font-black">{{ tile.value }}</dd>
          </div>
        }
      </dl>
    }
    <div class="mt-10 grid gap-x-12 gap-y-10 xl:grid-cols-2">
      @for (trend of trends; track trend.action) {
        <app-trend-card [heading]="trend.heading" [action]="trend.action" [aggregation]="trend.aggregation" />
      }
    </div>
  `,
})
export class InvestorDashboardComponent {
  private readonly service = inject(DashboardStatsService);
  private readonly suffix = new NumberSuffixPipe();
  private readonly stats = signal<InvestorFigures | undefined>(undefined);
  protected readonly failure = signal('');
  protected readonly trends = trends;
  protected readonly getInvestorStats = computed(() =>
    tiles.map(({ heading, field, unit = '' }) => {
      const stats = this.stats();
      const figure = stats?.[field];
      // Before the totals arrive the tile is blank; once they have arrived, a dash marks a field
      // that they lack.
      if (figure === undefined) return { heading, value: stats ? '-' : '' };
      // Money gets two decimals, as its unit has more than one character. Otherwise a whole number
      // below 1000 gets none and the rest get one: 950 has 0, while 1500 and 12.5 have 1.
      const decimals = unit.length > 1 ? 2 : Number.isInteger(figure) && figure < 1000 ? 0 : 1;
      return { heading, value: `${this.suffix.transform(figure, decimals)}${unit}` };
    }),
  );

  constructor() {
    const title = inject(TitleService);
    title.set('Admin - Investor Dashboard');
    title.setDashboardHeader('Investor Dashboard');
    void this.refresh();
  }

  protected async refresh(): Promise<void> {
    // Clearing the message removes the failed state and its button, so blank tiles stand there
    // while the request runs again.
    this.failure.set('');
    try {
      this.stats.set(await firstValueFrom(this.service.getInvestorDashboardStats()));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}
