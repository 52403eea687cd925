/*
 * Renders a native radio input whose state lives in the surrounding group: the group supplies the
 * shared name, the selected value and the error state, and a change goes back through its
 * `choose`. The radio itself keeps no record of being selected.
 */
import { Component, booleanAttribute, inject, input } from '@angular/core';

import { BrioRadioGroupComponent } from './radio-group.component';

/** One choice of a `br-radio-group`. */
@Component({
  selector: 'br-radio',
  host: { class: 'inline-block' },
  template: `
    <label class="br-choice" [class.text-ink-faint]="disabled() || group.isDisabled()">
      <span class="relative inline-flex h-[1lh] shrink-0 items-center">
        <input
          type="radio"
          class="peer size-4.5 appearance-none rounded-full border bg-raised checked:border-brand enabled:hover:border-brand disabled:border-line disabled:bg-sunken"
          [class]="group.hasError() ? 'border-error' : 'border-line-strong'"
          [name]="group.id"
          [checked]="group.value() === value()"
          [disabled]="disabled() || group.isDisabled()"
          (change)="group.choose(value())"
        />
        <span
          class="pointer-events-none absolute left-1 hidden size-2.5 rounded-full bg-brand peer-checked:block peer-disabled:bg-line-strong"
        ></span>
      </span>
      <span [class.sr-only]="group.inTable()">{{ label() }}<ng-content /></span>
    </label>
  `,
})
export class BrioRadioComponent {
  /**
   * Compared with the group's value by `===`, so an object must be the same instance. The group
   * starts at null, so a radio whose value is null is selected from the start.
   */
  readonly value = input.required<unknown>();
  /**
   * In a table it is hidden from view but still read out, as the column heading shows it.
   * Projected content follows it and is hidden with it.
   */
  readonly label = input('');
  readonly disabled = input(false, { transform: booleanAttribute });

  /**
   * Required: without a `br-radio-group` around it, creating the radio fails.
   */
  protected readonly group = inject(BrioRadioGroupComponent);
}
