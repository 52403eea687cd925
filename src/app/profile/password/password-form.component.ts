/*
 * Collects the current and new password and sends them to the session service. A valid submit runs
 * `change` through `action`, whose busy state drives the button. Failures end up in the error
 * reporter, which can write to `problem`; success empties the form and then calls the `onSuccess`
 * function supplied by the parent, so that each host page decides what happens next.
 */
import { Component, inject, input, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { PasswordValidationCheckpointsComponent } from '@app/core/codes/password-checkpoints.component';
import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { errorReporter } from '@app/core/notices/error.reporter';
import { isResponseLost, reasonOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { newPasswordPattern } from './new.password.pattern';

/**
 * Without a response it is unknown whether the server applied the change, so the text covers both
 * outcomes.
 */
const MAY_HAVE_CHANGED =
  'The connection was lost, and your password may have changed. If the current one is refused now, use the new one.';

/** Changes the signed-in user's password. */
@Component({
  selector: 'app-password-form',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    FormErrorComponent,
    FormsModule,
    PasswordValidationCheckpointsComponent,
  ],
  host: { class: 'block max-w-md' },
  template: `
    <form class="flex flex-col gap-5" #form="ngForm" (ngSubmit)="onSubmit(form)">
      <br-input
        name="password"
        type="password"
        label="Current password"
        autocomplete="current-password"
        [error]="{ required: 'Enter your current password.' }"
        required
        [(ngModel)]="user.password"
      />
      <div>
        <br-input
          name="newPassword"
          type="password"
          label="New password"
          autocomplete="new-password"
          [error]="{
            required: 'Choose a new password.',
            pattern: 'Use 8 characters or more, with a letter, a digit and a special character, all without accents.',
          }"
          required
          [pattern]="newPasswordPattern"
          [(ngModel)]="user.newPassword"
        />
        @if (user.newPassword()) {
          <v-password-checkpoints class="mt-3" [password]="user.newPassword()" />
        }
      </div>
      <br-input
        name="confirmPassword"
        type="password"
        label="Repeat new password"
        autocomplete="new-password"
        [error]="{ required: 'Repeat your new password.' }"
        required
        [(ngModel)]="user.confirmPassword"
      />
      <app-form-error [message]="problem()" />
      <div>
        <br-button label="Change password" type="submit" [busy]="busy()" />
        <p class="mt-3 text-sm text-ink-soft empty:hidden">{{ sessionHint() }}</p>
      </div>
    </form>
  `,
})
export class PasswordFormComponent {
  /** Tells the user beforehand what will happen to the session. */
  readonly sessionHint = input('');
  /** Called after the password has changed. */
  readonly onSuccess = input.required<() => unknown>();

  /**
   * The keys match the `name` attributes of the inputs, which `resetForm` in `change` uses to find
   * the controls.
   */
  protected readonly user = { password: signal(''), newPassword: signal(''), confirmPassword: signal('') };
  protected readonly newPasswordPattern = newPasswordPattern;
  protected readonly problem = signal('');
  private readonly reportError = errorReporter();
  private readonly session = inject(AuthenticatorService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected onSubmit(form: NgForm): void {
    if (form.valid) void this.action.run(() => this.change(form));
  }

  private async change(form: NgForm): Promise<void> {
    const { password, newPassword, confirmPassword } = this.user;
    // The values are copied once before the request, so typing while it runs changes neither the
    // comparison nor what is sent.
    const payload = { password: password(), newPassword: newPassword(), confirmPassword: confirmPassword() };
    this.problem.set('');
    // Field validation does not compare the two entries, so 'tides-44' and 'tides-45' both get
    // this far. No request is sent for them.
    if (payload.newPassword !== payload.confirmPassword) return this.problem.set('Passwords do not match');
    try {
      // `firstValueFrom` rejects if the response completes without a value. The default prevents
      // that, so an empty success is not reported as a failure.
      await firstValueFrom(this.session.updatePassword(payload), { defaultValue: null });
    } catch (failure) {
      const text = isResponseLost(failure) ? MAY_HAVE_CHANGED : reasonOf(failure);
      // Returning here skips the reset, so the entries stay in place for another attempt.
      return this.reportError(text, 'New password', (text) => this.problem.set(text));
    }
    // Resets the submitted and touched state along with the values, so the emptied required fields
    // do not look like failed input.
    form.resetForm({ password: '', newPassword: '', confirmPassword: '' });
    // The first call reads the input, the second runs the function it holds. This happens outside
    // the `try`, so an error in the callback is not presented as a failed password change, and a
    // returned promise is awaited as part of the action.
    await this.onSuccess()();
  }
}
