/*
 * Edits one webhook and saves it with a one-time code. `changeWebhookSetting` checks the form and
 * passes a copy to `save`, which reads the stored setting before the question and again with the
 * code, and merges the user's edits into it each time. If the second merge differs from what was
 * confirmed, the form takes over the new state and nothing is sent. The merge finds the edits by
 * comparing the form with `original`, so `original`, `url` and `enabled` have to change together.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { type WebhookSetting, webhookName } from './webhook';
import { WebhookService } from './webhook.service';

const UPDATED = 'Settings updated';

/** Sets the address for one kind of event, and whether we call it. */
@Component({
  selector: 'v-edit-webhook-settings',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSwitchComponent, FormsModule],
  template: `
    <br-panel [heading]="heading()" [busy]="busy()">
      <br-input
        label="Address"
        placeholder="https://"
        hint="We send it a POST request with the reference and the new status."
        inputmode="url"
        maxlength="2000"
        [error]="problem()"
        [(value)]="url"
      />
      <br-switch label="Call this address" [(ngModel)]="enabled" />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
        <br-button label="Save webhook" [busy]="busy()" (onClick)="changeWebhookSetting()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditWebhookSettingsComponent {
  readonly webhookSettingsDetails = input.required<WebhookSetting>();
  /** The saved setting. */
  readonly saved = output<WebhookSetting>();

  /** The stored setting that the form is based on, including the changes of colleagues that it has shown. */
  private readonly original = linkedSignal(() => this.webhookSettingsDetails());
  /**
   * Can be edited in the form, and starts again from the input if that changes.
   */
  protected readonly url = linkedSignal(() => this.webhookSettingsDetails().url);
  protected readonly enabled = linkedSignal(() => this.webhookSettingsDetails().enabled);
  protected readonly heading = computed(() => webhookName(this.webhookSettingsDetails().type));
  protected readonly problem = signal('');
  private readonly webhooks = inject(WebhookService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly dialog = inject(DialogRef);
  private readonly once = onceOnly();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected changeWebhookSetting(): void {
    // The spread keeps the fields that the form doesn't show, as the setting is sent as a whole.
    const edited = { ...this.original(), url: this.url().trim(), enabled: this.enabled() };
    // A webhook that is off may be saved without an address. Spaces alone count as none, since the
    // text is already trimmed.
    this.problem.set(edited.enabled && !edited.url ? 'Enter webhook url' : '');
    if (!this.problem())
      void this.action.run(() => this.save(edited).catch((failure) => this.toaster.error(messageOf(failure))));
  }

  protected close(): void {
    this.dialog.close();
  }

  /** Settings are saved as a whole, so the user's edits are applied to the current one. */
  private async save(edited: WebhookSetting): Promise<void> {
    // Held for the whole save, so the callback can replace `this.original` without moving the base
    // of its own merge.
    const original = this.original();
    const { type } = original;
    const read = async () =>
      (await firstValueFrom(this.webhooks.getWebhookSettings())).find((webhook) => webhook.type === type);
    // The question names what will be saved, as a colleague may have changed the address, or switched the webhook on or off.
    const confirmedSetting = mergeChanges((await read()) ?? original, original, edited);
    // Replaced by each merge in the callback; the request, the check after it and `saved` use the
    // latest one.
    let setting = confirmedSetting;
    const callbackFn = async (code: string) => {
      const current = (await read()) ?? original;
      // If a.example is stored as off, the user types b.example and a colleague switches it on,
      // this gives b.example and on.
      setting = mergeChanges(current, original, edited);
      // In that example on differs from the confirmed off. Other fields may change without a new
      // question, as the question covers just these two.
      if (setting.url !== confirmedSetting.url || setting.enabled !== confirmedSetting.enabled) {
        // The colleague's change becomes part of the base, so that the next save doesn't take it
        // for an edit of the user.
        this.original.set(current);
        this.url.set(setting.url);
        this.enabled.set(setting.enabled);
        // Thrown once the form is up to date, and before the request can go out.
        throw new ConflictError('webhook');
      }
      await this.once.run<unknown>({
        record: ['webhook', type],
        send: async () => (await firstValueFrom(this.webhooks.editWebhookSetting(type, setting, code))) ?? true,
        resultIfDoneByAnyone: async () => {
          // Reading back the same address and switch counts as saved, whoever did it.
          const current = await read();
          return current?.url === setting.url && current.enabled === setting.enabled ? current : undefined;
        },
        message: UPDATED,
      });
    };
    const authorises = confirmedSetting.enabled
      ? `have webhooks sent to ${confirmedSetting.url}`
      : 'switch this webhook off';
    // The panel stays open with the user's edits if the dialog was closed or the save failed.
    if (!(await this.codes.open({ authorises, callbackFn }))) return;
    this.toaster.success(UPDATED);
    // The panel may be gone by the time the save ends, and emitting from a destroyed component's
    // output throws.
    if (!this.destroyRef.destroyed) this.saved.emit(setting);
    this.close();
  }
}
