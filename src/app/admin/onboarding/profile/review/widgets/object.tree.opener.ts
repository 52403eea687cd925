import { inject } from '@angular/core';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Opens a side panel with data from the back end. */
export function objectTreeOpener() {
  const panels = inject(PanelService);
  return (heading: string, object: unknown) =>
    panels.open(() => lazy(import('./object-tree-view.component')).then((m) => m.ObjectTreeViewComponent), {
      inputs: { heading, object },
    });
}
