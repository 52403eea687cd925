/*
 * Exchanges a one-time code, together with the credentials kept from the password step, for a
 * session. The credentials live in the session service, so a visit without them goes back to the
 * sign-in. The verify component collects the code and calls submitCallback, which checks the
 * result, clears out a user who is still signed in, starts the new session and only then leaves
 * for the root route.
 */
import { Component, DestroyRef, inject, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { queryParam } from '@app/core/pages/query.param';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { VerifyComponent } from '@app/core/codes/verify.component';
import { WebOtpDirective } from '@app/core/codes/web.otp.directive';
import { EPlatformAccessType } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { now } from '@brio/now';
import { TestimonialComponent } from './testimonial.component';

/** The second factor: a one-time code, which starts the session. */
@Component({
  selector: 'app-verify-otp',
  imports: [
    BrioBannerComponent,
    RouterLink,
    SignedOutPageComponent,
    TestimonialComponent,
    VerifyComponent,
    WebOtpDirective,
  ],
  template: `
    <app-signed-out-page heading="Enter your code" lead="This confirms that it’s you.">
      @if (successMessage() !== undefined) {
        <br-banner kind="success" text="Done. Enter your code to sign in." />
      }
      @if (isCodeExpected) {
        <v-verify autoWebOtp [callback]="submitCallback" [mode]="mode" [mobile]="mobile" [email]="email" />
      }
      <a routerLink="/auth/login" class="br-link w-fit font-normal!">Back to sign in</a>
      <v-testimonial brandHalf />
    </app-signed-out-page>
  `,
})
export class VerifyOtpComponent {
  /** A success banner is shown if this is present, whatever its text. */
  protected readonly successMessage = queryParam('successMessage');

  private readonly session = inject(AuthenticatorService);
  private readonly tracker = inject(MFATrackerService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Exists only while a code is expected, and reading it otherwise would throw. Only
   * startMfaWindow reads it, for a code that came from that very component.
   */
  private readonly verify = viewChild.required(VerifyComponent);

  protected readonly email = this.session.tempEmail ?? '';
  protected readonly mobile = this.session.tempMobile ?? '';
  protected readonly mode = this.session.mode ?? '';

  /** Whether a code is expected: not after a reload, nor once the code has been accepted. */
  protected readonly isCodeExpected = !!this.session.tempEmail && !!this.session.tempPassword;

  constructor() {
    if (!this.isCodeExpected) void this.router.navigateByUrl('/auth/login');
  }

  /**
   * An arrow function, because it is passed on as an input and still needs this component as its
   * own context. A failed request or a missing token rejects the promise before the session is
   * touched, so tempPassword remains for another attempt.
   */
  protected readonly submitCallback = async (otp: string): Promise<void> => {
    const { tempPassword, tempReference, tempUserRecordId } = this.session;
    const result = await firstValueFrom(
      this.session.verifyOTP({
        email: this.email,
        password: tempPassword!,
        otp,
        deviceLabel: navigator.userAgent,
        reference: tempReference!,
        userRecordId: tempUserRecordId!,
      }),
    );
    // If the page was left during the request, the answer is dropped and nobody is signed in.
    if (this.destroyRef.destroyed) return;
    if (!result.token) throw new Error('No token');
    // Must come before refreshLogin, so that it clears the data of the previous user and not of
    // the new one.
    if (this.session.isLoggedIn()) this.signOutPreviousUser();
    // Not awaited, yet startMfaWindow reads the user's role shortly after, so the user must be set
    // before refreshLogin first waits.
    void this.session.refreshLogin(result);
    this.session.firstTimeLogin = !!result.firstTimeLogin;
    // From here on, opening the page again leads to the sign-in.
    this.session.tempPassword = undefined;
    this.startMfaWindow(otp);
    this.identifySessionReplay();
    const User = this.session.firstTimeLogin ? 'New' : 'Existing';
    await this.router.navigate(['/'], { queryParams: { User } });
  };

  /** Otherwise, the next user would see the previous one's lists until new ones have loaded. */
  private signOutPreviousUser(): void {
    void this.session.refreshToken();
    this.session.clearUserData();
  }

  /** An operator's code from the authenticator app also starts the first multi-factor window. */
  private startMfaWindow(otp: string): void {
    if (this.session.user?.role !== EPlatformAccessType.LUMRA_ADMIN || this.verify().mode() !== 'totp') return;
    this.session.mfaCreatedAt = new Date(now());
    this.session.mfaToken = otp;
    this.tracker.setState(true);
    this.tracker.reload();
  }

  private identifySessionReplay(): void {
    try {
      window.OpenReplay?.setUserID?.(this.email);
    } catch {
      // A failure of session replay must not stop the sign-in.
    }
  }
}
