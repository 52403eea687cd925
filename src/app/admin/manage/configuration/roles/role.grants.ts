import type { RoleGrant, RoleRecord } from '@app/domain/people/admin.service';
import type { TeamPermission } from '@app/core/permissions/client.team.permissions';

/** A permission ticked at one access level. */
export type Grant = RoleGrant & { entityType?: string };

/** A line in the list of permissions, below its parent. */
export interface PermissionRow {
  item: TeamPermission;
  depth: number;
  /** Access levels that can be ticked. */
  levels: string[];
}

export const standardLevels = ['read', 'write'] as const;
const ALL = 'All';

export function isGranted(grants: readonly Grant[], id: number, accessLevel?: string): boolean {
  return grants.some((grant) => grant.id === id && (!accessLevel || grant.accessLevel === accessLevel));
}

/** Returns a role's grants without duplicates. */
export function grantsOf({ permissions }: RoleRecord): Grant[] {
  return (permissions ?? []).reduce<Grant[]>(
    (grants, { id, name, accessLevel, entityType }) =>
      isGranted(grants, id, accessLevel) ? grants : [...grants, { id, name, accessLevel, entityType }],
    [],
  );
}

/** Ticks or unticks one level. Removing a permission's last level also removes everything below it. */
export function withToggled(
  grants: readonly Grant[],
  catalogue: readonly TeamPermission[],
  { id, name, entityType }: TeamPermission,
  accessLevel: string,
): Grant[] {
  if (!isGranted(grants, id, accessLevel)) return [...grants, { id, name, accessLevel, entityType }];
  const remaining = grants.filter((grant) => grant.id !== id || grant.accessLevel !== accessLevel);
  if (isGranted(remaining, id)) return remaining;
  const removedIds = new Set([id]);
  for (const parent of removedIds)
    for (const permission of catalogue) if (permission.parentId === parent) removedIds.add(permission.id);
  return remaining.filter((grant) => !removedIds.has(grant.id));
}

/**
 * Returns every menu, the permissions directly below ticked ones, and whatever is ticked, as it couldn't be unticked otherwise.
 * Unusual levels in `savedGrants` stay listed, so that they can be ticked again.
 */
export function permissionRows(
  grants: readonly Grant[],
  catalogue: readonly TeamPermission[],
  savedGrants: readonly Grant[] = [],
): PermissionRow[] {
  const rowOf = (item: TeamPermission, depth: number): PermissionRow => {
    const ownGrants = [...grants, ...savedGrants].filter((grant) => grant.id === item.id);
    const ownLevels = ownGrants.map(({ accessLevel = 'read' }) => accessLevel);
    return { item, depth, levels: [...new Set([...standardLevels, ...ownLevels])] };
  };
  const rowsBelow = (parent: number, depth: number): PermissionRow[] =>
    catalogue
      .filter(({ parentId }) => parentId === parent)
      .flatMap((item) => {
        const children = rowsBelow(item.id, depth + 1);
        return isGranted(grants, parent) || isGranted(grants, item.id) || children.length
          ? [rowOf(item, depth), ...children]
          : [];
      });
  const tree = catalogue
    .filter(({ entityType }) => entityType === 'menu')
    .flatMap((menu) => [rowOf(menu, 0), ...rowsBelow(menu.id, 1)]);
  const unlisted = new Map(
    grants.filter(({ id }) => !tree.some(({ item }) => item.id === id)).map((grant) => [grant.id, grant]),
  );
  return [...[...unlisted.values()].map((grant) => rowOf(grant, 0)), ...tree];
}

const kinds = { menu: 'menus', submenu: 'submenus', tab: 'tabs' } as const;

/** Groups the choices by kind, as they're saved. */
export function grantsByKind(grants: readonly Grant[]) {
  const byKind: Record<'menus' | 'submenus' | 'tabs' | 'miscs', RoleGrant[]> = {
    menus: [],
    submenus: [],
    tabs: [],
    miscs: [],
  };
  for (const { entityType, id, name, accessLevel } of grants)
    byKind[kinds[entityType as keyof typeof kinds] ?? 'miscs'].push({ id, name, accessLevel });
  return byKind;
}

export const hasFullAccess = ({ permissions }: RoleRecord) => !!permissions?.some(({ name }) => name === ALL);

/** The colour for a role's access to a permission: full, read or none. */
export function getStatusColor(role: RoleRecord, { id }: TeamPermission) {
  const grants = role.permissions?.filter((grant) => grant.id === id) ?? [];
  if (hasFullAccess(role) || grants.some(({ accessLevel }) => accessLevel === 'write')) return 'bg-success';
  return grants.some(({ accessLevel }) => accessLevel === 'read') ? 'bg-warning' : 'bg-danger';
}

/** Sums up a role's access in one line: "Change Clients, Orders. See Cases." */
export function accessText(role: RoleRecord, columns: readonly TeamPermission[]): string {
  const columnsWith = (colour: string) =>
    columns.filter((column) => getStatusColor(role, column) === colour).map(({ name }) => name);
  const [change, see] = [columnsWith('bg-success'), columnsWith('bg-warning')];
  const parts = [change.length && `Change ${change.join(', ')}.`, see.length && `See ${see.join(', ')}.`];
  return parts.filter(Boolean).join(' ') || 'No access';
}
