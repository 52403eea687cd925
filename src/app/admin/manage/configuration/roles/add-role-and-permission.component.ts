/*
 * Shows one of two forms in a dialog: the permissions form when a role is given and `isEditMode`
 * is off, otherwise the settings form, for a new role as well as an edited one. The opener fills
 * the inputs, which are passed on to the chosen form. Once that form reports a save, the dialog
 * closes with `true`, the opener's cue to reload its roles. Cancelling the settings form closes
 * the same dialog without a result.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input } from '@angular/core';

import { EPlatformAccessType } from '@app/core/session/user.record';
import type { RoleRecord } from '@app/domain/people/admin.service';
import { AddPermissionComponent } from './add-permission.component';
import { AddRoleComponent } from './add-role.component';

/** A role's settings or permissions. Closes with `true` if anything was changed. */
@Component({
  selector: 'app-add-role-and-permission',
  imports: [AddPermissionComponent, AddRoleComponent],
  template: `
    @if (role() && !isEditMode()) {
      <app-add-permission
        [role]="role()!"
        [screen]="filteredRole()"
        [allowWriteAccess]="!!allowWriteAccess()"
        (emitPermissionSavedEvent)="close(true)"
      />
    } @else {
      <app-add-role
        [selectedRoleFromList]="role()"
        [filteredRole]="filteredRole()"
        (emitRoleAddedEvent)="close(true)"
      />
    }
  `,
})
export class AddRoleAndPermissionComponent {
  readonly role = input<RoleRecord>();
  readonly isEditMode = input<boolean>();
  readonly allowWriteAccess = input<boolean>();
  readonly filteredRole = input(EPlatformAccessType.LUMRA_ADMIN);

  private readonly panel = inject<DialogRef<boolean>>(DialogRef);

  protected close(hasChanged: boolean): void {
    this.panel.close(hasChanged);
  }
}
