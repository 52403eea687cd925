import { Component, booleanAttribute, input, model, output } from '@angular/core';

import { BrioControl, provideControl } from './control';
import { BrioMessageComponent } from './message.component';

/** One choice out of a few `br-radio`, below each other or, with `inline`, in a row. */
@Component({
  selector: 'br-radio-group',
  imports: [BrioMessageComponent],
  providers: [provideControl(() => BrioRadioGroupComponent)],
  host: { class: 'block' },
  template: `
    <div
      role="radiogroup"
      [attr.aria-labelledby]="id + '-label'"
      [attr.aria-describedby]="id + '-message'"
      [attr.aria-required]="required() || null"
      [attr.aria-invalid]="wrong() || null"
      (focusout)="leave($event)"
    >
      <div class="mb-2 flex justify-between gap-3 text-sm" [class.sr-only]="hideLabel()">
        <span class="font-bold" [id]="id + '-label'">{{ label() }}</span>
        @if (optional()) {
          <span class="text-ink-faint">Optional</span>
        }
      </div>
      <div class="flex" [class]="inline() ? 'flex-wrap gap-x-6 gap-y-3' : 'flex-col items-start gap-3'">
        <ng-content />
      </div>
    </div>
    <br-message [of]="this" />
  `,
})
export class BrioRadioGroupComponent extends BrioControl<any> {
  readonly value = model<any>(null);
  readonly inline = input(false, { transform: booleanAttribute });
  readonly onChange = output<{ value: any }>();

  choose(value: unknown): void {
    this.enter(value);
    this.onChange.emit({ value });
  }
}
