/*
 * Shows a control's error in a live region that stays in the page while empty, so that screen
 * readers notice text added to it. The hint takes its place only while no error is shown.
 */
import { Component, input } from '@angular/core';

import type { BrioControl } from './control';
import { BrioIconComponent } from './icon.component';

/** The line below a control: its current error, or otherwise its hint. */
@Component({
  selector: 'br-message',
  imports: [BrioIconComponent],
  host: { class: 'block text-sm', '[id]': 'control().id + "-message"' },
  template: `
    <div aria-live="polite">
      @if (control().shownError(); as error) {
        <p class="mt-1.5 flex items-start gap-1 text-error">
          <br-icon name="error" class="mt-px size-4!" />{{ error }}
        </p>
      }
    </div>
    @if (!control().shownError() && control().hint(); as hint) {
      <p class="mt-1.5 text-ink-soft">{{ hint }}</p>
    }
  `,
})
export class BrioMessageComponent {
  /**
   * Its `id` plus "-message" becomes the id of this element.
   */
  readonly control = input.required<BrioControl<any>>();
}
