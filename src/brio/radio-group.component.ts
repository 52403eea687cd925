import { Component, booleanAttribute, computed, input, model, output } from '@angular/core';

import { BrioControl, provideControl } from './control';
import { BrioMessageComponent } from './message.component';

/**
 * One choice out of several `br-radio`, below each other or, with `inline`, in a row. With `inTable`, it is a row of a table: the
 * label comes first, then each choice in a column, under the headings of a `br-cells` row.
 */
@Component({
  selector: 'br-radio-group',
  imports: [BrioMessageComponent],
  providers: [provideControl(() => BrioRadioGroupComponent)],
  host: { class: 'block' },
  template: `
    <div
      role="radiogroup"
      [class]="inTable() ? 'br-cells min-h-row items-center border-b border-line text-control' : ''"
      [attr.aria-labelledby]="id + '-label'"
      [attr.aria-describedby]="id + '-message'"
      [attr.aria-required]="required() || null"
      [attr.aria-invalid]="hasError() || null"
      (focusout)="leave($event)"
    >
      <div class="flex justify-between gap-3" [class]="inTable() ? '' : 'mb-2 text-sm'" [class.sr-only]="hideLabel()">
        <span class="font-bold" [id]="id + '-label'">{{ label() }}</span>
        @if (optional()) {
          <span class="text-ink-faint">Optional</span>
        }
      </div>
      <div [class]="classes()">
        <ng-content />
      </div>
    </div>
    <br-message [control]="this" />
  `,
})
export class BrioRadioGroupComponent extends BrioControl<any> {
  readonly value = model<any>(null);
  readonly inline = input(false, { transform: booleanAttribute });
  readonly inTable = input(false, { transform: booleanAttribute });
  readonly onChange = output<{ value: any }>();

  protected readonly classes = computed(() => {
    if (this.inTable()) return 'contents *:justify-self-center';
    return this.inline() ? 'flex flex-wrap gap-x-6 gap-y-3' : 'flex flex-col items-start gap-3';
  });

  choose(value: unknown): void {
    this.enter(value);
    this.onChange.emit({ value });
  }
}
