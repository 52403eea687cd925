/*
 * Hosts the tabs of the settings dialog, with one footer that acts on whichever tab is open.
 * `record` is the shared working copy: each tab gets it as its `ticket`, and what a tab emits goes
 * through `applyChange` into the copy and on to the opener. That way a tab starts from what the
 * others have saved. Only the general tab receives `checkBefore`, as it is the only one that sends
 * a status.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, signal, viewChild } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TicketSettingAccessComponent } from './ticket-setting-access.component';
import { TicketSettingAssigneesComponent } from './ticket-setting-assignees.component';
import { TicketSettingClientComponent } from './ticket-setting-client.component';
import { TicketSettingGeneralComponent } from './ticket-setting-general.component';
import type { StatusCheck, TicketSetting } from './ticket.setting';

/** The settings of an existing case. Each tab saves its own part, on top of what the other tabs have saved. */
@Component({
  selector: 'app-ticket-setting',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioTabDirective,
    BrioTabsComponent,
    TicketSettingAccessComponent,
    TicketSettingAssigneesComponent,
    TicketSettingClientComponent,
    TicketSettingGeneralComponent,
  ],
  template: `
    <br-panel heading="Case settings" [busy]="!!setting()?.busy()" [unsaved]="isEdited()" [done]="!isEdited()">
      <br-tabs keep label="Case settings" [(active)]="tab">
        <br-tab id="general" heading="General">
          <ng-template>
            <app-ticket-setting-general
              [ticket]="record()"
              [checkBefore]="checkBefore()"
              (changed)="applyChange($event)"
            />
          </ng-template>
        </br-tab>
        <br-tab id="assignees" heading="Assignees">
          <ng-template>
            <app-ticket-setting-assignees [ticket]="record()" (changed)="applyChange($event)" />
          </ng-template>
        </br-tab>
        <br-tab id="access" heading="Access">
          <ng-template><app-ticket-setting-access [ticket]="record()" (changed)="applyChange($event)" /></ng-template>
        </br-tab>
        <br-tab id="client" heading="Client">
          <ng-template>
            <app-ticket-setting-client [ticket]="record()" [user]="user()" (changed)="applyChange($event)" />
          </ng-template>
        </br-tab>
      </br-tabs>
      <ng-container panelFooter>
        <br-button variant="secondary" label="Close" [disabled]="!!setting()?.busy()" (onClick)="close()" />
        <br-button
          label="Save changes"
          [busy]="!!setting()?.busy()"
          [disabled]="!setting()?.isReady()"
          (onClick)="setting()!.onSubmit()"
        />
      </ng-container>
    </br-panel>
  `,
})
export class TicketSettingComponent {
  readonly ticket = input.required<SupportCase>();
  readonly user = input<UserRecord>();
  /** Runs before a change of status, and rejects if there's something to read first. */
  readonly checkBefore = input<StatusCheck>();
  /** Changes for the opener's own copy of the case. */
  readonly changed = output<ChangedCase>();

  /**
   * Can be updated here, unlike the input, but is replaced as soon as the opener passes in another
   * `ticket` object.
   */
  protected readonly record = linkedSignal(() => this.ticket());
  /**
   * Holds the `id` of the open tab. Those ids must match the keys in `setting`.
   */
  protected readonly tab = signal<string | number | undefined>('general');
  /**
   * This query and the next three are undefined until the content of their tab has been rendered,
   * so readers have to allow for that.
   */
  private readonly general = viewChild(TicketSettingGeneralComponent);
  private readonly assignees = viewChild(TicketSettingAssigneesComponent);
  private readonly access = viewChild(TicketSettingAccessComponent);
  private readonly client = viewChild(TicketSettingClientComponent);
  /** The settings in the open tab. */
  protected readonly setting = computed((): TicketSetting | undefined => {
    // The general tab has no key here and is the fallback. With `access` open, its component is
    // used once rendered and the general one until then; with `general` open, the lookup finds
    // nothing and the fallback applies.
    const tabs = { assignees: this.assignees(), access: this.access(), client: this.client() };
    return tabs[this.tab() as keyof typeof tabs] ?? this.general();
  });
  /** Whether any tab has unsaved edits, as saving one tab doesn't save the others. */
  protected readonly isEdited = computed(() =>
    [this.general(), this.assignees(), this.access(), this.client()].some((setting) => setting?.isEdited()),
  );
  private readonly panel = inject(DialogRef);

  protected close(): void {
    this.panel.close();
  }

  protected applyChange(changed: ChangedCase): void {
    // Fields missing from the change keep their values, while those present are replaced whole.
    // For example, `{ id, permissions }` swaps the entire access list and leaves the status and
    // tags as they are. The new object makes the tabs recompute what they derive from `ticket`.
    this.record.update((record) => ({ ...record, ...changed }));
    // Colleagues' changes found during a status check pass through here too, not just saved ones.
    this.changed.emit(changed);
  }
}
