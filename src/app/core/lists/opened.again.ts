import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, NavigationSkippedCode, NavigationStart, Router } from '@angular/router';

/**
 * Runs `reload` when the current page is opened again, by its menu entry or a notification. The router then does nothing, as the
 * address is the same or redirects to the same, but the user expects to see what's new.
 */
export function onOpenedAgain(reload: () => unknown): void {
  const router = inject(Router);
  let previousUrl: string | undefined;
  router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
    if (event instanceof NavigationStart) previousUrl = router.url;
    const isSkipped =
      event instanceof NavigationSkipped && event.code === NavigationSkippedCode.IgnoredSameUrlNavigation;
    if (isSkipped || (event instanceof NavigationEnd && event.urlAfterRedirects === previousUrl)) reload();
  });
}
