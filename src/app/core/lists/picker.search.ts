/*
 * Passes typed text through `onSearch` into `text`, whose changes make the resource call `search`,
 * while the computed signals expose the outcome. Create it in an injection context, which
 * `onSearch` and `rxResource` need.
 */
import { type Signal, computed, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import { onSearch } from './on.search';
import type { PageRows } from '@app/core/requests/responses';

/** The options of a searchable select: none at first, then the results for the latest text. */
export class PickerSearch<T> {
  readonly typed = signal('');
  private readonly text = signal<string | undefined>(undefined);
  private readonly results = rxResource({
    params: () => this.text(),
    stream: ({ params }) => this.search(params),
  });
  private readonly isTyping: Signal<boolean>;
  /**
   * Typing covers the pause before the request, `isLoading` the request itself.
   */
  readonly loading = computed(() => this.isTyping() || this.results.isLoading());
  readonly failed = computed(() => !!this.results.error());
  /**
   * `value()` throws after a failure, hence the check first.
   */
  readonly list = computed(() => (this.results.hasValue() ? [...this.results.value()] : []));

  constructor(
    private readonly search: (text: string) => Observable<PageRows<T>>,
    minLength = 1,
  ) {
    // With a `minLength` of 2, ' a ' trims to one character, so `text` becomes `undefined` and the
    // resource goes idle without options.
    this.isTyping = onSearch(this.typed, (text) =>
      this.text.set(text.trim().length < minLength ? undefined : text.trim()),
    );
  }
}
