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
import { isTimeout } from '@app/admin/manage/configuration/time.out';
import { type Choice, choicesOf, grantsOf, isChosen, linesOf, toggled, hasFullAccess } from './role.grants';
import { RolePermissionModalService } from './role.permission.modal.service';

const FULL = 1;
const SINGLE = 2;
const SETTINGS = 3;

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
    <br-panel inSteps [heading]="role().name" [busy]="action.busy()" [done]="isDone()" [unsaved]="isChanged()">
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
            @for (line of [1, 2, 3, 4, 5, 6]; track line) {
              <br-skeleton class="block h-6" />
            }
          } @else {
            <ul class="flex flex-col">
              @for (line of lines(); track line.item.id) {
                <li
                  class="flex min-h-11 flex-wrap items-center justify-end gap-x-5 gap-y-1 border-b border-line py-1.5"
                  [style.padding-left.rem]="line.depth * 1.5"
                >
                  <span class="min-w-32 flex-1" [class.font-bold]="!line.depth">{{ line.item.name }}</span>
                  <span class="flex gap-5">
                    @for (level of line.levels; track level) {
                      <br-checkbox
                        [label]="names[level] ?? level"
                        [checked]="isChecked(line.item, level)"
                        [disabled]="!allowWriteAccess() || action.busy()"
                        (checkedChange)="selectPermission(line.item, level)"
                        ><span class="sr-only"> {{ line.item.name }}</span></br-checkbox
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
            <br-button type="submit" [label]="verb()" [busy]="action.busy()" />
          </form>
          @if (role().name !== head) {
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
          <br-button [label]="verb()" [disabled]="!permissions()" [busy]="action.busy()" (onClick)="save()" />
        </ng-container>
      }
    </br-panel>
  `,
})
export class AddPermissionComponent {
  readonly role = input.required<RoleRecord>();
  readonly screen = input.required<EPlatformAccessType>();
  readonly allowWriteAccess = input(false);
  readonly emitPermissionSavedEvent = output<true>();

  private readonly admin = inject(AdminService);
  private readonly roles = inject(RolePermissionModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly page = inject(DestroyRef);
  protected readonly action = oneAtATime();
  private readonly once = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly head = HEAD_ROLE;
  protected readonly names: Record<string, string> = { read: 'See', write: 'Change', approve: 'Approve' };

  protected readonly step = signal(SINGLE);
  protected readonly steps = computed(() =>
    [
      { id: FULL, title: 'Full access' },
      { id: SINGLE, title: 'Permissions' },
      { id: SETTINGS, title: 'Settings' },
    ].map((one) => ({ ...one, active: one.id === this.step() })),
  );

  /** `undefined` until loaded. */
  protected readonly permissions = signal<TeamPermission[] | undefined>(undefined);
  protected readonly failure = signal('');
  private readonly choices = linkedSignal(() => choicesOf(this.role()));
  protected readonly isChanged = linkedSignal({ source: this.role, computation: () => false });
  protected readonly lines = computed(() => linesOf(this.choices(), this.permissions() ?? [], choicesOf(this.role())));

  protected readonly overrideTimeout = linkedSignal(() => this.role().overrideTimeout ?? null);
  protected readonly timeoutRangeErrorMsg = computed(() =>
    this.overrideTimeout() === null || isTimeout(this.overrideTimeout()) ? '' : 'Enter 0.5 to 540 minutes (9 hours).',
  );

  private readonly isTimeoutChanged = computed(() => this.overrideTimeout() !== (this.role().overrideTimeout ?? null));
  /** Saving closes the panel, so changes from the other step are saved too. */
  protected readonly verb = computed(() => {
    if (this.isChanged() && this.isTimeoutChanged()) return 'Save permissions and time-out';
    return this.step() === SINGLE ? 'Save permissions' : 'Save time-out';
  });

  constructor() {
    effect(() => {
      if (this.screen() && this.step() === SINGLE) untracked(() => void this.getAllPermissions());
    });
  }

  protected async getAllPermissions(): Promise<void> {
    const screen = this.screen();
    this.failure.set('');
    try {
      const { permissions } = await firstValueFrom(this.admin.getPermissions({ screen }));
      if (screen === this.screen()) this.permissions.set(permissions);
    } catch (failure) {
      if (!this.permissions()) this.failure.set(messageOf(failure));
    }
  }

  protected isChecked({ id }: TeamPermission, accessLevel: string): boolean {
    return isChosen(this.choices(), id, accessLevel);
  }

  protected selectPermission(item: TeamPermission, accessLevel: string): void {
    this.isChanged.set(true);
    this.choices.update((choices) => toggled(choices, this.permissions() ?? [], item, accessLevel));
  }

  protected setPermissionAll(): Promise<void> {
    return this.run(async () => {
      const role = this.role();
      await this.once.run<unknown, Seen<number>>({
        record: ['role', role.id],
        check: () => this.roles.look(role, () => this.close()),
        send: (roleId) => firstValueFrom(this.admin.saveRolePermission({ allowAllPermission: true, roleId })),
        doneByAnyone: async () => {
          const now = await this.roles.held(role);
          return (now?.name === role.name && hasFullAccess(now)) || undefined;
        },
      });
    });
  }

  protected async save(): Promise<void> {
    if (this.timeoutRangeErrorMsg()) return this.step.set(SETTINGS);
    const overrideTimeout = this.overrideTimeout();
    const [role, choices] = [this.role(), this.choices()];
    // All permissions are sent at once, and a colleague may have changed others.
    const grants = async () => {
      const now = (await this.roles.held(role)) ?? role;
      const keyOf = ({ id, accessLevel }: Choice) => `${id} ${accessLevel}`;
      const merged = mergeListChanges(choicesOf(now), choicesOf(role), choices, keyOf);
      await firstValueFrom(this.admin.saveRolePermission({ ...grantsOf(merged), roleId: role.id }));
    };
    const settings = () => firstValueFrom(this.admin.updateUserRole({ id: role.id, overrideTimeout }));
    await this.run(
      ...(this.step() === SETTINGS || this.isTimeoutChanged() ? [settings] : []),
      ...(this.step() === SINGLE || this.isChanged() ? [grants] : []),
    );
  }

  protected deleteRole(): void {
    this.roles.deleteRole(this.role(), () => this.close());
  }

  private close(): void {
    this.isDone.set(true);
    if (!this.page.destroyed) this.emitPermissionSavedEvent.emit(true);
  }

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
