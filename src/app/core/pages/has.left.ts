import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ChangedMeanwhile } from '@app/core/requests/failure';

/** Whether the user has left this page or panel, or is on the way to another page: what is shown here goes unseen. */
export function hasLeft(): () => boolean {
  const page = inject(DestroyRef);
  const router = inject(Router);
  return () => page.destroyed || !!router.currentNavigation();
}

/** Before a question that comes after a wait: a press ends with its page. What this throws says so. */
export function pressEndsWithPage(): (record: string) => void {
  const isLeft = hasLeft();
  return (record) => {
    if (isLeft()) throw new ChangedMeanwhile(record, `You left ${record} before this began, so nothing was done.`);
  };
}
