/*
 * Offers three ways to bring the verification link to a phone, and a button to stay on this
 * device. The pills write the chosen way into the `screen` signal, and the template shows one
 * small component for it. The QR code and the copy field read the link from the owner's record,
 * while the SMS form needs only the token and asks the service to send the link. The choice
 * between the three stays inside this page; only the button tells the parent to change its screen.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { QrCodeComponent } from '@app/core/codes/qr-code.component';
import { FormErrorComponent } from '@app/core/forms/form-error.component';
import { notBlank } from '@app/core/forms/not.blank';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { messageOf } from '@app/core/requests/failure';
import {
  EShareVerificationLinkMode,
  type OnboardingShareholder,
  type ShareholderData,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { EBiometricVerificationScreens, EGetLinkOnMobileScreens } from './verification.screens';

/**
 * Short names for use in the class below. The template can't see constants of the module, so it
 * reads the same values through `screens`.
 */
const { SHARE_QR_CODE, GET_LINK_VIA_SMS, COPY_LINK } = EGetLinkOnMobileScreens;

/**
 * Without a link in the record, only the instruction is shown and no code is drawn.
 */
@Component({
  selector: 'v-qr-code-verification-link',
  imports: [QrCodeComponent],
  template: `
    <p class="mb-4">Point your phone’s camera at this code.</p>
    @if (shareholder().verificationLink; as link) {
      <app-qr-code id="qr-code" label="Your link" [size]="360" [text]="link" />
    }
  `,
})
export class QRCodeVerificationLinkComponent {
  readonly shareholder = input.required<OnboardingShareholder>();
}

@Component({
  selector: 'v-share-verification-link-sms',
  imports: [BrioBannerComponent, BrioButtonComponent, FormErrorComponent, ReactiveFormsModule, TelephoneInputComponent],
  template: `
    @if (hasSentLink()) {
      <br-banner kind="success" text="Verification link sent successfully! Open it on your phone." />
    } @else {
      <form class="flex flex-col gap-5" (submit)="$event.preventDefault(); shareVerificationLinkToShareholder()">
        <v-telephone-input
          label="Phone number"
          required
          [country]="country()"
          [formControl]="phone"
          [error]="{ required: 'Enter your phone number.', pattern: 'Please enter a valid phone number' }"
        />
        <app-form-error [message]="problem()" />
        <br-button type="submit" class="w-full" label="Send link" [busy]="action.busy()" />
      </form>
    }
  `,
})
export class ShareVerificationLinkSMSComponent {
  readonly token = input.required<string>();
  /** The owner's country of residence. */
  readonly country = input<string>();

  /**
   * Sends the request for the SMS. The phone number goes with the token, which tells the server
   * whose link is meant.
   */
  private readonly onboarding = inject(OnboardingService);
  protected readonly action = oneAtATime();
  protected readonly hasSentLink = signal(false);
  protected readonly problem = signal('');
  /**
   * The value is a country code and a number joined by one hyphen. "+234-8012345678" passes: an
   * optional plus, one to five digits, a hyphen, seven to fourteen digits. "+234-80123" fails, as
   * only five digits follow the hyphen. `Validators.pattern` accepts an empty value, so `notBlank`
   * is needed as well.
   */
  protected readonly phone = new FormControl('', {
    nonNullable: true,
    validators: [notBlank, Validators.pattern(/^\+?\d{1,5}-\d{7,14}$/)],
  });

  protected shareVerificationLinkToShareholder(): Promise<void> {
    // Submitting counts as touching the field, so that its error can show even if the user never
    // entered it.
    this.phone.markAsTouched();
    return this.action.run(async () => {
      if (this.phone.invalid) return;
      // The pattern allows exactly one hyphen, so a valid value always gives two parts:
      // "+234-8012345678" becomes "+234" and "8012345678". This relies on the check for validity
      // above.
      const [countryCode, telephone] = this.phone.value.split('-');
      const delivery = { mode: EShareVerificationLinkMode.SMS, countryCode, telephone };
      // Removes the message of an earlier attempt before the next one starts.
      this.problem.set('');
      try {
        await firstValueFrom(this.onboarding.shareVerificationLinkWithSelf({ ...delivery, token: this.token() }));
        // Set only after the request has succeeded, as it replaces the form with the success
        // banner. Nothing sets it back, but choosing another pill destroys this component, so a
        // return to SMS starts with a new form.
        this.hasSentLink.set(true);
      } catch (failure) {
        // The form stays open with its number, so the user can correct it or send again.
        this.problem.set(messageOf(failure));
      }
    });
  }
}

/**
 * A record without a link gives an empty field, and the button then copies an empty text.
 */
@Component({
  selector: 'v-copy-verification-link',
  imports: [BrioButtonComponent, BrioInputComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-input readonly label="Your link" hint="It’s only for you." [value]="shareholder().verificationLink ?? ''" />
    <br-button icon="content_copy" label="Copy link" (onClick)="clipboard.copy(shareholder().verificationLink ?? '')" />
  `,
})
export class CopyVerificationLinkComponent {
  readonly shareholder = input.required<OnboardingShareholder>();
  protected readonly clipboard = inject(ClipboardService);
}

/** Transfers the link to a phone: as a QR code, by SMS, or copied. */
@Component({
  selector: 'v-get-link-on-mobile',
  imports: [
    BrioPillsComponent,
    CopyVerificationLinkComponent,
    QRCodeVerificationLinkComponent,
    ShareVerificationLinkSMSComponent,
    SignedOutPageComponent,
  ],
  template: `
    <app-signed-out-page heading="Continue on your phone">
      <br-pills label="How to get the link" [options]="linkOptions" [(value)]="screen" />
      @switch (screen()) {
        @case (screens.GET_LINK_VIA_SMS) {
          <v-share-verification-link-sms [token]="token()" [country]="shareholderData().shareholder.address?.country" />
        }
        @case (screens.COPY_LINK) {
          <v-copy-verification-link [shareholder]="shareholderData().shareholder" />
        }
        @default {
          <v-qr-code-verification-link [shareholder]="shareholderData().shareholder" />
        }
      }
      <button type="button" class="br-link w-fit" (click)="onChangeScreen.emit(nextScreen)">
        Continue on this device instead
      </button>
    </app-signed-out-page>
  `,
})
export class GetLinkOnMobileComponent {
  readonly shareholderData = input.required<ShareholderData>();
  readonly token = input.required<string>();
  readonly onChangeScreen = output<EBiometricVerificationScreens>();

  protected readonly screens = EGetLinkOnMobileScreens;
  /**
   * Leads to the verification itself on the current device, without going back to the choice
   * between phone and device.
   */
  protected readonly nextScreen = EBiometricVerificationScreens.CONTINUE_VERIFICATION;
  /**
   * The pills are bound both ways and may write `undefined`, so the type allows it. The template
   * shows the QR code for every value other than SMS and copy, including `undefined`.
   */
  protected readonly screen = signal<EGetLinkOnMobileScreens | undefined>(SHARE_QR_CODE);
  protected readonly linkOptions = [
    { name: 'Scan a code', value: SHARE_QR_CODE },
    { name: 'SMS', value: GET_LINK_VIA_SMS },
    { name: 'Copy the link', value: COPY_LINK },
  ];
}
