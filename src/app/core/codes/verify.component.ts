/*
 * Runs the caller's action with a six-digit code and switches between the code form and a list of
 * channels. The view and its texts are computed from `mode`, so setting that signal is enough to
 * change them. A code goes from the form through `onSubmit` to `submit`, which calls the callback
 * and then either reports success and closes the parent or leaves the rest to `handleFailure`.
 * Submitting and requesting a code have separate runners but write to the same `error` signal.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { notBlank } from '@app/core/forms/not.blank';
import type { CodeChannel } from '@app/core/session/session';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf, reasonOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import { authorisesText } from './authorises.text';

/**
 * `name` is shown on the button that chooses the channel, `label` on the code field, and `prompt`
 * on the link that leads to the other channels.
 */
interface ChannelTexts {
  name: string;
  label: string;
  prompt: string;
  /** Where to find the code. The address or number follows. */
  location: string;
}

const notReceived = 'Didn’t receive verification code?';
/**
 * The `Record` type makes the compiler demand an entry for each `CodeChannel`. The order of the
 * keys is also the order of the buttons, since `codeChannels` is read from them.
 */
const channelTexts: Record<CodeChannel, ChannelTexts> = {
  sms: { name: 'Text message', label: 'SMS code', prompt: notReceived, location: 'Sent to' },
  whatsapp: { name: 'WhatsApp', label: 'Whatsapp code', prompt: notReceived, location: 'Sent by WhatsApp to' },
  call: { name: 'Phone call', label: 'Verification code', prompt: 'Didn’t receive call?', location: 'We are calling' },
  email: { name: 'Email', label: 'Email code', prompt: notReceived, location: 'Sent to' },
  totp: {
    name: 'Authenticator app',
    label: 'Mobile authenticator code',
    prompt: 'Don’t have access to your phone right now?',
    location: 'Your authenticator app shows it.',
  },
};

/**
 * Asks for the one-time code that was just sent, runs the caller's action with it, and can have a new code sent by other
 * means. Used in a page or in a dialog, which closes after the action unless the code was wrong.
 */
@Component({
  selector: 'v-verify',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioOtpInputComponent, NgTemplateOutlet, ReactiveFormsModule],
  host: { class: 'block' },
  template: `
    @if (isDialog) {
      <br-dialog editableWhileBusy heading="Enter your code" [busy]="busy()">
        <p class="mb-5 wrap-break-word text-ink-soft" [id]="authorisesId">{{ authorisesText(authorises()) }}</p>
        <ng-container [ngTemplateOutlet]="content" />
      </br-dialog>
    } @else {
      <ng-container [ngTemplateOutlet]="content" />
    }

    <ng-template #content>
      @if (showForm()) {
        <form class="flex flex-col gap-5" [formGroup]="form" (ngSubmit)="onSubmit()">
          <br-otp-input
            formControlName="otp"
            [label]="label()"
            [hint]="hint()"
            [error]="error()"
            [state]="error() ? 'ERROR' : 'DEFAULT'"
            (onComplete)="onSubmit()"
          />
          <br-button label="Continue" type="submit" size="lg" class="w-full" [busy]="busy()" />
          <button type="button" class="br-link w-fit" (click)="alternateMode()">{{ ghostingMessage() }}</button>
        </form>
      } @else {
        <div class="flex flex-col gap-3" role="group" aria-label="Ways to get a code">
          <p class="text-ink-soft">How would you like to get your code?</p>
          @for (channel of codeChannels; track channel) {
            <br-button
              variant="secondary"
              class="w-full"
              [label]="channelTexts[channel].name"
              [busy]="codeRequest.busy() && channel === requestedChannel()"
              [disabled]="busy()"
              (onClick)="getCodeByOtherMeans(channel)"
            />
          }
          <p role="alert" class="text-sm text-error empty:hidden">{{ error() }}</p>
          @if (previousChannel(); as previous) {
            <button type="button" class="br-link mt-2 w-fit" (click)="enterCode(previous)">I have a code</button>
          }
        </div>
      }
    </ng-template>
  `,
})
export class VerifyComponent {
  /** Receives the code. If it fails with status 403, the code was wrong. */
  readonly callback = input.required<(code: string) => Promise<unknown>>();
  /** How the code was sent, or `alternate` while the user chooses another way. */
  readonly mode = model<CodeChannel | 'alternate' | ''>('');
  /** What the code authorises, shown in the dialog. */
  readonly authorises = input('');
  /**
   * Shown masked in the hint for `sms`, `whatsapp` and `call`. It has no say in where a code is
   * sent.
   */
  readonly mobile = input('');
  readonly email = input('');
  /** The service that opened the surrounding dialog. */
  readonly parentModalService = input<{ close(): void }>();
  /**
   * Emits `true` once the callback has resolved, and nothing after a failure.
   */
  readonly onSuccess = output<boolean>();

  /**
   * Angular's pattern validator accepts an empty value, so `notBlank` is needed as well.
   * `nonNullable` makes `reset` restore an empty string instead of null, which the `otp` getter
   * relies on.
   */
  readonly form = new FormGroup({
    otp: new FormControl('', { nonNullable: true, validators: [notBlank, Validators.pattern(/^\d{6}$/)] }),
  });

