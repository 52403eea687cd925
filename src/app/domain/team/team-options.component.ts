import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { LoaderService } from '@app/core/notices/loader.service';
import { searchById, findOnPage } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { isForbidden, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { EUserStatus } from '@app/core/session/user.profile';
import type { UserRecord } from '@app/core/session/user.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { EProfileActionType, type FieldChange } from '@app/domain/onboarding/profile.action';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { RolesPermissionsComponent } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { type DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import type { IconName } from '@brio/icon-names';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { MemberStatusDirective } from './member-status.directive';
import {
  type MemberAction,
  type StatusAction,
  actionsOn,
  canArchiveOrSendPasswordMail,
  fullName,
  hasStatusAfter,
  meaningOf,
  outcomeOf,
  statusAfter,
} from './member.rules';
import { updateClientTeam } from './team.actions';
import { getClientTeamItems, getClientTeamRoles } from './team.feature';

/** A team member and the actions available to the client's own team or to an operator. */
@Component({
  selector: 'app-team-options, v-team-options',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioPanelComponent,
    DetailRowsComponent,
    MemberStatusDirective,
    RolesPermissionsComponent,
  ],
  template: `
    <br-panel [heading]="name()">
      <span panelStatus [memberStatus]="member()"></span>
      @if (profileChanges().length; as count) {
        <br-banner
          action="See changes"
          [text]="
            count === 1 ? 'One change is waiting for our approval.' : count + ' changes are waiting for our approval.'
          "
          (onAction)="openChangesPanel()"
        />
      }
      <app-detail-rows [rows]="details()" />
      @if (!actions().length) {
        <p class="text-ink-soft">{{ noActionsReason() }}</p>
      }
      @if (role(); as role) {
        <section aria-labelledby="member-role">
          <h3 id="member-role" class="mb-3 text-lg font-bold">What this role can do</h3>
          <app-roles-permissions [role]="role" [availablePermissions]="teamPermissions()" />
        </section>
      }
      <ng-container panelFooter>
        @if (menuEntries().length) {
          <button type="button" brButton variant="secondary" class="mr-auto" [brMenu]="menuEntries()">
            More actions <br-icon name="arrow_drop_down" />
          </button>
        }
        @if (actions().includes('Unarchive')) {
          <br-button label="Unarchive member" (onClick)="updateUserStatusModal('Unarchive')" />
        } @else if (actions().includes('edit')) {
          <br-button icon="edit" label="Edit member" (onClick)="openUpdateModal()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class TeamOptionsComponent implements OnInit {
  readonly user = input.required<UserRecord>();
  readonly loggedInUser = input<UserRecord>();
  /** Whether an operator is viewing a client's team. */
  readonly isAdmin = input<boolean | undefined>(false);

  readonly writeUserTabClientPermission = CorePermission.writeManageTeamMenu;
  readonly writeUserTabAdminPermission = CorePermission.userDetailsWrite;

  private readonly panel = inject(DialogRef);
  private readonly panels = inject(PanelService);
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly session = inject(AuthenticatorService);
  private readonly onboarding = inject(OnboardingService);
  private readonly userPanels = inject(AdminUserModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly permissions = inject(AppDataService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly change = onceOnly();
  private readonly team = this.store.selectSignal(getClientTeamItems);

  /** The member as shown in the list, which receives every change. */
  protected readonly member = computed(() => findOnPage(this.team(), this.user().id) ?? this.user());
  readonly profileChanges = signal<FieldChange[]>([]);
  private readonly actor = computed(() => ({ isAdmin: !!this.isAdmin(), loggedInUser: this.loggedInUser() }));
  readonly canArchiveOrSendPasswordMail = computed(() => canArchiveOrSendPasswordMail(this.member(), this.actor()));
  private readonly canWrite = computed(() =>
    this.allowPermission(this.isAdmin() ? this.writeUserTabAdminPermission : this.writeUserTabClientPermission),
  );
  protected readonly actions = computed(() => (this.canWrite() ? actionsOn(this.member(), this.actor()) : []));
  protected readonly name = computed(() => fullName(this.member()));
  protected readonly teamPermissions = this.store.selectSignal(getAvailableTeamPermissions);
  private readonly availableRoles = this.store.selectSignal(getClientTeamRoles);
  protected readonly role = computed(() => this.availableRoles().find(({ name }) => name === this.member().roleName));

  protected readonly details = computed((): DetailRow[] => {
    const { profile = {}, roleName } = this.member();
    const time = new FormatTimePipe();
    return [
      { key: 'Role', value: new EnumFormatterPipe().transform(roleName, 'role') },
      { key: 'Email', value: profile.email ?? '', isCopyable: true },
      { key: 'Phone number', value: profile.telephone ? `${profile.countryCode} ${profile.telephone}` : '' },
      { key: 'Last signed in', value: time.transform(profile.lastLoginAt, 'day') },
      { key: 'Member since', value: time.transform(profile.createdAt, 'day') },
    ];
  });
  protected readonly noActionsReason = computed(() =>
    this.canWrite() ? 'This account is closed.' : 'Your role lets you see the team, but not change it.',
  );

  protected readonly menuEntries = computed(() => {
    const entry = (name: MemberAction, title: string, icon: IconName, action: () => void, danger = false) =>
      this.actions().includes(name) ? [{ title, icon, action, danger }] : [];
    const changeStatus = (action: StatusAction, icon: IconName, danger = true) =>
      entry(action, `${action} member`, icon, () => this.updateUserStatusModal(action), danger);
    return [
      ...entry('verificationLink', 'Resend verification link', 'mail', () => this.confirmAndResendVerificationEmail()),
      ...entry('passwordMail', 'Email a link to set a password', 'send', () => this.confirmAndSendPasswordEmail()),
      ...entry('newPassword', 'Set a password', 'lock', () => this.resetPassword()),
      ...changeStatus('Unblock', 'check_circle', false),
      ...changeStatus('Block', 'cancel'),
      ...changeStatus('Archive', 'delete'),
    ] satisfies BrioMenuEntry[];
  });

  ngOnInit(): void {
    void this.loadProfileChanges();
  }

  allowPermission(names: readonly string[]): boolean {
    return this.permissions.checkIfPermissionExist(names);
  }

  close(): void {
    this.panel.close();
  }

  /** Skipped for operators, who have a separate list of change requests. */
  async loadProfileChanges(): Promise<void> {
    if (this.isAdmin()) return;
    const request = this.onboarding.getProfileChanges(`${this.member().id}`, EProfileActionType.USER_DETAILS);
    const response = await firstValueFrom(request).catch(() => undefined);
    if (response) this.profileChanges.set(response.changes);
  }

  confirmAndResendVerificationEmail(): void {
    this.confirm('send email verification link', `It goes to ${this.member().profile?.email}.`, async (code) => {
      await firstValueFrom(this.admin.sendEmailVerificationLink(this.member(), code));
      this.toaster.success('Email Verification link has been sent');
    });
  }

  confirmAndSendPasswordEmail(): void {
    const { companyId, id } = this.member();
    this.confirm('send email to set password', `It goes to ${this.member().profile?.email}.`, async (code) => {
      const { message } = await firstValueFrom(this.admin.sendPasswordMail(Number(companyId), Number(id), code));
      this.toaster.success(message || 'Link to set password has been sent');
    });
  }

  resetPassword(): void {
    const { id, email } = this.member().profile ?? {};
    if (this.canArchiveOrSendPasswordMail()) this.userPanels.resetPasswordModal(id!, email!);
  }

  openUpdateModal(): void {
    const editPanel = this.userPanels.show({
      inEditMode: true,
      isAdminAccount: false,
      user: this.member(),
      isAdmin: this.isAdmin(),
      availableRoles: this.availableRoles,
    });
    editPanel?.closed.subscribe(() => void this.loadProfileChanges());
  }

  updateUserStatusModal(action: StatusAction): void {
    const text = `${action.toLowerCase()} ${this.member().profile?.firstName}'s profile`;
    this.confirm(text, meaningOf[action], (code) =>
      this.updateUserStatus(action, this.member().id, statusAfter[action], code),
    );
  }

  openChangesPanel(): void {
    const load = () =>
      lazy(import('@app/domain/people/profile-changes.component')).then((m) => m.ProfileChangesComponent);
    this.panels.open(load, {
      inputs: { changes: this.profileChanges(), overrideUser: this.member(), type: 'user details' },
      outputs: { updateChanges: () => void this.loadProfileChanges() },
    });
  }

  private async updateUserStatus(
    action: StatusAction,
    id: number,
    status: EUserStatus,
    code: ConfirmationCode,
  ): Promise<void> {
    const shown = this.member();
    const { companyId, profile } = shown;
    const read = () =>
      searchById(
        id,
        profile?.email,
        (searchQuery) => (page) => this.admin.getClientUsers({ ...page, searchQuery }, companyId!),
      );
    this.loader.setBusy();
    try {
      const { user = { ...shown, profile: { ...profile, status } } } = await this.change.run({
        record: ['member', id],
        check: () =>
          ensureUnchanged(id, {
            recordLabel: 'member',
            shown,
            read,
            dependsOn: (current) => [current.profile?.status],
            show: (user) => user && this.store.dispatch(updateClientTeam({ user })),
          }),
        send: (memberId) =>
          firstValueFrom(
            this.isAdmin()
              ? this.session.updateUser({ id: memberId, profile: { status } }, code)
              : this.admin.updateMemberStatus(memberId, companyId!, status),
          ),
        resultIfDoneByAnyone: async () => {
          const user = await read();
          return user && hasStatusAfter(action, user) ? { user } : undefined;
        },
      });
      this.store.dispatch(updateClientTeam({ user }));
      this.close();
      this.toaster.success(outcomeOf(action, user));
    } catch (failure) {
      if (isForbidden(failure)) throw failure;
      this.toaster.error(messageOf(failure, 'Some error occurred.'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** The confirmation shows errors that `callback` throws. */
  private confirm(text: string, summary: string, callback: (code: ConfirmationCode) => Promise<void>): void {
    this.confirmation.showWithCode({ text, summary, callback });
  }
}
