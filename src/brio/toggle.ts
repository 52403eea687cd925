import { Directive, afterNextRender, booleanAttribute, input, linkedSignal, output } from '@angular/core';

import { BrioControl } from './control';

/**
 * What checkboxes and switches share. With a one-way binding to `checked`, the control shows the actual state, not the last
 * click: if the host rejects a change, the control stays as it was.
 */
@Directive()
export abstract class BrioToggle extends BrioControl<boolean> {
  override readonly label = input('');
  readonly checked = input(undefined, {
    transform: (value: unknown) => (value === undefined ? undefined : booleanAttribute(value)),
  });
  readonly checkedChange = output<boolean>();
  readonly onChange = output<{ checked: boolean }>();
  readonly value = linkedSignal(() => this.checked() ?? false);

  protected handleChange(box: HTMLInputElement): void {
    const { checked } = box;
    if (this.checked() === undefined) this.enter(checked);
    this.checkedChange.emit(checked);
    this.onChange.emit({ checked });
    // By then, the host has accepted the change or not.
    afterNextRender(() => (box.checked = this.value()), { injector: this.injector });
  }
}
