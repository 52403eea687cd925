/*
 * Switches between the two halves of the section by the inherited step number: step 2 shows the
 * addresses, any other value the details. Both halves get the company from the store, or an empty
 * object while there is none, and their events are passed on unchanged.
 */
import { Component } from '@angular/core';

import { getOnboardingCompany, getOnboardingCompanyAddress } from '@app/domain/onboarding/onboarding.v4.selector';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { OnboardingBusinessAddressComponent } from './business-address.component';
import { OnboardingBusinessDetailsComponent } from './business-details.component';

/** The company's details, then its addresses. */
@Component({
  selector: 'v-onboarding-business-information',
  imports: [OnboardingBusinessAddressComponent, OnboardingBusinessDetailsComponent],
  template: `
    @if (activeStep() === 2) {
      <v-onboarding-business-address
        [company]="company() ?? {}"
        [addresses]="addresses()"
        (onChangeState)="onChangeState.emit($event)"
        (routeToDashboard)="routeToDashboard.emit()"
      />
    } @else {
      <v-onboarding-business-details
        [company]="company() ?? {}"
        [isTaxIdRequired]="company()?.country === 'United States'"
        (onChangeState)="onChangeState.emit($event)"
        (routeToDashboard)="routeToDashboard.emit()"
      />
    }
  `,
})
export class OnboardingBusinessInformationComponent extends SectionStep {
  /**
   * Also decides whether the tax ID is required: only if the country is exactly 'United States',
   * so not while no company is there.
   */
  protected readonly company = this.store.selectSignal(getOnboardingCompany);
  protected readonly addresses = this.store.selectSignal(getOnboardingCompanyAddress);
}
