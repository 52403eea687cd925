import { Component, input } from '@angular/core';

import type { BrioControl } from './control';
import { BrioMessageComponent } from './message.component';

/**
 * The layout around a control: its label and `[labelSide]` above, its message below.
 * The control itself sets the ids that link it to the label and the message.
 */
@Component({
  selector: 'br-field',
  imports: [BrioMessageComponent],
  host: { class: 'relative grid grid-cols-[minmax(0,1fr)_auto]' },
  template: `
    <div class="row-start-1 mb-1.5 flex justify-between gap-3 text-sm" [class.sr-only]="of().hideLabel()">
      <label class="font-bold" [id]="of().id + '-label'" [for]="of().id">{{ of().label() }}</label>
      @if (note() || (of().optional() && 'Optional'); as text) {
        <span class="text-ink-faint">{{ text }}</span>
      }
    </div>
    <div class="col-span-2 row-start-2 min-w-0"><ng-content /></div>
    <!-- Displayed above the control, but after it in the tab order. -->
    <div class="col-start-2 row-start-1 mb-1.5 ml-3 text-sm empty:hidden"><ng-content select="[labelSide]" /></div>
    <br-message class="col-span-2 row-start-3" [control]="of()" />
  `,
})
export class BrioFieldComponent {
  readonly of = input.required<BrioControl<any>>();
  readonly note = input('');
}
