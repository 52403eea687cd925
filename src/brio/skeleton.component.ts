import { Component, computed, input, numberAttribute } from '@angular/core';

/**
 * A grey placeholder for content that is loading. Its size comes from its classes: `<br-skeleton class="h-3 w-28" />`.
 * With `rows` it looks like a list.
 */
@Component({
  selector: 'br-skeleton',
  host: { class: 'block animate-pulse', '[class]': "rows() ? '' : 'rounded-sm bg-sunken'" },
  template: `
    @if (rows()) {
      <span role="status" class="sr-only">Loading</span>
    }
    @for (row of rowIndexes(); track row) {
      <div class="flex h-row items-center gap-3 border-b border-line last:border-0">
        <span class="size-9 shrink-0 rounded-full bg-sunken"></span>
        <span class="flex flex-1 flex-col gap-2">
          <span class="h-3 w-28 rounded-sm bg-sunken"></span>
          <span class="h-2.5 w-20 rounded-sm bg-sunken"></span>
        </span>
        <span class="h-3 w-16 rounded-sm bg-sunken"></span>
      </div>
    }
  `,
})
export class BrioSkeletonComponent {
  readonly rows = input(0, { transform: numberAttribute });

  protected readonly rowIndexes = computed(() => Array.from({ length: this.rows() }, (_, index) => index));
}
