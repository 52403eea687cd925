/*
 * Renders a list of requirements, each with a tick or an empty circle, and repeats the state as
 * text for screen readers.
 */
import { Component, input } from '@angular/core';

import { BrioIconComponent } from '@brio/icon.component';

/**
 * The text also identifies the row, so it should be unique within a list. A new object with the
 * same text updates its row in place.
 */
export interface Check {
  text: string;
  met: boolean;
}

/** Requirements for what is being typed, each shown as met or missing. */
@Component({
  selector: 'app-checklist',
  imports: [BrioIconComponent],
  host: { role: 'list', class: 'grid gap-x-4 gap-y-1 text-sm' },
  template: `
    @for (check of checks(); track check.text) {
      <div role="listitem" class="flex items-center gap-1.5" [class]="check.met ? 'text-success' : 'text-ink-soft'">
        @if (check.met) {
          <br-icon name="check_circle-fill" class="size-4!" />
        } @else {
          <span class="m-px size-3.5 shrink-0 rounded-full border border-line-strong"></span>
        }
        <span
          >{{ check.text }}<span class="sr-only">, {{ check.met ? 'met' : 'missing' }}</span></span
        >
      </div>
    }
  `,
})
export class ChecklistComponent {
  readonly checks = input.required<readonly Check[]>();
}
