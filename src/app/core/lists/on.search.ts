import { Signal, computed, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, distinctUntilChanged, skip, tap } from 'rxjs';

/**
 * Hands on what is typed into a search box, once the typing has paused. Until then it tells that a search is to come:
 * what was found so far answers an older text.
 */
export function onSearch(typed: Signal<string>, search: (text: string) => void): Signal<boolean> {
  const handed = signal<string | undefined>(undefined);
  toObservable(typed)
    .pipe(
      tap((text) => handed() ?? handed.set(text)),
      skip(1),
      debounceTime(500),
      tap((text) => handed.set(text)),
      distinctUntilChanged(),
      takeUntilDestroyed(),
    )
    .subscribe(search);
  return computed(() => !!typed() && handed() !== undefined && typed() !== handed());
}
