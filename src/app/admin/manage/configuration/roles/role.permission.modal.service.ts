import { Service, inject } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';
import { Store } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { flattenPermission } from '@app/core/permissions/client.team.permissions';
import { type Page, fetchAllRows } from '@app/core/requests/responses';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { isForbidden, messageOf } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getAuthData } from '@app/core/session/auth.state';
import { EPlatformAccessType } from '@app/core/session/user.record';
import { AdminService, type RoleRecord } from '@app/domain/people/admin.service';

export interface RolePanelOptions {
  /** `undefined` for a new role. */
  role?: RoleRecord;
  /** Edits the role's settings instead of its permissions. */
  isEditMode?: boolean;
  allowWriteAccess?: boolean;
  filteredRole: EPlatformAccessType;
}

/** Opens the panel of a role, and deletes roles. */
@Service()
export class RolePermissionModalService {
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly once = inject(OnceOnly);
  private readonly auth = inject(Store).selectSignal(getAuthData);

  /** Emits `true` if a role was added or changed. */
  addAdminRole(option: RolePanelOptions): Observable<boolean | undefined> {
    const load = () => lazy(import('./add-role-and-permission.component')).then((m) => m.AddRoleAndPermissionComponent);
    return this.panels.open<InstanceType<Awaited<ReturnType<typeof load>>>, boolean>(load, { inputs: option }).closed;
  }

  /** `onChange` also runs if the role has changed in the meantime, so that the list is reloaded. */
  deleteRole(role: RoleRecord, onChange: () => void): void {
    this.confirmation.showWithCode({
      text: `delete ${role.name} role`,
      isSidePanel: true,
      isFinal: true,
      callback: async (code) => {
        try {
          await this.once.run({
            record: ['role', role.id],
            check: () => this.recheck(role, onChange),
            send: (id) => firstValueFrom(this.admin.deleteAdminRole({ id }, this.auth().profile!, code)),
            resultIfDoneByAnyone: async () => ((await this.readRole(role)) ? undefined : {}),
          });
          this.toaster.success('Role deleted');
          onChange();
        } catch (failure) {
          if (isForbidden(failure)) throw failure;
          this.toaster.error(messageOf(failure, 'Error while deleting role'));
        }
      },
    });
  }

  /** Run before a role is deleted or gets full access: a colleague may have changed its name or permissions. */
  recheck(shown: RoleRecord, show: () => void): Promise<Seen<number>> {
    return ensureUnchanged(shown.id, {
      recordLabel: 'role',
      shown,
      read: () => this.readRole(shown),
      dependsOn: ({ name, permissions }) => [name, permissions],
      show,
    });
  }

  /** Returns the current role, even if it was renamed. */
  async readRole({ id, isClient }: RoleRecord): Promise<RoleRecord | undefined> {
    return (await this.rolesLike({ name: '', isClient })).find((role) => role.id === id);
  }

  /** Returns a page of roles, each with its permissions. */
  async roles(query: object): Promise<Page<RoleRecord>> {
    const response = await firstValueFrom(this.admin.getRoles(query));
    const permissionsByRole = Map.groupBy(response.permissions ?? [], ({ roleId }) => roleId);
    const items = response.items.map((role) => ({
      ...role,
      permissions: (permissionsByRole.get(role.id) ?? []).map(flattenPermission),
    }));
    return { ...response, items };
  }

  /** Returns the roles of the same kind whose names contain this one's. */
  rolesLike({ name, isClient }: Pick<RoleRecord, 'name' | 'isClient'>): Promise<RoleRecord[]> {
    const role = isClient ? EPlatformAccessType.NORMAL_CLIENT : EPlatformAccessType.LUMRA_ADMIN;
    return fetchAllRows((page) => this.roles({ ...page, role, listAll: false, searchQuery: name }));
  }
}
