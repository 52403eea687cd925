import { Component, computed, input } from '@angular/core';

/** The number of characters at the end that tell files apart, such as "-2.pdf". */
const END_LENGTH = 10;

/** The name of a file, shortened in the middle if it doesn't fit. */
@Component({
  selector: 'br-file-name',
  host: { class: 'inline-flex max-w-full min-w-0 whitespace-pre' },
  template: `<span class="truncate">{{ start() }}</span
    ><span class="shrink-0">{{ end() }}</span>`,
})
export class BrioFileNameComponent {
  readonly name = input.required<string>();

  protected readonly start = computed(() => this.name().slice(0, -END_LENGTH));
  protected readonly end = computed(() => this.name().slice(-END_LENGTH));
}
