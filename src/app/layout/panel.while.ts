import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Action, Store } from '@ngrx/store';

import type { PanelHandle } from '@brio/panel.service';

/** Shows a panel while a flag in the store is on, and turns the flag off when the user closes the panel. */
export function panelWhile(isOpen: (state: object) => boolean, turnOff: Action, open: () => PanelHandle): void {
  const store = inject(Store);
  let panel: PanelHandle | undefined;
  const close = () => {
    const shown = panel;
    panel = undefined;
    shown?.close();
  };
  inject(DestroyRef).onDestroy(close);
  store
    .select(isOpen)
    .pipe(takeUntilDestroyed())
    .subscribe((isOn) => {
      if (!isOn) return close();
      const opened = (panel = open());
      opened.closed.subscribe(() => {
        if (panel !== opened) return;
        panel = undefined;
        store.dispatch(turnOff);
      });
    });
}
