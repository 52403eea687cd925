/*
 * Takes a token and a new password typed twice, and hands them to one of two calls of the session
 * service, depending on whether the route is for a first password or a reset. The template checks
 * the required fields and the pattern, save compares the two entries, and the back end has the
 * last word. Success leads to the sign-in page with a notice; failure keeps the form and offers a
 * way to ask for a new link.
 */
import { Component, inject, input, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { PasswordValidationCheckpointsComponent } from '@app/core/codes/password-checkpoints.component';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { connectionErrorOr, reasonOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { TestimonialComponent } from './testimonial.component';

/** Opened from an emailed link, to reset the password or to choose the first one. */
@Component({
  selector: 'app-reset-password',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    FormErrorComponent,
    FormsModule,
    PasswordValidationCheckpointsComponent,
    RouterLink,
    SignedOutPageComponent,
    TestimonialComponent,
  ],
  template: `
    <app-signed-out-page [heading]="hasSetPassword ? 'Choose your password' : 'Choose a new password'">
      <form class="flex flex-col gap-5" #resetPasswordForm="ngForm" (ngSubmit)="onSubmit(resetPasswordForm)">
        <div>
          <br-input
            name="password"
            type="password"
            label="New password"
            autocomplete="new-password"
            [error]="{ required: 'Choose a password.', pattern: 'Follow all the rules below, and use no accents.' }"
            required
            [pattern]="pattern"
            [(ngModel)]="user.password"
          />
          <v-password-checkpoints class="mt-3" [password]="user.password()" />
        </div>
        <br-input
          name="confirmPassword"
          type="password"
          label="Repeat it"
          autocomplete="new-password"
          [error]="{ required: 'Repeat your new password.' }"
          required
          [(ngModel)]="user.confirmPassword"
        />
        <app-form-error [message]="problem()" />
        <br-button label="Save password" type="submit" size="lg" class="w-full" [busy]="busy()" />
      </form>
      @if (hasFailed()) {
        <a routerLink="/auth/forgot-password" class="br-link w-fit">Ask for a new link</a>
      }
      <v-testimonial brandHalf />
    </app-signed-out-page>
  `,
})
export class ResetPasswordComponent {
  readonly token = input.required<string>();

  /**
   * Signals bound through ngModel, so the checkpoints below the field follow the password as it
   * changes.
   */
  protected readonly user = { password: signal(''), confirmPassword: signal('') };
  protected readonly pattern = REGEX_PATTERN.PASSWORD;
  protected readonly problem = signal('');
  /**
   * Set only after a failed request, when the link itself may be the cause; two different entries
   * don't set it.
   */
  protected readonly hasFailed = signal(false);
  /**
   * Read once from the route's own segments: set-password/abc gives true, reset-password/abc gives
   * false. It picks both the heading and the call in save.
   */
  protected readonly hasSetPassword = inject(ActivatedRoute).snapshot.url.some(({ path }) => path === 'set-password');

  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected onSubmit({ valid }: NgForm): void {
    if (valid) void this.action.run(() => this.save());
  }

  private async save(): Promise<void> {
    const [password, confirmPassword] = [this.user.password(), this.user.confirmPassword()];
    // Both are cleared first, so that a retry doesn't keep showing the result of the previous
    // attempt.
    this.problem.set('');
    this.hasFailed.set(false);
    // The template only requires the second entry to be filled in, so this is where a typo is
    // caught, before any request.
    if (password !== confirmPassword) return this.problem.set('Passwords do not match');
    const payload = { password, confirmPassword };
    const { session } = this;
    try {
      await firstValueFrom(
        this.hasSetPassword ? session.setPassword(this.token(), payload) : session.resetPassword(this.token(), payload),
      );
    } catch (failure) {
      // Users can only fix problems with the password, so the back end's other reasons aren't shown.
      const reason = reasonOf(failure);
      const fallback = 'Something went wrong, please try again';
      // The match is case-sensitive: 'Password is too short' is shown as it is, while 'Token
      // expired' is replaced by what connectionErrorOr makes of the failure and the general
      // fallback.
      this.problem.set(reason.includes('Password') ? reason : connectionErrorOr(failure, fallback));
      // Returning here skips the navigation and the success notice, and leaves the form filled in
      // for another try.
      return this.hasFailed.set(true);
    }
    // Navigating clears all notices, so this one is shown afterwards.
    await this.router.navigateByUrl('/auth/login');
    this.toaster.success('Password changed successfully, please log in using the new password');
  }
}
