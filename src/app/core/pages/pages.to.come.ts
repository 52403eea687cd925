import type { CanActivateFn, Routes } from '@angular/router';

import { NotAvailableComponent } from './not-available.component';
import type { SideMenu } from './side.menu';

/** Routes for the pages of a menu that an area does not have yet. They stand last, so that a real page comes first. */
export function pagesToCome(area: string, menus: SideMenu[], guard: (permissions: string[]) => CanActivateFn): Routes {
  return menus.flatMap(({ title, path, permissions, submenus = [] }) => {
    const below = pagesToCome(area, submenus, guard);
    if (!path?.startsWith(area)) return below;
    const canActivate = permissions ? [guard(permissions)] : [];
    return [{ path: path.slice(area.length), title, canActivate, component: NotAvailableComponent }, ...below];
  });
}
