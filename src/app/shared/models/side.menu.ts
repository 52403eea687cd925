import type { Store } from '@ngrx/store';

import type { IconName } from '@brio/icon-names';

/** An entry of the side menu, the same at every level. */
export interface SideMenu {
  title: string;
  /** The page's address. Absent for an entry that only opens its sub-entries. */
  path?: string;
  icon?: IconName;
  submenus?: SideMenu[];
  /** Permission names of which one is enough. Without them everybody sees the entry. */
  permissions?: string[];
  /** Called whenever the menu is built; they may set `hide` and `permissions`. */
  callbacks?: ((menu: SideMenu, store: Store) => void)[];
  hide?: boolean;
  selected?: boolean;
}
