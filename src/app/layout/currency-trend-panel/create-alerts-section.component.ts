/*
 * Keeps a draft alert in a local signal, turns it into an alert and sends it. The fields component
 * hands back a whole draft on each edit; change records what differs and stores it. Submitting
 * awaits the request and then dispatches the created alert, so the store learns of it without a
 * reload. The host's pair is a starting point that the user can change in the form.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AlertFieldsComponent } from '@app/domain/currencies/alerts/alert-fields.component';
import { ALERT_ADDED, alertActions } from '@app/domain/currencies/alerts/alert.actions';
import { type AlertDraft, alertFrom } from '@app/domain/currencies/alerts/alert.draft';
import type { Currency } from '@app/domain/currencies/currency';
import { BrioButtonComponent } from '@brio/button.component';
import { addAlerts } from './currency.alerts.action';

/**
 * Shared by the first draft and by the reset after a success, so both begin without rates and with
 * a daily frequency. The pair is added by whoever spreads it.
 */
const emptyDraft = { low: null, high: null, frequency: 'Daily' };

/** Creates a rate alert for the host's pair, or for another one. */
@Component({
  selector: 'app-create-alerts-section',
  imports: [AlertFieldsComponent, BrioButtonComponent],
  host: { class: 'block' },
  template: `
    <form (submit)="$event.preventDefault(); onSubmit()">
      <app-alert-fields [currencies]="currencies()" [draft]="draft()" (draftChange)="change($event)" />
      <br-button class="mt-5" type="submit" label="Create alert" [busy]="busy()" />
    </form>
  `,
})
export class CreateAlertsSectionComponent {
  readonly currencies = input<readonly Currency[]>([]);
  readonly currencyFrom = input<Currency>();
  readonly currencyTo = input<Currency>();

  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly actions = alertActions();
  protected readonly busy = this.actions.busy;

  /** A new pair from the host replaces this one, and clears the rates typed for it. */
  protected readonly draft = linkedSignal<AlertDraft>(() => ({
    ...emptyDraft,
    currencyFrom: this.currencyFrom(),
    currencyTo: this.currencyTo(),
  }));
  /**
   * Falsy while the draft cannot be made into an alert, which is what onSubmit tests.
   */
  protected readonly alert = computed(() => alertFrom(this.draft()));

  protected change(draft: AlertDraft): void {
    // The new draft is compared with the stored one, so set has to come last. A changed currency
    // or frequency gives one event each; edited rates give none. Currencies are compared as
    // objects, not by id.
    const { currencyFrom, currencyTo, frequency } = this.draft();
    if (draft.currencyFrom !== currencyFrom) this.track('CURRENCY_ALERTS_CURRENCY_FROM', GA_EVENTS.SELECTED);
    if (draft.currencyTo !== currencyTo) this.track('CURRENCY_ALERTS_CURRENCY_TO', GA_EVENTS.SELECTED);
    if (draft.frequency !== frequency) this.track('CHANGE_PERIOD_FOR_CURRENCY_ALERT', GA_EVENTS.SELECTED);
    this.draft.set(draft);
  }

  protected async onSubmit(): Promise<void> {
    this.track('CREATE_ALERT_CURRENCY_TRENDS', GA_EVENTS.CLICK);
    const sent = this.alert();
    // The click has been recorded by now, but an incomplete draft sends nothing and raises no
    // message from here.
    if (!sent) return;
    try {
      const alert = await this.actions.add(sent);
      this.toaster.success(ALERT_ADDED);
      // Clears the rates and the frequency but keeps the pair. The pair is read from the draft as
      // it is now, so one that was changed while the request ran is not lost.
      this.draft.update(({ currencyFrom, currencyTo }) => ({ ...emptyDraft, currencyFrom, currencyTo }));
      this.store.dispatch(addAlerts({ alert }));
      this.track('CREATE_ALERT_CURRENCY_TRENDS', GA_EVENTS.SUCCESS);
    } catch (failure) {
      // A failed request leaves the draft as typed, so the user can submit it again.
      this.track('CREATE_ALERT_CURRENCY_TRENDS', GA_EVENTS.FAILURE);
      this.toaster.error(messageOf(failure));
    }
  }

  private track(category: keyof typeof GA_CATEGORY, action: string): void {
    this.analytics.trackEvent(GA_CATEGORY[category], action, GA_LABEL.CURRENCY_ALERTS_SCREEN);
  }
}
