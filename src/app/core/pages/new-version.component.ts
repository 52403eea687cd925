import { Component, inject, input, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { environment } from '@env';
import { AuthenticatorService } from '@app/core/session/authenticator.service';

/** Tells the user that a new version is available. Never load this lazily: by then, its own code may be gone from the server. */
@Component({
  selector: 'app-new-version',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="A new version is available">
      <p>
        @if (isNeeded()) {
          What you have just opened comes with the new version of Lumra. Reload the page to use it.
        } @else {
          Reload the page to use {{ version() }}.
        }
      </p>
      <p class="mt-2">
        {{
          endsSession
            ? 'You’ll need to sign in again, so finish what you’re typing first.'
            : 'Finish what you are typing first.'
        }}
      </p>
      @if (isDowntime()) {
        <p class="mt-2">Some services are being updated and may be slow for a while.</p>
      }
      <br-button dialogFooter label="Reload page" (onClick)="refresh.emit()" />
    </br-dialog>
  `,
})
export class NewVersionComponent {
  readonly version = input<string>();
  readonly isDowntime = input(false);
  /** Whether the user has opened something whose code only the new version has. */
  readonly isNeeded = input(false);
  readonly refresh = output();

  protected readonly endsSession = !environment.keepSession && !!inject(AuthenticatorService).getToken();
}
