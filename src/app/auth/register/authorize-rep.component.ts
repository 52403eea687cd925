/*
 * Walks the visitor through four screens held in one `screen` signal: a choice, the invitation
 * form, a confirmation and the success notice. Choosing to continue personally navigates to the
 * registration's own URL and tells the parent to switch pages. Otherwise the form is checked first
 * and sent only from the confirmation screen. The form and its error message live in the component
 * rather than in a screen, so entered details survive going back and forth.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { object } from 'zod';

import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import type { PendingRegistration } from '@app/core/session/session';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { reasonOf } from '@app/core/requests/failure';
import { FormHandler } from '@app/core/forms/form.handler';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BlockedDomainComponent } from './blocked-domain.component';
import { email, telephone, text } from './registration.rules';

type Screen =
  'request-authorized-rep' | 'invite-authorized-rep' | 'email-authorized-rep' | 'authorized-rep-invite-successful';

/**
 * Used twice: to validate the form while it is edited, and to parse its values when the invitation
 * is built.
 */
const rules = object({
  firstName: text('First Name'),
  lastName: text('Last Name'),
  email: email('Email'),
  telephone: telephone(),
});

/** Lets the person who started a registration finish it, or invite the company's authorised representative to. */
@Component({
  selector: 'v-authorize-rep',
  imports: [
    BlockedDomainComponent,
    BrioButtonComponent,
    BrioInputComponent,
    FormErrorComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @let shown = screen();
    @switch (shown) {
      @case ('request-authorized-rep') {
        <p class="text-ink-soft">
          Accounts are opened by someone who can sign for the company. If that’s you, continue. If not, we’ll invite the
          right person to finish.
        </p>
        <br-button label="That’s me" size="lg" class="w-full" (onClick)="goToSignupVerification()" />
        <br-button
          label="Invite someone"
          variant="secondary"
          size="lg"
          class="w-full"
          (onClick)="switchScreen('invite-authorized-rep')"
        />
      }
      @case ('invite-authorized-rep') {
        <form class="flex flex-col gap-5" [formGroup]="inviteForm" (ngSubmit)="submitInviteForm()">
          <div class="grid grid-cols-2 gap-4">
            <br-input label="First name" formControlName="firstName" required />
            <br-input label="Last name" formControlName="lastName" required />
          </div>
          <br-input label="Email" type="email" formControlName="email" required />
          <app-blocked-domain #domain [address]="address() ?? ''" />
          <v-telephone-input label="Mobile number" formControlName="telephone" />
          <app-form-error [message]="formError()" />
          <br-button label="Continue" type="submit" size="lg" class="w-full" [disabled]="domain.blocked()" />
        </form>
        <button type="button" class="br-link w-fit" (click)="switchScreen('request-authorized-rep')">Back</button>
      }
      @case ('email-authorized-rep') {
        <p>
          We’ll send <b>{{ inviteForm.value.firstName }} {{ inviteForm.value.lastName }}</b> a link to
          <b class="wrap-anywhere">{{ inviteForm.value.email }}</b>. It opens this registration.
        </p>
        <app-blocked-domain #domain [address]="address() ?? ''" />
        <app-form-error [message]="formError()" />
        <br-button
          label="Send invitation"
          size="lg"
          class="w-full"
          [busy]="busy()"
          [disabled]="domain.blocked()"
          (onClick)="inviteUser()"
        />
        <button type="button" class="br-link w-fit" [disabled]="busy()" (click)="switchScreen('invite-authorized-rep')">
          Change details
        </button>
      }
      @case ('authorized-rep-invite-successful') {
        <p>
          The invitation is on its way to <b class="wrap-anywhere">{{ inviteForm.value.email }}</b>. You can close this
          page.
        </p>
        <app-form-error [message]="formError()" />
        <br-button label="Send again" variant="secondary" class="w-fit" [busy]="busy()" (onClick)="inviteUser(true)" />
      }
      @default never;
    }
  `,
})
export class AuthorizeRepComponent {
  /** The pending registration, or just its ID. */
  readonly registrationData = input.required<PendingRegistration | { id: string }>();
  /**
   * Emitted together with the navigation in `goToSignupVerification`, for a parent that picks its
   * page by state.
   */
  readonly onSwitchPage = output<'registration-verification'>();

  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly screen = signal<Screen>('request-authorized-rep');
  protected readonly formError = signal('');
  /**
   * The phone number is a single string with a hyphen between dial code and number, which is why
   * it starts as `+44-`. `invitationPayload` relies on that hyphen.
   */
  protected readonly inviteForm = new FormGroup(
    FormHandler.formControls({ firstName: '', lastName: '', telephone: '+44-', email: '' }),
    FormHandler.validate(rules),
  );
  /**
   * Mirrors the email control as a signal for the domain check. It belongs to the component, so
   * the confirmation screen checks the same address as the form.
   */
  protected readonly address = toSignal(this.inviteForm.controls.email.valueChanges, { initialValue: '' });

  /**
   * All screens share `formError`, so it is cleared here to keep a message from following the
   * visitor to another screen.
   */
  protected switchScreen(screen: Screen): void {
    this.formError.set('');
    this.screen.set(screen);
  }

  protected goToSignupVerification(): void {
    // Both shapes of `registrationData` have an `id`, so this works without loading the rest.
    void this.router.navigate(['/', 'auth', 'register', this.registrationData().id]);
    this.onSwitchPage.emit('registration-verification');
  }

  protected submitInviteForm(): void {
    // The rules report their messages as errors of the whole group. Only the first is shown, and
    // the confirmation screen opens once there are none.
    const [problem] = Object.values(this.inviteForm.errors ?? {});
    if (problem) this.formError.set(problem);
    else this.switchScreen('email-authorized-rep');
  }

  /**
   * Serves both the first invitation and "Send again"; `resend` only changes the wording of the
   * notice. A failure leaves the current screen in place, with the reason on it, so the visitor
   * can try again from there.
   */
  protected inviteUser(resend = false): Promise<void> {
    return this.action.run(async () => {
      this.formError.set('');
      try {
        // The payload is built inside the `try`, so details that don't parse and a registration
        // that can't be loaded are reported like a failed request.
        await firstValueFrom(this.session.inviteUser(await this.invitationPayload()));
        // Sets the signal directly, as `formError` was already cleared at the start.
        this.screen.set('authorized-rep-invite-successful');
        this.toaster.success(resend ? 'Resend invite sent successfully.' : 'Invite sent successfully.');
      } catch (failure) {
        this.formError.set(reasonOf(failure));
      }
    });
  }

  private async invitationPayload() {
    // `parse` throws on invalid values, so nothing is sent unless the rules hold.
    const { telephone: fullNumber, ...person } = rules.parse(this.inviteForm.value);
    // `+44-7700900123` becomes the country code `+44` and the number `7700900123`.
    const [countryCode, telephone] = fullNumber.split('-');
    const { companyName, country, companyNumber, moreInfo } = await this.loadRegistration();
    // The invited person's details come from the form and the company's from the registration. The
    // registration's `moreInfo` is sent under the name `originSource`.
    return { ...person, countryCode, telephone, companyName, country, companyNumber, originSource: moreInfo };
  }

  private async loadRegistration(): Promise<PendingRegistration> {
    const registration = this.registrationData();
    // Only a full registration has `companyName`. With just an ID the details are fetched, and
    // fetched again for each resend, since the result isn't kept.
    return 'companyName' in registration
      ? registration
      : firstValueFrom(this.session.getUserInviteDetailsByToken(registration.id));
  }
}
