/*
 * Shows a role's permissions in a panel with steps for full access, individual permissions and
 * settings, and saves them. The grants, the time-out and the change flag are working copies that
 * start afresh whenever another role is passed in. Ticking boxes alters the copied grants, and
 * saving merges them with the role as it is on the server at that moment. Full access and saving
 * share one routine that reports the outcome and closes the panel, after which the parent is told
 * through an output. Without write access the stepper and save button are left out and the
 * checkboxes are disabled.
 */
import {
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { mergeListChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { TeamPermission } from '@app/core/permissions/client.team.permissions';
import { messageOf } from '@app/core/requests/failure';
import { HEAD_ROLE, type EPlatformAccessType } from '@app/core/session/user.record';
import { AdminService, type RoleRecord } from '@app/domain/people/admin.service';
import { isValidTimeout } from '@app/admin/manage/configuration/timeout.limits';
import {
  type Grant,
  grantsOf,
  grantsByKind,
  isGranted,
  permissionRows,
  withToggled,
  hasFullAccess,
} from './role.grants';
import { RolePermissionModalService } from './role.permission.modal.service';

/**
 * The template repeats the first two ids as plain numbers in its cases and footer condition, so
 * both places must change together. The settings step is the default case there.
 */
const FULL_ACCESS_STEP = 1;
const PERMISSIONS_STEP = 2;
const SETTINGS_STEP = 3;

/** A role's permissions: full access, or individual ones. */
@Component({
  selector: 'app-add-permission',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioStepperComponent,
  ],
  template: `
    <br-panel
      inSteps
      [heading]="role().name"
      [busy]="action.busy()"
      [done]="isDone()"
      [unsaved]="arePermissionsChanged()"
    >
      @if (allowWriteAccess()) {
        <br-stepper panelBar class="py-4" anyOrder [steps]="steps()" (onSelect)="step.set(+$event.id)" />
      }
      @switch (step()) {
        @case (1) {
          <div class="flex flex-col items-start gap-4">
            <h3 class="text-lg font-bold">Everything, or only some of it?</h3>
            <p class="text-ink-soft">
              With full access, anyone with this role can see and change everything, including what is added later.
            </p>
            <br-button
              variant="secondary"
              label="Grant full access"
              [busy]="action.busy()"
              (onClick)="setPermissionAll()"
            />
          </div>
        }
        @case (2) {
          @if (failure()) {
            <br-state
              kind="failed"
              heading="The permissions did not load"
              [text]="failure()"
              (action)="getAllPermissions()"
            />
          } @else if (!permissions()) {
            @for (placeholder of [1, 2, 3, 4, 5, 6]; track placeholder) {
              <br-skeleton class="block h-6" />
            }
          } @else {
            <ul class="flex flex-col">
              @for (row of rows(); track row.item.id) {
                <li
                  class="flex min-h-11 flex-wrap items-center justify-end gap-x-5 gap-y-1 border-b border-line py-1.5"
                  [style.padding-left.rem]="row.depth * 1.5"
                >
                  <span class="min-w-32 flex-1" [class.font-bold]="!row.depth">{{ row.item.name }}</span>
                  <span class="flex gap-5">
                    @for (level of row.levels; track level) {
                      <br-checkbox
                        [label]="levelLabels[level] ?? level"
                        [checked]="isChecked(row.item, level)"
                        [disabled]="!allowWriteAccess() || action.busy()"
                        (checkedChange)="selectPermission(row.item, level)"
                        ><span class="sr-only"> {{ row.item.name }}</span></br-checkbox
                      >
                    }
                  </span>
                </li>
              }
            </ul>
          }
        }
        @default {
          <form class="flex flex-col items-start gap-5" (submit)="$event.preventDefault(); save()">
            <br-input
              optional
              class="w-full"
              suffix="minutes"
              figure="minutes"
              label="Signed out when idle for"
              hint="0.5 to 540 minutes. If left empty, the platform’s default applies."
              [error]="timeoutRangeErrorMsg()"
              [(value)]="overrideTimeout"
            />
            <br-button type="submit" [label]="saveLabel()" [busy]="action.busy()" />
          </form>
          @if (role().name !== headRole) {
            <section class="mt-6 flex flex-col items-start gap-3 border-t border-line pt-6">
              <h3 class="font-bold">Delete this role</h3>
              <p class="text-ink-soft">You can delete it once nobody has it.</p>
              <br-button
                variant="quiet-danger"
                label="Delete role"
                [disabled]="action.busy()"
                (onClick)="deleteRole()"
              />
            </section>
          }
        }
      }
      @if (allowWriteAccess() && step() === 2) {
        <ng-container panelFooter>
          <br-button [label]="saveLabel()" [disabled]="!permissions()" [busy]="action.busy()" (onClick)="save()" />
        </ng-container>
      }
    </br-panel>
  `,
})
export class AddPermissionComponent {
  readonly role = input.required<RoleRecord>();
  readonly screen = input.required<EPlatformAccessType>();
  readonly allowWriteAccess = input(false);
  /**
   * Tells the parent that the panel is finished, after a save and whenever the roles service calls
   * back to close it.
   */
  readonly emitPermissionSavedEvent = output<true>();

  private readonly admin = inject(AdminService);
  private readonly roles = inject(RolePermissionModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly action = oneAtATime();
  private readonly once = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly headRole = HEAD_ROLE;
  /**
   * A level that is missing here is shown under its own name.
   */
  protected readonly levelLabels: Record<string, string> = { read: 'See', write: 'Change', approve: 'Approve' };

  /**
   * Starts on the permissions, the one step that users without write access get to see, as they
   * have no stepper.
   */
  protected readonly step = signal(PERMISSIONS_STEP);
  /**
   * The template converts the id it gets back from the stepper with a unary plus, because the
   * strict comparison for active needs step to stay a number.
   */
  protected readonly steps = computed(() =>
    [
      { id: FULL_ACCESS_STEP, title: 'Full access' },
      { id: PERMISSIONS_STEP, title: 'Permissions' },
      { id: SETTINGS_STEP, title: 'Settings' },
    ].map((step) => ({ ...step, active: step.id === this.step() })),
  );

  /** `undefined` until loaded. */
  protected readonly permissions = signal<TeamPermission[] | undefined>(undefined);
  protected readonly failure = signal('');
  /**
   * The working copy of the grants. Edits stay in it until saved, and a new role replaces it and
   * drops them.
   */
  private readonly grants = linkedSignal(() => grantsOf(this.role()));
  /** By the ID of an unticked permission: what was removed below it. */
  private readonly removedGrants = linkedSignal({ source: this.role, computation: () => new Map<number, Grant[]>() });
  /**
   * Set by the first click and not worked out by comparison, so ticking a box and unticking it
   * again still counts as a change.
   */
  protected readonly arePermissionsChanged = linkedSignal({ source: this.role, computation: () => false });
  protected readonly rows = computed(() =>
    permissionRows(this.grants(), this.permissions() ?? [], grantsOf(this.role())),
  );

  /**
   * Null means that the role has no limit of its own. A missing value is turned into null so that
   * an untouched field compares as equal in isTimeoutChanged.
   */
  protected readonly overrideTimeout = linkedSignal(() => this.role().overrideTimeout ?? null);
  /**
   * An empty field is accepted because the override is optional; any other value must pass
   * isValidTimeout.
   */
  protected readonly timeoutRangeErrorMsg = computed(() =>
    this.overrideTimeout() === null || isValidTimeout(this.overrideTimeout())
      ? ''
      : 'Enter 0.5 to 540 minutes (9 hours).',
  );

  private readonly isTimeoutChanged = computed(() => this.overrideTimeout() !== (this.role().overrideTimeout ?? null));
  /** Saving closes the panel, so changes from the other step are saved too. */
  protected readonly saveLabel = computed(() => {
    // Once a permission was clicked and the time-out altered, the button on either step says that
    // both will be saved.
    if (this.arePermissionsChanged() && this.isTimeoutChanged()) return 'Save permissions and time-out';
    return this.step() === PERMISSIONS_STEP ? 'Save permissions' : 'Save time-out';
  });

  constructor() {
    // Loads the permissions on opening, when the screen changes and each time the user returns to
    // the permissions step. The untracked call keeps signals that are read while loading from
    // becoming further triggers.
    effect(() => {
      if (this.screen() && this.step() === PERMISSIONS_STEP) untracked(() => void this.getAllPermissions());
    });
  }

  protected async getAllPermissions(): Promise<void> {
    const screen = this.screen();
    this.failure.set('');
    try {
      const { permissions } = await firstValueFrom(this.admin.getPermissions({ screen }));
      // Drops an answer for a screen that was replaced while the request was under way, so a slow
      // response cannot overwrite the newer list.
      if (screen === this.screen()) this.permissions.set(permissions);
    } catch (failure) {
      // A failed refresh stays quiet when a list is already there, since that list remains on
      // display. The message is for the case where there is nothing to show.
      if (!this.permissions()) this.failure.set(messageOf(failure));
    }
  }

  protected isChecked({ id }: TeamPermission, accessLevel: string): boolean {
    return isGranted(this.grants(), id, accessLevel);
  }

  /** Changing "Change" to "See" unticks a permission for a moment, which mustn't cost the role everything below it. */
  protected selectPermission(item: TeamPermission, accessLevel: string): void {
    this.arePermissionsChanged.set(true);
    const [grants, removedGrants] = [this.grants(), this.removedGrants()];
    const changed = withToggled(grants, this.permissions() ?? [], item, accessLevel);
    // Reached when the click grants a permission that had no level before; whatever its last
    // unticking removed below it is put back. If 5 and its child 7 were ticked, unticking 5 stores
    // the grants of 7, and ticking 5 again restores them.
    if (!isGranted(grants, item.id)) return this.grants.set([...changed, ...(removedGrants.get(item.id) ?? [])]);
    // Here the click took away the last level. The item's own grants are not stored, because the
    // next tick supplies its level. The includes call compares by identity, so withToggled has to
    // return the grants it keeps as the same objects.
    if (!isGranted(changed, item.id))
      removedGrants.set(
        item.id,
        grants.filter((grant) => grant.id !== item.id && !changed.includes(grant)),
      );
    this.grants.set(changed);
  }

  /**
   * Sends a single flag instead of a list of grants. Unsaved edits to individual permissions or to
   * the time-out are not part of the request.
   */
  protected setPermissionAll(): Promise<void> {
    return this.run(async () => {
      const role = this.role();
      await this.once.run<unknown, Seen<number>>({
        record: ['role', role.id],
        check: () => this.roles.recheck(role, () => this.close()),
        send: (roleId) => firstValueFrom(this.admin.saveRolePermission({ allowAllPermission: true, roleId })),
        resultIfDoneByAnyone: async () => {
          const current = await this.roles.readRole(role);
          // Undefined stands for not done, so a false comparison is converted to it. A role that
          // was renamed in the meantime does not count as done, even with full access.
          return (current?.name === role.name && hasFullAccess(current)) || undefined;
        },
      });
    });
  }

  protected async save(): Promise<void> {
    // A time-out that is out of range stops the save even when it was started on the permissions
    // step. Opening the settings step makes the error visible.
    if (this.timeoutRangeErrorMsg()) return this.step.set(SETTINGS_STEP);
    const overrideTimeout = this.overrideTimeout();
    // Taken before the first request, so edits that arrive while saving do not mix into what is
    // sent.
    const [role, grants] = [this.role(), this.grants()];
    // All permissions are sent at once, and a colleague may have changed others.
    const savePermissions = async () => {
      // If the role cannot be found, the copy shown here takes its place, and the merge then sees
      // no changes by others.
      const current = (await this.roles.readRole(role)) ?? role;
      // Grants from two reads are different objects, so they are matched by a text key such as '5
      // read'.
      const keyOf = ({ id, accessLevel }: Grant) => `${id} ${accessLevel}`;
      // The order matters: the grants stored now, those the panel started with, and the edited
      // ones.
      const merged = mergeListChanges(grantsOf(current), grantsOf(role), grants, keyOf);
      await firstValueFrom(this.admin.saveRolePermission({ ...grantsByKind(merged), roleId: role.id }));
    };
    const saveSettings = () => firstValueFrom(this.admin.updateUserRole({ id: role.id, overrideTimeout }));
    // The step on display is sent even if nothing changed in it, the other one only if it was
    // changed. Saving on the permissions step with an altered time-out sends the settings first
    // and then the permissions.
    await this.run(
      ...(this.step() === SETTINGS_STEP || this.isTimeoutChanged() ? [saveSettings] : []),
      ...(this.step() === PERMISSIONS_STEP || this.arePermissionsChanged() ? [savePermissions] : []),
    );
  }

  /**
   * Hands over to the roles service with close as the callback, so the shared run routine and its
   * messages are not involved.
   */
  protected deleteRole(): void {
    this.roles.deleteRole(this.role(), () => this.close());
  }

  private close(): void {
    this.isDone.set(true);
    // Emitting from an output of a destroyed component throws in Angular, and a request may finish
    // after the panel has gone, so the event is skipped then.
    if (!this.destroyRef.destroyed) this.emitPermissionSavedEvent.emit(true);
  }

  /**
   * Sends the requests one after another. The first failure ends the sequence, shows its message
   * and leaves the panel open with the edits in place. Requests before it have already taken
   * effect, so a new time-out can be stored although the permissions after it failed.
   */
  private run(...requests: (() => Promise<unknown>)[]): Promise<void> {
    return this.action.run(async () => {
      this.loader.setBusy();
      try {
        for (const send of requests) await send();
        this.toaster.success('Role saved');
        this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}
