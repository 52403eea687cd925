/*
 * Takes a password, checks it in the page and turns a pending registration into a signed-in user.
 * `handleRecaptchaAndSubmit` is the gate; past it, `onSubmit` sends the registration through
 * `once`, which is also given a way to find out whether the account was opened already. A normal
 * response goes to `goToDashboard`, which passes it to the store and session before navigating. If
 * the account is open but there is no response to sign in with, the user goes to the sign-in page.
 */
import { Component, DestroyRef, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { ChecklistComponent } from '@app/core/forms/checklist.component';
import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { RegistrationResponse } from '@app/core/session/session';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { describeDevice } from '@app/core/session/device';
import { ToasterService } from '@app/core/notices/toaster.service';
import { reasonOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { PASSWORD_CONDITIONS } from '@app/core/forms/patterns';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { environment } from '@env';
import { CaptchaComponent } from './captcha.component';

/** The last step of a registration: the password. Submitting it creates the user and signs them in. */
@Component({
  selector: 'v-registration-password',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    CaptchaComponent,
    ChecklistComponent,
    FormErrorComponent,
    FormsModule,
  ],
  host: { class: 'block' },
  template: `
    <form class="flex flex-col gap-5" (ngSubmit)="handleRecaptchaAndSubmit()">
      <br-input label="Choose a password" type="password" autocomplete="new-password" required [(value)]="password" />
      <app-checklist [checks]="passwordConditions()" />
      @if (!byPassGoogleCaptcha()) {
        <app-captcha service="grecaptcha" [(token)]="recaptcha" />
      }
      <app-form-error [message]="formError()" />
      <br-button label="Create account" type="submit" size="lg" class="w-full" [busy]="busy()" />
    </form>
  `,
})
export class RegistrationPasswordComponent {
  readonly registrationId = input.required<string>();

  private readonly session = inject(AuthenticatorService);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly destroyRef = inject(DestroyRef);
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);
  private readonly action = oneAtATime();
  private readonly once = onceOnly();
  private readonly toaster = inject(ToasterService);
  /**
   * Public because the verification view reads it to block inviting someone else during the
   * submission.
   */
  readonly busy = this.action.busy;

  protected readonly password = signal('');
  /**
   * Stays null until the robot check supplies a token, which is what the submit handler tests.
   */
  protected readonly recaptcha = signal<string | null>(null);
  protected readonly formError = signal('');
  /**
   * Each entry's key is the text shown and its regex decides whether it is met, so a condition
   * added to the list is both displayed and enforced.
   */
  protected readonly passwordConditions = computed(() =>
    Object.entries(PASSWORD_CONDITIONS).map(([text, { regex }]) => ({ text, met: regex.test(this.password()) })),
  );
  /** The mobile app skips the robot check. So do tests, with a query parameter, except on the platform's own domain. */
  protected readonly byPassGoogleCaptcha = computed(
    () =>
      environment.IS_MOBILE_APP ||
      (location.origin !== environment.REDIRECT_URL && this.query()?.get('bypass-google-captcha') === 'true'),
  );

  protected handleRecaptchaAndSubmit(): void {
    const isStrong = this.passwordConditions().every(({ met }) => met);
    const isHuman = this.byPassGoogleCaptcha() || this.recaptcha() !== null;
    // One message at a time, the password's first. Nothing is sent or tracked until both checks
    // pass.
    if (!isStrong) this.formError.set('Password does not meet requirements');
    else if (!isHuman) this.formError.set('Please confirm that you are not a robot.');
    else void this.action.run(() => this.onSubmit());
  }

  private async onSubmit(): Promise<void> {
    this.formError.set('');
    this.trackGA(GA_EVENTS.CLICK);
    // The id and password are read before the device description is awaited, so typing in the
    // meantime does not change what is sent.
    const payload = { id: this.registrationId(), password: this.password(), browser: await describeDevice() };
    try {
      const result = await this.once.run<RegistrationResponse | 'opened'>({
        record: ['registration', payload.id],
        send: () => firstValueFrom(this.session.register(payload)),
        resultIfDoneByAnyone: () => this.checkIfOpened(payload.id),
        message: 'Your account is open.',
      });
      this.trackGA(GA_EVENTS.SUCCESS);
      // Someone who has left the page is neither signed in nor moved to another one by a late
      // response.
      if (this.destroyRef.destroyed) return;
      // Awaited inside the try, so a navigation that fails is reported in the form as well.
      if (result !== 'opened') return void (await this.goToDashboard(result));
      // The response that would have signed the user in was lost.
      await this.router.navigateByUrl('/auth/login');
      this.toaster.success('Your account is open. Please sign in.');
    } catch (failure) {
      this.formError.set(reasonOf(failure));
      this.trackGA(GA_EVENTS.FAILURE);
    }
  }

  /** A registration no longer exists once its account is open. */
  private checkIfOpened(id: string): Promise<'opened' | undefined> {
    // Asks for the pending registration by its id. If it is found, the account is not open yet and
    // the result is undefined.
    return firstValueFrom(this.session.getUserInviteDetailsByToken(id)).then(
      () => undefined,
      (failure) => {
        // Only 404 and 410 count as proof that it is gone. A 500 or a lost connection proves
        // nothing, so it is passed on as a failure.
        if (failure.status === 404 || failure.status === 410) return 'opened';
        throw failure;
      },
    );
  }

  /**
   * The onboarding data, the token and the first-login flag are handed over before navigating, so
   * whatever the start page does comes after them.
   */
  private goToDashboard(result: RegistrationResponse): Promise<boolean> {
    this.store.dispatch(setOnboardingData({ onboardingData: result.onboarding }));
    void this.session.refreshToken(result.token, undefined, result.timeout, result.permissions);
    this.session.firstTimeLogin = !!result.firstTimeLogin;
    return this.router.navigate(['/']);
  }

  private trackGA(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.REGISTER, action, GA_LABEL.REGISTRATION_SCREEN);
  }
}
