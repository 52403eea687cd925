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

declare const pressed: unique symbol;

/** The form of a desk as it was at a press. Only `snapshotRunner` gives it, and the actions of a desk take no other. */
export type FormSnapshot<T> = Readonly<T> & { readonly [pressed]: true };

export interface Press<T> {
  readonly busy: Signal<boolean>;
  run(action: (taken: FormSnapshot<T>) => Promise<unknown>): Promise<void>;
}

/**
 * The same for a desk, whose form stays open while a question waits or an action runs: question, code and request get one
 * copy of the form, taken at the press.
 */
export function snapshotRunner<T extends object>(take: () => T): Press<T> {
  const { busy, run } = oneAtATime();
  // eslint-disable-next-line no-restricted-syntax -- the only place that takes it
  return { busy, run: (action) => run(() => action(Object.freeze({ ...take() }) as FormSnapshot<T>)) };
}
