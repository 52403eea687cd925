/*
 * Adds teams to a case and removes people or teams from it, first in the inherited `draft` and on
 * the record only after `onSubmit`. The displayed list is the saved one with the draft applied, so
 * an addition or removal shows at once. Saving applies the same draft to a fresh read and clears
 * it after success, so a failed save keeps the edits.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { map } from 'rxjs';

import { PickerSearch } from '@app/core/lists/picker.search';
import type { AccessEntry } from '@app/domain/cases/case';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { AccessListComponent } from './access-list.component';
import { AccessSetting } from './ticket.setting';

/** Settings tab with all the people and teams on a case. */
@Component({
  selector: 'app-ticket-setting-access',
  imports: [AccessListComponent, BrioButtonComponent, BrioSelectComponent],
  template: `
    <div class="mb-4 flex items-end gap-3">
      <br-select
        remote
        class="min-w-0 flex-1"
        label="Add a team"
        placeholder="Type its name"
        [loading]="search.loading()"
        [searchFailed]="search.failed()"
        [options]="teams()"
        [(value)]="selectedTeam"
        (searched)="search.typed.set($event ?? '')"
      />
      <br-button variant="secondary" label="Add" [disabled]="!selectedTeam()" (onClick)="addNewTeam()" />
    </div>
    <app-access-list [entries]="draft.list()" (removed)="removeItem($event)" />
  `,
})
export class TicketSettingAccessComponent extends AccessSetting {
  private readonly admin = inject(AdminService);
  /** Role name of the team to add. */
  protected readonly selectedTeam = signal<string | null>(null);
  protected readonly search = new PickerSearch((text) =>
    this.admin.getAvailableAdminRoles(text).pipe(map(({ items }) => items)),
  );
  protected readonly teams = computed(() => this.search.list().map(({ name }) => ({ name, value: name })));

  protected addNewTeam(): void {
    const name = this.selectedTeam();
    if (!name) return;
    // Teams are stored with their role name as `clientReference`, so the name is enough to find a
    // duplicate. Entries at every access level count, saved or not.
    if (this.draft.list().some(({ user }) => user.clientReference === name))
      this.toaster.warning('Team is already mentioned.');
    else
      this.draft.add({
        accessLevel: 'team_write',
        user: { clientReference: name, firstName: name, lastName: '', id: -1, type: 'team' },
      });
    // Also runs after the warning, which disables Add until another team is picked.
    this.selectedTeam.set(null);
  }

  /** Removes all access levels of the person or team, except `owner`. */
  protected removeItem({ user: { clientReference } }: AccessEntry): void {
    this.draft.remove({ clientReference });
  }

  /**
   * Differs from the inherited version in sending `isPrivate` along with the permissions.
   */
  override onSubmit(): Promise<void> {
    return this.save(
      async () => {
        // Both values come from one read. If a colleague has added C while B was removed here, a
        // saved list of A and B becomes A and C.
        const { permissions, isPrivate } = await this.readCurrent();
        return { permissions: this.draft.appliedTo(permissions), isPrivate };
      },
      () => this.draft.clear(),
    );
  }
}
