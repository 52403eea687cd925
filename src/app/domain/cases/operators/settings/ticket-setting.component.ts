import { Component, input, linkedSignal, output, signal } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TicketSettingAccessComponent } from './ticket-setting-access.component';
import { TicketSettingAssigneesComponent } from './ticket-setting-assignees.component';
import { TicketSettingClientComponent } from './ticket-setting-client.component';
import { TicketSettingGeneralComponent } from './ticket-setting-general.component';

/** Changes a case after it was raised. Each tab saves its own part, on top of what the others have saved. */
@Component({
  selector: 'app-ticket-setting',
  imports: [
    BrioPanelComponent,
    BrioTabDirective,
    BrioTabsComponent,
    TicketSettingAccessComponent,
    TicketSettingAssigneesComponent,
    TicketSettingClientComponent,
    TicketSettingGeneralComponent,
  ],
  template: `
    <br-panel heading="Case settings" [done]="isSaved()">
      <br-tabs keep label="Case settings" (input)="isSaved.set(false)">
        <br-tab id="general" heading="General">
          <ng-template>
            <app-ticket-setting-general [ticket]="record()" (changed)="take($event)" (saved)="isSaved.set(true)" />
          </ng-template>
        </br-tab>
        <br-tab id="assignees" heading="Assignees">
          <ng-template>
            <app-ticket-setting-assignees [ticket]="record()" (changed)="take($event)" (saved)="isSaved.set(true)" />
          </ng-template>
        </br-tab>
        <br-tab id="access" heading="Access">
          <ng-template
            ><app-ticket-setting-access [ticket]="record()" (changed)="take($event)" (saved)="isSaved.set(true)"
          /></ng-template>
        </br-tab>
        <br-tab id="client" heading="Client">
          <ng-template>
            <app-ticket-setting-client
              [ticket]="record()"
              [user]="user()"
              (changed)="take($event)"
              (saved)="isSaved.set(true)"
            />
          </ng-template>
        </br-tab>
      </br-tabs>
    </br-panel>
  `,
})
export class TicketSettingComponent {
  readonly ticket = input.required<SupportCase>();
  readonly user = input<UserRecord>();
  /** For the opener's own copy of the record. */
  readonly changed = output<ChangedCase>();

  protected readonly record = linkedSignal(() => this.ticket());
  protected readonly isSaved = signal(false);

  protected take(changed: ChangedCase): void {
    this.record.update((record) => ({ ...record, ...changed }));
    this.changed.emit(changed);
  }
}
