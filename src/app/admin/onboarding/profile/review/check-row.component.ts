/*
 * Draws a row with an icon, a heading, a text and a badge, and shows the projected details below
 * it while it's open. `kind` sets the icon and its color as well as the badge's class. A click
 * flips `open`, which the parent can also bind and change.
 */
import { Component, computed, input, model } from '@angular/core';

import { headingLevel } from '@brio/heading-level';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/**
 * Each name is also the end of a `br-badge-` class, so a new kind needs a style for its badge too.
 */
type Kind = 'success' | 'warning' | 'error' | 'dark' | 'light';

/**
 * `Record` makes the compiler demand an entry for every kind. "error" and "dark" share an icon and
 * differ only in color.
 */
const kindStyles: Record<Kind, { icon: IconName; tone: string }> = {
  success: { icon: 'check_circle-fill', tone: 'text-success' },
  warning: { icon: 'error-fill', tone: 'text-warning' },
  error: { icon: 'cancel', tone: 'text-error' },
  dark: { icon: 'cancel', tone: 'text-ink' },
  light: { icon: 'info', tone: 'text-ink-faint' },
};

/** One check of a review: a row with its result, which expands to show the details. */
@Component({
  selector: 'app-check-row',
  imports: [BrioIconComponent],
  host: { class: 'block border-b border-line last:border-0' },
  template: `
    <div role="heading" [attr.aria-level]="level">
      <button
        type="button"
        class="flex min-h-14 w-full items-center gap-x-3 px-4 py-2 text-left -outline-offset-2! hover:bg-sunken/50"
        [attr.aria-expanded]="open()"
        (click)="open.set(!open())"
      >
        <br-icon [name]="style().icon" [class]="style().tone" />
        <span class="min-w-0 flex-1">
          <span class="block font-bold">{{ heading() }}</span>
          <span class="block text-ink-soft empty:hidden">{{ text() }}</span>
        </span>
        <span class="br-badge" [class]="'br-badge-' + kind()">{{ badge() }}</span>
        <br-icon
          name="keyboard_arrow_down"
          class="text-ink-soft transition-transform duration-quick"
          [class.rotate-180]="open()"
        />
      </button>
    </div>
    @if (open()) {
      <div class="border-t border-line bg-page/40 p-4"><ng-content /></div>
    }
  `,
})
export class CheckRowComponent {
  readonly heading = input.required<string>();
  readonly text = input('');
  readonly badge = input('');
  readonly kind = input<Kind>('light');
  /**
   * Closing removes the details from the page, but the parent still creates the projected content,
   * even for a row that was never opened.
   */
  readonly open = model(false);

  /**
   * One below the level that `headingLevel` returns: 3 if that's 2.
   */
  protected readonly level = headingLevel() + 1;
  protected readonly style = computed(() => kindStyles[this.kind()]);
}
