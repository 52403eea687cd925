import type { TeamPermission } from '@app/core/permissions/client.team.permissions';

/** One permission of a screen, with an option for each access level. */
export interface PermissionRow {
  id: number;
  name: string;
  entityType?: string;
  controls: TeamPermission[];
}

export interface PermissionScreen extends TeamPermission {
  isBeta: boolean;
  childPermissions: PermissionRow[];
}

const BUTTON = 'button';
const permissionsWithApproval = ['Make Payment To Account', 'Make Payment To Another Business'];
const betaScreens = ['Cards', 'Collect Payment'];
const levels = ['read', 'approve', 'write', 'write_approve'];

/** The name of an option's form control. */
export function getFormattedFieldName(
  { id, entityType, name, accessLevel }: TeamPermission,
  level = accessLevel,
): string {
  return [id, entityType, name, level].join('_');
}

export function isBeta(screenName: string): boolean {
  return betaScreens.includes(screenName);
}

/** Groups what a company can grant to its team by screen. A screen without child permissions gets one row for itself. */
export function screensOf(available: readonly TeamPermission[]): PermissionScreen[] {
  const screens = Map.groupBy(
    available.filter(({ parentId }) => !parentId),
    ({ id }) => id,
  );
  return [...screens.values()].map((entries) => {
    const [screen] = entries;
    const children = available.filter(({ parentId }) => parentId === screen.id);
    return { ...screen, isBeta: isBeta(screen.name), childPermissions: rowsOf(children.length ? children : entries) };
  });
}

/** Whether a role has an option. If it holds a permission at several levels, only the highest one counts. */
export function isGranted(option: TeamPermission, rolePermissions: readonly TeamPermission[]): boolean {
  const nameWithoutLevel = getFormattedFieldName(option, '');
  const grantedLevels = rolePermissions
    .filter((entry) => getFormattedFieldName(entry, '') === nameWithoutLevel)
    .map((entry) => entry.accessLevel);
  const hasBoth = needsApproval(option) && grantedLevels.includes('write') && grantedLevels.includes('approve');
  const highest = hasBoth ? 'write_approve' : levels.findLast((level) => grantedLevels.includes(level));
  return !!highest && option.accessLevel === highest;
}

/** The option with the highest access level. */
export function highestOption({ controls }: PermissionRow): TeamPermission {
  return controls.reduce((highest, option) => (rank(option) > rank(highest) ? option : highest));
}

function rowsOf(children: TeamPermission[]): PermissionRow[] {
  return [...Map.groupBy(children, ({ name }) => name).values()].map((entries) => {
    const [first] = entries;
    const { id, name, entityType } = first;
    const options = [
      ...(entityType !== BUTTON && first.accessLevel === 'write' ? [{ ...first, accessLevel: 'read' }] : []),
      ...entries,
      ...(needsApproval(first) ? [{ ...first, accessLevel: 'write_approve' }] : []),
    ];
    const distinct = new Map(options.map((option) => [getFormattedFieldName(option), option]));
    return { id, name, entityType, controls: [...distinct.values()] };
  });
}

function needsApproval({ name, entityType }: TeamPermission): boolean {
  return entityType === BUTTON && permissionsWithApproval.includes(name);
}

function rank({ accessLevel }: TeamPermission): number {
  return levels.indexOf(accessLevel ?? '');
}
