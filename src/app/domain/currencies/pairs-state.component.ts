/*
 * Chooses between three states in a fixed order: an error comes first, then a loaded query means
 * there is nothing to list, and otherwise a skeleton is shown. Trying again is left to the host.
 */
import { Component, input, output } from '@angular/core';

import type { PagedList } from '@app/core/lists/paged.list';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

import { BrioStateComponent } from '@brio/state.component';

/** Shown in place of a list of currency pairs that is loading, empty or failed to load. */
@Component({
  selector: 'app-pairs-state',
  imports: [BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @if (list().error; as reason) {
      <br-state
        class="min-h-0!"
        kind="failed"
        [heading]="name() + ' did not load'"
        [text]="reason"
        (action)="retry.emit()"
      />
    } @else if (list().loadedQuery) {
      <p class="rounded-lg bg-sunken/50 px-4 py-3 text-ink-soft">{{ emptyText() }}</p>
    } @else {
      <span role="status" class="sr-only">Loading</span>
      <br-skeleton class="h-24 w-full" />
    }
  `,
})
export class PairsStateComponent {
  /**
   * Its rows aren't examined, so the host must show this component only when there are none.
   */
  readonly list = input.required<PagedList<unknown, unknown>>();
  /**
   * Begins the heading "… did not load", so it needs a capital.
   */
  readonly name = input.required<string>();
  readonly emptyText = input.required<string>();
  readonly retry = output<void>();
}
