/*
 * Walks a new client through the last steps of signup, with the step number alone deciding which
 * child is shown: 5 the company, 4 the products, any other the welcome. The children report
 * clicks, and the two methods here move the step and tell the host the new number.
 */
import { Component, booleanAttribute, input, linkedSignal, output } from '@angular/core';

import { CompanyConfirmationComponent } from './company-confirmation.component';
import { OnboardingWelcomeComponent } from './onboarding-welcome.component';
import { ProductSelectionComponent } from './product-selection.component';

/** Welcomes a new client, and asks what the account is for and which registered company it belongs to. */
@Component({
  selector: 'v-onboarding-signup-verification',
  imports: [CompanyConfirmationComponent, OnboardingWelcomeComponent, ProductSelectionComponent],
  host: { class: 'contents' },
  template: `
    @switch (step()) {
      @case (5) {
        <v-company-confirmation
          [searchAgain]="searchAgain()"
          (onContinue)="goToNextStep()"
          (onPrevious)="goToPreviousStep()"
        />
      }
      @case (4) {
        <v-product-selection (onContinue)="goToNextStep()" (onPrevious)="goToPreviousStep()" />
      }
      @default {
        <v-onboarding-welcome (onContinue)="goToNextStep()" />
      }
    }
  `,
})
export class OnboardingSignupVerificationComponent {
  readonly totalSteps = 5;
  readonly activeStep = input(3);
  /** Whether to search the register again, as the company's name or country has changed. */
  readonly searchAgain = input(false, { transform: booleanAttribute });
  readonly onContinue = output<void>();
  readonly updateActiveSubStep = output<number>();

  /**
   * Can be changed here, yet starts again from `activeStep` whenever that input changes.
   */
  readonly step = linkedSignal(() => this.activeStep());

  goToNextStep(): void {
    // From 4 the step becomes 5. At 5 it stays, and `onContinue` is emitted before the sub-step,
    // which is then still 5.
    if (this.step() < this.totalSteps) this.step.update((step) => step + 1);
    else this.onContinue.emit();
    this.updateActiveSubStep.emit(this.step());
  }

  goToPreviousStep(): void {
    // Never goes below 1.
    this.step.update((step) => Math.max(1, step - 1));
    this.updateActiveSubStep.emit(this.step());
  }
}
