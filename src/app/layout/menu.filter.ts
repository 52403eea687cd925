import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { NgxPermissionsService } from 'ngx-permissions';

import type { MenuRule, SideMenu } from '@app/core/pages/side.menu';

/**
 * Returns a filter for what the signed-in user sees of a menu: entries that aren't hidden and that the user has a permission for,
 * if they need one, and groups with at least one such entry. Read in a computed signal, it follows the rules and the permissions.
 */
export function menuFilter(): (menus: SideMenu[]) => SideMenu[] {
  const store = inject(Store);
  const userPermissions = toSignal(inject(NgxPermissionsService).permissions$, { initialValue: {} });
  const results = new Map<MenuRule, Signal<ReturnType<MenuRule>>>();
  const resultOf = (rule: MenuRule) => {
    const result = results.get(rule) ?? store.selectSignal(rule);
    results.set(rule, result);
    return result();
  };
  const isVisible = ({ hide, permissions = [], path, submenus }: SideMenu) =>
    !hide &&
    !!(path || submenus?.length) &&
    (!permissions.length || permissions.some((name) => name in userPermissions()));

  const filterMenus = (menus: SideMenu[]): SideMenu[] =>
    menus
      .map((menu): SideMenu => Object.assign({}, menu, ...(menu.callbacks ?? []).map(resultOf)))
      .map((menu) => (menu.submenus ? { ...menu, submenus: filterMenus(menu.submenus) } : menu))
      .filter(isVisible);
  return filterMenus;
}
