/*
 * Edits only the `assignee` entries of a case, while the inherited `draft` covers its whole access
 * list. Picked operators and removals go into the draft, `assignees` shows the result, and the
 * inherited `onSubmit` saves it on top of the current record.
 */
import { Component, computed, signal } from '@angular/core';

import { PeoplePicker } from '@app/domain/cases/operators/pickers';
import type { PersonStamp } from '@app/domain/cases/case';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { AccessListComponent } from './access-list.component';
import { AccessSetting } from './ticket.setting';

/** Settings tab with the operators who are assigned to a case. */
@Component({
  selector: 'app-ticket-setting-assignees',
  imports: [AccessListComponent, BrioButtonComponent, BrioSelectComponent],
  template: `
    <div class="mb-4 flex items-end gap-3">
      <br-select
        remote
        class="min-w-0 flex-1"
        label="Add an operator"
        placeholder="Type a name"
        [loading]="people.loading()"
        [searchFailed]="people.failed()"
        [options]="people.options()"
        [(value)]="selectedAssignee"
        (searched)="people.typed.set($event ?? '')"
      />
      <br-button variant="secondary" label="Add" [disabled]="!selectedAssignee()" (onClick)="addNewAssignee()" />
    </div>
    <app-access-list [entries]="assignees()" (removed)="removeItem($event)" />
  `,
})
export class TicketSettingAssigneesComponent extends AccessSetting {
  protected readonly selectedAssignee = signal<PersonStamp | null>(null);
  protected readonly people = new PeoplePicker();
  /**
   * The filter is for display only: the full list is saved, so entries at other levels aren't
   * lost.
   */
  protected readonly assignees = computed(() =>
    this.draft.list().filter(({ accessLevel }) => accessLevel === 'assignee'),
  );

  protected addNewAssignee(): void {
    const user = this.selectedAssignee();
    if (!user) return;
    // Looks at assignees only, so somebody who has access at another level can still be assigned.
    if (this.assignees().some((entry) => entry.user.clientReference === user.clientReference))
      this.toaster.warning('User is already assigned to case.');
    else this.draft.add({ accessLevel: 'assignee', user });
    this.selectedAssignee.set(null);
  }

  protected removeItem({ user: { clientReference } }: { user: PersonStamp }): void {
    // Without the level, the person would lose other access as well. Somebody with both a
    // `team_write` and an `assignee` entry keeps the first.
    this.draft.remove({ clientReference, accessLevel: 'assignee' });
  }
}
