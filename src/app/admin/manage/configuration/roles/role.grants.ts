import type { RoleGrant, RoleRecord } from '@app/domain/people/admin.service';
import type { TeamPermission } from '@app/core/permissions/client.team.permissions';

/** One permission at one level, as it is ticked. */
export type Choice = RoleGrant & { entityType?: string };

/** One line of the list of permissions, below the one it belongs to. */
export interface PermissionLine {
  item: TeamPermission;
  depth: number;
  /** Those that can be ticked. */
  levels: string[];
}

export const levels = ['read', 'write'] as const;
const ALL = 'All';

export function isChosen(choices: readonly Choice[], id: number, accessLevel?: string): boolean {
  return choices.some((one) => one.id === id && (!accessLevel || one.accessLevel === accessLevel));
}

/** What a role holds, each grant once. */
export function choicesOf({ permissions }: RoleRecord): Choice[] {
  return (permissions ?? []).reduce<Choice[]>(
    (held, { id, name, accessLevel, entityType }) =>
      isChosen(held, id, accessLevel) ? held : [...held, { id, name, accessLevel, entityType }],
    [],
  );
}

/** Ticks or unticks. With the last level of a permission, all goes that lies beneath it. */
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
 * Every menu, what lies beneath ticked ones, and whatever is ticked: else it could never be taken away. A level of its
 * own that the role `held` can be given back.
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

/** The choices as they are saved, by kind. */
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

/** How a role stands to a permission: full, read or no access. */
export function getStatusColor(role: RoleRecord, { id }: TeamPermission) {
  const held = role.permissions?.filter((one) => one.id === id) ?? [];
  if (hasFullAccess(role) || held.some(({ accessLevel }) => accessLevel === 'write')) return 'bg-success';
  return held.some(({ accessLevel }) => accessLevel === 'read') ? 'bg-warning' : 'bg-danger';
}

/** What a role may do, in a line: "Change Clients, Orders. See Cases." */
export function accessText(role: RoleRecord, columns: readonly TeamPermission[]): string {
  const named = (colour: string) =>
    columns.filter((one) => getStatusColor(role, one) === colour).map(({ name }) => name);
  const [change, see] = [named('bg-success'), named('bg-warning')];
  const parts = [change.length && `Change ${change.join(', ')}.`, see.length && `See ${see.join(', ')}.`];
  return parts.filter(Boolean).join(' ') || 'No access';
}
