import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ConflictError } from '@app/core/requests/failure';

/** Whether the user has left this page or panel, or is on the way to another page, so that nothing shown here would be seen. */
export function watchPageLeave(): () => boolean {
  const destroyRef = inject(DestroyRef);
  const router = inject(Router);
  return () => destroyRef.destroyed || !!router.currentNavigation();
}

/**
 * The same for a service, which outlives the pages it works for. Call the returned function when the user clicks: it returns the
 * check.
 */
export function pageLeaveWatcher(): () => () => boolean {
  const router = inject(Router);
  return () => {
    const page = router.lastSuccessfulNavigation();
    return () => !!router.currentNavigation() || router.lastSuccessfulNavigation() !== page;
  };
}

/** Returns a check to call after waiting and before the next question. It throws if the user has left the page. */
export function pageLeaveGuard(): (record: string) => void {
  const hasLeftPage = watchPageLeave();
  return (record) => {
    if (hasLeftPage()) throw new ConflictError(record, `You left ${record} before this began, so nothing was done.`);
  };
}
