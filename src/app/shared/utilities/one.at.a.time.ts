import { Signal, inject, signal } from '@angular/core';

import { LoaderService } from '../services/loader.service';

export interface OneAtATime {
  readonly busy: Signal<boolean>;
  run(action: () => Promise<unknown>): Promise<void>;
}

/** Runs an action from the press to its answer. A second press in between does nothing. */
export function oneAtATime(): OneAtATime {
  const loader = inject(LoaderService);
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    async run(action) {
      if (busy()) return;
      busy.set(true);
      loader.setBusy();
      try {
        await action();
      } finally {
        busy.set(false);
        loader.unsetBusy();
      }
    },
  };
}
