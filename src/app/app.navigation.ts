import { inject } from '@angular/core';
import type { NavigationError } from '@angular/router';

import { ToasterService } from './core/notices/toaster.service';
import { SORRY, messageOf } from './core/requests/failure';

const KEY = 'startedAnew';

/**
 * Opens a page whose code has not arrived. The browser remembers that of each file, also where another one needs it, so
 * that only a new start of the application helps.
 */
export async function openAnew({ error, url }: Pick<NavigationError, 'error' | 'url'>): Promise<void> {
  if (!/dynamically imported module/.test(`${error}`)) return;
  const toaster = inject(ToasterService);
  const answer = await fetch(document.baseURI, { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (!answer) return toaster.error(messageOf({ status: 0 }));
  // One that has not helped is not repeated for ever.
  if (Date.now() - Number(sessionStorage.getItem(KEY)) < 20_000) return toaster.error(SORRY);
  sessionStorage.setItem(KEY, `${Date.now()}`);
  location.assign(url);
}
