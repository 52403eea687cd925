/*
 * Joins two buttons into one control: the left one emits `onClick`, and the right one opens a menu
 * of `entries` through `brMenu`. Choosing an entry does not emit `onClick`, which comes from the
 * left button alone.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { BrioButtonDirective } from './button.directive';
import { BrioIconComponent } from './icon.component';
import { BrioMenuComponent, BrioMenuEntry } from './menu.component';

/** A button for the next step, with a menu of similar steps beside it. */
@Component({
  selector: 'br-split-button',
  imports: [BrioButtonDirective, BrioIconComponent, BrioMenuComponent],
  host: { class: 'inline-flex' },
  template: `
    <button type="button" brButton class="flex-1 rounded-r-none" [disabled]="disabled()" (click)="onClick.emit()">
      {{ label() }}
    </button>
    <button
      type="button"
      brButton
      class="w-9 rounded-l-none border-l border-on-brand/30 px-0! aria-expanded:bg-brand"
      [attr.aria-label]="menuLabel()"
      [disabled]="disabled()"
      [brMenu]="entries()"
    >
      <br-icon name="arrow_drop_down" />
    </button>
  `,
})
export class BrioSplitButtonComponent {
  readonly label = input.required<string>();
  /**
   * The arrow button contains just an icon, so this is its accessible name.
   */
  readonly menuLabel = input.required<string>();
  readonly entries = input.required<readonly BrioMenuEntry[]>();
  /**
   * Applies to both halves, so the menu can't be opened either. The bare attribute `disabled`
   * counts as true.
   */
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly onClick = output<void>();
}
