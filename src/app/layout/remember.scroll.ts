import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';

/** How long to keep restoring the scroll position while a page loads, in milliseconds. */
const MAX_RESTORE_TIME = 5000;

/** The page, and the table that scrolls inside it if the page is one long list. */
const scrollAreas = (page: Element) => [page, page.querySelector('br-table .overflow-auto')];

/**
 * New pages start at the top, and going back restores the scroll position. Browsers only do that for the window, but here
 * the page scrolls inside it.
 */
export function rememberScroll(page: () => Element): void {
  const router = inject(Router);
  const positionsByNavigation = new Map<number | undefined, number[]>();
  let previousPath = '';
  let savedPositions: number[] | undefined;
  let stopRestoring: (() => void) | undefined;
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) {
      previousPath = pathOf(router.url);
      const positions = scrollAreas(page()).map((area) => area?.scrollTop ?? 0);
      positionsByNavigation.set(router.lastSuccessfulNavigation()?.id, positions);
      savedPositions = positionsByNavigation.get(event.restoredState?.navigationId);
    } else if (event instanceof NavigationEnd && pathOf(event.urlAfterRedirects) !== previousPath) {
      stopRestoring?.();
      page().scrollTop = 0;
      stopRestoring = savedPositions?.some(Boolean) ? restorePositions(page(), savedPositions) : undefined;
    }
  });
}

const pathOf = (address: string) => address.split('?')[0];

/** Lists load after their page, which is too short until then. Stops as soon as the user scrolls or types. */
function restorePositions(page: Element, positions: readonly number[]): () => void {
  const controller = new AbortController();
  const stop = () => controller.abort();
  const restore = () => {
    const areRestored = scrollAreas(page).map((area, index) => {
      if (area) area.scrollTop = positions[index];
      return Math.abs((area?.scrollTop ?? 0) - positions[index]) < 1;
    });
    if (areRestored.every(Boolean)) stop();
  };
  const observer = new MutationObserver(restore);
  const timer = setTimeout(stop, MAX_RESTORE_TIME);
  controller.signal.addEventListener('abort', () => {
    observer.disconnect();
    clearTimeout(timer);
  });
  for (const name of ['wheel', 'touchstart', 'pointerdown', 'keydown'])
    page.addEventListener(name, stop, { signal: controller.signal, passive: true });
  observer.observe(page, { childList: true, subtree: true });
  restore();
  return stop;
}
