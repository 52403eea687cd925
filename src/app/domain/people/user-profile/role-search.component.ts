/*
 * Loads roles that match a typed text and offers them in a select. Typing sets `typed`, `onSearch`
 * hands the text to `searchText`, and each new text makes the resource request roles from the
 * server. `options` turns the response into choices, and the chosen one is written to the two-way
 * `role`.
 */
import { Component, booleanAttribute, computed, inject, input, model, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { BrioSelectComponent } from '@brio/select.component';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { AdminService } from '@app/domain/people/admin.service';
import { onSearch } from '@app/core/lists/on.search';
import { getAuthData } from '@app/core/session/auth.state';
import { HEAD_ROLE } from '@app/core/session/user.record';
import { UserRolesUtils } from '@app/core/permissions/user.roles.utils';
import type { TeamRole } from '@app/domain/people/roles-permissions/roles-permissions.component';

/** Finds a role of operators or clients by name. */
@Component({
  selector: 'app-role-search',
  imports: [BrioSelectComponent, EnumFormatterPipe],
  host: { class: 'block' },
  template: `
    <br-select
      remote
      required
      label="Role"
      placeholder="Search for a role"
      [loading]="isTyping() || searchResult.isLoading()"
      [searchFailed]="!!searchResult.error()"
      [options]="options()"
      [compareWith]="isSame"
      [value]="role()"
      (searched)="typed.set($event ?? '')"
      (valueChange)="role.set($event)"
    >
      <ng-template #chosen let-option>{{ option.name | enumFormatter: 'role' }}</ng-template>
      <ng-template #option let-option>{{ option.name | enumFormatter: 'role' }}</ng-template>
    </br-select>
  `,
})
export class RoleSearchComponent {
  readonly role = model<TeamRole>();
  readonly ofOperators = input(false, { transform: booleanAttribute });

  protected readonly typed = signal('');
  /**
   * As long as this is undefined, the resource stays idle, so nothing is requested before the
   * first search.
   */
  private readonly searchText = signal<string | undefined>(undefined);
  protected readonly isTyping = onSearch(this.typed, (text) => this.searchText.set(text));
  private readonly admin = inject(AdminService);
  private readonly session = inject(Store).selectSignal(getAuthData);
  protected readonly searchResult = rxResource({
    params: () => this.searchText(),
    // `ofOperators` is read here and not in `params`, so changing it alone doesn't start a new
    // request; the next search uses it.
    stream: ({ params }) => this.admin.getAvailableAdminRoles(params, this.ofOperators()),
  });
  /** Only users with the head role can assign it. */
  protected readonly options = computed(() => {
    // `hasValue` has to come first, as reading the value of a failed resource throws.
    const roles = this.searchResult.hasValue() ? this.searchResult.value().items : [];
    const assignable = roles.filter(({ name }) => name !== HEAD_ROLE || this.session().roleName === HEAD_ROLE);
    // The permissions are arranged here once. `UserProfileSaves.updateMember` relies on that when
    // it stores them with `reArrangePermissions: false`.
    return assignable.map(({ id, name, permissions }) => ({
      name,
      value: { id, name, permissions: UserRolesUtils.reArrangePermissions(permissions) },
    }));
  });
  /**
   * Each response creates new role objects, so the chosen role can be recognised only by its id.
   */
  protected readonly isSame = (a: TeamRole, b?: TeamRole) => a.id === b?.id;
}
