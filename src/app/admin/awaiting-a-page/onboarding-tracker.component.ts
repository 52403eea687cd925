import { Component, booleanAttribute, computed, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { BrioStepperComponent } from '@brio/stepper.component';

const steps = ['Company Verification', 'Profile Verification', 'KYC Verification'];

/** How many of the three steps a client has completed. KYC is the last step and implies the others. */
export function statusNumber({ profile, company }: Pick<Partial<UserRecord>, 'profile' | 'company'>): number {
  const { isKYCDone, isProfileComplete, isUserDetailsApproved, isEmailVerified } = profile ?? {};
  if (isKYCDone) return 3;
  if (isProfileComplete && isUserDetailsApproved && isEmailVerified) return 2;
  return company?.isCompanyDetailsApproved && isEmailVerified && !isProfileComplete && !isUserDetailsApproved ? 1 : 0;
}

/** A client's verification in three steps: inline as a row, otherwise as a block with a progress bar. */
@Component({
  selector: 'app-onboarding-tracker',
  imports: [BrioProgressBarComponent, BrioStepperComponent],
  host: { class: '@container block' },
  template: `
    @if (user()) {
      @if (!isInline()) {
        <br-progress-bar class="mb-4" label="Verification" [text]="completedSteps() + ' of 3'" [value]="progress()" />
      }
      <br-stepper [vertical]="!isInline()" [steps]="statusTracker()" />
    }
  `,
})
export class OnboardingTrackerComponent {
  readonly user = input.required<UserRecord | null | undefined>();
  readonly isInline = input(false, { transform: booleanAttribute });

  protected readonly completedSteps = computed(() => statusNumber(this.user() ?? {}));
  protected readonly progress = computed(() => (this.completedSteps() * 100) / steps.length);
  protected readonly statusTracker = computed(() =>
    steps.map((title, index) => ({
      id: index,
      title,
      completed: index < this.completedSteps(),
      active: index === this.completedSteps(),
    })),
  );
}
