/*
 * Binds a native textarea to the value handling inherited from `BrioControl`: each `input` event
 * passes the whole text to `enter`, and `blur` calls `touched`. The character count goes to the
 * surrounding field as its note.
 */
import { Component, booleanAttribute, computed, input, model, numberAttribute } from '@angular/core';

import { BrioControl, provideControl } from './control';
import { BrioFieldComponent } from './field.component';

/** A field for long text. It grows with the text, and shows a character count if there is a `maxlength`. */
@Component({
  selector: 'br-textarea',
  imports: [BrioFieldComponent],
  providers: [provideControl(() => BrioTextareaComponent)],
  host: { class: 'block' },
  template: `
    <br-field [control]="this" [note]="characterCount()">
      <ng-content select="[labelSide]" ngProjectAs="[labelSide]" />
      <textarea
        class="block field-sizing-content w-full resize-none rounded-md border px-3 py-[calc((var(--spacing-control)-1lh)/2-1px)] text-control placeholder:text-ink-faint focus:outline-2 focus:-outline-offset-1 focus:outline-focus"
        [class]="frameClasses()"
        [style.min-height]="'calc(' + (rows() - 1) + 'lh + var(--spacing-control))'"
        [id]="id"
        [value]="value() ?? ''"
        [disabled]="isDisabled()"
        [readOnly]="readonly()"
        [required]="required()"
        [placeholder]="placeholder()"
        [attr.maxlength]="maxlength()"
        [attr.aria-describedby]="id + '-message'"
        [attr.aria-invalid]="hasError() || null"
        #field
        (input)="enter(field.value)"
        (blur)="touched()"
      ></textarea>
    </br-field>
  `,
})
export class BrioTextareaComponent extends BrioControl<string> {
  readonly value = model('');
  readonly placeholder = input('');
  /**
   * Sets the minimum height, not a fixed one: 3 rows give two line heights plus the height of a
   * normal control.
   */
  readonly rows = input(3, { transform: numberAttribute });
  /**
   * Also takes a string, as a plain attribute in a template passes one.
   */
  readonly maxlength = input<number | string>();
  readonly readonly = input(false, { transform: booleanAttribute });

  /**
   * With a `maxlength` of 200, `Hello` gives `5 of 200`, and a null value counts as 0. `length`
   * counts UTF-16 units, as the native `maxlength` does, so an emoji can count as two or more.
   */
  protected readonly characterCount = computed(() =>
    this.maxlength() ? `${this.value()?.length ?? 0} of ${this.maxlength()}` : '',
  );
}
