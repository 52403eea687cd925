/*
 * Shows a titled button that opens and closes the entries projected into it. The open state lives
 * in one local signal, which the button flips and which the arrow, aria-expanded and the block
 * around the content all read.
 */
import { Component, booleanAttribute, input, linkedSignal } from '@angular/core';

import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/** A collapsible group of menu entries. */
@Component({
  selector: 'app-collapse-menu',
  imports: [BrioIconComponent],
  host: { class: 'block' },
  template: `
    <button
      type="button"
      class="flex min-h-10 w-full items-center gap-3 rounded-md px-3 text-left text-base transition-colors duration-quick hover:bg-rail-active/50 hover:text-rail-ink"
      [attr.aria-expanded]="!verticallyCollapsed()"
      (click)="verticallyCollapsed.set(!verticallyCollapsed())"
    >
      <br-icon [name]="icon()" />
      <span class="flex-1">{{ title() }}</span>
      <br-icon
        name="keyboard_arrow_down"
        class="transition-transform duration-quick"
        [class.rotate-180]="!verticallyCollapsed()"
      />
    </button>
    @if (!verticallyCollapsed()) {
      <div class="pl-8"><ng-content /></div>
    }
  `,
})
export class CollapseMenuComponent {
  readonly title = input.required<string>();
  readonly icon = input.required<IconName>();
  /**
   * A bare attribute without a value counts as true, through booleanAttribute.
   */
  readonly collapseByDefault = input(false, { transform: booleanAttribute });

  /**
   * Starts from collapseByDefault and is then flipped by clicks. A later change of that input
   * replaces the user's choice.
   */
  protected readonly verticallyCollapsed = linkedSignal(() => this.collapseByDefault());
}
