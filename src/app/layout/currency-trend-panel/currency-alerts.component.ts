/*
 * Shows the alerts held in the store and asks for them through a filter object. The constructor
 * starts the first load; paging and refreshing go through the same filter, and the results come
 * back by way of the alerts selector. Rows take precedence over the error, loading and empty
 * states, so a failed or running request does not hide rows that are still in the store. The panel
 * opens the alert slice in its own constructor, before this component is created.
 */
import { Component, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { CurrencyAlertFilter } from '@app/domain/currencies/alerts/currency.alert.filter';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CreateAlertsSectionComponent } from './create-alerts-section.component';
import { CurrencyAlertListComponent } from './currency-alert-list.component';
import { loadAlerts, refreshAlerts } from './currency.alerts.action';
import { getCurrencyAlerts } from './currency.alerts.feature';

/** The client's rate alerts, one page at a time, with a form to create another. */
@Component({
  selector: 'app-currency-alerts',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CreateAlertsSectionComponent,
    CurrencyAlertListComponent,
  ],
  template: `
    <div class="mb-4 flex items-center gap-2">
      <br-button
        variant="secondary"
        [icon]="showAlertComponent() ? 'close' : 'add'"
        [label]="showAlertComponent() ? 'Cancel new alert' : 'New alert'"
        (onClick)="showCurrencyAlert()"
      />
      <br-icon-button class="ml-auto" label="Refresh alerts" icon="refresh" (onClick)="refresh()" />
    </div>
    @if (showAlertComponent()) {
      <app-create-alerts-section
        class="mb-6 rounded-lg border border-line p-4"
        [currencies]="currencies()"
        [currencyFrom]="currencies()[0]"
        [currencyTo]="currencies()[1]"
      />
    }
    @let list = alerts();
    @if (list.items.length) {
      <app-currency-alert-list [currencyAlerts]="list.items" />
      @if (list.total > 10) {
        <br-pagination
          class="mt-4"
          label="Pages of alerts"
          [page]="list.pageNumber"
          [pageSize]="list.pageSize"
          [pageSizes]="pageSizes"
          [total]="list.total"
          (pageChange)="onPageChange($event)"
          (pageSizeChange)="pageSizeChanged($event)"
        />
      }
    } @else if (list.error; as reason) {
      <br-state kind="failed" heading="Your alerts did not load" [text]="reason" (action)="refresh()" />
    } @else if (list.loading) {
      <br-skeleton [rows]="3" />
    } @else {
      <br-state
        icon="notifications"
        heading="No alerts yet"
        [filtered]="false"
        text="Choose a pair and two rates, and we’ll let you know when the rate gets there."
      />
    }
  `,
})
export class CurrencyAlertsComponent {
  private readonly store = inject(Store);
  private readonly analytics = inject(GoogleAnalytics);

  /**
   * Given the actions for loading and refreshing, so this class does not dispatch them itself.
   */
  protected readonly alertFilter = new CurrencyAlertFilter({ load: loadAlerts, refresh: refreshAlerts });
  /**
   * Whether the form is shown. Closing it destroys the form, and a half-typed draft goes with it.
   */
  protected readonly showAlertComponent = signal(false);
  /**
   * The first two entries also give the new form its starting pair.
   */
  protected readonly currencies = this.store.selectSignal(getCurrencyData);
  protected readonly alerts = this.store.selectSignal(getCurrencyAlerts);
  /**
   * The pagination takes objects, so 10 becomes { value: 10 }. The template shows it only when the
   * total is above 10, the smallest size here: at that size 10 alerts fit on one page and 11 need
   * a second. A smaller size added here would need that limit lowered too.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  constructor() {
    this.alertFilter.load();
  }

  protected refresh(): void {
    this.track(GA_CATEGORY.CURRENCY_TRENDS_REFRESH);
    this.alertFilter.refresh();
  }

  protected showCurrencyAlert(): void {
    // Flipped before the event is sent, so the category names the state the user now sees: opening
    // gives SHOW_CURRENCY_TREND, and closing gives HIDE_NEW_ALERT_CURRENCY_TRENDS.
    this.showAlertComponent.update((isShown) => !isShown);
    this.track(
      this.showAlertComponent() ? GA_CATEGORY.SHOW_CURRENCY_TREND : GA_CATEGORY.HIDE_NEW_ALERT_CURRENCY_TRENDS,
    );
  }

  protected onPageChange(page: number): void {
    this.track(GA_CATEGORY.PAGE_CHANGE);
    this.alertFilter.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.track(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.alertFilter.setCustomPageSize(size);
  }

  /**
   * Everything recorded here counts as a click on the alerts screen; only the category differs.
   */
  private track(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.CURRENCY_ALERTS_SCREEN);
  }
}
