import { Component, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { RolesPermissionsComponent } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { getClientTeamRoles } from './team.feature';

const roleNames = new EnumFormatterPipe();

/** Shows what each role of the company allows its members to do. */
@Component({
  selector: 'app-team-roles',
  imports: [BrioSelectComponent, BrioStateComponent, RolesPermissionsComponent],
  host: { class: 'block' },
  template: `
    @if (roles().length) {
      <br-select label="Role" [options]="options()" [(value)]="role" />
      <app-roles-permissions class="mt-6" [role]="role()" [availablePermissions]="permissions()" />
    } @else {
      <br-state
        icon="groups"
        heading="No roles yet"
        [filtered]="false"
        text="Roles determine what team members can do."
      />
    }
  `,
})
export class TeamRolesComponent {
  private readonly store = inject(Store);
  protected readonly roles = this.store.selectSignal(getClientTeamRoles);
  protected readonly permissions = this.store.selectSignal(getAvailableTeamPermissions);
  protected readonly options = computed(() =>
    this.roles().map((role) => ({ name: roleNames.transform(role.name, 'role'), value: role })),
  );
  protected readonly role = linkedSignal(() => this.roles()[0]);
}
