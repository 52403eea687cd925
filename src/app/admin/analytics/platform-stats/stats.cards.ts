/*
 * Defines the cards with platform figures, each a component that hands itself to app-stats-card. A
 * card creates a DashboardFilters for its own request name, and its computed chart turns the
 * loaded items into labels and series, or into null when there is nothing to show. Cards with an
 * open handler receive the position of the selected figure and translate it into filters for a
 * list. That position is the only link between the two, so the order of the labels in chart and of
 * the values in open must change together.
 */
import { Component, computed } from '@angular/core';

import { formatData, listDifferenceNote } from '@app/admin/dashboard/order.counts';
import type { CountedOrders } from '@app/domain/people/platform.statistics';
import type { BrioFigurePosition } from '@brio/figures.component';
import { AbstractDashboardStats, type StatsChart } from './abstract-dashboard-stats';
import { DashboardFilters } from './dashboard.filters';
import { StatsCardComponent } from './stats-card.component';
import { type TradeDay, tradesSoFar } from './trades.so.far';

/** Returns a chart with one series. Missing figures count as 0. */
const single = (kind: StatsChart['kind'], name: string, figures: Record<string, number | undefined>): StatsChart => ({
  kind,
  labels: Object.keys(figures),
  series: [{ name, values: Object.values(figures).map((figure) => Number(figure ?? 0)) }],
});

@Component({
  selector: 'app-kyc-stats',
  imports: [StatsCardComponent],
  template: '<app-stats-card [card]="this" />',
})
export class KycStatsComponent extends AbstractDashboardStats<{ kycPending?: number; kycCompleted?: number }> {
  readonly heading = 'KYC status';
  override readonly hasVersions = true;
  /**
   * Uses this.service from the base class, which is ready because base class construction ends
   * before the fields of a subclass are initialised.
   */
  readonly statsFilter = new DashboardFilters<{ kycPending?: number; kycCompleted?: number }>(
    this.service,
    'kyc-stats',
  );
  readonly chart = computed(() => {
    const figures = this.statsFilter.data()?.items;
    // Only a missing or empty object counts as no figures. With { kycPending: 4 } the chart has
    // Pending 4 and Complete 0, and two zeros still give a chart.
    if (!figures || !Object.keys(figures).length) return null;
    return single('shares', 'Clients', { Pending: figures.kycPending, Complete: figures.kycCompleted });
  });
  /**
   * Index 0 is Pending and 1 is Complete, as in chart. This has to be an arrow function: the card
   * template stores open in a variable and calls it without its object, so a normal method would
   * lose this.
   */
  override readonly open = ({ index }: BrioFigurePosition) =>
    this.openClients(
      index ? { kyc_status: 'Complete', filter: 'verified' } : { kyc_status: 'Pending', filter: 'unverified' },
    );
}

/**
 * Each row has the field in the response, the label in the chart and the value for the
 * onboardingState filter. The row order is the order of the shares, so selecting index 2 opens
 * kyb_verification. The const assertion keeps the literal names, from which StepFigures takes its
 * keys.
 */
const steps = [
  ['completed', 'Complete', 'complete'],
  ['shufti', 'KYC', 'shufti_verification'],
  ['kyb', 'KYB', 'kyb_verification'],
  ['personal', 'Personal', 'personal_details'],
  ['business', 'Business', 'business_details'],
  ['company', 'Company', 'company_details'],
  ['email', 'Email', 'email_verification'],
] as const;

/**
 * The fields are optional because single counts a missing step as 0. The total is not drawn; chart
 * only compares it with 0.
 */
type StepFigures = Partial<Record<(typeof steps)[number][0] | 'total', number>>;

