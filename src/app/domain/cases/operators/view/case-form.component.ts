/*
 * Keeps an operator's unsaved changes apart from the case and merges them into the current record
 * on saving. Edited fields sit in `edits` and changes to people sit in `access`; `fields` lays the
 * edits over the record for the template, so a refreshed record shows through wherever nothing was
 * edited. Field changes have to go through `edit`, because it also keeps the earlier record that
 * `updateTicket` compares with. `updateTicket` hands the result to the `ViewedCase` and clears
 * both drafts only after a successful save.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { map } from 'rxjs';

import { mergeChanges } from '@app/core/helpers/changes';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type AccessEntry, CM_Priority, type PersonStamp, type SupportCase, TicketType } from '@app/domain/cases/case';
import { clientAccessText, includesClient, ownerOf } from '@app/domain/cases/operators/case.rules';
import { PickerSearch } from '@app/core/lists/picker.search';
import { PeoplePicker, TagPicker, statusOptionsFor } from '@app/domain/cases/operators/pickers';
import { AccessDraft } from '@app/domain/cases/operators/settings/access.draft';
import { AccessListComponent } from '@app/domain/cases/operators/settings/access-list.component';
import { withClientName } from '@app/domain/cases/person.stamp';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import type { ViewedCase } from './viewed.case';

type Fields = Pick<SupportCase, 'status' | 'priority' | 'type' | 'tags' | 'teams' | 'restrictAccess'>;

/** Edits a case's fields and access. Fields that weren't edited follow the record. */
@Component({
  selector: 'app-case-form',
  imports: [AccessListComponent, BrioButtonComponent, BrioSelectComponent, BrioSwitchComponent],
  host: { class: 'flex flex-col gap-4', '[inert]': 'case().busy()' },
  templateUrl: './case-form.component.html',
})
export class CaseFormComponent {
  readonly case = input.required<ViewedCase>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  protected readonly statuses = computed(() => statusOptionsFor(this.ticket()));
  protected readonly priorities = CM_Priority;
  protected readonly types = TicketType;
  protected readonly clientAccessText = clientAccessText;

  private readonly ticket = computed(() => this.case().ticket()!);
  private readonly id = computed(() => this.ticket().id);
  /** The fields that the operator has edited. If the case's status changes, the new one replaces an edited status. */
  private readonly edits = linkedSignal<SupportCase, Partial<Fields>>({
    source: this.ticket,
    // Runs again when the record changes. Another id drops the edits, so they can't end up in a
    // different case. With edits to status and priority, a refresh with the same status keeps
    // both, and one with a new status keeps only the priority.
    computation: ({ id, status }, previous) => {
      if (previous?.source.id !== id) return {};
      const { status: _, ...others } = previous.value;
      return previous.source.status === status ? previous.value : others;
    },
  });
  /** The case as it was when the first field was edited. */
  private readonly originalTicket = signal<Partial<SupportCase>>({});
  protected readonly fields = computed((): Fields => {
    const { status, priority, type, tags = [], teams = [] } = this.ticket();
    // The edits come last so that they win over the record. `restrictAccess` is derived from the
    // record's teams until the switch is edited: a case with two teams counts as restricted, and
    // still does after both are deselected, which is how `lacksTeam` notices the empty choice.
    return { status, priority, type, tags, teams, restrictAccess: !!teams.length, ...this.edits() };
  });

  protected readonly access = new AccessDraft(computed(() => this.ticket().permissions));
  /** Leaves out the included client, who has a switch, and watchers, who have their own list. */
  protected readonly people = computed(() =>
    this.access
      .list()
      .filter(({ accessLevel }) => !['client', 'watcher'].includes(accessLevel))
      .map(({ user, accessLevel }) => ({
        accessLevel,
        user: user.type === 'user' ? withClientName(user, this.case().client()) : user,
      })),
  );
  /**
   * Reads the draft and not the record, so the switch follows changes that aren't saved yet.
   */
  protected readonly includeClient = computed(() => includesClient(this.access.list()));
  protected readonly assignee = signal<PersonStamp | null>(null);

  protected readonly tags = new TagPicker(() => this.fields().tags ?? []);
  protected readonly operators = new PeoplePicker();
  protected readonly roles = new PickerSearch((text) =>
    this.admin.getAvailableAdminRoles(text).pipe(map(({ items }) => items)),
  );
  /**
   * Chosen teams come before the search results, so they stay among the options when a search
   * doesn't return them. The first entry of each name is kept: with A chosen and A and B found,
   * the options are the chosen A and the found B.
   */
  protected readonly teams = computed(() => {
    const all = [...(this.fields().teams ?? []), ...this.roles.list()];
    const unique = all.filter(({ name }, index) => all.findIndex((other) => other.name === name) === index);
    return unique.map((team) => ({ name: team.name, value: team }));
  });
  /**
   * Compares names, because a team from the record and the same team from the role search are
   * different objects.
   */
  protected readonly isSameTeam = (team: { name: string }, other?: { name: string }) => team.name === other?.name;

