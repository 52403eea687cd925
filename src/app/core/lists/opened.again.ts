import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, NavigationSkippedCode, NavigationStart, Router } from '@angular/router';

/**
 * Runs `read` when the current page is opened again, by its menu entry or a notification. The router then does nothing, as the
 * address is the same or redirects to the same, but the user expects to see what's new.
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
