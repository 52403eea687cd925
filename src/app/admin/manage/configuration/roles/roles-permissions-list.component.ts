/*
 * Shows roles as rows and permissions as columns, with a badge for what a role may do, and opens
 * the panels to change or delete one. The parent owns the page of rows; this component only asks
 * it to reload after a change. The columns are loaded here, separately from the rows, and depend
 * on the kind of role. Clicks and menu entries go through the same few methods, which leave the
 * head role alone.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { type BrioMenuEntry, BrioMenuComponent } from '@brio/menu.component';
import { isPhone } from '@brio/phone';
import { BrioTableComponent } from '@brio/table.component';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { RowsPage } from '@app/core/lists/rows.page';
import { HEAD_ROLE, type EPlatformAccessType } from '@app/core/session/user.record';
import { AdminService, type RoleRecord } from '@app/domain/people/admin.service';
import { accessText, getStatusColor } from './role.grants';
import { RolePermissionModalService } from './role.permission.modal.service';

const accessBadges = {
  'bg-success': { text: 'Change', badge: 'success' },
  'bg-warning': { text: 'See', badge: 'warning' },
  'bg-danger': undefined,
};

/** A table of roles and their access to each permission. */
@Component({
  selector: 'app-roles-permissions-list',
  imports: [
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioTableComponent,
    EnumFormatterPipe,
  ],
  host: { class: 'flex flex-col' },
  template: `
    @let rows = page().rows();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Roles"
      [rows]="rows"
      [loading]="page().loading()"
      [placeholderRows]="page().pageSize()"
      [failed]="page().failure()"
      [filtered]="filtered()"
      [canOpen]="opens"
      (retry)="page().load()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectedRow($event)"
    >
      <ng-template brColumn="Role" phone="title" [of]="rows" let-row>
        <b>{{ row.name | enumFormatter: 'role' }}</b>
      </ng-template>
      @if (isPhone()) {
        <ng-template brColumn="Access" phone="note" [of]="rows" let-row>
          <span class="whitespace-normal">{{ permissions().length ? accessText(row, permissions()) : '' }}</span>
        </ng-template>
      }
      @for (permission of permissions(); track permission.id) {
        <ng-template [brColumn]="permission.name" phone="hidden" [of]="rows" let-row>
          @if (accessBadges[getStatusColor(row, permission)]; as access) {
            <span [class]="'br-badge br-badge-' + access.badge">{{ access.text }}</span>
          } @else {
            <span class="text-ink-faint"><span aria-hidden="true">-</span><span class="sr-only">No access</span></span>
          }
        </ng-template>
      }
      <ng-template brRowMenu [of]="rows" let-row>
        @if (allowEdit() && opens(row)) {
          <button
            brButton
            variant="icon"
            [attr.aria-label]="'Actions for ' + (row.name | enumFormatter: 'role')"
            [brMenu]="menuOf(row)"
          >
            <br-icon name="more_vert" />
          </button>
        }
      </ng-template>
    </br-table>
  `,
})
export class RolesPermissionsListComponent {
  readonly page = input.required<RowsPage<RoleRecord>>();
  readonly entityType = input.required<string>();
  readonly screen = input.required<EPlatformAccessType>();
  readonly allowEdit = input(false);
  readonly filtered = input(false);
  readonly clearFilters = output<void>();

  private readonly admin = inject(AdminService);
  private readonly panels = inject(RolePermissionModalService);
  protected readonly accessBadges = accessBadges;
  /**
   * On a phone the permission columns are hidden, and one "Access" column sums them up instead.
   */
  protected readonly isPhone = isPhone();
  protected readonly getStatusColor = getStatusColor;
  /**
   * Returns "No access" when there are no columns, so the template calls it only once permissions
   * have loaded. Otherwise all roles would seem to lack access in the meantime.
   */
  protected readonly accessText = accessText;
  /**
   * An arrow function, as the table receives it as a value through `canOpen`. The head role can't
   * be opened, gets no menu, and is refused again in `open` and `deleteRole`.
   */
  protected readonly opens = ({ name }: RoleRecord) => name !== HEAD_ROLE;

  /**
   * Loads again when the kind of role or the entity type changes, since both signals are read in
   * `params`.
   */
  private readonly loadedPermissions = rxResource({
    params: () => ({ screen: this.screen(), entityType: this.entityType() }),
    stream: ({ params }) => this.admin.getPermissions(params),
  });
  /**
   * Empty while loading and after a failure, so the table then shows role names without permission
   * columns.
   */
  protected readonly permissions = computed(() =>
    this.loadedPermissions.hasValue() ? this.loadedPermissions.value().permissions : [],
  );

  protected menuOf(role: RoleRecord): BrioMenuEntry[] {
    return [
      { title: 'Permissions', icon: 'lock', action: () => this.selectedRow(role) },
      { title: 'Edit role', icon: 'edit', action: () => this.updateRole(role) },
      { title: 'Delete role', icon: 'delete', danger: true, action: () => this.deleteRole(role) },
    ];
  }

  /**
   * Also runs when a row is clicked by someone who may not edit. The panel still opens, but
   * without write access.
   */
  protected selectedRow(role: RoleRecord): void {
    this.open(role, { allowWriteAccess: this.allowEdit() });
  }

  private updateRole(role: RoleRecord): void {
    this.open(role, { isEditMode: true });
  }

  /**
   * The callback reloads the rows after a deletion, and also if a colleague has changed the role
   * in the meantime.
   */
  private deleteRole(role: RoleRecord): void {
    if (this.opens(role)) this.panels.deleteRole(role, () => void this.page().load());
  }

  /**
   * The panel gets a deep copy, so nothing edited there shows up in the table before it's saved
   * and reloaded. `structuredClone` throws on functions, so a role has to stay plain data.
   * `screen` tells the panel which kind of role it is.
   */
  private open(role: RoleRecord, options: { isEditMode?: boolean; allowWriteAccess?: boolean }): void {
    if (!this.opens(role)) return;
    const closed = this.panels.addAdminRole({ role: structuredClone(role), ...options, filteredRole: this.screen() });
    // Closing without a change gives no `true`, and the rows stay as they are.
    closed.subscribe((isChanged) => isChanged && this.page().load());
  }
}
