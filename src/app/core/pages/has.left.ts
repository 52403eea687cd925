import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ConflictError } from '@app/core/requests/failure';

/** Whether the user has left this page or panel, or is on the way to another page: what is shown here goes unseen. */
export function watchPageLeave(): () => boolean {
  const page = inject(DestroyRef);
  const router = inject(Router);
  return () => page.destroyed || !!router.currentNavigation();
}

/** To call after a wait, before the next question: it throws if the user has left the page where the press was. */
export function pressEndsWithPage(): (record: string) => void {
  const isLeft = watchPageLeave();
  return (record) => {
    if (isLeft()) throw new ConflictError(record, `You left ${record} before this began, so nothing was done.`);
  };
}
