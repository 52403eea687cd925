import { Injector, Signal, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, catchError, map, of, switchMap, tap } from 'rxjs';

/** Field values by name. Empty fields have an empty text. */
export type Values = Record<string, unknown>;

/** Fields that are filled in automatically, and that the user can type into as well. */
export interface AutoFilledFields {
  read(): Values;
  write(values: Values): void;
  /** The saved values. They're used, and nothing is worked out, while the source has its initial value. */
  saved?(): Values | undefined;
}

export interface AutoFill {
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
export function autoFill<Source>(
  source: () => Source | undefined,
  lookUp: (source: Source) => Observable<Values>,
  { read, write, saved }: AutoFilledFields,
): AutoFill {
  const injector = inject(Injector);
  const currentSource = computed(source, { equal: isAlike });
  const filledSource = signal<Source | undefined>(undefined);
  const pending = computed(() => currentSource() !== filledSource());
  let initialSource: Source | undefined;
  let filledValues: Values = {};

  /** The given values that are still in their fields. */
  const stillShown = (values: Values) => {
    const shown = read();
    return Object.entries(values).filter(([name, value]) => isAlike(shown[name], value));
  };

  toObservable(currentSource)
    .pipe(
      switchMap((newSource, index) => {
        if (!index) initialSource = newSource;
        write(Object.fromEntries(stillShown(filledValues).map(([name]) => [name, ''])));
        filledValues = {};
        if (newSource === undefined) return of(newSource);
        const valuesBefore = read();
        const savedValues = isAlike(newSource, initialSource) && saved?.();
        return (savedValues ? of(savedValues) : lookUp(newSource)).pipe(
          catchError(() => of<Values>({})),
          tap((newValues) => {
            const untouched = stillShown(valuesBefore).map(([name]) => name);
            filledValues = Object.fromEntries(Object.entries(newValues).filter(([name]) => untouched.includes(name)));
            write(filledValues);
          }),
          map(() => newSource),
        );
      }),
      takeUntilDestroyed(),
    )
    .subscribe((newSource) => filledSource.set(newSource));

  return {
    pending,
    settled: () =>
      new Promise((resolve) => {
        const watcher = effect(
          () => {
            if (pending()) return;
            watcher.destroy();
            resolve();
          },
          { injector },
        );
      }),
  };
}

/** Compares by content, since a reloaded record is a different object. */
export function isAlike(first: unknown, second: unknown): boolean {
  return JSON.stringify(first) === JSON.stringify(second);
}
