/*
 * Shows a Close and a Save changes button and passes their clicks to the parent as `closed` and
 * `saved`. It keeps no state of its own.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** Ends each tab of the settings. */
@Component({
  selector: 'app-save-bar',
  imports: [BrioButtonComponent],
  host: { class: 'mt-6 flex justify-end gap-3' },
  template: `
    <br-button variant="secondary" label="Close" [disabled]="busy()" (onClick)="closed.emit()" />
    <br-button label="Save changes" [busy]="busy()" [disabled]="!changed()" (onClick)="saved.emit()" />
  `,
})
export class SaveBarComponent {
  /**
   * While set, Close is disabled too.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  /** There is something to save. */
  readonly changed = input(false, { transform: booleanAttribute });
  /**
   * Carries no data, so the parent has to know what to save.
   */
  readonly saved = output<void>();
  readonly closed = output<void>();
}
