import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { finalize } from 'rxjs';

import { AuthenticatorService } from '@app/shared/services/authenticator.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';

/** The second factor: the one-time code. */
@Component({
  selector: 'app-verify-otp',
  imports: [BrioButtonComponent, BrioOtpInputComponent, FormsModule],
  host: { class: 'flex min-h-dvh bg-raised px-gutter py-8' },
  template: `
    <form class="m-auto flex w-full max-w-sm flex-col gap-5" (ngSubmit)="verify()">
      <h1 class="text-2xl font-black">Enter your code</h1>
      <br-otp-input
        name="code"
        label="Verification code"
        [error]="error()"
        [(ngModel)]="code"
        (onComplete)="verify()"
      />
      <br-button label="Continue" type="submit" size="lg" class="w-full" [busy]="busy()" />
    </form>
  `,
})
export class VerifyOtpComponent {
  protected readonly code = signal('');
  protected readonly busy = signal(false);
  protected readonly error = signal('');

  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);

  constructor() {
    if (!this.session.tempEmail || !this.session.tempPassword) void this.router.navigateByUrl('/auth/login');
  }

  protected verify(): void {
    if (this.busy() || this.code().length !== 6) return;
    const { tempEmail, tempPassword, tempReference, tempUserRecordId } = this.session;
    this.busy.set(true);
    this.error.set('');
    this.session
      .verifyOTP({
        email: tempEmail!,
        password: tempPassword!,
        otp: this.code(),
        deviceLabel: navigator.userAgent,
        reference: tempReference!,
        userRecordId: tempUserRecordId!,
      })
      .pipe(finalize(() => this.busy.set(false)))
      .subscribe({
        next: (result) => {
          void this.session.refreshLogin(result);
          this.session.firstTimeLogin = !!result.firstTimeLogin;
          void this.router.navigateByUrl('/');
        },
        error: (failure) => {
          this.code.set('');
          this.error.set(failure.error?.message ?? 'Something went wrong. Please try again.');
        },
      });
  }
}
