import { Component, booleanAttribute, input } from '@angular/core';

import { FormatDatePipe } from './format-date.pipe';
import { FormatTimePipe } from './format-time.pipe';
import type { Moment } from './read.date';

/** When something happened, as lists show it: the day, below it the time. On a phone the day alone. */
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
  /** Day and time beside each other, in the dense lists of operators. */
  readonly inLine = input(false, { transform: booleanAttribute });
}
