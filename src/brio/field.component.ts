import { Component, input } from '@angular/core';

import type { BrioControl } from './control';
import { BrioIconComponent } from './icon.component';

/**
 * What stands around a control: its label and `[labelSide]` above, its hint or error below.
 * The control itself carries the ids that the label and the message are tied to.
 */
@Component({
  selector: 'br-field',
  imports: [BrioIconComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-1.5 flex justify-between gap-3 text-sm" [class.sr-only]="of().hideLabel()">
      <label class="font-bold" [id]="of().id + '-label'" [for]="of().id">{{ of().label() }}</label>
      @if (note() || (of().optional() && 'Optional'); as text) {
        <span class="text-ink-faint">{{ text }}</span>
      }
      <ng-content select="[labelSide]" />
    </div>
    <ng-content />
    <div class="text-sm" [id]="of().id + '-message'">
      <div aria-live="polite">
        @if (of().problem(); as problem) {
          <p class="mt-1.5 flex items-start gap-1 text-error">
            <br-icon name="error" class="mt-px size-4!" />{{ problem }}
          </p>
        }
      </div>
      @if (!of().problem() && of().hint(); as hint) {
        <p class="mt-1.5 text-ink-soft">{{ hint }}</p>
      }
    </div>
  `,
})
export class BrioFieldComponent {
  readonly of = input.required<BrioControl<any>>();
  readonly note = input('');
}
