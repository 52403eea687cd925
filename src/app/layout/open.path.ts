/*
 * Works out which menu entry the current address belongs to, as a signal that follows finished
 * navigations and changes of the menus alike.
 */
import { Signal, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, map } from 'rxjs';

import type { SideMenu } from '@app/core/pages/side.menu';

/** The path of the menu entry whose page is open, or a page below it. */
export function openPath(menus: () => SideMenu[]): Signal<string | undefined> {
  const router = inject(Router);
  const address = toSignal(
    router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => router.url),
    ),
    { initialValue: router.url },
  );
  return computed(() => findOpenPath(menus(), address()));
}

export function findOpenPath(tree: SideMenu[], url: string): string | undefined {
  const [page] = url.split('?');
  // The slash added on both sides makes whole segments match, so /platform/cards covers
  // /platform/cards/7 but not /platform/cards-old. The longest match wins:
  // /platform/transactions/send-money beats /platform/transactions.
  return pathsOf(tree)
    .filter((path) => `${page}/`.startsWith(`${path}/`))
    .sort((a, b) => b.length - a.length)[0];
}

function pathsOf(tree: SideMenu[]): string[] {
  return tree.flatMap(({ path, submenus = [] }) => [...(path ? [path] : []), ...pathsOf(submenus)]);
}
