import { Signal, signal } from '@angular/core';

export interface OneAtATime {
  /** For the button that shows the action under way. */
  readonly busy: Signal<boolean>;
  run(action: () => Promise<unknown>): Promise<void>;
}

/** Runs an action from the press to its answer. A second press in between does nothing. */
export function oneAtATime(): OneAtATime {
  const busy = signal(false);
  return {
    busy: busy.asReadonly(),
    async run(action) {
      if (busy()) return;
      busy.set(true);
      try {
        await action();
      } finally {
        busy.set(false);
      }
    },
  };
}
