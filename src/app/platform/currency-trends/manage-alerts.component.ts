/*
 * Shows the client's alerts in growing portions and lets them be edited or deleted. The filter
 * requests the list and `alerts` reads it from the store. Editing works on a copy in `draft`,
 * while `activeAlert` remembers the alert it came from. Both `update` and `delete` wait for the
 * request before they dispatch the change, so a failed request leaves the list as it was.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AlertFieldsComponent } from '@app/domain/currencies/alerts/alert-fields.component';
import { AlertLineComponent } from '@app/domain/currencies/alerts/alert-line.component';
import { alertActions } from '@app/domain/currencies/alerts/alert.actions';
import { type AlertDraft, alertFrom, draftOf } from '@app/domain/currencies/alerts/alert.draft';
import { CurrencyAlertFilter } from '@app/domain/currencies/alerts/currency.alert.filter';
import type { CurrencyAlert } from '@app/domain/currencies/currency.alert.service';
import { nameOfPair } from '@app/domain/currencies/rate.text';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { AtEndDirective } from '@app/core/lists/at-end.directive';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { loadAlerts, refreshAlerts, removeAlerts, updateAlerts } from './trends.action';
import { getAlerts } from './trends.feature';

/** How many more alerts are shown each time the end of the list is reached. */
const STEP = 5;

/** The client's rate alerts, to edit in place or to delete. */
@Component({
  selector: 'v-manage-alerts',
  imports: [
    AlertFieldsComponent,
    AlertLineComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPanelComponent,
    AtEndDirective,
    BrioSkeletonComponent,
    BrioStateComponent,
  ],
  templateUrl: './manage-alerts.component.html',
})
export class ManageAlertsComponent {
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly actions = alertActions();
  protected readonly busy = this.actions.busy;
  protected readonly nameOfPair = nameOfPair;

  protected readonly alertFilter = new CurrencyAlertFilter({ load: loadAlerts, refresh: refreshAlerts }, STEP);
  protected readonly alerts = this.store.selectSignal(getAlerts);
  /**
   * Compares the rows present with the total: 5 of 12 means there are more, 12 of 12 means the
   * end.
   */
  protected readonly hasMore = computed(() => this.alerts().items.length < this.alerts().total);

  /** The alert being edited. Edits go to `draft`, so the list doesn't change before they're saved. */
  protected readonly activeAlert = signal<CurrencyAlert | undefined>(undefined);
  /**
   * Only a placeholder until `edit` fills it from an alert.
   */
  protected readonly draft = signal<AlertDraft>({ low: null, high: null, frequency: null });
  protected readonly editedAlert = computed(() => alertFrom(this.draft()));
  /** The alert whose deletion awaits confirmation. */
  protected readonly idToDelete = signal<CurrencyAlert['id'] | undefined>(undefined);

  constructor() {
    this.alertFilter.load();
  }

  /**
   * Opening another alert replaces the draft, including any unsaved edits, and withdraws a pending
   * deletion prompt, whichever alert it was for.
   */
  protected edit(alert: CurrencyAlert): void {
    this.draft.set(draftOf(alert));
    this.activeAlert.set(alert);
    this.idToDelete.set(undefined);
  }

  protected async update(): Promise<void> {
    const [alert, editedAlert] = [this.activeAlert(), this.editedAlert()];
    if (!alert || !editedAlert) return;
    const { low, high, frequency } = editedAlert;
    const { currencyFrom, currencyTo } = this.draft();
    try {
      // The spread keeps the fields that can't be edited, such as the id, and the values after it
      // override the rest. The `!` marks rely on the draft having both currencies by now, as it
      // does when `draftOf` copied them from the alert.
      const saved = await this.actions.update({
        ...alert,
        currencyFrom: currencyFrom!,
        currencyTo: currencyTo!,
        low,
        high,
        frequency,
      });
      // Without a saved alert there's nothing to put in the store, so the form stays open and no
      // success is reported.
      if (!saved) return;
      this.store.dispatch(updateAlerts({ alert: saved }));
      this.toaster.success('Alert updated successfully');
      // Reached only after a successful save; a failure keeps the form open with its edits.
      this.activeAlert.set(undefined);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /**
   * Leaves `activeAlert` alone, so deleting alert 2 while alert 1 is being edited doesn't close
   * the form of alert 1.
   */
  protected async delete({ id }: CurrencyAlert): Promise<void> {
    try {
      await this.actions.remove(id);
      this.store.dispatch(removeAlerts({ id }));
      this.toaster.success('Alert removed successfully');
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  protected createAlert(): void {
    // Opened without inputs, so the new alert starts with no currencies or rates.
    this.panels.open(() => lazy(import('./create-alert.component')).then((m) => m.CreateAlertComponent));
  }

  protected onScroll(): void {
    // The list grows by asking for a larger page, not for the next one: 5 alerts, then 10, then
    // 15. Reaching the end again during a load is ignored, so one load can't add several steps.
    if (!this.alerts().loading) this.alertFilter.setCustomPageSize(this.alertFilter.pageSize + STEP);
  }
}
