import { Injector, Signal, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';

/** Field values by name. Empty fields have an empty text. */
export type Values = Record<string, unknown>;

/** Fields that are filled in automatically, and that the user can type into as well. */
export interface FilledFields {
  read(): Values;
  write(values: Values): void;
  /** The saved values. They're used, and nothing is worked out, while the source has its initial value. */
  saved?(): Values | undefined;
}

export interface Filled {
  /** Whether the values for the current source are still being worked out. */
  readonly pending: Signal<boolean>;
  /** Resolves once nothing is pending, so that a save can wait for it. */
  settled(): Promise<void>;
}

/**
 * Fills in fields that follow from another value, their source, such as a bank's name from its code. When the source changes, the
 * filled-in values are cleared and stale responses are dropped. Typed text stays until the source changes to one that has a value
 * for that field. A source that is only reloaded changes nothing.
 */
export function filled<G>(
  ground: () => G | undefined,
  workOut: (ground: G) => Observable<Values>,
  { read, write, saved }: FilledFields,
): Filled {
  const injector = inject(Injector);
  const wanted = computed(ground, { equal: isAlike });
  const reached = signal<G | undefined>(undefined);
  const pending = computed(() => wanted() !== reached());
  let first: G | undefined;
  let last: Values = {};

  /** The given values that are still in their fields. */
  const standing = (values: Values) => {
    const shown = read();
    return Object.entries(values).filter(([name, value]) => isAlike(shown[name], value));
  };

  toObservable(wanted)
    .pipe(
      switchMap((now, index) => {
        if (!index) first = now;
        write(Object.fromEntries(standing(last).map(([name]) => [name, ''])));
        last = {};
        if (now === undefined) return of(now);
        const before = read();
        const known = isAlike(now, first) && saved?.();
        return (known ? of(known) : workOut(now)).pipe(
          catchError(() => of<Values>({})),
          tap((found) => {
            const untouched = standing(before).map(([name]) => name);
            last = Object.fromEntries(Object.entries(found).filter(([name]) => untouched.includes(name)));
            write(last);
          }),
          map(() => now),
        );
      }),
      takeUntilDestroyed(),
    )
    .subscribe((now) => reached.set(now));

  return {
    pending,
    settled: () =>
      new Promise((resolve) => {
        const watch = effect(
          () => {
            if (pending()) return;
            watch.destroy();
            resolve();
          },
          { injector },
        );
      }),
  };
}

/** Compares by content, since a reloaded record is a different object. */
export function isAlike(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
