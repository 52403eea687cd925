/*
 * Shows each known kind of webhook with its address and whether it is on, and opens an editor for
 * the chosen one. `list` loads the stored settings, and `rows` fits them to the fixed kinds in
 * `webhookTypes`, which also sets their order. The table shows `rows`, but takes its loading and
 * failure states from `list`.
 */
import { Component, computed, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { RowsPage } from '@app/core/lists/rows.page';
import { BrioColumnDirective } from '@brio/column.directive';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioTableComponent } from '@brio/table.component';
import { type WebhookSetting, webhookName, webhookTypes } from './webhook';
import { WebhookService } from './webhook.service';

/** The address that we call for each kind of event. */
@Component({
  selector: 'app-api-webhook-settings',
  imports: [BrioColumnDirective, BrioTableComponent],
  host: { class: 'block' },
  template: `
    <p class="mb-4 max-w-prose text-ink-soft">
      We call your own system as soon as something changes. Choose an address for each event.
    </p>
    <br-table
      label="Webhooks"
      rowKey="type"
      [rows]="rows()"
      [filtered]="false"
      [loading]="list.loading()"
      [placeholderRows]="3"
      [failed]="list.failure()"
      (retry)="list.load()"
      (opened)="editSettings($event)"
    >
      <ng-template brColumn="When" phone="title" [of]="rows()" let-row>
        <span class="font-bold">{{ webhookName(row.type) }}</span>
      </ng-template>
      <ng-template brColumn="Address" phone="note" [of]="rows()" let-row>{{ row.url || '-' }}</ng-template>
      <ng-template brColumn="Status" phone="end" [of]="rows()" let-row>
        <span class="br-badge" [class]="row.enabled ? 'br-badge-success' : 'br-badge-light'">{{
          row.enabled ? 'On' : 'Off'
        }}</span>
      </ng-template>
    </br-table>
  `,
})
export class ApiWebhookSettingsComponent {
  private readonly webhooks = inject(WebhookService);
  private readonly panels = inject(PanelService);
  protected readonly webhookName = webhookName;
  protected readonly list = new RowsPage<WebhookSetting>(async () => ({
    items: await firstValueFrom(this.webhooks.getWebhookSettings()),
  }));
  /** One row for each kind of event, even if the back end has no setting for it yet. */
  protected readonly rows = computed(() => {
    // Before anything has loaded, the missing value is passed on, so no made-up rows appear. An
    // empty list is truthy and does give a row for each kind, switched off and without an address.
    const settings = this.list.rows() && [...this.list.rows()!];
    return (
      settings &&
      webhookTypes.map(
        ({ value: type }) => settings.find((setting) => setting.type === type) ?? { type, url: '', enabled: false },
      )
    );
  });

  constructor() {
    void this.list.load();
  }

  /**
   * The row may be one that `rows` filled in. The editor then finds no stored setting and uses
   * this one as its base.
   */
  protected editSettings(webhookSettingsDetails: WebhookSetting): void {
    const load = () => lazy(import('./edit-webhook-settings.component')).then((m) => m.EditWebhookSettingsComponent);
    // Reads the list again instead of placing the emitted setting in its row, so changes by
    // colleagues to the other webhooks appear too.
    this.panels.open(load, { inputs: { webhookSettingsDetails }, outputs: { saved: () => void this.list.load() } });
  }
}
