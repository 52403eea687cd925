/*
 * Lets an operator hand the follow-up of one record to a team, to an operator or to nobody. A key
 * built from the record and its assignee drives an effect that clears both selects and fills them
 * from the server. The three buttons all end in save, which rechecks the follow-up, sends only the
 * assignee fields that change, and emits the result. The schedule input isn't changed here, so a
 * new assignee shows up in the key only when the parent passes it in.
 */
import { Component, DestroyRef, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { onSearch } from '@app/core/lists/on.search';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { HEAD_ROLE } from '@app/core/session/user.record';
import { AdminService, type AvailableRole } from '@app/domain/people/admin.service';
import type { Operator } from '@app/domain/people/admin.state';
import type { ScheduleRecord } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { staleFollowUpCheck } from './stale.follow.up.check';

/** Assigns a record's follow-up to a team, to one of its operators, or to nobody. */
@Component({
  selector: 'app-task-assigner',
  imports: [BrioButtonComponent, BrioSelectComponent, EnumFormatterPipe],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <div class="flex flex-wrap items-end gap-3">
      <br-select
        remote
        class="min-w-48 flex-1"
        label="Team"
        placeholder="Search for a team"
        [loading]="isTypingRole() || roles.isLoading()"
        [searchFailed]="!!roles.error()"
        [options]="roleOptions()"
        [compareWith]="hasSameId"
        [value]="selectedRole()"
        (searched)="roleText.set($event ?? '')"
        (valueChange)="chooseRole($event)"
      >
        <ng-template #chosen let-option>{{ option.name | enumFormatter: 'role' }}</ng-template>
        <ng-template #option let-option>{{ option.name | enumFormatter: 'role' }}</ng-template>
      </br-select>
      <br-button
        variant="secondary"
        label="Assign to team"
        [disabled]="!selectedRole() || busy()"
        (onClick)="assignOrderToRole()"
      />
    </div>
    <div class="flex flex-wrap items-end gap-3">
      <br-select
        remote
        class="min-w-48 flex-1"
        label="Operator"
        [placeholder]="selectedRole() ? 'Search for an operator' : 'Choose a team first'"
        [disabled]="!selectedRole() && !selectedAdmin()"
        [loading]="isTypingAdmin() || admins.isLoading()"
        [searchFailed]="!!admins.error()"
        [options]="adminOptions()"
        [compareWith]="hasSameId"
        [value]="selectedAdmin()"
        (searched)="adminText.set($event ?? '')"
        (valueChange)="selectedAdmin.set($event)"
      />
      <br-button
        variant="secondary"
        label="Assign to operator"
        [disabled]="!selectedAdmin() || busy()"
        (onClick)="assignOrderToUser()"
      />
    </div>
    @if (schedule()?.assignedToTeamRoleId || schedule()?.assignedToUserId) {
      <br-button class="-ml-4 self-start" variant="quiet" label="Unassign" [busy]="busy()" (onClick)="unassignIt()" />
    }
  `,
})
export class TaskAssignerComponent {
  readonly entityType = input.required<string>();
  readonly reference = input.required<string>();
  readonly schedule = input<ScheduleRecord | null>();
  /** The current follow-up, after a save or if a colleague has changed it. */
  readonly onSuccess = output<{ data: ScheduleRecord | null }>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Calls inject, so it has to be created in a field initialiser or the constructor, not at the
   * time of a save.
   */
  private readonly recheckFollowUp = staleFollowUpCheck();
  /**
   * All three actions share this runner. While it's busy, both assign buttons are disabled and
   * Unassign shows as busy.
   */
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly selectedRole = signal<AvailableRole | null>(null);
  protected readonly selectedAdmin = signal<Operator | null>(null);
  protected readonly roleText = signal('');
  protected readonly adminText = signal('');
  /**
   * Undefined keeps the resource below idle, so no teams are requested until a search text is set.
   * An empty text isn't undefined and does load. The operator search starts with an empty text
   * instead, because it is already held back until a team is selected.
   */
  private readonly roleSearch = signal<string | undefined>(undefined);
  private readonly adminSearch = signal('');
  protected readonly isTypingRole = onSearch(this.roleText, (text) => this.roleSearch.set(text));
  protected readonly isTypingAdmin = onSearch(this.adminText, (text) => this.adminSearch.set(text));
  protected readonly roles = rxResource({
    params: () => this.roleSearch(),
    stream: ({ params }) => this.admin.getAvailableAdminRoles(params),
  });
  /** The operators of the selected team. */
  protected readonly admins = rxResource({
    // Without a team this returns undefined and no request is made. With team 4 and the text "an"
    // it gives role 4 and text "an", and a change of either one loads again.
    params: () => {
      const role = this.selectedRole();
      return role ? { role: role.id, text: this.adminSearch() } : undefined;
    },
    stream: ({ params }) => this.admin.getAvailableAdminUsers(params.text, params.role),
  });
  protected readonly roleOptions = computed(() => {
    // The value is read only if there is one, so a pending or failed search gives an empty list of
    // options.
    const roles = this.roles.hasValue() ? this.roles.value().items : [];
    return (
      roles
        // Teams are top-level roles, or directly below the head role.
        .filter(({ parentRole }) => !parentRole || parentRole.name === HEAD_ROLE)
        .map((role) => ({ name: role.name, value: role }))
    );
  });
  protected readonly adminOptions = computed(() => {
    const operators = this.admins.hasValue() ? this.admins.value().items : [];
    // The selected operator is put first if the search didn't return them, so the select still has
    // an option for its value. With operator 12 selected and 3 and 5 found, the options are 12, 3,
    // 5. If 12 is among those found, the list stays as it is and has no duplicate.
    const selected = this.selectedAdmin();
    const isListed = operators.some(({ id }) => isSameId(id, selected?.id));
    return (selected && !isListed ? [selected, ...operators] : operators).map((operator) => ({
      name: `${operator.firstName} ${operator.lastName}`,
      value: operator,
    }));
  });
  /**
   * Compares by id, as a preselected team or operator comes from a different request than the
   * options and is a different object.
   */
  protected readonly hasSameId = (first: { id: number }, second?: { id: number } | null) =>
    isSameId(first.id, second?.id);

  /** Identifies the record and its assignee. When it changes, both selects are filled again. */
  private readonly assignmentKey = computed(() => {
    const { assignedToTeamRoleId, assignedToUserId } = this.schedule() ?? {};
    // A missing id is written as null, so null and undefined give the same key. Record A1 of type
    // order with team 4 and no operator gives ["order","A1",4,null]. As it's a string, a new
    // schedule object with the same assignee leaves the key equal and the selections untouched.
    return JSON.stringify([this.entityType(), this.reference(), assignedToTeamRoleId, assignedToUserId]);
  });

  constructor() {
    effect(() => {
      const assignmentKey = this.assignmentKey();
      // Only the key may trigger this effect. If the read of schedule inside the method were
      // tracked, a changed note would be enough to discard a selection that isn't saved yet.
      untracked(() => void this.checkForPreviousAssignee(assignmentKey));
    });
  }

  /**
   * An operator belongs to the team they were picked from, so a change of team drops them. The
   * search is emptied too, and the new team's operators aren't narrowed by a text meant for the
   * previous team.
   */
  protected chooseRole(role: AvailableRole | null): void {
    this.selectedRole.set(role);
    this.selectedAdmin.set(null);
    this.adminSearch.set('');
  }

  assignOrderToRole(): Promise<void> {
    const role = this.selectedRole();
    if (!role) return Promise.resolve();
    // Selecting another team clears `selectedAdmin`, although that operator is still assigned.
    const hadAdmin = !!this.selectedAdmin() || !!this.schedule()?.assignedToUserId;
    // Has to come after hadAdmin, which reads the same signal.
    this.selectedAdmin.set(null);
    // For team 4 with an operator assigned before, this sends team 4 and a null operator. If there
    // was none, the operator field is left out altogether, since spreading false adds nothing.
    return this.save('Assigned successfully', {
      assignedToTeamRoleId: role.id,
      ...(hadAdmin && { assignedToUserId: null }),
    });
  }

  async assignOrderToUser(): Promise<void> {
    const operator = this.selectedAdmin();
    // Names only the operator; the team isn't part of this request.
    if (operator) await this.save('Assigned successfully', { assignedToUserId: operator.id });
  }

  unassignIt(): Promise<void> {
    return this.save('Unassigned successfully', { assignedToUserId: null, assignedToTeamRoleId: null });
  }

  private save(message: string, assignee: Partial<ScheduleRecord>): Promise<void> {
    // Read before the first request, so that a save stays with the record it was started for, even
    // if the inputs change meanwhile.
    const [entityType, reference] = [this.entityType(), this.reference()];
    // Emits only while the same record is displayed, or the parent would receive the follow-up of
    // another one. The check for destruction is needed because emitting from an output of a
    // destroyed component throws.
    const emitFollowUp = (data: ScheduleRecord | null) =>
      reference === this.reference() && !this.destroyRef.destroyed && this.onSuccess.emit({ data });
    return this.action.run(async () => {
      try {
        // If this rejects, nothing is sent. What it resolves to becomes the reference of the
        // request, so the save can't go out ahead of the check.
        const seen = await this.recheckFollowUp({
          id: reference,
          reference,
          shown: this.schedule(),
          show: emitFollowUp,
        });
        const { data } = await firstValueFrom(this.admin.manageOrder({ entityType, ...assignee, reference: seen }));
        emitFollowUp(data);
        this.toaster.success(message);
      } catch (failure) {
        // A failed check and a failed save both end here, as a warning.
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /** Preselects the assigned team and operator, unless the record has changed or a team was selected by then. */
  private async checkForPreviousAssignee(assignmentKey: string): Promise<void> {
    const { assignedToTeamRoleId: roleId, assignedToUserId: userId } = this.schedule() ?? {};
    // Cleared before the requests, so the assignee of the previous record isn't displayed while
    // they run. It also means that a team found after the wait was chosen by the user in the
    // meantime.
    this.selectedRole.set(null);
    this.selectedAdmin.set(null);
    // Each request handles its own failure, so a team that can't be loaded doesn't keep the
    // operator from being preselected. A missing id sends no request.
    const [role, operator] = await Promise.all([
      roleId ? firstValueFrom(this.admin.getRoleById(roleId)).catch(() => undefined) : undefined,
      userId ? firstValueFrom(this.admin.getUserDetails(userId)).catch(() => undefined) : undefined,
    ]);
    // Answers for an earlier record can arrive after the switch to another one. Their key no
    // longer matches then, and they are dropped.
    if (assignmentKey !== this.assignmentKey() || this.selectedRole()) return;
    if (role) this.selectedRole.set(role.userRole);
    if (!operator) return;
    const { id, profile } = operator.user;
    // Also happens when no team was found; the operator select is then enabled without a team.
    this.selectedAdmin.set({ id, firstName: profile?.firstName ?? '', lastName: profile?.lastName ?? '' });
  }
}
