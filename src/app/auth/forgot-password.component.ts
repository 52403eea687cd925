/*
 * Shows a form that asks for an email address and requests a password reset link for it. A valid
 * submission runs `send` through `action`, whose `busy` signal also drives the button. The outcome
 * of the request, good or bad, ends up in `customBanner`, which the template reads for both the
 * banner and the button's label.
 */
import { Component, inject, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { reasonOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { TestimonialComponent } from './testimonial.component';

/** Emails a link to reset the password. */
@Component({
  selector: 'app-forgot-password',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    FormsModule,
    RouterLink,
    SignedOutPageComponent,
    TestimonialComponent,
  ],
  template: `
    <app-signed-out-page heading="Forgotten your password?" lead="We’ll send you a link to choose a new one.">
      <form class="flex flex-col gap-5" #loginForm="ngForm" (ngSubmit)="onSubmit(loginForm)">
        <br-input
          name="email"
          type="email"
          label="Email address"
          autocomplete="username"
          email
          required
          [error]="{ required: 'Enter your email address.', email: 'Enter an email address like name@company.com.' }"
          [(ngModel)]="email"
        />
        <div aria-live="polite" class="empty:hidden">
          @if (customBanner(); as banner) {
            <br-banner [kind]="banner.type" [text]="banner.message" />
          }
        </div>
        <br-button
          type="submit"
          size="lg"
          class="w-full"
          [label]="customBanner()?.type === 'success' ? 'Send again' : 'Send link'"
          [busy]="busy()"
        />
      </form>
      <a routerLink="/auth/login" class="br-link w-fit">Back to sign in</a>
      <v-testimonial brandHalf />
    </app-signed-out-page>
  `,
})
export class ForgotPasswordComponent {
  protected readonly email = signal('');
  /**
   * With `null` there is no banner and the button says "Send link". A success changes the label to
   * "Send again", while an error leaves it at "Send link".
   */
  protected readonly customBanner = signal<{ type: 'success' | 'error'; message: string } | null>(null);

  private readonly session = inject(AuthenticatorService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected onSubmit({ valid }: NgForm): void {
    if (valid) void this.action.run(() => this.send());
  }

  private async send(): Promise<void> {
    // Drops the previous outcome first, so that an old success or error isn't on screen while the
    // new request is pending.
    this.customBanner.set(null);
    try {
      // Any emitted value counts as success, since the response isn't read. An error, or a stream
      // that completes without a value, rejects the promise and is shown by the `catch` below.
      await firstValueFrom(this.session.forgotPassword({ email: this.email() }));
      const message = 'Password reset instruction was sent to your registered email address.';
      this.customBanner.set({ type: 'success', message });
    } catch (failure) {
      this.customBanner.set({ type: 'error', message: reasonOf(failure) });
    }
  }
}
