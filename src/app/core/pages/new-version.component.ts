import { Component, input, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';

/** Says that the page is older than what the server offers. */
@Component({
  selector: 'app-new-version',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="A new version is here">
      <p>Reload the page to use {{ version() }}. Finish what you are typing first.</p>
      @if (isDowntime()) {
        <p class="mt-2">Some services are being updated and may be slow for a while.</p>
      }
      <br-button dialogFooter label="Reload page" (onClick)="refresh.emit()" />
    </br-dialog>
  `,
})
export class NewVersionComponent {
  readonly version = input.required<string>();
  readonly isDowntime = input(false);
  readonly refresh = output();
}
