/*
 * Renders the table of operators and carries out what can be done to an account: blocking or
 * unblocking sign-in, editing, setting a password and deleting. The rows belong to a page object
 * handed in by the parent, which is patched or reloaded after a change. A status change or
 * deletion is handed over in three parts: a check against a fresh copy of the operator, the
 * request itself, and a read that tells whether the result is already in place. Permission, role
 * and whether the row is the user's own decide which actions it offers.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { type BrioMenuEntry, BrioMenuComponent } from '@brio/menu.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTableComponent } from '@brio/table.component';
import { MomentComponent } from '@app/core/format/moment.component';
import { isSameId, searchById } from '@app/core/lists/by.id';
import type { RowsPage } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getAuthData } from '@app/core/session/auth.state';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { EUserStatus } from '@app/core/session/user.profile';
import { HEAD_ROLE, type UserRecord } from '@app/core/session/user.record';
import { EAdminActionEntity, EArchiveLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';

/** Operators, with the actions on their accounts. */
@Component({
  selector: 'app-admin-user-list',
  imports: [
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioSwitchComponent,
    BrioTableComponent,
    MomentComponent,
  ],
  host: { class: 'flex flex-col' },
  template: `
    @let rows = page().rows();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Admin users"
      [rows]="rows"
      [loading]="page().loading()"
      [placeholderRows]="page().pageSize()"
      [failed]="page().failure()"
      [filtered]="filtered()"
      (retry)="page().load()"
      (clearFilters)="clearFilters.emit()"
    >
      <ng-template brColumn="Name" phone="title" [of]="rows" let-row>
        <span class="block truncate font-bold md:pt-1.5">
          {{ nameOf(row) }}
          @if (isSelf(row)) {
            <span class="font-normal text-ink-soft">(you)</span>
          }
        </span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden md:pb-1.5">{{ row.profile?.email }}</span>
      </ng-template>
      <ng-template brColumn="Role" phone="note" [of]="rows" let-row>{{ row.roleName || '-' }}</ng-template>
      <ng-template brColumn="Last signed in" phone="hidden" [of]="rows" let-row>
        <app-moment inLine [at]="row.profile?.lastLoginAt" />
      </ng-template>
      <ng-template brColumn="Can sign in" phone="end" [of]="rows" let-row>
        <br-switch
          showState
          hideLabel
          class="align-middle"
          [label]="nameOf(row) + ' can sign in'"
          [checked]="isActive(row)"
          [busy]="busyIds().includes(row.id)"
          [disabled]="disableToggle(row)"
          (checkedChange)="toggleStatus(row)"
        />
      </ng-template>
      <ng-template brRowMenu [of]="rows" let-row>
        @if (menuOf(row); as entries) {
          @if (entries.length) {
            <button brButton variant="icon" [attr.aria-label]="'Actions for ' + nameOf(row)" [brMenu]="entries">
              <br-icon name="more_vert" />
            </button>
          }
        }
      </ng-template>
    </br-table>
  `,
})
export class AdminUserListComponent {
  /**
   * Owned by the parent, so paging and search stay there; this component calls load and updateRows
   * on it.
   */
  readonly page = input.required<RowsPage<UserRecord>>();
  readonly filtered = input(false);
  readonly clearFilters = output<void>();

