/*
 * Puts a search field, a refresh button and, for permitted users, an add button above the operator
 * table, with the page controls below. One list object holds the typed text, the active query and
 * the current page, and these parts share it. Typed text is passed on as the query, and the
 * matching operators are fetched from the server. The table receives the page and reports back
 * when the filters should be cleared.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { SearchedRows } from '@app/admin/manage/searched.rows';
import { AdminUserListComponent } from './admin-user-list.component';

/** The searchable list of operators. */
@Component({
  selector: 'app-platform-admins',
  imports: [
    AdminUserListComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="flex flex-wrap items-center gap-2 px-gutter py-3">
      <br-input
        hideLabel
        class="mr-auto max-w-80 flex-1 basis-60"
        type="search"
        label="Search admin users"
        placeholder="Name, email or role"
        [(value)]="list.typed"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="list.page.load()" />
      @if (allowEdit) {
        <div class="br-next shrink-0">
          <br-button icon="add" label="Add admin user" (onClick)="addAdminUser()" />
        </div>
      }
    </div>
    <app-admin-user-list
      class="min-h-0 flex-1"
      [page]="list.page"
      [filtered]="!!list.searchQuery()"
      (clearFilters)="list.clear()"
    />
    <app-list-pages class="border-t border-line px-gutter py-3" label="admin users" [list]="list.page" />
  `,
})
export class PlatformAdminsComponent {
  private readonly admin = inject(AdminService);
  private readonly panels = inject(AdminUserModalService);
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(
    CorePermission.editConfigurationPermission,
  );
  /**
   * Turns the service's observable into a promise for each query. firstValueFrom settles with the
   * first value and rejects if the observable ends without one.
   */
  protected readonly list = new SearchedRows<UserRecord>((query) => firstValueFrom(this.admin.getAdminUsers(query)));

  constructor() {
    // Fetches the first rows without waiting for any typing. A constructor cannot await, so the
    // promise is left to run.
    void this.list.page.load();
    // Typed text and active query are kept apart: the field writes the first, and this callback
    // turns it into the second, which also marks the table as filtered.
    onSearch(this.list.typed, (text) => this.list.setSearchQuery(text));
  }

  protected addAdminUser(): void {
    // With neither a user nor edit mode, the panel that edits operators opens for a new one
    // instead. The list reloads when it closes, saved or not.
    const panel = this.panels.show({ isAdmin: true, isAdminAccount: true });
    panel?.closed.subscribe(() => this.list.page.load());
  }
}
