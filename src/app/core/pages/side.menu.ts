import type { IconName } from '@brio/icon-names';

/** What the state of the application says of an entry: a selector, so that the entry follows it. */
export type MenuRule = (state: Record<string, any>) => Pick<SideMenu, 'hide' | 'permissions'>;

/** An entry of a side menu, the same at every level. */
export interface SideMenu {
  title: string;
  /** What analytics call it, where that is not its title. */
  event?: string;
  /** The page's address. Absent for an entry that only opens its sub-entries. */
  path?: string;
  icon?: IconName;
  submenus?: SideMenu[];
  /** Permission names of which one is enough. Without them everybody sees the entry. */
  permissions?: string[];
  callbacks?: MenuRule[];
  hide?: boolean;
}
