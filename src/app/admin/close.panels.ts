import { inject } from '@angular/core';
import { type CanActivateChildFn, type CanDeactivateFn, GuardsCheckEnd, Router } from '@angular/router';

import { PanelService } from '@brio/panel.service';
import { Unsaved } from '@brio/unsaved';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** Closes all panels when the page changes, as they are about a record of the previous page. */
export function closePanelsOnPageChange(): void {
  const [router, panels] = [inject(Router), inject(PanelService)];
  router.events.subscribe((event) => {
    if (!(event instanceof GuardsCheckEnd) || !event.shouldActivate || !router.url.startsWith('/admin')) return;
    if (pathOf(event.urlAfterRedirects) !== pathOf(router.url)) panels.closeAll();
  });
}

/** Asks before unsaved changes are lost on the way to another admin page. */
export const confirmLeavingPage: CanActivateChildFn = () => inject(Unsaved).confirmLeave();

/** Asks before the admin area is left with unsaved changes, but not when the session ends. */
export const confirmLeavingAdmin: CanDeactivateFn<unknown> = (_page, _route, _from, to) =>
  to.url.startsWith('/auth/') || inject(Unsaved).confirmLeave();
