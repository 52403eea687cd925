import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationSkipped, NavigationSkippedCode, Router } from '@angular/router';
import { filter } from 'rxjs';

/**
 * Runs when the page on show is asked for once more, by its menu entry or a notification. The router does nothing then, as
 * the address is the same; who pressed expects to see what is new.
 */
export function onOpenedAgain(read: () => unknown): void {
  const isSameAddress = (event: unknown) =>
    event instanceof NavigationSkipped && event.code === NavigationSkippedCode.IgnoredSameUrlNavigation;
  inject(Router)
    .events.pipe(filter(isSameAddress), takeUntilDestroyed())
    .subscribe(() => read());
}
