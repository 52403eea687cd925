import { Signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime, distinctUntilChanged, skip } from 'rxjs';

/** Hands on what is typed into a search box, once the typing has paused. */
export function onSearch(typed: Signal<string>, search: (text: string) => void): void {
  toObservable(typed).pipe(skip(1), debounceTime(500), distinctUntilChanged(), takeUntilDestroyed()).subscribe(search);
}
