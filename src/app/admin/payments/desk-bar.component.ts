import { Component, booleanAttribute, input } from '@angular/core';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';

/**
 * The bar below a client's money. Everything that stops or undoes something is in one menu, farthest from the next
 * step, which the host puts in. Beside that step, the bar shows who pays whom, or why the step is unavailable.
 */
@Component({
  selector: 'app-desk-bar',
  imports: [BrioButtonDirective, BrioIconComponent, BrioMenuComponent],
  host: {
    class:
      'panel-footer sticky bottom-0 low:static flex flex-wrap items-center justify-end gap-3 border-t border-line bg-raised px-6 py-4 text-control',
    role: 'group',
    'aria-label': 'Actions',
  },
  template: `
    @if (stopActions().length) {
      <button
        brButton
        type="button"
        class="group mr-auto -ml-3 max-md:h-control-lg"
        variant="quiet-danger"
        [disabled]="busy()"
        [brMenu]="stopActions()"
      >
        <br-icon name="error" class="md:hidden" />
        <span class="max-md:group-not-only:sr-only">{{ menu() }}</span>
        <br-icon name="arrow_drop_down" class="-mr-2 max-md:hidden" />
      </button>
    }
    @if (unavailableReason(); as reason) {
      <span class="text-ink-soft max-md:order-first max-md:basis-full" aria-live="polite">{{ reason }}</span>
    } @else if (parties(); as parties) {
      <span class="text-ink-soft max-md:order-first max-md:basis-full">
        From <b class="text-ink">{{ parties.from }}</b> to <b class="text-ink">{{ parties.to }}</b>
      </span>
    }
    <ng-content />
  `,
})
export class DeskBarComponent {
  /** The menu's label. */
  readonly menu = input.required<string>();
  readonly stopActions = input.required<readonly BrioMenuEntry[]>();
  readonly parties = input<{ from: string; to: string } | null>();
  /** Why the next step is unavailable. */
  readonly unavailableReason = input('');
  readonly busy = input(false, { transform: booleanAttribute });
}
