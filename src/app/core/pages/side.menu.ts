import type { IconName } from '@brio/icon-names';

/** Overrides parts of an entry depending on the application's state. As a selector, it keeps the entry current. */
export type MenuRule = (state: Record<string, any>) => Pick<SideMenu, 'hide' | 'permissions'>;

/** An entry of a side menu, at any level. */
export interface SideMenu {
  title: string;
  /** The entry's name in analytics, if it differs from the title. */
  event?: string;
  /** The page's address. Missing if the entry only opens its submenu. */
  path?: string;
  icon?: IconName;
  submenus?: SideMenu[];
  /** Any one of these permissions is enough. Without them, everyone sees the entry. */
  permissions?: string[];
  callbacks?: MenuRule[];
  hide?: boolean;
}
