import { inject } from '@angular/core';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Opens a side panel on what the back end has found. */
export function objectTree() {
  const panels = inject(PanelService);
  return (heading: string, object: unknown) =>
    panels.open(() => lazy(import('./object-tree-view.component')).then((m) => m.ObjectTreeViewComponent), {
      inputs: { heading, object },
    });
}
