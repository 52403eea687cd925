import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { NgxPermissionsService } from 'ngx-permissions';

import type { MenuRule, SideMenu } from '@app/core/pages/side.menu';

/**
 * Returns a filter for what the signed-in user sees of a menu: entries that aren't hidden and need no permission or a held one,
 * and groups with at least one such entry. Read in a computed signal, it follows the rules and the permissions.
 */
export function menuView(): (menus: SideMenu[]) => SideMenu[] {
  const store = inject(Store);
  const held = toSignal(inject(NgxPermissionsService).permissions$, { initialValue: {} });
  const answers = new Map<MenuRule, Signal<ReturnType<MenuRule>>>();
  const answerOf = (rule: MenuRule) => {
    const answer = answers.get(rule) ?? store.selectSignal(rule);
    answers.set(rule, answer);
    return answer();
  };
  const isOpen = ({ hide, permissions = [], path, submenus }: SideMenu) =>
    !hide && !!(path || submenus?.length) && (!permissions.length || permissions.some((name) => name in held()));

  const view = (menus: SideMenu[]): SideMenu[] =>
    menus
      .map((menu): SideMenu => Object.assign({}, menu, ...(menu.callbacks ?? []).map(answerOf)))
      .map((menu) => (menu.submenus ? { ...menu, submenus: view(menu.submenus) } : menu))
      .filter(isOpen);
  return view;
}
