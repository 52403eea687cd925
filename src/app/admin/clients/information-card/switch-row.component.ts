/*
 * Draws a labelled switch whose state stays with the parent: a flip is only emitted, and the words
 * change once `checked` does. The visible texts are hidden from screen readers because the switch
 * is given the label itself.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { BrioSwitchComponent } from '@brio/switch.component';

/** A row with a switch that takes effect immediately, and its state in words. */
@Component({
  selector: 'app-switch-row',
  imports: [BrioSwitchComponent],
  host: { class: 'flex min-h-row items-center gap-3 border-b border-line' },
  template: `
    <span class="mr-auto" aria-hidden="true">{{ label() }}</span>
    <span class="text-ink-soft" aria-hidden="true">{{ checked() ? 'On' : 'Off' }}</span>
    <br-switch
      hideLabel
      class="flex!"
      [label]="label()"
      [checked]="checked()"
      [busy]="busy()"
      [disabled]="disabled()"
      (checkedChange)="checkedChange.emit($event)"
    />
  `,
})
export class SwitchRowComponent {
  readonly label = input.required<string>();
  /**
   * The transform lets a bare attribute count as true and the string 'false' as false.
   */
  readonly checked = input(false, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly checkedChange = output<boolean>();
}
