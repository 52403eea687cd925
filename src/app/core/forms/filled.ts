import { Injector, Signal, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';

/** What stands in fields, by their names; an empty text in one that is empty. */
export type Values = Record<string, unknown>;

/** Fields that the user can type into as well. */
export interface FilledFields {
  read(): Values;
  write(values: Values): void;
  /** The values as they were saved. They hold, and nothing is worked out, while the ground is the one at the start. */
  saved?(): Values | undefined;
}

export interface Filled {
  /** The values for the present ground are still being worked out. */
  readonly pending: Signal<boolean>;
  /** For a save to wait until they are. */
  settled(): Promise<void>;
}

/**
 * Fills in fields that follow from something else, their ground: the name of a bank from its code. Once the ground changes,
 * what was filled in is cleared, and a late answer is dropped. What the user typed stays, unless the new ground has a value
 * for that field. A ground that is only loaded again changes nothing.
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

  /** Those of the values that stand in their fields. */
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

/** Compares by content, since a record that is loaded again is another object. */
export function isAlike(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
