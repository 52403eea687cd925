import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSame } from '@app/core/lists/paged.list';
import { ToasterService } from '@app/core/notices/toaster.service';
import { onceOnly } from '@app/core/requests/once.only';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { type WebhookSetting, webhookName } from './webhook';
import { WebhookService } from './webhook.service';

const UPDATED = 'Settings updated';

/** Where the company is told of one kind of change, and whether. */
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
  /** The setting as the back end has it now. */
  readonly saved = output<WebhookSetting>();

  protected readonly url = linkedSignal(() => this.webhookSettingsDetails().url);
  protected readonly enabled = linkedSignal(() => this.webhookSettingsDetails().enabled);
  protected readonly heading = computed(() => webhookName(this.webhookSettingsDetails().type));
  protected readonly problem = signal('');
  private readonly webhooks = inject(WebhookService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly dialog = inject(DialogRef);
  private readonly once = onceOnly();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected changeWebhookSetting(): void {
    const setting = { ...this.webhookSettingsDetails(), url: this.url().trim(), enabled: this.enabled() };
    this.problem.set(setting.enabled && !setting.url ? 'Enter webhook url' : '');
    if (!this.problem()) void this.action.run(() => this.save(setting));
  }

  protected close(): void {
    this.dialog.close();
  }

  private async save(setting: WebhookSetting): Promise<void> {
    const { type, url, enabled } = setting;
    const chosen = { type, url, enabled };
    const callbackFn = (code: string) =>
      this.once.run<unknown>({
        what: ['webhook', setting],
        send: async () => (await firstValueFrom(this.webhooks.editWebhookSetting(setting.type, setting, code))) ?? true,
        done: async () => {
          const held = await firstValueFrom(this.webhooks.getWebhookSettings());
          return held.find(({ type, url, enabled }) => isSame({ type, url, enabled }, chosen));
        },
        told: UPDATED,
      });
    if (!(await this.codes.open({ callbackFn }))) return;
    this.toaster.success(UPDATED);
    this.saved.emit(setting);
    this.close();
  }
}
