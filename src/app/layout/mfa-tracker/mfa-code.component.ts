/*
 * Takes six digits and emits them; checking them is left to whoever opened the dialog, which
 * answers through the `busy` and `code` inputs. The code can be sent with the footer button or
 * with Enter, for which the form has its own visually hidden submit button.
 */
import { Component, afterRenderEffect, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';

/** Takes the code of an operator's authenticator app. */
@Component({
  selector: 'app-mfa-code',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioOtpInputComponent, BrioProgressBarComponent],
  template: `
    <br-dialog heading="Authenticator code">
      <form id="mfa-code" (submit)="submit($event)">
        <br-otp-input label="Code" hint="Six digits from your authenticator app." [(value)]="typedCode" />
        <button type="submit" class="sr-only" tabindex="-1" aria-hidden="true"></button>
      </form>
      @if (isSet()) {
        <br-progress-bar
          class="mt-5 block"
          label="Code valid"
          [text]="tracker.minutesLeft() + ' min left'"
          [value]="tracker.minutesLeft()"
          [max]="windowInMinutes()"
        />
      } @else {
        <p class="mt-5 text-sm text-ink-soft">Some actions are only available once you have entered a code.</p>
      }
      <br-button
        dialogFooter
        label="Verify code"
        [busy]="busy()"
        [disabled]="!isComplete()"
        (onClick)="verify.emit(typedCode())"
      />
    </br-dialog>
  `,
})
export class MfaCodeComponent {
  /** The current code, if any. */
  readonly code = input('');
  /**
   * The full length of the progress bar: with a window of 15 and 5 minutes left, a third of it is
   * filled.
   */
  readonly windowInMinutes = input(0);
  readonly busy = input(false);
  readonly verify = output<string>();

  protected readonly tracker = inject(MFATrackerService);
  /**
   * Read from the service and not derived from `code`, because a code can be held without being
   * confirmed.
   */
  protected readonly isSet = toSignal(this.tracker.currentStateStream, { requireSync: true });
  /** Keeps a half-typed code until the current code changes. */
  protected readonly typedCode = linkedSignal(() => this.code());
  /**
   * '12345' and '12a456' both fail, which blocks the button as well as Enter.
   */
  protected readonly isComplete = computed(() => /^\d{6}$/.test(this.typedCode()));
  private readonly field = viewChild.required(BrioOtpInputComponent);

  /**
   * A render effect, since the field doesn't exist before the first render. A refusal shows here
   * as `busy` going from true to false while `isSet` stays false.
   */
  constructor() {
    // Focuses the field until a code is verified, and again after a code was refused.
    afterRenderEffect(() => !this.busy() && !this.isSet() && this.field().focus());
  }

  protected submit(event: Event): void {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // Repeats the conditions of the footer button, because Enter gets here whether or not that
    // button is disabled.
    if (this.isComplete() && !this.busy()) this.verify.emit(this.typedCode());
  }
}
