/*
 * Lets an operator add an authenticator app: a secret is requested, shown as text and QR code, and
 * confirmed with a six-digit code. What is on screen follows the user record in the store: while
 * it has no authenticator secret, an effect requests a new one and the form appears, and once it
 * has one, the completed state takes over. Registering compares the record with the back end
 * before saving, then updates the store, the session and the tracker in that order.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { QrCodeComponent } from '@app/core/codes/qr-code.component';
import { SecretComponent } from '@app/core/codes/secret.component';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf, reasonOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { SetProfile } from '@app/core/session/auth.action';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { MFATrackerService } from '@app/core/session/mfa.tracker.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { now } from '@brio/now';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { BrioStateComponent } from '@brio/state.component';

/** Stands in for the secret in the store, as only the back end keeps the real one. */
const REGISTERED = 'registered';
const SET_UP_ELSEWHERE =
  'An authenticator app was already set up in another window, and stays active. Remove the entry you have just added.';

/** Registers an operator's authenticator app. */
@Component({
  selector: 'v-authenticator',
  imports: [
    BrioButtonComponent,
    BrioOtpInputComponent,
    BrioStateComponent,
    FormsModule,
    QrCodeComponent,
    SecretComponent,
  ],
  host: { class: 'block' },
  template: `
    <h2 class="mb-5 text-xl font-black">Authenticator</h2>
    @if (state() === 'complete') {
      <br-state
        icon="verified_user"
        heading="Your authenticator app is set up"
        text="Its codes confirm what you do for clients. If you lose your phone, ask a colleague to reset it."
      />
    } @else if (problem(); as problem) {
      <br-state kind="failed" heading="No secret could be created" [text]="problem" (action)="render()" />
    } @else {
      <form class="flex flex-wrap gap-x-10 gap-y-6" #form="ngForm" (ngSubmit)="verify(form)">
        <div class="size-[252px]">
          @if (url(); as url) {
            <app-qr-code label="QR code for your authenticator app" [text]="url" />
          } @else {
            <div role="status" aria-label="Loading" class="size-full animate-pulse rounded-lg bg-sunken"></div>
          }
        </div>
        <div class="flex max-w-md flex-1 basis-72 flex-col gap-6">
          <p class="text-ink-soft">
            Scan the code with an authenticator app on your phone, or type the secret into it. Then enter the six digits
            that the app shows.
          </p>
          @if (secret(); as secret) {
            <app-secret label="Secret" [value]="secret" />
          }
          <br-otp-input name="token" label="Code from the app" [error]="codeError()" required [(ngModel)]="token" />
          <br-button
            class="w-fit"
            label="Confirm code"
            type="submit"
            [busy]="busy()"
            [disabled]="!secret() || token().length !== 6"
          />
        </div>
      </form>
    }
  `,
})
export class AuthenticatorComponent {
  /**
   * Empty until the back end has answered. Until then the confirm button is disabled and verify
   * does nothing, so no code is sent without its secret.
   */
  protected readonly secret = signal('');
  protected readonly url = signal('');
  protected readonly token = signal('');
  /** Why no secret could be created. */
  protected readonly problem = signal('');
  /** Why the code was refused. */
  protected readonly codeError = signal('');

  private readonly store = inject(Store);
  private readonly session = inject(AuthenticatorService);
  private readonly tracker = inject(MFATrackerService);
  private readonly toaster = inject(ToasterService);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /**
   * Only the presence of a secret counts, not its value, which is why a placeholder in the store
   * is enough to reach 'complete'.
   */
  protected readonly state = computed(() =>
    this.user()?.profileSettings?.authenticatorSecret ? 'complete' : 'register',
  );
  private readonly once = onceOnly();
  protected readonly busy = this.once.busy;

  constructor() {
    // Only state may start this effect. Without untracked, a signal read while render starts would
    // become a dependency and could request another secret, replacing the one already scanned. As
    // state is a string, a changed user record that still lacks a secret does not rerun it either.
    effect(() => {
      if (this.state() === 'register') untracked(() => void this.render());
    });
  }

  /** Starts the set-up with a new secret. */
  protected async render(): Promise<void> {
    // Clearing the problem first brings the form back, with its loading placeholder, while a retry
    // runs.
    this.problem.set('');
    try {
      const { secret, url } = await this.session.generateAuthenticatorSecret();
      // An answer without a secret is treated like a failed request, so the catch block offers the
      // retry.
      if (!secret) throw new Error('No secret');
      this.secret.set(secret);
      this.url.set(url);
    } catch (failure) {
      this.problem.set(messageOf(failure));
    }
  }

  protected verify(form: NgForm): void {
    if (form.valid && this.secret()) void this.register();
  }

  private async register(): Promise<void> {
    // Both values are captured before the first await, so typing during the request changes
    // neither what is sent nor what the session keeps afterwards.
    const [token, secret] = [this.token(), this.secret()];
    this.codeError.set('');
    try {
      await this.once.run<unknown, Seen<string>>({
        record: ['authenticator', secret],
        check: () => this.recheck(secret),
        send: async (seen) => (await this.session.saveAuthenticatorSecret({ token, secret: seen })) ?? true,
        resultIfDone: async () =>
          (await firstValueFrom(this.session.getProfile())).user.profileSettings?.authenticatorSecret,
        message: 'Your authenticator app is set up',
      });
    } catch (failure) {
      // The form is no longer shown, so the error appears as a notice.
      if (failure instanceof ConflictError) return this.toaster.warning(messageOf(failure));
      // The store is unchanged at this point, so the form stays and another code can be tried with
      // the same secret.
      return this.codeError.set(reasonOf(failure));
    }
    // Reached only after a successful save, as both branches of the catch block return.
    const user = this.user()!;
    const profileSettings = { ...user.profileSettings, authenticatorSecret: REGISTERED };
    // The spreads keep the rest of the profile. With the placeholder in it, state turns to
    // 'complete' and the form disappears.
    this.store.dispatch(SetProfile({ ...user, profileSettings }));
    this.session.mfaCreatedAt = new Date(now());
    this.session.mfaToken = token;
    this.tracker.reload();
  }

  /** Saving another secret would invalidate an authenticator app that was set up in the meantime. */
  private recheck(secret: string): Promise<Seen<string>> {
    // The records are compared only on whether they have a secret: the shown user gives [false],
    // and a profile registered in another window gives [true].
    return ensureUnchanged<string, UserRecord>(secret, {
      recordLabel: 'authenticator',
      shown: this.user()!,
      read: async () => (await firstValueFrom(this.session.getProfile())).user,
      dependsOn: ({ profileSettings }) => [!!profileSettings?.authenticatorSecret],
      show: (current) => {
        // With a current record, the dispatch brings the page up to date, and the ConflictError is
        // the type that register reports as a notice instead of an error at the code field.
        if (!current) return;
        this.store.dispatch(SetProfile(current));
        throw new ConflictError('authenticator', SET_UP_ELSEWHERE);
      },
    });
  }
}
