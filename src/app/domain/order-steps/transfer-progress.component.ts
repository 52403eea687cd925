/*
 * Draws a transfer as a list of steps, each with a round icon, a title and a text. The caller
 * works out the rows, and the component only looks up how each row's mark is shown. The list is
 * hidden when there are no rows.
 */
import { Component, input } from '@angular/core';

import { SanitizeHtmlPipe } from '@app/core/format/sanitize-html.pipe';
import { BrioIconComponent } from '@brio/icon.component';
import type { Progress } from './transfer.progress';

/**
 * Needs a key for each value of `Progress.mark`, since the template has no fallback. `name` is for
 * screen readers, which get nothing from icon or colour.
 */
const marks = {
  progress: { icon: 'schedule', tone: 'bg-info-soft text-info', name: 'Not there yet' },
  disputed: { icon: 'error', tone: 'bg-error-soft text-error', name: 'Disputed' },
  onHold: { icon: 'schedule', tone: 'bg-warning-soft text-warning', name: 'On hold' },
  done: { icon: 'check', tone: 'bg-success-soft text-success', name: 'Done' },
} as const;

/** The progress of a transfer, with one row for each leg. */
@Component({
  selector: 'app-transfer-progress',
  imports: [BrioIconComponent, SanitizeHtmlPipe],
  host: { class: 'block empty:hidden' },
  template: `
    <ol class="rounded-lg border border-line empty:hidden">
      @for (row of rows(); track row.title) {
        @let mark = marks[row.mark];
        <li class="flex gap-4 border-b border-line p-4 last:border-0">
          <span class="grid size-9 shrink-0 place-items-center rounded-full" [class]="mark.tone">
            <br-icon [name]="mark.icon" />
          </span>
          <div class="min-w-0">
            <h3 class="font-bold">
              {{ row.title }}<span class="sr-only">, {{ mark.name }}</span>
            </h3>
            <p class="mt-0.5 text-ink-soft" [innerHTML]="row.text | sanitizeHtml"></p>
          </div>
        </li>
      }
    </ol>
  `,
})
export class TransferProgressComponent {
  /**
   * `title` is optional in `Progress` but needed here: it is the heading and the tracking key, so
   * titles must be unique within a list.
   */
  readonly rows = input.required<readonly (Progress & { title: string })[]>();
  /**
   * Templates can only reach class members, not constants of the module.
   */
  protected readonly marks = marks;
}
