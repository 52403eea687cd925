/*
 * Requests a code as soon as it is constructed and hands whatever is typed to the parent through
 * an output. The first request and later resends share one runner, whose `busy` signal drives the
 * channel buttons. Signals carry the outcome to the template: a failed first request opens the
 * list of channels, while a successful resend hides it again, empties the field and restarts the
 * countdown.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { CodeChannel } from '@app/core/session/session';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { countdown } from '@app/core/helpers/countdown';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { authorisesText } from './authorises.text';

/**
 * In seconds, so five minutes, for the first code and for a resent one alike.
 */
const VALID_SECONDS = 300;
/**
 * `CodeChannel` also has `totp`, which is left out here, so this panel never offers it as a way to
 * get a code.
 */
const channels: { id: CodeChannel; name: string }[] = [
  { id: 'sms', name: 'Text message' },
  { id: 'whatsapp', name: 'WhatsApp' },
  { id: 'call', name: 'Phone call' },
  { id: 'email', name: 'Email' },
];

/** Has a code sent to the user and emits what they type. The caller checks the code and closes the panel. */
@Component({
  selector: 'app-two-step-verification-modal',
  imports: [BrioButtonComponent, BrioOtpInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Enter your code">
      <p class="wrap-break-word text-ink-soft empty:hidden">{{ authorisesText(authorises()) }}</p>
      <form class="flex flex-col gap-5" (submit)="$event.preventDefault(); verify()">
        <br-otp-input label="Code" [hint]="hint()" [(value)]="otp" />
        <button type="submit" class="sr-only" tabindex="-1" aria-hidden="true"></button>
      </form>
      @if (verifyV2()) {
        <div class="flex flex-col gap-3" role="group" aria-label="Ways to get a code">
          <p class="text-ink-soft">How would you like to get your code?</p>
          @for (channel of channels; track channel.id) {
            <br-button
              variant="secondary"
              [label]="channel.name"
              [busy]="busy()"
              (onClick)="getCodeByOtherMeans(channel.id)"
            />
          }
        </div>
      } @else {
        <button type="button" class="br-link w-fit" (click)="notRecievedCode()">Didn’t receive a code?</button>
      }
      <br-button panelFooter [label]="btnLabel()" class="first-letter:uppercase" (onClick)="verify()" />
    </br-panel>
  `,
})
export class TwoStepVerificationModalComponent {
  readonly btnLabel = input('verify');
  /** What the code authorises. */
  readonly authorises = input('');
  /**
   * Carries the text as typed, which may be empty or incomplete, so the parent has to cope with
   * such values.
   */
  readonly verifyOTPEvent = output<string>();

  protected readonly authorisesText = authorisesText;
  protected readonly otp = signal('');
  protected readonly verifyV2 = signal(false);
  /**
   * Set when the first request fails and cleared by a successful resend. It is needed because the
   * countdown runs from construction, whether or not a code went out.
   */
  private readonly isCodeMissing = signal(false);
  protected readonly channels = channels;
  private readonly validity = countdown();
  private readonly session = inject(AuthenticatorService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  /**
   * Shared by `sendOTP` and `getCodeByOtherMeans`, so that the two requests can't overlap.
   */
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  constructor() {
    // Starts before the request is answered, so the time shown for the first code includes the
    // time taken to send it.
    this.validity.start(VALID_SECONDS);
    void this.sendOTP();
  }

  sendOTP(): Promise<void> {
    return this.action.run(async () => {
      this.trackGA(GA_EVENTS.CLICK);
      try {
        await firstValueFrom(this.session.sendOTP('Approve Client Team Request'));
        this.trackGA(GA_EVENTS.SUCCESS);
      } catch (failure) {
        this.trackGA(GA_EVENTS.FAILURE);
        this.toaster.error(messageOf(failure));
        this.isCodeMissing.set(true);
        // Opens the list of channels at once, as there is no code to wait for.
        this.notRecievedCode();
      }
    });
  }

  getCodeByOtherMeans(channel: CodeChannel): Promise<void> {
    return this.action.run(async () => {
      try {
        await firstValueFrom(this.session.accountResendOTP(channel));
        // These resets wait for the request to succeed. After a failure the typed text, the
        // countdown and the list of channels stay as they were, so an earlier code can still be
        // entered.
        this.otp.set('');
        this.isCodeMissing.set(false);
        this.verifyV2.set(false);
        this.validity.start(VALID_SECONDS);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  notRecievedCode(): void {
    this.verifyV2.set(true);
  }

  /**
   * Reached from the form's submit event and from the footer button, which stands outside the
   * form. It bypasses `action`, so it also works while a code is being sent, and emits again on
   * each press.
   */
  verify(): void {
    this.verifyOTPEvent.emit(this.otp());
  }

  protected hint(): string {
    // Comes before the countdown, which would otherwise announce a validity for a code that was
    // never sent. At 0 seconds left the text changes to the expired one, but `verify` still emits.
    if (this.isCodeMissing()) return 'No code has been sent yet.';
    return this.validity.secondsLeft() ? `Valid for ${this.validity.text()}.` : 'This code has expired. Get a new one.';
  }

  /**
   * Only the first request is tracked: a click when it starts, then its success or failure.
   */
  private trackGA(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.SEND_OTP, action, GA_LABEL.TWO_STEP_VERIFICATION_SIDE_PANEL);
  }
}
