import { Signal, computed, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { delay, distinctUntilChanged, of, skip, switchMap, tap } from 'rxjs';

/**
 * Calls `search` once the user pauses typing. Returns whether a search is still to come, as the results so far belong to an older
 * text.
 */
export function onSearch(typed: Signal<string>, search: (text: string) => void): Signal<boolean> {
  const searchedText = signal<string | undefined>(undefined);
  toObservable(typed)
    .pipe(
      tap((text) => searchedText() ?? searchedText.set(text)),
      skip(1),
      // Unlike `debounceTime`, this drops the text that was typed just before the page was left.
      switchMap((text) => of(text).pipe(delay(500))),
      tap((text) => searchedText.set(text)),
      distinctUntilChanged(),
      takeUntilDestroyed(),
    )
    .subscribe(search);
  return computed(() => !!typed() && searchedText() !== undefined && typed() !== searchedText());
}
