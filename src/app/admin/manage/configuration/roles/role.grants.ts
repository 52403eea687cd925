import type { RoleGrant, RoleRecord } from '@app/domain/people/admin.service';
import type { TeamPermission } from '@app/core/permissions/client.team.permissions';

/** A permission ticked at one access level. */
export type Choice = RoleGrant & { entityType?: string };

/** A line in the list of permissions, below its parent. */
export interface PermissionLine {
  item: TeamPermission;
  depth: number;
  /** Access levels that can be ticked. */
  levels: string[];
}

export const levels = ['read', 'write'] as const;
const ALL = 'All';

export function isChosen(choices: readonly Choice[], id: number, accessLevel?: string): boolean {
  return choices.some((one) => one.id === id && (!accessLevel || one.accessLevel === accessLevel));
}

/** Returns a role's grants without duplicates. */
export function choicesOf({ permissions }: RoleRecord): Choice[] {
  return (permissions ?? []).reduce<Choice[]>(
    (held, { id, name, accessLevel, entityType }) =>
      isChosen(held, id, accessLevel) ? held : [...held, { id, name, accessLevel, entityType }],
    [],
  );
}

/** Ticks or unticks one level. Removing a permission's last level also removes everything below it. */
export function toggled(
  choices: readonly Choice[],
  catalogue: readonly TeamPermission[],
  { id, name, entityType }: TeamPermission,
  accessLevel: string,
): Choice[] {
  if (!isChosen(choices, id, accessLevel)) return [...choices, { id, name, accessLevel, entityType }];
  const left = choices.filter((one) => one.id !== id || one.accessLevel !== accessLevel);
  if (isChosen(left, id)) return left;
  const gone = new Set([id]);
  for (const parent of gone) for (const one of catalogue) if (one.parentId === parent) gone.add(one.id);
  return left.filter((one) => !gone.has(one.id));
}

/**
 * Returns every menu, the permissions directly below ticked ones, and whatever is ticked, as it couldn't be unticked otherwise.
 * Unusual levels in `held` stay listed, so that they can be ticked again.
 */
export function linesOf(
  choices: readonly Choice[],
  catalogue: readonly TeamPermission[],
  held: readonly Choice[] = [],
): PermissionLine[] {
  const line = (item: TeamPermission, depth: number): PermissionLine => {
    const own = [...choices, ...held].filter((one) => one.id === item.id);
    const others = own.map(({ accessLevel = 'read' }) => accessLevel);
    return { item, depth, levels: [...new Set([...levels, ...others])] };
  };
  const beneath = (parent: number, depth: number): PermissionLine[] =>
    catalogue
      .filter(({ parentId }) => parentId === parent)
      .flatMap((item) => {
        const below = beneath(item.id, depth + 1);
        return isChosen(choices, parent) || isChosen(choices, item.id) || below.length
          ? [line(item, depth), ...below]
          : [];
      });
  const tree = catalogue
    .filter(({ entityType }) => entityType === 'menu')
    .flatMap((menu) => [line(menu, 0), ...beneath(menu.id, 1)]);
  const strays = new Map(
    choices.filter(({ id }) => !tree.some(({ item }) => item.id === id)).map((one) => [one.id, one]),
  );
  return [...[...strays.values()].map((one) => line(one, 0)), ...tree];
}

const kinds = { menu: 'menus', submenu: 'submenus', tab: 'tabs' } as const;

/** Groups the choices by kind, as they're saved. */
export function grantsOf(choices: readonly Choice[]) {
  const grants: Record<'menus' | 'submenus' | 'tabs' | 'miscs', RoleGrant[]> = {
    menus: [],
    submenus: [],
    tabs: [],
    miscs: [],
  };
  for (const { entityType, id, name, accessLevel } of choices)
    grants[kinds[entityType as keyof typeof kinds] ?? 'miscs'].push({ id, name, accessLevel });
  return grants;
}

export const hasFullAccess = ({ permissions }: RoleRecord) => !!permissions?.some(({ name }) => name === ALL);

/** The colour for a role's access to a permission: full, read or none. */
export function getStatusColor(role: RoleRecord, { id }: TeamPermission) {
  const held = role.permissions?.filter((one) => one.id === id) ?? [];
  if (hasFullAccess(role) || held.some(({ accessLevel }) => accessLevel === 'write')) return 'bg-success';
  return held.some(({ accessLevel }) => accessLevel === 'read') ? 'bg-warning' : 'bg-danger';
}

/** Sums up a role's access in one line: "Change Clients, Orders. See Cases." */
export function accessText(role: RoleRecord, columns: readonly TeamPermission[]): string {
  const named = (colour: string) =>
    columns.filter((one) => getStatusColor(role, one) === colour).map(({ name }) => name);
  const [change, see] = [named('bg-success'), named('bg-warning')];
  const parts = [change.length && `Change ${change.join(', ')}.`, see.length && `See ${see.join(', ')}.`];
  return parts.filter(Boolean).join(' ') || 'No access';
}
