/*
 * Shows an inactive user the seconds left, as counted by `IdleService`, and reports the choice
 * through two outputs. It neither ends the session nor closes itself, so its host has to act on
 * them.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map, merge } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { IdleService } from './idle.service';

/** Warns an inactive user before the session ends. */
@Component({
  selector: 'app-idle-warning',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="Are you still there?">
      <p id="idle-warning">
        @if (countdown(); as seconds) {
          We’ll sign you out in {{ seconds }} {{ seconds === 1 ? 'second' : 'seconds' }} to keep your money safe.
        } @else {
          You are still signed in.
        }
      </p>
      <ng-container dialogFooter>
        <br-button label="Sign out" variant="secondary" (onClick)="leave.emit()" />
        <br-button cdkFocusInitial label="Stay signed in" (onClick)="stay.emit()" />
      </ng-container>
    </br-dialog>
  `,
})
export class IdleWarningComponent {
  readonly stay = output();
  readonly leave = output();

  private readonly idle = inject(IdleService);
  /**
   * Needs an initial value, as the subjects don't replay. Activity maps to 0, which is falsy and
   * switches the text. A timeout doesn't, since the service's countdown stops at 1.
   */
  protected readonly countdown = toSignal(merge(this.idle.timeoutWarning, this.idle.idleEnd.pipe(map(() => 0))), {
    initialValue: this.idle.warningSeconds,
  });

  constructor() {
    // Optional, so that the component also renders outside a dialog. The ID must match the
    // template's paragraph.
    const dialog = inject(DialogRef, { optional: true });
    if (dialog) dialog.config.ariaDescribedBy = 'idle-warning';
  }
}
