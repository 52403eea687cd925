import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';

/** How long to keep restoring the scroll position while a page loads, in milliseconds. */
const LONGEST_WAIT = 5000;

/** The sheet, and the table that scrolls inside it if the page is one long list. */
const scrollers = (sheet: Element) => [sheet, sheet.querySelector('br-table .overflow-auto')];

/**
 * New pages start at the top, and going back restores the scroll position. Browsers only do that for the window, but here the
 * sheet inside it scrolls.
 */
export function rememberScroll(sheet: () => Element): void {
  const router = inject(Router);
  const places = new Map<number | undefined, number[]>();
  let from = '';
  let before: number[] | undefined;
  let stop: (() => void) | undefined;
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) {
      from = pathOf(router.url);
      const tops = scrollers(sheet()).map((one) => one?.scrollTop ?? 0);
      places.set(router.lastSuccessfulNavigation()?.id, tops);
      before = places.get(event.restoredState?.navigationId);
    } else if (event instanceof NavigationEnd && pathOf(event.urlAfterRedirects) !== from) {
      stop?.();
      sheet().scrollTop = 0;
      stop = before?.some(Boolean) ? scrollOnceHighEnough(sheet(), before) : undefined;
    }
  });
}

const pathOf = (address: string) => address.split('?')[0];

/** Lists load after their page, which is too short until then. Stops as soon as the user scrolls or types. */
function scrollOnceHighEnough(sheet: Element, tops: readonly number[]): () => void {
  const end = new AbortController();
  const stop = () => end.abort();
  const scroll = () => {
    const isThere = scrollers(sheet).map((one, place) => {
      if (one) one.scrollTop = tops[place];
      return Math.abs((one?.scrollTop ?? 0) - tops[place]) < 1;
    });
    if (isThere.every(Boolean)) stop();
  };
  const growth = new MutationObserver(scroll);
  const timer = setTimeout(stop, LONGEST_WAIT);
  end.signal.addEventListener('abort', () => {
    growth.disconnect();
    clearTimeout(timer);
  });
  for (const name of ['wheel', 'touchstart', 'pointerdown', 'keydown'])
    sheet.addEventListener(name, stop, { signal: end.signal, passive: true });
  growth.observe(sheet, { childList: true, subtree: true });
  scroll();
  return stop;
}
