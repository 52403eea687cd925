/*
 * Shows the follow-up of one record and lets operators schedule, snooze, assign or remove it. A
 * change of the entity or its reference runs loadOrder, and whatever is loaded or saved passes
 * through setFollowUp, which also prefills the form fields. Saving and removing run through
 * change, and both recheck the follow-up before they send anything. Results are compared with
 * recordKey before they are shown, so a late response for a previous record has no effect on the
 * current one.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom, map } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { HumanizeTimePipe } from '@app/core/format/humanize-time.pipe';
import { readDate } from '@app/core/format/read.date';
import { now, today } from '@brio/now';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { onSearch } from '@app/core/lists/on.search';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import type { Operator } from '@app/domain/people/admin.state';
import type { ScheduleRecord } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { Unsaved } from '@brio/unsaved';
import { morningOf, planOf, snoozeTypes } from './follow.up';
import { staleFollowUpCheck } from './stale.follow.up.check';
import { TaskAssignerComponent } from './task-assigner.component';

/**
 * Created by hand because transform is called from code here, not from a template.
 */
const enumFormatter = new EnumFormatterPipe();

/**
 * The forms that can be open. activeControl holds at most one of them.
 */
type Control = 'schedule' | 'snooze' | 'assign';

/** The follow-up of a record: when operators return to it, and which of them. */
@Component({
  selector: 'app-case-management',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioSelectComponent,
    FormatTimePipe,
    HumanizeTimePipe,
    TaskAssignerComponent,
  ],
  host: { class: '@container block rounded-lg border border-line p-3', '[class.bg-brand-soft]': '!!followUp()' },
  templateUrl: './case-management.component.html',
})
export class CaseManagementComponent {
  readonly entity = input.required<string>();
  readonly entityReference = input.required<string>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly recheckFollowUp = staleFollowUpCheck();
  private readonly action = oneAtATime();
  private readonly once = onceOnly();
  protected readonly busy = this.action.busy;
  protected readonly canPlan = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeOnboardingCaseManagement,
  );

  protected readonly snoozeTypes = snoozeTypes;
  protected readonly today = today;
  protected readonly followUp = signal<ScheduleRecord | null>(null);
  /** Loading state of the follow-up, `null` once it's known. Only then can "Nothing planned" be shown and anything be planned. */
  protected readonly loadingState = signal<'busy' | 'failed' | null>('busy');
  /**
   * The kind of plan and its length in minutes, from updatedAt to scheduledOn. From 1 March
   * 09:00:00 to 4 March 09:00:10, a snooze has 4320 minutes. The kind is null for a follow-up that
   * has only an assignee.
   */
  protected readonly plan = computed(() => planOf(this.followUp()));
  /**
   * The kind can be 'snooze' only if there is a follow-up with a time, which the non-null
   * assertions rely on. A snooze that ends exactly now counts as ended.
   */
  protected readonly hasSnoozeEnded = computed(
    () => this.plan().kind === 'snooze' && Date.parse(this.followUp()!.scheduledOn!) <= now(),
  );
  /** The name of the assigned operator or team. */
  private readonly assignee = rxResource({
    // Undefined params keep the resource idle, so nothing is requested for a follow-up without an
    // assignee.
    params: () => {
      const { assignedToUserId: user, assignedToTeamRoleId: team } = this.followUp() ?? {};
      return user || team ? { user, team } : undefined;
    },
    // If the user is missing, the team must be set, because params are undefined without both.
    // With both set, the user wins.
    stream: ({ params: { user, team } }) =>
      user
        ? this.admin
            .getUserDetails(user)
            .pipe(map(({ user: { profile } }) => `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`.trim()))
        : this.admin.getRoleById(team!).pipe(map(({ userRole }) => enumFormatter.transform(userRole.name, 'role'))),
  });
  protected readonly assigneeText = computed(() => {
    const { assignedToUserId: user, assignedToTeamRoleId: team } = this.followUp() ?? {};
    // The value is read only after hasValue, as reading a failed resource can throw. While the
    // name is loading, has failed or is empty, the text falls back to 'a colleague' or 'a team'.
    const name = this.assignee.hasValue() && this.assignee.value();
    return user || team ? `Assigned to ${name || (user ? 'a colleague' : 'a team')}` : '';
  });
  protected readonly activeControl = signal<Control | null>(null);
  /**
   * Goes back to false whenever another form is opened or the form is closed, so a message about
   * missing input doesn't carry over.
   */
  protected readonly isSubmitted = linkedSignal({ source: this.activeControl, computation: () => false });

  protected readonly date = signal<Date | null>(null);
  /**
   * Shared by the schedule and the snooze form, so text typed in one is still there after
   * switching to the other.
   */
  protected readonly note = signal('');
  /**
   * The chosen length in minutes, null if none is chosen.
   */
  protected readonly snooze = signal<number | null>(null);
  protected readonly selectedAdmin = signal<Operator | null>(null);

  protected readonly adminText = signal('');
  /**
   * Undefined until onSearch reports a text. Until then the resource below is idle and no
   * operators are requested.
   */
  private readonly adminSearch = signal<string | undefined>(undefined);
  protected readonly isTyping = onSearch(this.adminText, (text) => this.adminSearch.set(text));
  protected readonly admins = rxResource({
    params: () => this.adminSearch(),
    stream: ({ params: search }) => this.admin.getAllAdminRoles({ search }),
  });
  /**
   * Empty while operators are loading or if they failed to load.
   */
  protected readonly adminOptions = computed(() =>
    (this.admins.hasValue() ? this.admins.value().items : []).map((operator) => ({
      name: `${operator.firstName} ${operator.lastName}`,
      value: operator,
    })),
  );
  /**
   * Compares by id, so a selected operator is still recognised when a new search returns a
   * different object for the same person.
   */
  protected readonly hasSameId = (first: Operator, second?: Operator | null) => isSameId(first.id, second?.id);

  /**
   * Read before a request and again after it, to notice that the component has moved on to another
   * record.
   */
  private readonly recordKey = computed(() => `${this.entity()}/${this.entityReference()}`);
  /**
   * The form fields as text, so that they can be compared by value. Choosing another day and then
   * the original one again counts as no change.
   */
  private readonly draft = computed(() =>
    JSON.stringify([this.date(), this.snooze(), this.note(), this.selectedAdmin()?.id]),
  );
  private readonly prefilledDraft = signal('');

  constructor() {
    // Other actions in the surrounding panel don't save this draft.
    Unsaved.register(() => !!this.activeControl() && !this.busy() && this.draft() !== this.prefilledDraft());
    effect(() => {
      this.recordKey();
      // setFollowUp reads the draft. If that were tracked, every change in a form field would load
      // the follow-up again and discard the input.
      untracked(() => void this.loadOrder());
    });
  }

  setActiveControl(control: Control): void {
    // Choosing the open form again closes it. The fields keep their values in either case.
    this.activeControl.update((current) => (current === control ? null : control));
  }

  /** Loads the follow-up. Data of the previous record is cleared first, so nothing of it stays if loading fails. */
  async loadOrder(): Promise<void> {
    const recordKey = this.recordKey();
    this.setFollowUp(null);
    // Has to follow setFollowUp, which sets the state to null, meaning that the follow-up is
    // known.
    this.loadingState.set('busy');
    this.activeControl.set(null);
    try {
      const { scheduleOrder } = await firstValueFrom(this.admin.getScheduledOrder(this.entityReference()));
      // A response without a follow-up becomes null, which is a known state: nothing is planned.
      if (recordKey === this.recordKey()) this.setFollowUp(scheduleOrder ?? null);
    } catch (failure) {
      // The newer call of loadOrder owns the loading state now, so an old failure must not touch
      // it.
      if (recordKey !== this.recordKey()) return;
      this.loadingState.set('failed');
      this.toaster.warning(messageOf(failure));
    }
  }

  scheduleOrder(): Promise<void> {
    const [day, operator] = [this.date(), this.selectedAdmin()];
    // Marks the form as submitted only if the day is missing, which lets the template ask for it.
    this.isSubmitted.set(!day);
    if (!day) return Promise.resolve();
    // An operator or a note that isn't given is left out instead of being sent empty. save adds an
    // empty note itself if an old one has to be deleted.
    return this.save({
      entityType: this.entity(),
      scheduledOn: morningOf(day).toISOString(),
      scheduleType: 'scheduled',
      reference: this.entityReference(),
      ...(operator && { assignedToUserId: operator.id }),
      ...(this.note() && { note: this.note() }),
    });
  }

  scheduleSnooze(): Promise<void> {
    const minutes = this.snooze();
    // Both null and 0 count as no choice.
    this.isSubmitted.set(!minutes);
    if (!minutes) return Promise.resolve();
    // The length is sent as a point in time: 60 minutes chosen at 09:00 gives 10:00. Unlike a
    // schedule, a snooze carries no assignee.
    return this.save({
      entityType: this.entity(),
      reference: this.entityReference(),
      scheduleType: 'snooze',
      scheduledOn: new Date(now() + minutes * 60_000).toISOString(),
      ...(this.note() && { note: this.note() }),
    });
  }

  /** Removes a schedule or a snooze, but keeps the assignee. */
  remove(): Promise<void> {
    // Kept from the start, so the steps below work on the follow-up that the user saw, even if the
    // signal changes in the meantime.
    const followUp = this.followUp();
    if (!followUp) return Promise.resolve();
    return this.change(async () => {
      const { id, entityType, reference, assignedToUserId, assignedToTeamRoleId } = followUp;
      const { remaining } = await this.once.run<{ remaining: ScheduleRecord | null }, Seen<ScheduleRecord['id']>>({
        record: ['follow-up', id],
        // The id returned by the check is the one that send receives and deletes by.
        check: () => this.recheck(id),
        send: async (seen) => {
          await firstValueFrom(this.admin.deleteScheduledOrder(seen));
          // The remaining record is put together here, not read from the response. It has no
          // scheduledOn, so the next save treats it as a follow-up without a plan.
          const isAssigned = !!assignedToUserId || !!assignedToTeamRoleId;
          return {
            remaining: isAssigned ? { id, entityType, reference, assignedToUserId, assignedToTeamRoleId } : null,
          };
        },
        // Asks the back end whether the plan is already gone. Undefined means that it still
        // exists. The result is wrapped in an object so that null, for no follow-up at all, can be
        // told apart from that.
        resultIfDoneByAnyone: async () => {
          const remaining = (await firstValueFrom(this.admin.getScheduledOrder(reference))).scheduleOrder ?? null;
          return planOf(remaining).kind ? undefined : { remaining };
        },
      });
      return remaining;
    });
  }

  /**
   * Takes over the record that the assigner returns. A null leaves nothing planned and no
   * assignee.
   */
  onSuccessAssign({ data }: { data: ScheduleRecord | null }): void {
    this.setFollowUp(data);
    this.activeControl.set(null);
  }

  /**
   * Returns the given id or reference as a Seen value, which the calls that create, update and
   * delete a follow-up take.
   */
  private recheck<Id>(id: Id): Promise<Seen<Id>> {
    const [recordKey, reference] = [this.recordKey(), this.entityReference()];
    // Replaces the follow-up on screen with the current one and closes the form, which discards
    // the draft. If another record is shown by then, it does nothing.
    const show = (current: ScheduleRecord | null) => {
      if (recordKey !== this.recordKey()) return;
      this.setFollowUp(current);
      this.activeControl.set(null);
    };
    return this.recheckFollowUp({ id, reference, shown: this.followUp(), show });
  }

  /**
   * Creates a plan or changes the existing one, depending on whether the shown follow-up has a
   * time.
   */
  private save(schedule: Omit<ScheduleRecord, 'id'>): Promise<void> {
    const followUp = this.followUp();
    return this.change(async () => {
      // Also true for a follow-up that is only assigned, such as one with just an
      // assignedToUserId: it has an id but no time, so its plan is created under the record's
      // reference.
      if (!followUp?.scheduledOn) {
        const reference = await this.recheck(schedule.reference);
        return (await firstValueFrom(this.admin.manageOrder({ ...schedule, reference }))).data;
      }
      const caseManagementId = await this.recheck(followUp.id);
      // Without this field, the old note would stay.
      const changes = { ...(followUp.note && { note: '' }), ...schedule };
      await firstValueFrom(this.admin.updateScheduledOrder({ ...changes, caseManagementId }));
      // The response of the update isn't used, so the shown record is merged here. updatedAt has
      // to be renewed because planOf measures the length from it: a snooze of 60 minutes would
      // otherwise be counted from the previous change.
      return { ...followUp, ...changes, updatedAt: new Date(now()).toISOString() };
    });
  }

  /** If a request fails, the record and the user's input stay as they are. */
  private change(save: () => Promise<ScheduleRecord | null>): Promise<void> {
    const recordKey = this.recordKey();
    return this.action.run(async () => {
      try {
        const followUp = await save();
        // The change has been made, but its result belongs to a record that is no longer shown.
        if (recordKey !== this.recordKey()) return;
        this.setFollowUp(followUp);
        this.activeControl.set(null);
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /**
   * The one place that sets followUp, which keeps the loading state, the form fields and the
   * prefilled draft in step with it.
   */
  private setFollowUp(followUp: ScheduleRecord | null): void {
    this.followUp.set(followUp);
    this.loadingState.set(null);
    // plan is computed from followUp, so it has to be read after the new value is set.
    const { kind, minutes } = this.plan();
    this.date.set(kind === 'scheduled' ? readDate(followUp!.scheduledOn) : null);
    // After another change, such as an assignment, the calculated length is one that nobody chose.
    const isChosen = kind === 'snooze' && snoozeTypes.some(({ value }) => value === minutes);
    this.snooze.set(isChosen ? minutes : null);
    // A note is taken over only together with a plan. For a follow-up that is just assigned, the
    // field is empty.
    this.note.set((kind && followUp!.note) || '');
    this.selectedAdmin.set(null);
    // Must come last, when every field has its new value. Otherwise an untouched form would count
    // as unsaved.
    this.prefilledDraft.set(this.draft());
  }
}
