import { RolePermission, TeamPermission, flattenPermission } from './client.team.permissions';
import type { FormattedPermission } from '@app/core/session/session';

/** Builds the permission names that menus, buttons and guards check. */
export class UserRolesUtils {
  private static readonly formattedRoles: string[] = [];

  /** Adds a name such as "WRITE_SEND_MONEY" for each entry, and returns all names since the last cleanup. */
  static createUserRolesFromIPermission(permissions: FormattedPermission[]): string[] {
    this.formattedRoles.push(
      ...permissions.map(({ accessLevel, permission }) =>
        `${accessLevel}_${permission}`.replaceAll(' ', '_').toUpperCase(),
      ),
    );
    return this.formattedRoles;
  }

  /** Adds the names of the flags that are set. */
  static createUserRolesFromIUserRoleName(flags: Record<string, unknown>): string[] {
    this.formattedRoles.push(...Object.keys(flags).filter((name) => flags[name] === true));
    return this.formattedRoles;
  }

  /** A role's permissions as flat records. */
  static reArrangePermissions(permissions?: RolePermission[]): TeamPermission[] {
    return permissions?.map(flattenPermission) ?? [];
  }

  static cleanFormattedRoles(): void {
    this.formattedRoles.length = 0;
  }
}
