import { Component, input } from '@angular/core';

import type { BrioControl } from './control';
import { BrioMessageComponent } from './message.component';

/**
 * What stands around a control: its label and `[labelSide]` above, its message below.
 * The control itself carries the ids that the label and the message are tied to.
 */
@Component({
  selector: 'br-field',
  imports: [BrioMessageComponent],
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
    <br-message [of]="of()" />
  `,
})
export class BrioFieldComponent {
  readonly of = input.required<BrioControl<any>>();
  readonly note = input('');
}
