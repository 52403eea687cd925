/*
 * Collects a new rate alert in a dialog and saves it. The inputs seed an editable draft, the form
 * writes to that draft, and `alert` turns it into something that can be sent. Submitting waits for
 * the request, then adds the returned alert to the store and closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AlertFieldsComponent } from '@app/domain/currencies/alerts/alert-fields.component';
import { ALERT_ADDED, alertActions } from '@app/domain/currencies/alerts/alert.actions';
import { type AlertDraft, alertFrom } from '@app/domain/currencies/alerts/alert.draft';
import { readTypedAmount } from '@app/core/format/amount';
import type { Currency } from '@app/domain/currencies/currency';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { addAlerts } from './trends.action';

@Component({
  selector: 'v-create-alert',
  imports: [AlertFieldsComponent, BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Create alert" [busy]="busy()">
      <form id="new-alert" (submit)="$event.preventDefault(); submit()">
        <app-alert-fields [(draft)]="draft" />
      </form>
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
        <br-button type="submit" form="new-alert" label="Create alert" [busy]="busy()" />
      </ng-container>
    </br-panel>
  `,
})
export class CreateAlertComponent {
  readonly currencyFrom = input<Currency>();
  readonly currencyTo = input<Currency>();
  readonly lowRate = input<number | string>();
  readonly highRate = input<number | string>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly actions = alertActions();
  protected readonly busy = this.actions.busy;
  /**
   * The form can write to this signal, but a change to any of the four inputs computes it again
   * and discards the edits made so far. A rate that can't be read becomes null, the value the
   * draft uses for an empty field.
   */
  protected readonly draft = linkedSignal<AlertDraft>(() => ({
    currencyFrom: this.currencyFrom(),
    currencyTo: this.currencyTo(),
    low: readTypedAmount(this.lowRate() ?? '') ?? null,
    high: readTypedAmount(this.highRate() ?? '') ?? null,
    frequency: null,
  }));
  protected readonly alert = computed(() => alertFrom(this.draft()));

  protected async submit(): Promise<void> {
    const newAlert = this.alert();
    // The form can be submitted before the draft amounts to an alert; nothing is sent then.
    if (!newAlert) return;
    try {
      const alert = await this.actions.add(newAlert);
      this.toaster.success(ALERT_ADDED);
      this.store.dispatch(addAlerts({ alert }));
      // Closing comes last and within the `try`, so a failed request leaves the dialog open with
      // the draft intact for another attempt.
      this.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  protected close(): void {
    this.panel.close();
  }
}