  /**
   * Counts edited keys without comparing values, so a field that was set back to its old value
   * still counts as changed.
   */
  protected readonly isChanged = computed(() => !!Object.keys(this.edits()).length || this.access.isChanged());
  /** Restricting the case to no teams would open it to everybody. */
  protected readonly lacksTeam = computed(() => !!this.fields().restrictAccess && !this.fields().teams?.length);

  /**
   * Returns to false when another case is shown. A refresh of the same case yields the same id and
   * leaves it alone.
   */
  protected readonly isSubmitted = linkedSignal({ source: this.id, computation: () => false });

  protected edit(change: Partial<Fields>): void {
    // Has to run before the update below, as the first edit is recognised by `edits` still being
    // empty. Later edits keep this snapshot, which separates the operator's changes from those
    // that colleagues made in the meantime.
    if (!Object.keys(this.edits()).length) this.originalTicket.set(this.ticket());
    this.edits.update((edits) => ({ ...edits, ...change }));
  }

  /** Switching on only adds the client, and switching off only removes the client. */
  protected includeClientInTicket(shouldInclude: boolean): void {
    const [entries, profile] = [this.access.list(), this.case().client()?.profile];
    // Leaves the list alone if it already matches the switch, so the client isn't added twice.
    if (shouldInclude === includesClient(entries)) return;
    if (!shouldInclude && ownerOf(entries)?.type === 'user')
      return this.toaster.warning('Client is owner of this case. Cannot remove client');
    if (!shouldInclude) {
      // Also matches by user type, so a client who is listed at another level, such as watcher, is
      // removed too.
      const isOfClient = ({ accessLevel, user }: AccessEntry) => accessLevel === 'client' || user.type === 'user';
      for (const { user, accessLevel } of entries.filter(isOfClient))
        this.access.remove({ clientReference: user.clientReference, accessLevel });
      return;
    }
    // Without a known client there's no reference to add.
    if (!profile) return;
    const { reference: clientReference, firstName, lastName } = profile;
    this.access.add({ accessLevel: 'client', user: { clientReference, firstName, lastName, type: 'user' } });
  }

  protected addAssignee(): void {
    const user = this.assignee();
    if (!user) return;
    // Only a second entry as assignee is refused. The same person may already be listed at another
    // level.
    const isSameAssignee = ({ accessLevel, user: { clientReference } }: AccessEntry) =>
      accessLevel === 'assignee' && clientReference === user.clientReference;
    if (this.access.list().some(isSameAssignee)) this.toaster.warning('User is already assigned to case.');
    else this.access.add({ accessLevel: 'assignee', user });
    this.assignee.set(null);
  }

  protected remove({ user: { clientReference }, accessLevel }: AccessEntry): void {
    this.access.remove({ clientReference, accessLevel });
  }

  protected async updateTicket(): Promise<void> {
    // Set at each attempt, so it turns off again once a team has been chosen.
    this.isSubmitted.set(this.lacksTeam());
    if (this.lacksTeam() || !this.isChanged()) return;
    // Taken once before saving, so the callback below works with the same edits whenever it runs.
    const [original, edits, changesAccess] = [this.originalTicket(), this.edits(), this.access.isChanged()];
    // Tags and teams are split off because they are merged with the current ones, while the other
    // fields replace theirs.
    const { teams = [], tags = [], ...change } = edits;
    const selectedTeams = teams.map(({ parentRole: _, ...team }: { name: string; parentRole?: unknown }) => team);
    // The callback builds the change from the record it receives, and includes only what was
    // edited. Switching the restriction off comes after the merged teams, so it empties them even
    // if teams were edited as well.
    const isSaved = await this.case().save(
      (current) => ({
        ...change,
        ...('tags' in edits && { tags: mergeChanges(current.tags, original.tags, tags) }),
        ...('teams' in edits && { teams: mergeTeams(current.teams, original.teams, selectedTeams) }),
        ...(edits.restrictAccess === false && { teams: [] }),
        ...(changesAccess && { permissions: this.access.appliedTo(current.permissions) }),
      }),
      this.case().stamp(),
      // A colleague may have closed the case in the meantime.
      ({ status }) => ('status' in edits ? [status] : []),
    );
    // After a failed save the edits stay in the form and can be submitted again.
    if (!isSaved) return;
    this.edits.set({});
    this.access.clear();
  }
}

/**
 * Merges the chosen teams into the current ones. If two operators have removed different teams and none is left, the chosen ones
 * are kept, as a case without teams is open to everybody.
 */
function mergeTeams(current: SupportCase['teams'], original: SupportCase['teams'], selected: { name: string }[]) {
  // Missing current teams are taken as unchanged from the original. An empty list isn't missing,
  // so it counts as teams having been removed.
  const teams = mergeChanges(current ?? original ?? [], original ?? [], selected);
  return teams.length ? teams : selected;
}
