import { Component, input } from '@angular/core';

import { FormatDatePipe } from './format-date.pipe';
import { FormatTimePipe } from './format-time.pipe';
import type { Moment } from './read.date';

/** When something happened, as lists show it: the day, below it the time. On a phone the day alone. */
@Component({
  selector: 'app-moment',
  imports: [FormatDatePipe, FormatTimePipe],
  host: { class: 'block' },
  template: `
    {{ at() | formatDate }}
    <span class="block text-sm text-ink-soft max-md:hidden">{{ at() | formatTime }}</span>
  `,
})
export class MomentComponent {
  readonly at = input.required<Moment>();
}
