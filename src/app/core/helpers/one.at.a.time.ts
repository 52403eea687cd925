import { Signal, signal } from '@angular/core';

export interface OneAtATime {
  /** Whether an action is running, for the button that shows it. */
  readonly busy: Signal<boolean>;
  run(action: () => Promise<unknown>): Promise<void>;
}

/** Runs one action at a time. Clicks while it's running do nothing. */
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

declare const snapshot: unique symbol;

/** A page's form as it was when the user clicked. Only `snapshotRunner` creates it, for actions that accept nothing else. */
export type FormSnapshot<T> = Readonly<T> & { readonly [snapshot]: true };

export interface SnapshotRunner<T> {
  readonly busy: Signal<boolean>;
  run(action: (form: FormSnapshot<T>) => Promise<unknown>): Promise<void>;
}

/**
 * Like `oneAtATime`, for a page whose form may change while a question is open or an action is running. The question, the code
 * and the request all get the same copy of the form, taken at the click.
 */
export function snapshotRunner<T extends object>(readForm: () => T): SnapshotRunner<T> {
  const { busy, run } = oneAtATime();
  // eslint-disable-next-line no-restricted-syntax -- the only place that takes it
  return { busy, run: (action) => run(() => action(Object.freeze({ ...readForm() }) as FormSnapshot<T>)) };
}
