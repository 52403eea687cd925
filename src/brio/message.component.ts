import { Component, input } from '@angular/core';

import type { BrioControl } from './control';
import { BrioIconComponent } from './icon.component';

/** The line below a control: its current error, or otherwise its hint. */
@Component({
  selector: 'br-message',
  imports: [BrioIconComponent],
  host: { class: 'block text-sm', '[id]': 'of().id + "-message"' },
  template: `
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
  `,
})
export class BrioMessageComponent {
  readonly of = input.required<BrioControl<any>>();
}