@Component({
  selector: 'app-onboarding-state-data-chart',
  imports: [StatsCardComponent],
  template: '<app-stats-card [card]="this" />',
})
export class OnboardingStateDataChartComponent extends AbstractDashboardStats<StepFigures> {
  readonly heading = 'Onboarding state';
  readonly statsFilter = new DashboardFilters<StepFigures>(this.service, 'onboarding-state-stats', {
    showNewOnboarding: true,
  });
  readonly chart = computed(() => {
    const figures = this.statsFilter.data()?.items;
    // Only a total of exactly 0 hides the chart. If total is missing, the chart is drawn from
    // whatever steps there are.
    if (!figures || figures.total === 0) return null;
    // Object.fromEntries keeps the order of steps because no label looks like an integer; such
    // keys would move to the front and break the index used by open.
    return single('shares', 'Clients', Object.fromEntries(steps.map(([field, label]) => [label, figures[field]])));
  });
  override readonly open = ({ index }: BrioFigurePosition) => this.openClients({ onboardingState: steps[index][2] });
}

@Component({
  selector: 'app-order-status-stats',
  imports: [StatsCardComponent],
  template: '<app-stats-card large [card]="this" />',
})
export class OrderStatusStatsComponent extends AbstractDashboardStats<CountedOrders> {
  readonly heading = 'Order status';
  readonly statsFilter = new DashboardFilters<CountedOrders>(this.service, 'order-stats');
  readonly chart = computed((): StatsChart | null => {
    const figures = this.statsFilter.data()?.items;
    // One non-empty list is enough for a chart, so null needs both lists to be empty or missing.
    if (!figures?.exchangeNowOrderCount?.length && !figures?.exchangeLaterOrderCount?.length) return null;
    const { exchangeNow, exchangeLater } = formatData(figures);
    // The labels are fixed here while the values are taken by position, so formatData must return
    // its keys in the order pending, complete, disputed.
    return {
      kind: 'bars',
      labels: ['Pending', 'Complete', 'Disputed / Incomplete'],
      series: [
        { name: 'Exchange Now', values: Object.values(exchangeNow) },
        { name: 'Exchange Later', values: Object.values(exchangeLater) },
      ],
    };
  });
  /**
   * Before the items arrive the note is worked out from an empty object. The frame leaves out the
   * popover if the result is empty.
   */
  override readonly note = computed(() => listDifferenceNote(this.statsFilter.data()?.items ?? {}));
  override readonly open = ({ index, series }: BrioFigurePosition) => {
    // The outer index is the series and the inner one the label, both in the order of chart.
    // Series 1 with index 2 gives the tab later and the filter marketplace_incomplete.
    const filters = [
      ['pending', 'completed', 'disputed'],
      ['marketplace_pending', 'marketplace_completed', 'marketplace_incomplete'],
    ];
    // Read at the moment of selection, so the opened list gets the period that is chosen then.
    const duration = this.statsFilter.selection().days;
    const queryParams = { tab: series ? 'later' : 'now', filter: filters[series][index], duration };
    void this.router.navigate(['/admin/transactions/exchange'], { queryParams });
  };
}

@Component({
  selector: 'app-referral-card',
  imports: [StatsCardComponent],
  template: '<app-stats-card [card]="this" />',
})
export class ReferralCardComponent extends AbstractDashboardStats<{ count: number }[]> {
  readonly heading = 'Referrals';
  readonly statsFilter = new DashboardFilters<{ count: number }[]>(this.service, 'referral-stats');
  readonly chart = computed(() => {
    const rows = this.statsFilter.data()?.items;
    // The rows carry no status that is read here, so their position decides: the first is Complete
    // and the second Pending. A single row gives Pending 0.
    return rows?.length ? single('shares', 'Referrals', { Complete: rows[0].count, Pending: rows[1]?.count }) : null;
  });
}

/**
 * The first three fields are counts and the other three are lists, of which only the length is
 * used.
 */
interface Conversion {
  onboarded?: number;
  verified?: number;
  unverified?: number;
  traded?: unknown[];
  completedExchangeNow?: unknown[];
  completedExchangeLater?: unknown[];
}

