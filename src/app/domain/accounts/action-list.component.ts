/*
 * Renders a list of buttons from plain entry objects and runs an entry's callback when its row is
 * clicked. The component keeps no state, so the caller decides what is listed, in which order and
 * what is disabled.
 */
import { Component, input } from '@angular/core';

import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

export interface ListedAction {
  /**
   * Also the tracking key of the row, so titles must be unique within one list.
   */
  title: string;
  text?: string;
  icon: IconName;
  /**
   * Called without arguments, so the callback has to capture the account or other data it needs.
   */
  action: () => void;
  /**
   * The row stays focusable and is announced as disabled through aria-disabled, and the click
   * handler stops before calling the action.
   */
  disabled?: boolean;
}

/** The actions available for an account, one per line. */
@Component({
  selector: 'app-action-list',
  imports: [BrioIconComponent],
  host: { class: 'block' },
  template: `
    <ul class="divide-y divide-line rounded-lg border border-line">
      @for (entry of actions(); track entry.title) {
        <li>
          <button
            type="button"
            class="flex w-full items-center gap-3 rounded-lg px-4 py-3 text-left -outline-offset-2! transition-colors duration-quick"
            [class]="entry.disabled ? 'cursor-not-allowed text-ink-faint' : 'hover:bg-sunken/60'"
            [attr.aria-disabled]="entry.disabled || null"
            (click)="entry.disabled || entry.action()"
          >
            <br-icon [class.text-ink-soft]="!entry.disabled" [name]="entry.icon" />
            <span class="min-w-0 flex-1">
              <span class="block font-bold">{{ entry.title }}</span>
              @if (entry.text; as text) {
                <span class="block text-sm" [class.text-ink-soft]="!entry.disabled">{{ text }}</span>
              }
            </span>
            @if (!entry.disabled) {
              <br-icon name="chevron_right" class="text-ink-faint" />
            }
          </button>
        </li>
      }
    </ul>
  `,
})
export class ActionListComponent {
  readonly actions = input.required<readonly ListedAction[]>();
}
