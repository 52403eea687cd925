/*
 * Greets the owner, explains what will be checked and lets them choose between a phone and the
 * current device. The texts are computed from the owner's record, with separate wording for a
 * person and for a company that someone acts for. Each button only emits a screen; the parent does
 * the switching.
 */
import { Component, computed, input, output } from '@angular/core';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import type { ShareholderData } from '@app/domain/onboarding/onboarding.record';
import { isCompany, nameOfOwner } from '@app/domain/onboarding/owners/owner.view';
import { BrioButtonComponent } from '@brio/button.component';
import { EBiometricVerificationScreens } from './verification.screens';

/** Suggests continuing on a phone, as it has a camera. */
@Component({
  selector: 'v-get-verification-link-or-continue',
  imports: [BrioButtonComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page [heading]="heading()" [lead]="lead()">
      <p>{{ steps() }} A phone is the quickest way, as it has a camera.</p>
      <br-button size="lg" label="Continue on my phone" (onClick)="onChangeScreen.emit(screens.GET_LINK_ON_MOBILE)" />
      <br-button
        size="lg"
        variant="secondary"
        label="Continue on this device"
        (onClick)="onChangeScreen.emit(screens.CONTINUE_VERIFICATION)"
      />
    </app-signed-out-page>
  `,
})
export class GetVerificationLinkOrContinueComponent {
  readonly shareholderData = input.required<ShareholderData>();
  readonly onChangeScreen = output<EBiometricVerificationScreens>();

  protected readonly screens = EBiometricVerificationScreens;
  /**
   * For a person at "B Ltd" this reads "Prove who you are for B Ltd". If the owner is itself a
   * company called "A Ltd", it reads "Prove who A Ltd is for B Ltd". Without a company name it
   * ends in "your company".
   */
  protected readonly heading = computed(() => {
    const { shareholder, company } = this.shareholderData();
    return `Prove who ${isCompany(shareholder) ? nameOfOwner(shareholder) + ' is' : 'you are'} for ${company?.name ?? 'your company'}`;
  });
  /**
   * The template puts a sentence about phones right after this text, so each variant has to be a
   * full sentence.
   */
  protected readonly steps = computed(() =>
    isCompany(this.shareholderData().shareholder)
      ? 'We check its details, its documents and the face of whoever acts for it.'
      : 'We check your details, your address and your face.',
  );
  /**
   * A person is greeted by name. A company can't be, so the text speaks to whoever acts for it. In
   * both, "its owners" refers to the company named in the heading above.
   */
  protected readonly lead = computed(() => {
    const { shareholder } = this.shareholderData();
    const name = nameOfOwner(shareholder);
    return isCompany(shareholder)
      ? `${name} is named as one of its owners, and you act for it.`
      : `Hello ${name}. You are named as one of its owners.`;
  });
}
