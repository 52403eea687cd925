import { Component, booleanAttribute, input } from '@angular/core';

import { FormatDatePipe } from './format-date.pipe';
import { FormatTimePipe } from './format-time.pipe';
import type { Moment } from './read.date';

/** When something happened, as shown in lists: the day, with the time below it. Phones only show the day. */
@Component({
  selector: 'app-moment',
  imports: [FormatDatePipe, FormatTimePipe],
  host: { '[class]': "inLine() ? 'flex items-baseline gap-2' : 'block'" },
  template: `
    {{ at() | formatDate }}
    <span class="text-sm text-ink-soft max-md:hidden" [class.block]="!inLine()">{{ at() | formatTime }}</span>
  `,
})
export class MomentComponent {
  readonly at = input.required<Moment>();
  /** Shows day and time side by side, for the dense lists of operators. */
  readonly inLine = input(false, { transform: booleanAttribute });
}
