/*
 * Shows four OTC settings of a client and lets an operator edit them. Edits go into the inherited
 * `modified` client, while the read-only rows come from `original`, so unsaved values don't appear
 * as stored ones. A successful save ends edit mode; after any other result, the edits are dropped
 * and the client is read again.
 */
import { Component, computed, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioInputComponent } from '@brio/input.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { BaseDetailsComponent } from '@app/admin/clients/details/base-details.component';
import { EditPanelComponent } from '@app/admin/clients/details/edit-panel.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import type { CompanySettings } from '@app/core/session/user.record';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

type OtcSettings = Pick<
  CompanySettings,
  'expectedPricing' | 'salePricingNotes' | 'otcOfflineAccept' | 'otcAutoDebitDefault'
>;

/** The OTC settings of the client under review. */
@Component({
  selector: 'v-otc-client-settings',
  imports: [BrioInputComponent, BrioSwitchComponent, BrioTextareaComponent, DetailRowsComponent, EditPanelComponent],
  host: { class: 'block' },
  template: `
    <app-edit-panel
      heading="OTC deals"
      [allowEdit]="allowEdit()"
      [busy]="saving.busy()"
      [(editMode)]="editMode"
      (onUpdate)="save()"
      (onCancel)="reset()"
    >
      @if (editMode()) {
        <div class="flex flex-col gap-5 pt-4">
          <br-input
            label="Expected pricing"
            [value]="settings().expectedPricing ?? ''"
            (valueChange)="change({ expectedPricing: $event })"
          />
          <br-textarea
            rows="3"
            label="Notes on pricing"
            [value]="settings().salePricingNotes ?? ''"
            (valueChange)="change({ salePricingNotes: $event })"
          />
          <br-switch
            showState
            label="Operators may accept deals for this client"
            [checked]="!!settings().otcOfflineAccept"
            (checkedChange)="change({ otcOfflineAccept: $event })"
          />
          <br-switch
            showState
            label="Debit the wallet automatically on settlement"
            [checked]="!!settings().otcAutoDebitDefault"
            (checkedChange)="change({ otcAutoDebitDefault: $event })"
          />
        </div>
      } @else {
        <app-detail-rows [rows]="rows()" />
      }
    </app-edit-panel>
  `,
})
export class OtcClientSettingsComponent extends BaseDetailsComponent {
  readonly allowEdit = input(true);

  protected readonly saving = oneAtATime();
  protected readonly editMode = signal(false);
  /**
   * Without a client or settings, this is an empty object: the text fields are blank and the
   * switches are off.
   */
  protected readonly settings = computed<OtcSettings>(() => this.modified()?.companySettings ?? {});
  protected readonly rows = computed(() => {
    // Reads `original`, not `settings()`, which already contains the edits.
    const stored: OtcSettings = this.original()?.companySettings ?? {};
    const yesOrNo = (flag?: boolean) => (flag ? 'Yes' : 'No');
    return [
      { key: 'Expected pricing', value: stored.expectedPricing ?? '' },
      { key: 'Notes on pricing', value: stored.salePricingNotes ?? '' },
      { key: 'Operators may accept deals', value: yesOrNo(stored.otcOfflineAccept) },
      { key: 'Debits automatically on settlement', value: yesOrNo(stored.otcAutoDebitDefault) },
    ];
  });

  /**
   * Merges one changed field at a time. The inner spread keeps the client's other company
   * settings, including those that this panel doesn't show. Without a client, nothing changes.
   */
  protected change(settings: OtcSettings): void {
    this.modified.update(
      (client) => client && { ...client, companySettings: { ...client.companySettings, ...settings } },
    );
  }

  /**
   * Edit mode stays on if the update doesn't succeed, so the operator sees in the fields what is
   * stored and can try again.
   */
  protected save(): Promise<void> {
    return this.saving.run(async () => {
      if (await this.update()) this.editMode.set(false);
      else await this.showStored();
    });
  }

  /** Reads the stored settings, as a save may have worked although its response was lost. */
  private async showStored(): Promise<void> {
    this.reset();
    // Remembered before the request, to compare with the client shown when the answer arrives.
    const { id } = this.original()!;
    // A failed read counts as no user, so the values from `reset()` stay and `save()` doesn't
    // reject because of it.
    const { user } = await firstValueFrom(this.admin.getUserDetails(id)).catch(() => ({ user: null }));
    // Another client may have been opened during the request. Its data must not be replaced by
    // this answer.
    if (user && id === this.original()?.id) this.take(user);
  }
}
