import { inject } from '@angular/core';
import { type CanActivateChildFn, type CanDeactivateFn, GuardsCheckEnd, Router } from '@angular/router';

import { PanelService } from '@brio/panel.service';
import { Unsaved } from '@brio/unsaved';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** Panels are about the record of the page under them. They must not stand over the next one. */
export function closePanelsWithTheirPage(): void {
  const [router, panels] = [inject(Router), inject(PanelService)];
  router.events.subscribe((event) => {
    if (!(event instanceof GuardsCheckEnd) || !event.shouldActivate || !router.url.startsWith('/admin')) return;
    if (pathOf(event.urlAfterRedirects) !== pathOf(router.url)) panels.closeAll();
  });
}

/** Asks before text that is half typed about one record is lost on the way to the next page. */
export const asksOnTheWay: CanActivateChildFn = () => inject(Unsaved).confirmLeave();

/** Asks nothing on the way out of the session. */
export const asksBeforeLeaving: CanDeactivateFn<unknown> = (_page, _route, _from, to) =>
  to.url.startsWith('/auth/') || inject(Unsaved).confirmLeave();
