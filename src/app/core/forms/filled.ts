import { Injector, Signal, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';

/** What stands in fields, by their names; an empty text in one that is empty. */
export type Values = Record<string, unknown>;

/** Fields that the user can type into as well. */
export interface FilledFields {
  read(): Values;
  write(values: Values): void;
  /** What was saved with the first ground, which is not worked out again. */
  saved?(): Values | undefined;
}

export interface Filled {
  /** Nobody knows yet what follows from the present ground. */
  readonly pending: Signal<boolean>;
  /** A save waits for it. */
  settled(): Promise<void>;
}

/**
 * Fills fields in for the user from their ground, such as the name of a bank from its code. What was filled in goes as
 * soon as the ground is another one, and a late answer with it. What was typed stays, until something else follows from
 * a new ground. A ground that is only read anew changes nothing.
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

/** Whether two grounds say the same, though one of them was read anew. */
export function isAlike(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
