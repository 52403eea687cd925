/*
 * Holds the current step of the verification in one signal and shows the matching component. Each
 * step except the last gets the token and the owner's data, and asks for another step by emitting
 * `onChangeScreen`, which sets the signal. The steps don't know each other; they share only the
 * enum of screens.
 */
import { Component, input, signal } from '@angular/core';

import { focusHeadingOf } from '@app/core/helpers/focus.heading';
import type { ShareholderData } from '@app/domain/onboarding/onboarding.record';
import { BiometricVerificationFinalPageComponent } from './biometric-verification-final-page.component';
import { ConfirmShareholderInformationComponent } from './confirm-shareholder-information.component';
import { ShareholderProofOfAddressComponent } from './shareholder-proof-of-address.component';
import { StartBiometricKycComponent } from './start-biometric-kyc.component';
import { EContinueVerificationScreens } from './verification.screens';

/** The steps of the verification: details, address, face. */
@Component({
  selector: 'v-continue-verification',
  imports: [
    BiometricVerificationFinalPageComponent,
    ConfirmShareholderInformationComponent,
    ShareholderProofOfAddressComponent,
    StartBiometricKycComponent,
  ],
  template: `
    @let shown = screen();
    @switch (shown) {
      @case (screens.PROOF_OF_ADDRESS) {
        <v-shareholder-proof-of-address
          [shareholderData]="shareholderData()"
          [token]="token()"
          (onChangeScreen)="changeActiveScreen($event)"
        />
      }
      @case (screens.START_BIOMETRIC_KYC) {
        <v-start-biometric-kyc
          [shareholder]="shareholderData().shareholder"
          [token]="token()"
          (onChangeScreen)="changeActiveScreen($event)"
        />
      }
      @case (screens.FINAL_PAGE) {
        <v-biometric-verification-final-page />
      }
      @case (screens.CONFIRM_INFORMATION) {
        <v-confirm-shareholder-information
          [shareholderData]="shareholderData()"
          [token]="token()"
          (onChangeScreen)="changeActiveScreen($event)"
        />
      }
      @default never;
    }
  `,
})
export class ContinueVerificationComponent {
  readonly shareholderData = input.required<ShareholderData>();
  readonly token = input.required<string>();

  protected readonly screens = EContinueVerificationScreens;
  protected readonly screen = signal(EContinueVerificationScreens.CONFIRM_INFORMATION);

  constructor() {
    focusHeadingOf(this.screen);
  }

  /**
   * Accepts any screen and keeps no history. The order lies in the children: the details emit
   * PROOF_OF_ADDRESS, and that step emits START_BIOMETRIC_KYC.
   */
  changeActiveScreen(screen: EContinueVerificationScreens): void {
    this.screen.set(screen);
  }
}