  private readonly admin = inject(AdminService);
  private readonly session = inject(AuthenticatorService);
  private readonly panels = inject(AdminUserModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly deleting = onceOnly();
  /** Unlike `onceOnly()`, allows several operators to be switched on or off at the same time. */
  private readonly switching = inject(OnceOnly);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  /**
   * Decides whether the menu appears on rows with the head role. The sign-in switch on those rows
   * stays disabled even for a super admin.
   */
  private readonly isSuperAdmin = computed(() => this.auth().roleName === HEAD_ROLE);
  private readonly allowEditConfiguration = inject(AppDataService).checkIfPermissionExist(
    CorePermission.editConfigurationPermission,
  );
  /** Ids of the operators whose status is being changed. */
  protected readonly busyIds = signal<readonly number[]>([]);

  /**
   * Joins whichever of the two names exist, then falls back to the email and finally to a dash, so
   * an operator without names can still be told apart by email.
   */
  protected nameOf({ profile }: UserRecord): string {
    return [profile?.firstName, profile?.lastName].filter(Boolean).join(' ') || profile?.email || '-';
  }

  protected isSelf({ id }: UserRecord): boolean {
    return isSameId(id, this.auth().profile?.id);
  }

  /**
   * A missing profile or any status other than ACTIVE counts as off, so switching such a row
   * requests ACTIVE.
   */
  protected isActive({ profile }: UserRecord): boolean {
    return profile?.status === EUserStatus.ACTIVE;
  }

  /**
   * Keeps users from blocking themselves, and keeps operators with the head role from being
   * blocked through this switch. The template disables the switch with it, and toggleStatus asks
   * again before sending.
   */
  protected disableToggle(user: UserRecord): boolean {
    return !this.allowEditConfiguration || this.isSelf(user) || user.roleName === HEAD_ROLE;
  }

  /**
   * An empty list makes the template leave out the menu button. Rows with the head role get a menu
   * only for a super admin, and nobody is offered Delete on their own row. A super admin's own
   * row, for example, has Edit and Set a password.
   */
  protected menuOf(user: UserRecord): BrioMenuEntry[] {
    if (!this.allowEditConfiguration || (user.roleName === HEAD_ROLE && !this.isSuperAdmin())) return [];
    const deleteEntry = {
      title: 'Delete',
      icon: 'delete',
      danger: true,
      action: () => this.openArchiveUserModal(user),
    };
    return [
      { title: 'Edit', icon: 'edit', action: () => this.openUpdateModal(user) },
      { title: 'Set a password', icon: 'lock', action: () => this.openModal(user) },
      ...(this.isSelf(user) ? [] : [deleteEntry as BrioMenuEntry]),
    ];
  }

  protected async toggleStatus(user: UserRecord): Promise<void> {
    // Ids are tracked per operator, so a second click on the same row is ignored while other rows
    // can still be switched.
    if (this.disableToggle(user) || this.busyIds().includes(user.id)) return;
    this.busyIds.update((ids) => [...ids, user.id]);
    this.loader.setBusy();
    try {
      // Fixed before the request, so the sending, the later comparison and the fallback all refer
      // to the same target.
      const requestedStatus = this.isActive(user) ? EUserStatus.BLOCKED : EUserStatus.ACTIVE;
      const response = await this.switching.run({
        record: ['operator', user.id],
        check: () => this.recheck(user),
        send: (id) => firstValueFrom(this.session.updateUserStatus(id, requestedStatus)),
        // Returns the operator in the shape of a normal response when the wanted status is already
        // there, and undefined when it is not or the operator cannot be found.
        resultIfDoneByAnyone: async () => {
          const current = await this.read(user);
          return current?.profile?.status === requestedStatus ? { user: current } : undefined;
        },
      });
      // The status in the answer takes precedence. If the answer has none, the request still
      // succeeded, so the requested status is taken as the new one.
      const status = response.user?.profile?.status ?? requestedStatus;
      // Replaces the matching row with a new object and hands the others back unchanged, so no
      // reload is needed. Blocking operator 7 changes the profile status in row 7 and nothing
      // else.
      this.page().updateRows((row) => (row.id === user.id ? { ...row, profile: { ...row.profile, status } } : row));
    } catch (failure) {
      this.toaster.warning(messageOf(failure, GENERIC_ERROR));
    } finally {
      this.loader.unsetBusy();
      // Takes out just this id, since requests for other operators may still be running.
      this.busyIds.update((ids) => ids.filter((id) => id !== user.id));
    }
  }

  /**
   * Reloads the list when the panel closes, whether or not anything was saved. The optional
   * chaining covers a call that returns no panel.
   */
  private openUpdateModal(user: UserRecord): void {
    const panel = this.panels.show({ inEditMode: true, user, isAdminAccount: true, isAdmin: true });
    panel?.closed.subscribe(() => this.page().load());
  }

  private openModal({ profile }: UserRecord): void {
    this.panels.resetPasswordModal(profile!.id!, profile!.email!);
  }

  /**
   * Nothing is sent until the confirmation calls back with a code. The callback returns the
   * promise of archiveAdminUser, so a failed deletion rejects towards the confirmation service and
   * raises no toast here.
   */
  private openArchiveUserModal(user: UserRecord): void {
    this.confirmation.showWithCode({
      text: 'delete this admin user',
      summary: `${this.nameOf(user)}, ${user.profile?.email}`,
      isFinal: true,
      callback: (code) => this.archiveAdminUser(user, code),
    });
  }

  /** Checks whether a colleague has changed the operator's status or role. */
  private recheck(user: UserRecord): Promise<Seen<number>> {
    return ensureUnchanged(user.id, {
      recordLabel: 'operator',
      shown: user,
      read: () => this.read(user),
      // Just these two values are compared, so a colleague's change to a name or email does not
      // count as a conflict.
      dependsOn: ({ profile, roleName }) => [profile?.status, roleName],
      // Reloading the list brings the colleague's change into view.
      show: () => this.page().load(),
    });
  }

  /**
   * Finds a single operator through the paged list request, with the email passed along as the
   * text to search for. Undefined means not found, which archiveAdminUser takes as deleted and
   * toggleStatus as not done.
   */
  private read({ id, profile }: UserRecord): Promise<UserRecord | undefined> {
    return searchById(
      id,
      profile?.email,
      (searchQuery) => (page) => this.admin.getAdminUsers({ ...page, listAll: false, searchQuery }),
    );
  }

  /**
   * Unlike toggleStatus it has no catch, so a failure skips both the success message and the
   * reload and is passed on to the caller.
   */
  private async archiveAdminUser(user: UserRecord, code: ConfirmationCode): Promise<void> {
    await this.deleting.run({
      record: ['operator', user.id],
      check: () => this.recheck(user),
      send: (id) =>
        firstValueFrom(
          this.admin.archiveAdminProfile(
            id,
            {
              entity: EAdminActionEntity.USER,
              entityReference: user.company?.reference ?? '',
              action: EUserAction.ARCHIVE,
              actionLabel: EArchiveLevel.HARD_ARCHIVE,
              reason: 'Not active / No Longer working with us.',
              state: true,
            },
            code,
          ),
        ),
      // The reverse of a status change: an operator who can no longer be found counts as deleted,
      // and one who is still found gives undefined, meaning not done.
      resultIfDoneByAnyone: async () => ((await this.read(user)) ? undefined : { user }),
    });
    this.toaster.success(`${this.nameOf(user)} was deleted`);
    // A full reload rather than a patched row, because an entry disappears and the ones after it
    // move up.
    void this.page().load();
  }
}
