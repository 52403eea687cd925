import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { finalize } from 'rxjs';

import { AuthenticatorService } from '@app/shared/services/authenticator.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';

/** The first factor: e-mail address and password. */
@Component({
  selector: 'app-login',
  imports: [BrioButtonComponent, BrioInputComponent, FormsModule],
  host: { class: 'flex min-h-dvh bg-raised px-gutter py-8' },
  template: `
    <form class="m-auto flex w-full max-w-sm flex-col gap-5" #form="ngForm" (ngSubmit)="form.valid && signIn()">
      <div>
        <h1 class="text-2xl font-black">Sign in</h1>
        <p class="mt-1 text-ink-soft">We send you a code in the next step.</p>
      </div>
      <br-input
        name="email"
        type="email"
        label="Email address"
        autocomplete="username"
        error="Enter your email address."
        required
        [(ngModel)]="email"
      />
      <br-input
        name="password"
        type="password"
        label="Password"
        autocomplete="current-password"
        error="Enter your password."
        required
        [(ngModel)]="password"
      />
      @if (customError(); as message) {
        <p role="alert" class="text-sm text-error">{{ message }}</p>
      }
      <br-button label="Sign in" type="submit" size="lg" class="w-full" [busy]="busy()" />
    </form>
  `,
})
export class LoginComponent {
  protected readonly email = signal('');
  protected readonly password = signal('');
  protected readonly busy = signal(false);
  protected readonly customError = signal('');

  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);

  protected signIn(): void {
    if (this.busy()) return;
    const [email, password] = [this.email(), this.password()];
    this.busy.set(true);
    this.customError.set('');
    this.session
      .login({ email, password, mode: 'email', browser: 'NA' })
      .pipe(finalize(() => this.busy.set(false)))
      .subscribe({
        next: ({ mobile, reference, userRecordId, mode }) => {
          Object.assign(this.session, {
            tempEmail: email,
            tempPassword: password,
            tempMobile: mobile,
            tempReference: reference,
            tempUserRecordId: userRecordId,
            mode,
          });
          void this.router.navigateByUrl('/auth/verify-otp');
        },
        error: (failure) => this.customError.set(failure.error?.message ?? 'Something went wrong. Please try again.'),
      });
  }
}
