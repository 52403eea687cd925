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
    <div class="row-start-1 mb-1.5 flex justify-between gap-3 text-sm" [class.sr-only]="control().hideLabel()">
      <label class="font-bold" [id]="control().id + '-label'" [for]="control().id">{{ control().label() }}</label>
      @if (note() || (control().optional() && 'Optional'); as text) {
        <span class="text-ink-faint">{{ text }}</span>
      }
    </div>
    <div class="col-span-2 row-start-2 min-w-0"><ng-content /></div>
    <!-- Displayed above the control, but after it in the tab order. -->
    <div class="col-start-2 row-start-1 mb-1.5 ml-3 text-sm empty:hidden"><ng-content select="[labelSide]" /></div>
    <br-message class="col-span-2 row-start-3" [control]="control()" />
  `,
})
export class BrioFieldComponent {
  readonly control = input.required<BrioControl<any>>();
  readonly note = input('');
}
