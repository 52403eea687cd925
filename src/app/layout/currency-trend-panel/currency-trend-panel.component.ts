/*
 * Frames the trends and alerts tabs in one side panel and opens the state behind them. The slices
 * and effects are opened in the constructor, which runs before Angular creates the contents of the
 * tabs, so the tabs can select and dispatch from their first moment. Destroying the panel is what
 * sends the closing event.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { openSlices } from '@app/core/state/feature';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { CurrencyAlertsComponent } from './currency-alerts.component';
import { CurrencyTrendsComponent } from './currency-trends.component';
import { currencyAlertFeature } from './currency.alerts.feature';
import * as currencyPanelEffects from './currency.panel.effects';
import { favouriteCurrencyFeature } from './favourite.currencies.feature';

/** Rate trends and rate alerts, beside whatever page is open. */
@Component({
  selector: 'app-currency-trend-panel',
  imports: [BrioPanelComponent, BrioTabDirective, BrioTabsComponent, CurrencyAlertsComponent, CurrencyTrendsComponent],
  template: `
    <br-panel heading="Currency trends">
      <br-tabs class="-mt-3" label="Currency trends">
        <br-tab keep heading="Trends"
          ><ng-template><app-currency-trends /></ng-template
        ></br-tab>
        <br-tab keep heading="Alerts"
          ><ng-template><app-currency-alerts /></ng-template
        ></br-tab>
      </br-tabs>
    </br-panel>
  `,
})
export class CurrencyTrendPanelComponent {
  constructor() {
    // The effects are passed as a module namespace, so an effect added to that module's exports is
    // picked up without a change here.
    openSlices(
      provideState(currencyAlertFeature),
      provideState(favouriteCurrencyFeature),
      provideEffects(currencyPanelEffects),
    );
    // Fetched now because inject needs an injection context, and the destroy callback runs outside
    // one.
    const analytics = inject(GoogleAnalytics);
    // Covers every way of closing the panel, which no longer receives events itself by then.
    inject(DestroyRef).onDestroy(() =>
      analytics.trackEvent(
        GA_CATEGORY.CLOSE_CURRENCY_TRENDS_SIDE_PANEL,
        GA_EVENTS.CLICK,
        GA_LABEL.CURRENCY_TRENDS_SCREEN,
      ),
    );
  }
}
