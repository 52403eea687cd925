/*
 * Lets a user search the roles of one kind, admin or client, page through them and add new ones.
 * The chosen kind is shared: it goes into each query, decides which permissions the table shows
 * and sets the kind of a new role. One `SearchedRows` object holds the search text and the page of
 * rows, which the table and the pager both read. Rows load on creation, and again after a search,
 * a switch of kind, a refresh or an added role.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { EPlatformAccessType } from '@app/core/session/user.record';
import type { RoleRecord } from '@app/domain/people/admin.service';
import { SearchedRows } from '@app/admin/manage/searched.rows';
import { RolePermissionModalService } from './role.permission.modal.service';
import { RolesPermissionsListComponent } from './roles-permissions-list.component';

/** The roles of operators or clients, with their permissions. */
@Component({
  selector: 'app-roles-and-permissions',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioSelectComponent,
    ListPagesComponent,
    RolesPermissionsListComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="flex flex-wrap items-center gap-2 px-gutter py-3">
      <br-input
        hideLabel
        class="max-w-80 flex-1 basis-60"
        type="search"
        label="Search roles"
        placeholder="Search roles"
        [(value)]="list.typed"
      />
      <br-select
        hideLabel
        class="w-32"
        label="Roles of"
        [options]="accessTypes"
        [value]="filteredRole()"
        (valueChange)="setParentRole($event)"
      />
      <span class="ml-auto flex items-center gap-2">
        <br-icon-button label="Refresh" icon="refresh" (onClick)="list.page.load()" />
        @if (allowEdit) {
          <div class="br-next shrink-0">
            <br-button icon="add" label="Add role" (onClick)="addRole()" />
          </div>
        }
      </span>
    </div>
    <app-roles-permissions-list
      class="min-h-0 flex-1"
      entityType="menu"
      [page]="list.page"
      [screen]="filteredRole()"
      [allowEdit]="allowEdit"
      [filtered]="!!list.searchQuery()"
      (clearFilters)="list.clear()"
    />
    <app-list-pages class="border-t border-line px-gutter py-3" label="roles" [list]="list.page" />
  `,
})
export class RolesAndPermissionsComponent {
  private readonly panels = inject(RolePermissionModalService);
  /**
   * Read once, when the component is created. It controls the add button here and is passed to the
   * table for its row menus.
   */
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(
    CorePermission.editConfigurationPermission,
  );
  protected readonly accessTypes = [
    { name: 'Admin', value: EPlatformAccessType.LUMRA_ADMIN },
    { name: 'Client', value: EPlatformAccessType.NORMAL_CLIENT },
  ];
  protected readonly filteredRole = signal(EPlatformAccessType.LUMRA_ADMIN);
  /**
   * The kind is read when a query runs, not when the list is created, so a reload picks up the
   * current choice.
   */
  protected readonly list = new SearchedRows<RoleRecord>((query) =>
    this.panels.roles({ role: this.filteredRole(), ...query }),
  );

  /**
   * The first load doesn't wait for any typing. `onSearch` is called here because the constructor
   * is an injection context.
   */
  constructor() {
    void this.list.page.load();
    onSearch(this.list.typed, (text) => this.list.setSearchQuery(text));
  }

  /**
   * Ignores a cleared select and a repeated choice, so neither causes a request. The kind has to
   * be set before the restart, since the query reads it.
   */
  protected setParentRole(role: EPlatformAccessType | undefined): void {
    if (!role || role === this.filteredRole()) return;
    this.filteredRole.set(role);
    void this.list.page.restart();
  }

  /**
   * No role is passed, so the panel opens with the settings form. Cancelling gives no result and
   * the list isn't reloaded.
   */
  protected addRole(): void {
    const closed = this.panels.addAdminRole({ filteredRole: this.filteredRole() });
    closed.subscribe((isAdded) => isAdded && this.list.page.load());
  }
}
