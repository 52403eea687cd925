/*
 * Shows the notes kept on a client and, for operators with the permission to write, a field above
 * them. Both children are given the same entity and ID, so they concern the same client.
 */
import { Component, inject, input } from '@angular/core';

import { AdminNotesComponent } from '@app/admin/notes/admin-notes.component';
import { QuickNotesComponent } from '@app/admin/notes/quick-notes.component';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';

/** Operators' notes about a client, with a field for a new one. */
@Component({
  selector: 'app-notes',
  imports: [AdminNotesComponent, QuickNotesComponent],
  host: { class: 'block' },
  template: `
    @if (canWrite) {
      <app-quick-notes
        class="mb-4"
        entity="user"
        [entityId]="user().id"
        [entityReference]="user().company?.reference"
      />
    }
    <app-admin-notes entity="user" [entityId]="user().id" />
  `,
})
export class NotesComponent {
  readonly user = input.required<UserRecord>();

  /**
   * Read once on creation. Without the permission the field is not rendered at all, while the
   * existing notes stay visible.
   */
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeOnboardingNotes);
}
