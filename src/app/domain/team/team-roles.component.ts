/*
 * Lets a user pick one of the company's roles and shows its permissions, with roles, permissions
 * and request state all read from the store. The template checks the list first, so stored roles
 * stay on screen even if a later request fails. Error, skeleton and empty state get their turn
 * only while there are no roles, in that order.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { RolesPermissionsComponent } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { refreshClientTeamRoles } from './team.actions';
import { getClientTeamRoles, getClientTeamRolesFeature } from './team.feature';

const roleNames = new EnumFormatterPipe();

/** Shows what each role of the company allows its members to do. */
@Component({
  selector: 'app-team-roles',
  imports: [BrioSelectComponent, BrioSkeletonComponent, BrioStateComponent, RolesPermissionsComponent],
  host: { class: 'block' },
  template: `
    @if (roles().length) {
      <br-select label="Role" [options]="options()" [(value)]="role" />
      <app-roles-permissions class="mt-6" [role]="role()" [availablePermissions]="permissions()" />
    } @else if (state().error; as error) {
      <br-state kind="failed" heading="The roles did not load" [text]="error" (action)="reload()" />
    } @else if (!state().hasLoaded) {
      <br-skeleton rows="5" />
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
  protected readonly state = this.store.selectSignal(getClientTeamRolesFeature);
  protected readonly roles = this.store.selectSignal(getClientTeamRoles);
  protected readonly permissions = this.store.selectSignal(getAvailableTeamPermissions);
  /**
   * The whole role is the option's value, so a choice goes straight to the permissions view
   * without a lookup.
   */
  protected readonly options = computed(() =>
    this.roles().map((role) => ({ name: roleNames.transform(role.name, 'role'), value: role })),
  );
  /**
   * Starts at the first role and takes the user's choice, but goes back to the first role whenever
   * the store holds a new array, for instance after a refresh has been answered.
   */
  protected readonly role = linkedSignal(() => this.roles()[0]);

  protected reload(): void {
    // The reducer stores the company ID with each load or refresh, so it is set once such a
    // request has failed.
    this.store.dispatch(refreshClientTeamRoles({ companyId: this.state().companyId! }));
  }
}
