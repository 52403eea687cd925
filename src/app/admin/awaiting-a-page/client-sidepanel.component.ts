/*
 * Shows the client that is active in the store, with a row of pills to switch between sections.
 * The client comes from the shared store and not from an input; without one, the panel has a plain
 * heading and no section. The selected section is local state and decides which child components
 * exist at a time. Permissions of the operator are read once at construction and determine which
 * writing tools and sections are offered. Destroying the panel clears the active client in the
 * store.
 */
import { Component, DestroyRef, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { AuditLogsComponent } from '@app/admin/audit/audit-logs.component';
import { CaseManagementComponent } from '@app/admin/follow-ups/case-management.component';
import { MessageBoxComponent } from '@app/admin/messages/message-box.component';
import { AdminNotesComponent } from '@app/admin/notes/admin-notes.component';
import { QuickNotesComponent } from '@app/admin/notes/quick-notes.component';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { CaseInfoCardComponent } from '@app/domain/cases/operators/case-info-card.component';
import { NotificationService } from '@app/domain/messages/notification.service';
import { setActiveUser } from '@app/domain/people/clients.action';
import { getActiveItem } from '@app/domain/people/clients.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { ClientRiskStatusComponent } from '../clients/client-risk-status.component';
import { ClientDetailsComponent } from '../clients/details/client-details.component';
import type { ProfilePermissions } from '../clients/details/profile.permissions';
import { UserStatsComponent } from '../clients/user-stats.component';
import { OnboardingTrackerComponent } from './onboarding-tracker.component';

/** A compact view of the client selected in a list, one section at a time. */
@Component({
  selector: 'app-client-sidepanel',
  imports: [
    AdminNotesComponent,
    AuditLogsComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    CaseInfoCardComponent,
    CaseManagementComponent,
    ClientDetailsComponent,
    ClientRiskStatusComponent,
    MessageBoxComponent,
    OnboardingTrackerComponent,
    QuickNotesComponent,
    UserStatsComponent,
  ],
  template: `
    @let user = user$();
    <br-panel [heading]="user?.company?.companyName || 'Client'">
      <app-client-risk-status panelStatus [risk]="user?.company?.risk" />
      <br-pills
        panelBar
        class="py-2"
        label="Section"
        [options]="sections"
        [value]="selectedAction()"
        (onChange)="selectAction($event.value)"
      />
      @if (user) {
        @let reference = user.company?.reference ?? '';
        @switch (selectedAction()) {
          @case ('user-details') {
            <app-onboarding-tracker isInline [user]="user" />
            <app-user-stats [user]="user" />
            <app-client-details [permissions]="permissions()" [adminBeneficiariesView]="adminBeneficiariesView()" />
          }
          @case ('notes') {
            @if (can.writeNotes) {
              <app-quick-notes entity="user" [entityId]="user.id" [entityReference]="reference" />
            }
            <app-admin-notes entity="user" [entityId]="user.id" />
          }
          @case ('messages') {
            @if (can.writeMessages) {
              <br-button class="self-start" icon="mail" label="Write message" (onClick)="showMessageComposer(user)" />
            }
            <app-message-box [user]="user" />
          }
          @case ('cases') {
            <app-case-management entity="user" [entityReference]="reference" />
            @if (user.profile?.reference; as personReference) {
              <app-case-info-card [againstId]="personReference" />
            }
          }
          @case ('audit') {
            @if (reference) {
              <app-audit-logs [reference]="reference" />
            }
          }
        }
      }
    </br-panel>
  `,
})
export class ClientSidepanelComponent {
  /**
   * Handed on to the client details. What the operator may write in the other sections comes from
   * "can" below instead.
   */
  readonly permissions = input.required<ProfilePermissions>();
  readonly adminBeneficiariesView = input(false, { transform: booleanAttribute });
  /** Whether to start with the notes. */
  readonly notesView = input(false, { transform: booleanAttribute });

  private readonly notifications = inject(NotificationService);
  private readonly store = inject(Store);
  private readonly operatorPermissions = inject(AppDataService);
  /**
   * A signal, despite the dollar sign in its name. It follows the store, so the panel switches to
   * another client without being created again.
   */
  protected readonly user$ = this.store.selectSignal(getActiveItem);
  /**
   * Without writeNotes or writeMessages just the tools for writing disappear, and the existing
   * notes and messages stay readable. Without writeCases the whole follow-up section is missing.
   * These are checked once, so a change of permissions shows up when the panel is next created.
   */
  protected readonly can = {
    writeMessages: this.operatorPermissions.checkIfPermissionExist(CorePermission.writeOnboardingMessages),
    writeNotes: this.operatorPermissions.checkIfPermissionExist(CorePermission.writeOnboardingNotes),
    writeCases: this.operatorPermissions.checkIfPermissionExist(CorePermission.writeOnboardingCaseManagement),
  };
  protected readonly sections = [
    { name: 'Details', value: 'user-details' },
    { name: 'Notes', value: 'notes' },
    { name: 'Messages', value: 'messages' },
    ...(this.can.writeCases ? [{ name: 'Follow-up', value: 'cases' }] : []),
    { name: 'Audit', value: 'audit' },
  ];
  /**
   * Undefined until the operator picks a section. It is not tied to the client, so the picked
   * section stays open when another client becomes active.
   */
  private readonly selectedSection = signal<string | undefined>(undefined);
  /**
   * A pick wins over the input. With notesView set, the panel starts with "notes"; after a click
   * on Audit it shows "audit", whatever notesView says later.
   */
  protected readonly selectedAction = computed(
    () => this.selectedSection() ?? (this.notesView() ? 'notes' : 'user-details'),
  );

  constructor() {
    // The active client lives in the store and would otherwise outlast the panel, leaving a client
    // selected that is no longer on view. DestroyRef is injected here because inject works only
    // during construction.
    inject(DestroyRef).onDestroy(() => this.store.dispatch(setActiveUser({ id: null })));
  }

  selectAction(section: string): void {
    this.selectedSection.set(section);
  }

  /**
   * Takes the user from the template, where it is known to exist, so there is no need to check the
   * signal again. The popup gets the id as a string.
   */
  showMessageComposer(user: UserRecord): void {
    this.notifications.showNewMessagePopup('user', `${user.id}`, user);
  }
}
