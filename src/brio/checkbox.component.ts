/*
 * Renders a native checkbox with a tick or dash drawn over it, and a message below. The members
 * that the template uses but the class doesn't declare, such as `value` and `handleChange`, are
 * inherited from `BrioToggle`. After a change, the template writes `indeterminate` to the box
 * again: the browser clears it on a click, and a binding whose value hasn't changed wouldn't
 * restore it. The icon ignores the pointer, so that clicks reach the box.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import type { AbstractControl, ValidationErrors, Validator } from '@angular/forms';

import { provideControl, provideValidator } from './control';
import { BrioIconComponent } from './icon.component';
import { BrioMessageComponent } from './message.component';
import { BrioToggle } from './toggle';

/** A choice that takes effect with a later button, unlike `br-switch`. With `required`, it has to be ticked. */
@Component({
  selector: 'br-checkbox',
  imports: [BrioIconComponent, BrioMessageComponent],
  providers: [provideControl(() => BrioCheckboxComponent), provideValidator(() => BrioCheckboxComponent)],
  host: { class: 'inline-block' },
  template: `
    <label class="br-choice" [class.text-ink-faint]="isDisabled()">
      <span class="relative inline-flex h-[1lh] shrink-0 items-center">
        <input
          #box
          type="checkbox"
          class="peer size-4.5 appearance-none rounded-sm border bg-raised checked:border-brand checked:bg-brand indeterminate:border-brand indeterminate:bg-brand enabled:hover:border-brand disabled:border-line-strong disabled:opacity-60 disabled:checked:bg-line-strong disabled:indeterminate:bg-line-strong"
          [class]="hasError() ? 'border-error' : 'border-line-strong'"
          [id]="id"
          [checked]="value()"
          [indeterminate]="indeterminate()"
          [disabled]="isDisabled()"
          [required]="required()"
          [attr.aria-labelledby]="labelledBy() ? id + '-label ' + labelledBy() : null"
          [attr.aria-describedby]="id + '-message'"
          [attr.aria-invalid]="hasError() || null"
          (change)="handleChange(box); box.indeterminate = indeterminate()"
          (blur)="touched()"
        />
        <br-icon
          class="pointer-events-none absolute left-px size-4! stroke-current stroke-[48] text-on-brand opacity-0 peer-checked:opacity-100 peer-indeterminate:opacity-100"
          [name]="indeterminate() ? 'remove' : 'check'"
        />
      </span>
      <span [id]="id + '-label'" [class.sr-only]="hideLabel()">{{ label() }}<ng-content /></span>
    </label>
    <br-message [control]="this" />
  `,
})
export class BrioCheckboxComponent extends BrioToggle implements Validator {
  /** The id of a text that completes the label for screen readers, such as the name of the row. */
  readonly labelledBy = input('');
  /**
   * Shows a dash instead of the tick. `validate` ignores it, and it stays until the parent changes
   * the input.
   */
  readonly indeterminate = input(false, { transform: booleanAttribute });

  /**
   * The form calls this through `provideValidator`. With `required`, both `false` and `null` are
   * errors, whereas Angular's own `Validators.required` accepts `false` as a value.
   */
  validate({ value }: AbstractControl): ValidationErrors | null {
    return this.required() && !value ? { required: true } : null;
  }
}
