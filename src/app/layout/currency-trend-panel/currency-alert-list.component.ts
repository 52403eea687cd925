/*
 * Lists one page of alerts and deletes one after the user confirms. The delete button opens a
 * confirmation dialog whose action calls remove; remove sends the request and, once that succeeds,
 * dispatches the id to the store. The rows come in as an input and are not edited here.
 */
import { Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { PageRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { AlertLineComponent } from '@app/domain/currencies/alerts/alert-line.component';
import { alertActions } from '@app/domain/currencies/alerts/alert.actions';
import type { CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import { nameOfPair } from '@app/domain/currencies/rate.text';
import { lazy } from '@brio/lazy';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { PanelService } from '@brio/panel.service';
import { removeAlerts } from './currency.alerts.action';

@Component({
  selector: 'app-currency-alert-list',
  imports: [AlertLineComponent, BrioIconButtonComponent],
  template: `
    <ul class="divide-y divide-line border-y border-line">
      @for (alert of currencyAlerts(); track alert.id) {
        <li class="flex items-center gap-3 py-2">
          <app-alert-line class="min-w-0 flex-1" [alert]="alert" />
          <br-icon-button
            icon="delete"
            [label]="'Delete the alert for ' + nameOfPair(alert)"
            (onClick)="deleteAlert(alert)"
          />
        </li>
      }
    </ul>
  `,
})
export class CurrencyAlertListComponent {
  readonly currencyAlerts = input.required<PageRows<CurrencyAlert>>();

  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly actions = alertActions();
  protected readonly nameOfPair = nameOfPair;

  /**
   * The click is recorded when the dialog is asked for, whether or not the user goes on to
   * confirm. The dialog's component is imported on demand.
   */
  protected deleteAlert(alert: CurrencyAlert): void {
    this.analytics.trackEvent(GA_CATEGORY.DELETE_CURRENCY_ALERTS, GA_EVENTS.CLICK, GA_LABEL.CURRENCY_ALERTS_SCREEN);
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: 'Delete this currency alert?',
          text: `We’ll stop alerting you about ${nameOfPair(alert)}.`,
          confirmLabel: 'Delete alert',
          cancelLabel: 'Keep alert',
          danger: true,
          // An arrow function, so nothing is deleted until the dialog calls it, and the call still
          // knows this component and the chosen alert.
          action: () => this.remove(alert),
        },
      },
    );
  }

  /**
   * Resolves to true when the alert is deleted and to false when the request failed. A failed
   * request is reported in a toast and does not reject, so the dialog gets an answer either way.
   */
  private async remove({ id }: CurrencyAlert): Promise<boolean> {
    try {
      await this.actions.remove(id);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
    // Dispatched only after the request succeeds, so an alert that could not be deleted stays in
    // the store.
    this.store.dispatch(removeAlerts({ id }));
    return true;
  }
}
