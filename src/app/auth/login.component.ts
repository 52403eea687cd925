/*
 * Checks an email address and password with the server and, if it answers with a mobile number,
 * moves on to the page for the one-time code. What that next step needs is left on the shared
 * `AuthenticatorService`, not in the URL. Separately, a `token` input triggers the confirmation of
 * an email address, which only affects a banner. Failures of signing in end in `showError`, which
 * decides whether the form shows a message.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, DestroyRef, effect, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule, NgForm } from '@angular/forms';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { queryParam } from '@app/core/pages/query.param';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { ATPLabels } from '@app/core/requests/firewall';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { describeDevice } from '@app/core/session/device';
import { messageOf, reasonOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { TestimonialComponent } from './testimonial.component';

/** The first factor: email address and password. Emailed links that confirm an address lead here too. */
@Component({
  selector: 'app-login',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    FormErrorComponent,
    FormsModule,
    RouterLink,
    SignedOutPageComponent,
    TestimonialComponent,
  ],
  template: `
    <app-signed-out-page heading="Sign in" lead="We’ll send you a code in the next step.">
      @if (sessionEndReason) {
        <br-banner [text]="sessionEndReason" />
      }
      @if (emailVerified()) {
        <br-banner kind="success" text="Your email address is confirmed. You can sign in now." />
      }
      <form class="flex flex-col gap-5" #loginForm="ngForm" (ngSubmit)="onSubmit(loginForm)">
        <br-input
          name="email"
          type="email"
          label="Email address"
          autocomplete="username"
          email
          required
          [error]="{ required: 'Enter your email address.', email: 'Enter an email address like name@company.com.' }"
          [(ngModel)]="user.email"
        />
        <br-input
          name="password"
          type="password"
          label="Password"
          autocomplete="current-password"
          [error]="{ required: 'Enter your password.' }"
          required
          [(ngModel)]="user.password"
        >
          <a labelSide routerLink="/auth/forgot-password" class="br-link font-normal!">Forgotten it?</a>
        </br-input>
        <app-form-error [message]="customError()" />
        <br-button label="Sign in" type="submit" size="lg" class="w-full" [busy]="busy()" />
      </form>
      <p class="text-ink-soft">
        New to Lumra? <a routerLink="/auth/register" class="br-link">Register your business</a>
      </p>
      <v-testimonial brandHalf />
    </app-signed-out-page>
  `,
})
export class LoginComponent {
  /** The token of an emailed link that confirms an address. */
  readonly token = input<string>();
  /** What a visitor chose to convert on the marketing site: a currency, an amount and the other currency. */
  protected readonly c1 = queryParam('c1');
  protected readonly v1 = queryParam('v1');
  protected readonly c2 = queryParam('c2');

  /**
   * Each field is a signal of its own, which the template binds with `ngModel`, so `signIn` reads
   * the values by calling them.
   */
  protected readonly user = { email: signal(''), password: signal('') };
  protected readonly emailVerified = signal(false);
  protected readonly customError = signal('');

  private readonly session = inject(AuthenticatorService);
  /**
   * Copied while the fields are initialised, which happens before the constructor body blanks the
   * value on the service. This page can therefore show the reason once, and a later visit doesn't
   * repeat it.
   */
  protected readonly sessionEndReason = this.session.sessionEndReason;
  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Requested when the page is created and awaited in `signIn`, so repeated attempts use the same
   * result.
   */
  private readonly device = describeDevice();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  constructor() {
    this.session.sessionEndReason = '';
    this.session.setUserInExternalChat();
    // Inputs aren't bound yet while the constructor runs, so the token is read in an effect. It
    // runs again if the token changes.
    effect(() => this.verifyEmail(this.token()));
  }

  protected onSubmit({ valid }: NgForm): void {
    if (valid) void this.action.run(() => this.signIn());
  }

  private verifyEmail(token?: string): void {
    if (!token) return;
    // A failed confirmation is deliberately silent: the success banner just doesn't appear and the
    // form stays usable. Without an `error` handler, RxJS would report the failure as unhandled.
    this.session
      .verifyEmail(token)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ next: ({ success }) => this.emailVerified.set(success), error: () => undefined });
  }

  private async signIn(): Promise<void> {
    // Read once before the first `await`, so the credentials kept for the next step are the ones
    // that were sent, even if the fields are edited meanwhile.
    const [email, password] = [this.user.email(), this.user.password()];
    const conversion = [this.c1(), this.v1(), this.c2()];
    // The three parts only make sense together. `GBP`, `100` and `EUR` become `GBP,100,EUR`; if
    // one is missing, the result is `undefined` and the request has no `txnData` property at all.
    const txnData = conversion.every(Boolean) ? conversion.join(',') : undefined;
    this.trackGA(GA_CATEGORY.SIGN_IN, GA_EVENTS.CLICK);
    this.customError.set('');
    try {
      // Awaited inside the `try`, so that a failure to describe the device also reaches the form.
      const browser = await this.device;
      const response = await firstValueFrom(
        this.session.login({ email, password, mode: 'email', browser, ...(txnData && { txnData }) }),
      );
      this.trackGA(GA_CATEGORY.SIGN_IN, GA_EVENTS.SUCCESS);
      // Without a mobile number the code step can't follow, so a general message is shown and
      // nothing is stored on the session.
      if (!response.mobile) return this.customError.set(messageOf(null));
      // The visitor may have left while the request was running. Going on would store credentials
      // and pull them away from the page they chose.
      if (this.destroyRef.destroyed) return;
      // These values must be set before the navigation starts, so that they are in place when the
      // next page is created.
      this.session.tempEmail = email;
      this.session.tempPassword = password;
      this.session.tempMobile = response.mobile;
      this.session.tempReference = response.reference;
      this.session.tempUserRecordId = response.userRecordId;
      this.session.mode = response.mode;
      await this.router.navigateByUrl('/auth/verify-otp');
    } catch (failure) {
      this.showError(failure as HttpErrorResponse);
    }
  }

  private showError(failure: HttpErrorResponse): void {
    // Angular reports a request that got no response with status 0, and errors thrown by other
    // code have no status. Returning here also keeps the next check from reading `headers` on an
    // error that has none.
    if (!failure.status) return this.customError.set(messageOf(failure));
    // A dialog already reports this and offers to reset the password.
    if (failure.headers.get('waf-response-header') === ATPLabels.COMPROMISED_CREDENTIALS) return;
    // Only answers from the server get this far, so lost connections and compromised credentials
    // aren't tracked as sign-in failures.
    this.customError.set(reasonOf(failure));
    this.trackGA(GA_CATEGORY.SIGN_IN, GA_EVENTS.FAILURE);
  }

  private trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.LOGIN_SCREEN);
  }
}
