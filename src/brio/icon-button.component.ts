/*
 * Renders a button that shows an icon, or a ring while `busy`, and passes its clicks on through
 * `onClick`. The label goes to the tooltip directive, while size, busy and disabled go to the
 * button directive.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { BrioButtonDirective, ButtonSize } from './button.directive';
import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';
import { BrioRingComponent } from './ring.component';
import { BrioTooltipDirective } from './tooltip.directive';

/** A button with only an icon; `label` names it, in a tooltip and for screen readers. */
@Component({
  selector: 'br-icon-button',
  imports: [BrioButtonDirective, BrioIconComponent, BrioRingComponent, BrioTooltipDirective],
  host: { class: 'inline-flex' },
  template: `
    <button
      type="button"
      brButton
      variant="icon"
      [size]="size()"
      [busy]="busy()"
      [disabled]="disabled()"
      [brTooltip]="label()"
      (click)="handleClick($event)"
    >
      @if (busy()) {
        <br-ring />
      } @else {
        <br-icon [name]="icon()" />
      }
    </button>
  `,
})
export class BrioIconButtonComponent {
  readonly label = input.required<string>();
  readonly icon = input.required<IconName>();
  readonly size = input<ButtonSize>('md');
  readonly busy = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly onClick = output<MouseEvent>();

  /**
   * Drops clicks while busy, so that an action can't be started twice. The native click still
   * bubbles through the host element, so a parent that binds `click` instead of `onClick` goes
   * round this check.
   */
  protected handleClick(event: MouseEvent): void {
    if (!this.busy()) this.onClick.emit(event);
  }
}
