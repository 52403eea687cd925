import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';

/** Whether the user has left this page or panel, or is on the way to another page: what is shown here goes unseen. */
export function hasLeft(): () => boolean {
  const page = inject(DestroyRef);
  const router = inject(Router);
  return () => page.destroyed || !!router.currentNavigation();
}
