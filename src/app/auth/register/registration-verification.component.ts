/*
 * Leads a pending registration through email code, SMS code and password. The loaded `record` is
 * the central state: `step` is derived from its two flags, and the channel, the stepper, the code
 * field and its error follow from `step`. `load` fetches the record and sends a code if one is
 * needed. `verifyGhostOTP` checks a code and sets a flag, which moves the step on. Correcting a
 * contact in the drawer changes the same record and sends a code to the new address or number.
 */
import {
  Component,
  Type,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import type { PendingRegistration } from '@app/core/session/session';
import { OTPModes } from '@app/core/session/account.operations';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { reasonOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { lazy } from '@brio/lazy';
import type { EditDrawer } from './edit-drawer';
import { RegistrationPasswordComponent } from './registration-password.component';

/** The two ways to reach the person registering. Each has its own code. */
const channels = {
  email: { mode: OTPModes.EMAIL, label: 'Email code', changeLabel: 'Change address' },
  mobile: { mode: OTPModes.SMS, label: 'SMS code', changeLabel: 'Change number' },
};

/**
 * The second view of a registration: verifies the email address and mobile number, then asks for a password. A registration that
 * was left halfway resumes where it was.
 */
@Component({
  selector: 'v-registration-verification',
  imports: [
    BrioButtonComponent,
    BrioOtpInputComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioStepperComponent,
    FormsModule,
    RegistrationPasswordComponent,
    RouterLink,
  ],
  host: { class: 'block' },
  template: `
    @if (problem(); as problem) {
      <br-state kind="failed" heading="This registration did not open" [text]="problem" (action)="load()">
        <a routerLink="/auth/register" class="br-link self-center">Register again</a>
      </br-state>
    } @else if (record()) {
      <br-stepper class="mb-6" [steps]="verificationSteps()" />
      @if (channel(); as channel) {
        <form class="flex flex-col gap-5" (ngSubmit)="verifyGhostOTP()">
          <br-otp-input
            name="code"
            letters
            [label]="channel.label"
            [hint]="(hasSentNewCode() ? 'A new one is on its way to ' : 'It goes to ') + maskedContact() + '.'"
            [error]="codeError()"
            [(ngModel)]="code"
            (ngModelChange)="codeError.set('')"
            (onComplete)="verifyGhostOTP()"
          />
          <br-button label="Continue" type="submit" size="lg" class="w-full" [busy]="checking.busy()" />
          <div class="flex flex-wrap justify-between gap-3">
            <button type="button" class="br-link" (click)="sendAgain()">
              {{ sending.busy() ? 'Sending a new code' : 'Send a new code' }}
            </button>
            <button type="button" class="br-link" [disabled]="checking.busy()" (click)="openUpdateSidePanel()">
              {{ channel.changeLabel }}
            </button>
          </div>
          <p role="status" class="sr-only">{{ hasSentNewCode() ? 'A new code is on its way.' : '' }}</p>
        </form>
      } @else {
        <v-registration-password [registrationId]="registrationData().id" />
      }
      <p class="mt-5 text-ink-soft">
        Does someone else sign for your company?
        <button type="button" class="br-link" [disabled]="isSubmitting()" (click)="onSwitchPage.emit('authorize-rep')">
          Invite them to finish
        </button>
      </p>
    } @else {
      <br-skeleton class="mb-8 h-6" />
      <br-skeleton class="mb-5 h-12" />
      <br-skeleton class="h-12" />
    }
  `,
})
export class RegistrationVerificationComponent {
  readonly registrationData = input.required<{ id: string }>();
  readonly onSwitchPage = output<'authorize-rep'>();

  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);

  protected readonly record = signal<PendingRegistration | undefined>(undefined);
  protected readonly problem = signal('');
  /**
   * A verified mobile number leads straight to the password, even if the email address is not
   * verified. Before the record has loaded, this is 'email'.
   */
  protected readonly step = computed(() => {
    const { isEmailVerified, isPhoneVerified } = this.record() ?? {};
    if (isPhoneVerified) return 'password';
    return isEmailVerified ? 'mobile' : 'email';
  });
  /**
   * A step counts as completed by its position. On 'mobile', index 1, Email is completed, Mobile
   * active and Password neither.
   */
  protected readonly verificationSteps = computed(() => {
    const ids = ['email', 'mobile', 'password'];
    const currentIndex = ids.indexOf(this.step());
    return ['Email', 'Mobile', 'Password'].map((title, index) => ({
      id: ids[index],
      title,
      active: index === currentIndex,
      completed: index < currentIndex,
    }));
  });
  /**
   * Undefined on the password step. The template shows the password form then, and no code is
   * sent.
   */
  protected readonly channel = computed(() => {
    const step = this.step();
    return step === 'password' ? undefined : channels[step];
  });
  protected readonly maskedContact = computed(() => {
    const { companyEmail, companyTelephone } = this.record()!;
    return this.step() === 'email' ? Utils.maskEmail(companyEmail) : Utils.maskPhone(companyTelephone);
  });
  /**
   * A new step starts with an empty field and no error. Correcting a contact leaves the step as it
   * is, so `requestCode` clears both by itself.
   */
  protected readonly code = linkedSignal({ source: this.step, computation: () => '' });
  protected readonly codeError = linkedSignal({ source: this.step, computation: () => '' });

  /**
   * Set only by `sendAgain`. The code sent on arriving at a step leaves it false, so the hint then
   * reads "It goes to".
   */
  protected readonly hasSentNewCode = linkedSignal({ source: this.step, computation: () => false });

  /**
   * Checking, sending and editing are tracked apart, so a new code on its way does not make
   * "Continue" look busy.
   */
  protected readonly checking = oneAtATime();
  private readonly once = onceOnly();
  protected readonly sending = oneAtATime();
  private readonly editing = oneAtATime();
  private readonly field = viewChild(BrioOtpInputComponent);
  private readonly passwordStep = viewChild(RegistrationPasswordComponent);
  /** Whether a step is being submitted. In the meantime, nobody else can be invited to finish the registration. */
  protected readonly isSubmitting = computed(() => this.checking.busy() || !!this.passwordStep()?.busy());
  private drawer?: PanelHandle<unknown, EditDrawer>;

  constructor() {
    // Loads again when the input changes. `untracked` keeps signals that `load` reads from
    // becoming reasons to run again.
    effect(() => {
      this.registrationData();
      untracked(() => void this.load());
    });
    // Email and mobile share one field, which stays in place between them. Reading `step` makes
    // the effect run when the step changes, so the field gets the focus again.
    afterRenderEffect(() => this.step() && this.field()?.focus());
  }

  /**
   * Runs for each registration given, and again from the failed state's action. A failure ends
   * here, so no code is sent for a registration that did not open.
   */
  protected async load(): Promise<void> {
    this.problem.set('');
    try {
      this.record.set(await firstValueFrom(this.session.getUserInviteDetailsByToken(this.registrationData().id)));
    } catch (failure) {
      return this.problem.set(reasonOf(failure));
    }
    if (this.channel()) await this.sendGhostOTP();
  }

  protected sendAgain(): Promise<void> {
    return this.sending.run(async () => {
      // Back to false first, so that the status text empties and fills again, which lets screen
      // readers announce a second code too.
      this.hasSentNewCode.set(false);
      this.hasSentNewCode.set(await this.sendGhostOTP());
    });
  }

  /** Sends a code to the address or number of the current step. Returns whether it's on its way. */
  private async sendGhostOTP(): Promise<boolean> {
    // Failures end in a notice here. `saveContact` calls `requestCode` directly instead, to show
    // them in the drawer.
    try {
      await this.requestCode();
      return true;
    } catch (failure) {
      this.toaster.error(reasonOf(failure));
      return false;
    }
  }

  protected verifyGhostOTP(): Promise<void> | void {
    // The last character submits the code, so a click on "Continue" right after it finds the empty field for the next code.
    if (!this.code()) return this.field()?.focus();
    return this.checking.run(async () => {
      // Fixed before the request, so the answer is applied to the channel that was submitted.
      const [channel, verifiedFields] =
        this.step() === 'email'
          ? [channels.email, { isEmailVerified: true }]
          : [channels.mobile, { isPhoneVerified: true }];
      this.codeError.set('');
      const [{ id }, code] = [this.registrationData(), this.code()];
      try {
        await this.once.run<unknown>({
          record: ['registration', id],
          send: () => this.session.verifyOTPForGhost(id, channel.mode, code),
          // Reads the registration afresh to see whether this channel is verified. A flag of false
          // becomes undefined, the same answer for "not done" as the password step gives.
          resultIfDoneByAnyone: async () => {
            const { isEmailVerified, isPhoneVerified } = await firstValueFrom(
              this.session.getUserInviteDetailsByToken(id),
            );
            return (channel === channels.email ? isEmailVerified : isPhoneVerified) || undefined;
          },
        });
      } catch (failure) {
        // The code stays in the field to be corrected. The next change to it clears the error.
        this.codeError.set(reasonOf(failure));
        return this.field()?.focus();
      }
      // Must come before the next line, because the new flag moves `step`. After the email,
      // `channel` is the mobile one and an SMS code goes out. After the mobile number it is
      // undefined and nothing is sent.
      this.updateRecord(verifiedFields);
      // Not awaited, so checking is over while the next code is still being requested.
      if (this.channel()) void this.sendGhostOTP();
    });
  }

  /** Only the address or number of the current step can be corrected. Verified ones are final. */
  protected openUpdateSidePanel(): void {
    const isEmail = this.step() === 'email';
    const load = (): Promise<Type<EditDrawer>> =>
      isEmail
        ? lazy(import('./edit-email-drawer.component')).then((m) => m.EditEmailDrawerComponent)
        : lazy(import('./edit-phone-drawer.component')).then((m) => m.EditPhoneDrawerComponent);
    this.drawer = this.panels.open(load, {
      inputs: { country: this.record()?.country },
      outputs: { onEdit: (value) => (isEmail ? this.handleUpdateEmail(value) : this.handleUpdatePhone(value)) },
    });
  }

  private handleUpdateEmail(email: string): void {
    void this.saveContact({ email }, { companyEmail: email });
  }

  private handleUpdatePhone(companyTelephone: string): void {
    // For '+353-871234567' the service gets '+353' and '871234567', while the record keeps the
    // joined form.
    const [countryCode, telephone] = companyTelephone.split('-');
    void this.saveContact({ countryCode, telephone }, { companyTelephone });
  }

  private saveContact(
    payload: Parameters<AuthenticatorService['updateUserInviteDetailsByToken']>[1],
    changes: Partial<PendingRegistration>,
  ): Promise<void> {
    return this.editing.run(async () => {
      this.drawer?.set({ busy: true, problem: '' });
      try {
        // The order matters: the record changes only once the update is accepted, and
        // `requestCode` reads the address or number from the record. If the code can't be sent,
        // the drawer stays open with the reason.
        await firstValueFrom(this.session.updateUserInviteDetailsByToken(this.registrationData().id, payload));
        this.updateRecord(changes);
        await this.requestCode();
        this.drawer?.close();
      } catch (failure) {
        this.drawer?.set({ busy: false, problem: reasonOf(failure) });
      }
    });
  }

  private async requestCode(): Promise<void> {
    // Characters typed so far belong to an earlier code, so they are dropped before a new one is
    // requested.
    this.code.set('');
    this.codeError.set('');
    const { companyEmail, companyTelephone } = this.record()!;
    const { id } = this.registrationData();
    const [countryCode, telephone] = companyTelephone.split('-');
    if (this.step() === 'email') await this.session.sendEmailOTPToUnregisteredUser(id, companyEmail);
    else await this.session.sendPhoneOTPToUnregisteredUser(id, countryCode, telephone);
  }

  private updateRecord(fields: Partial<PendingRegistration>): void {
    // Makes a new object, since a signal does not notify when it is given the same one. Without a
    // record it does nothing.
    this.record.update((record) => record && { ...record, ...fields });
  }
}