  protected readonly channelTexts = channelTexts;
  protected readonly codeChannels = Object.keys(channelTexts) as CodeChannel[];
  /**
   * Null when the component stands in a page. It serves to detect and describe the dialog, while
   * closing goes through `parentModalService`.
   */
  private readonly dialog = inject(DialogRef, { optional: true });
  protected readonly isDialog = !!this.dialog;
  protected readonly authorisesId = 'code-releases';
  protected readonly authorisesText = authorisesText;
  protected readonly error = signal('');
  protected readonly requestedChannel = signal<CodeChannel | undefined>(undefined);
  /**
   * Lets the user return to the form without a new code. It stays undefined if the component
   * starts with the list of channels, and then there is no button to go back.
   */
  protected readonly previousChannel = signal<CodeChannel | undefined>(undefined);

  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;
  /**
   * Separate from `action`, since with a shared runner a code entered during a request would be
   * dropped.
   */
  protected readonly codeRequest = oneAtATime();
  private readonly field = viewChild(BrioOtpInputComponent);
  /**
   * The casts cover `alternate` and the empty mode, which have no entry and give undefined.
   * `showForm` takes that as the sign to show the list of channels.
   */
  private readonly currentTexts = computed(() => channelTexts[this.mode() as CodeChannel] as ChannelTexts | undefined);

  readonly showForm = computed(() => !!this.currentTexts());
  readonly label = computed(() => this.currentTexts()?.label ?? 'Verification code');
  readonly ghostingMessage = computed(() => this.currentTexts()?.prompt ?? '');
  protected readonly hint = computed(() => {
    const [mode, location] = [this.mode(), this.currentTexts()?.location];
    // The text for `totp` is a whole sentence, so nothing is appended.
    if (mode === 'totp') return location!;
    const target = mode === 'email' ? this.email() : maskedNumber(this.mobile());
    // Without a number or address the hint is empty, rather than a sentence that breaks off after
    // "Sent to".
    return target && `${location} ${target}.`;
  });

  constructor() {
    // The field exists only after rendering. The effect depends on `field`, so it runs again, and
    // focuses the new field, when the form comes back after the list of channels.
    afterRenderEffect(() => this.field()?.focus());
    // Points the dialog's description at the paragraph that says what the code authorises.
    if (this.dialog) this.dialog.config.ariaDescribedBy = this.authorisesId;
  }

  /** The code typed so far. */
  get otp(): string {
    return this.form.controls.otp.value;
  }

  /**
   * Called when the form is submitted and also when the field reports that it is complete, so one
   * code can arrive twice. The runner ignores the second call while the first is running, and an
   * invalid form does nothing.
   */
  async onSubmit(): Promise<void> {
    if (this.form.valid) await this.action.run(() => this.submit());
  }

  alternateMode(): void {
    // Must be read before `mode` is overwritten, or `alternate` would be remembered and the way
    // back would lead to the list again.
    this.previousChannel.set(this.mode() as CodeChannel);
    this.mode.set('alternate');
    this.error.set('');
  }

  /**
   * Sends nothing. The error is cleared because one left by a failed code request would otherwise
   * show up on the code field.
   */
  protected enterCode(channel: CodeChannel): void {
    this.mode.set(channel);
    this.error.set('');
  }

  /** Until the new code has been sent, an earlier one can still be entered: it may only have been late. */
  getCodeByOtherMeans(channel: CodeChannel): Promise<void> {
    return this.codeRequest.run(async () => {
      // Tells the template which button to show as busy, as the runner knows only that some
      // request is pending.
      this.requestedChannel.set(channel);
      this.error.set('');
      // Done before the request and not after it: whatever is typed in the meantime belongs to an
      // earlier code and is kept.
      this.form.reset();
      try {
        await firstValueFrom(this.requestCode(channel));
        // Setting a model emits, and Angular throws when a destroyed component does so. The catch
        // block would then take a successful request for a failed one.
        if (!this.destroyRef.destroyed) this.mode.set(channel);
      } catch (failure) {
        // `mode` is unchanged here, so a user still on the list sees the message below the buttons
        // and can choose again.
        this.error.set(reasonOf(failure));
      }
    });
  }

  private async submit(): Promise<void> {
    this.error.set('');
    try {
      await this.callback()(this.otp);
      // The action may have navigated to another page.
      if (!this.destroyRef.destroyed) this.onSuccess.emit(true);
      // Comes after the emit, since closing may destroy this component, which could then no longer
      // emit.
      this.parentModalService()?.close();
    } catch (failure) {
      this.handleFailure(failure as { status?: number });
    }
  }

  /** After a wrong code, the user can try another one. Any other failure closes the dialog, if there is one. */
  private handleFailure(failure: { status?: number }): void {
    this.form.reset();
    const dialog = this.parentModalService();
    // With status 500 and a parent service, the message goes to the toaster, as the form is about
    // to vanish. With 403, or in a page that has nothing to close, it is shown at the field.
    if (dialog && failure.status !== 403) {
      this.toaster.error(messageOf(failure));
      return dialog.close();
    }
    this.error.set(reasonOf(failure));
    // The effect in the constructor doesn't run for a field that stayed the same, so the focus is
    // set here. There is no field if the user has moved on to the list of channels.
    this.field()?.focus();
  }

  /**
   * The session token decides: with one, the channel is enough. Without one, the email and
   * password kept in the session service are sent again, so they must still be there.
   */
  private requestCode(channel: CodeChannel) {
    if (this.session.getToken()) return this.session.accountResendOTP(channel);
    const { tempEmail: email, tempPassword: password } = this.session;
    return this.session.resendOTP({ email, password, means: channel });
  }
}

/** The back end may already have masked the number. */
function maskedNumber(mobile: string): string {
  // `replace` with a string changes only the first space: "+44 7700 900" becomes "+44-7700 900".
  // If masking yields an empty text, the number is shown as it came.
  return Utils.maskPhone(mobile.trim().replace(' ', '-')) || mobile;
}
