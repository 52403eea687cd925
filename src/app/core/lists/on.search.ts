import { Signal, computed, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, of, skip, switchMap, tap, timer } from 'rxjs';

/**
 * Calls `search` once the user pauses typing, or immediately if the text was cleared. Returns whether a search is still to come,
 * as the results so far belong to an older text.
 */
export function onSearch(typed: Signal<string>, search: (text: string) => void): Signal<boolean> {
  const searchedText = signal<string | undefined>(undefined);
  toObservable(typed)
    .pipe(
      tap((text) => searchedText() ?? searchedText.set(text)),
      skip(1),
      // Unlike `debounceTime`, this drops the text that was typed just before the page was left.
      switchMap((text) => (text ? timer(500).pipe(map(() => text)) : of(text))),
      tap((text) => searchedText.set(text)),
      distinctUntilChanged(),
      takeUntilDestroyed(),
    )
    .subscribe(search);
  return computed(() => !!typed() && searchedText() !== undefined && typed() !== searchedText());
}
