import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, NavigationSkippedCode, NavigationStart, Router } from '@angular/router';

/**
 * Runs when the page on show is asked for once more, by its menu entry or a notification. The router does nothing then, as
 * the address is the same, or leads on to the same; who pressed expects to see what is new.
 */
export function onOpenedAgain(read: () => unknown): void {
  const router = inject(Router);
  let before: string | undefined;
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) before = router.url;
    const isSkipped =
      event instanceof NavigationSkipped && event.code === NavigationSkippedCode.IgnoredSameUrlNavigation;
    if (isSkipped || (event instanceof NavigationEnd && event.urlAfterRedirects === before)) read();
  });
}
