/*
 * Lays out one list line as a grid, with projected content for time, status and amount. The cells
 * have to match the column templates: five from the `md` width up, and three below it, where time
 * and status are hidden.
 */
import { Component, input } from '@angular/core';

import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/**
 * One line of a dashboard list: time (`[when]`), description, status (`[status]`) and amount (`[amount]`). All lists of a
 * dashboard share these columns.
 */
@Component({
  selector: 'app-dashboard-row',
  imports: [BrioIconComponent],
  host: {
    class:
      'grid min-h-14 grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-x-3 py-2 md:grid-cols-[6.75rem_auto_minmax(0,1fr)_7rem_minmax(9rem,auto)]',
  },
  template: `
    <span class="max-md:hidden">
      <ng-content select="[when]" />
    </span>
    <span class="flex size-9 items-center justify-center rounded-full bg-sunken text-ink-soft">
      <br-icon [name]="icon()" />
    </span>
    <span class="min-w-0">
      <b dir="auto" class="line-clamp-2 text-left wrap-break-word">{{ heading() }}</b>
      <span class="line-clamp-2 text-sm wrap-break-word text-ink-soft">{{ note() }}</span>
    </span>
    <span class="max-md:hidden"><ng-content select="[status]" /></span>
    <span class="text-right"><ng-content select="[amount]" /></span>
  `,
})
export class DashboardRowComponent {
  /**
   * Required, like the heading: a template that omits either doesn't compile.
   */
  readonly icon = input.required<IconName>();
  readonly heading = input.required<string>();
  /**
   * Optional; when empty, only the heading shows in the middle column.
   */
  readonly note = input('');
}
