import { inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';

import { PanelService } from '@brio/panel.service';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** Panels are about the record of the page under them. They must not stand over the next one. */
export function closePanelsWithTheirPage(): void {
  const [router, panels] = [inject(Router), inject(PanelService)];
  router.events.subscribe((event) => {
    if (!(event instanceof NavigationStart) || !router.url.startsWith('/admin')) return;
    if (pathOf(event.url) !== pathOf(router.url)) panels.closeAll();
  });
}
