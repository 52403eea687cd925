import { Component, computed, input, output } from '@angular/core';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import type { ShareholderData } from '@app/domain/onboarding/onboarding.record';
import { nameOfOwner } from '@app/domain/onboarding/owners/owner.view';
import { BrioButtonComponent } from '@brio/button.component';
import { EBiometricVerificationScreens } from './verification.screens';

/** Offers to go on with a phone, whose camera is at hand. */
@Component({
  selector: 'v-get-verification-link-or-continue',
  imports: [BrioButtonComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page [heading]="'Prove who you are for ' + company()" [lead]="lead()">
      <p>We check your details, your address and your face. A phone is the quickest way: it has the camera.</p>
      <br-button size="lg" label="Go on with my phone" (onClick)="onChangeScreen.emit(screens.GET_LINK_ON_MOBILE)" />
      <br-button
        size="lg"
        variant="secondary"
        label="Go on with this device"
        (onClick)="onChangeScreen.emit(screens.CONTINUE_VERIFICATION)"
      />
    </app-signed-out-page>
  `,
})
export class GetVerificationLinkOrContinueComponent {
  readonly shareholderData = input.required<ShareholderData>();
  readonly onChangeScreen = output<EBiometricVerificationScreens>();

  protected readonly screens = EBiometricVerificationScreens;
  protected readonly company = computed(() => this.shareholderData().company?.name ?? 'your company');
  protected readonly lead = computed(
    () => `Hello ${nameOfOwner(this.shareholderData().shareholder)}. You are named as one of its owners.`,
  );
}