@Component({
  selector: 'app-user-conversion-data-chart',
  imports: [StatsCardComponent],
  template: '<app-stats-card [card]="this" />',
})
export class UserConversionDataChartComponent extends AbstractDashboardStats<Conversion> {
  readonly heading = 'User conversion';
  override readonly hasVersions = true;
  readonly statsFilter = new DashboardFilters<Conversion>(this.service, 'account-stats');
  readonly chart = computed(() => {
    const figures = this.statsFilter.data()?.items;
    // Clients who registered are the base of this chart. If that figure is 0 or missing, nothing
    // is drawn, whatever the other fields contain.
    if (!figures?.onboarded) return null;
    return single('rows', 'Clients', {
      Registered: figures.onboarded,
      Verified: figures.verified,
      Unverified: figures.unverified,
      Traded: figures.traded?.length,
      'Exchange Now': figures.completedExchangeNow?.length,
      'Exchange Later': figures.completedExchangeLater?.length,
    });
  });
  override readonly open = ({ index }: BrioFigurePosition) => this.openClients({ filter: this.selectedFilter(index) });

  /**
   * The names stand in the order of the rows in chart: index 0 is Registered and gives onboarded,
   * index 3 is Traded and gives traded, and index 4 gives completed_exchange_now.
   */
  selectedFilter(index: number): string {
    return [
      ...['onboarded', 'verified', 'unverified', 'traded'],
      ...['completed_exchange_now', 'completed_exchange_later'],
    ][index];
  }
}

/**
 * These names are both the fields of the response and the values of the docs_count filter. Their
 * order must match the labels in chart: index 1 is shown as 6 - 3 Docs and opens
 * threeToSixDocuments.
 */
const documentGroups = ['moreThanSixDocuments', 'threeToSixDocuments', 'atleastThreeDocs', 'noDocs'] as const;
type DocumentFigures = Partial<Record<(typeof documentGroups)[number], number>>;

@Component({
  selector: 'app-user-documents-data-chart',
  imports: [StatsCardComponent],
  template: '<app-stats-card [card]="this" />',
})
export class UserDocumentsDataChartComponent extends AbstractDashboardStats<DocumentFigures> {
  readonly heading = 'Uploaded documents';
  override readonly hasVersions = true;
  readonly statsFilter = new DashboardFilters<DocumentFigures>(this.service, 'document-stats');
  readonly chart = computed(() => {
    const figures = this.statsFilter.data()?.items;
    // Needs at least one group above 0. Unlike the KYC card, this one shows the empty state if all
    // its figures are 0.
    if (!figures || !documentGroups.some((name) => figures[name])) return null;
    const counts = documentGroups.map((name) => figures[name]);
    const labels = ['6+ Docs', '6 - 3 Docs', '3 - 1 Docs', '0 docs'];
    return single('shares', 'Clients', Object.fromEntries(labels.map((label, index) => [label, counts[index]])));
  });
  override readonly open = ({ index }: BrioFigurePosition) => this.openClients({ docs_count: documentGroups[index] });
}

@Component({
  selector: 'app-user-trade-data-chart',
  imports: [StatsCardComponent],
  template: '<app-stats-card large [card]="this" />',
})
export class UserTradeDataChartComponent extends AbstractDashboardStats<TradeDay[]> {
  readonly heading = 'Transactions over time';
  override readonly hasVersions = true;
  /**
   * Makes the frame pass byUserType to the filters and name them for users instead of for the
   * period.
   */
  override readonly isByUserType = true;
  readonly statsFilter = new DashboardFilters<TradeDay[]>(this.service, 'transaction-stats');
  readonly chart = computed(() => {
    const days = this.statsFilter.data()?.items;
    // The values are running totals and not separate days. With 2 transactions today and 5
    // yesterday the line starts at 2 for Today and stands at 7 from Last 3 days on.
    return days?.length ? single('line', 'Total transactions done', tradesSoFar(days)) : null;
  });
}
