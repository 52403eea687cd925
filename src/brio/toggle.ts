import { Directive, afterNextRender, booleanAttribute, input, linkedSignal, output } from '@angular/core';

import { BrioControl } from './control';

/**
 * What check boxes and switches share. Bind `checked` one way and the control shows what holds, not what was pressed:
 * if the host refuses a change, the control stands as it stood.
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

  protected press(box: HTMLInputElement): void {
    const { checked } = box;
    if (this.checked() === undefined) this.enter(checked);
    this.checkedChange.emit(checked);
    this.onChange.emit({ checked });
    // By then the host has taken the change, or not.
    afterNextRender(() => (box.checked = this.value()), { injector: this.injector });
  }
}
