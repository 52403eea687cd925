import { Component, computed, inject, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { ClientOnboardingProgressComponent } from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { getApplicantProgress, isApplicantSoleTrader } from '@app/domain/people/applicant.selector';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/** How far the company has come with its onboarding. */
@Component({
  selector: 'app-overview',
  imports: [BrioIconButtonComponent, ClientOnboardingProgressComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex items-center gap-2">
      <h3 class="mr-auto font-bold">{{ standing() }}</h3>
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
    </div>
    <v-client-onboarding-progress
      [isSoleTrader]="isSoleTrader()"
      [onboardingProgress]="onboardingProgress()"
      [isOpen]="leadsNowhere"
    />
  `,
})
export class OverviewComponent {
  readonly refreshEvent = output<void>();

  private readonly store = inject(Store);
  protected readonly onboardingProgress = this.store.selectSignal(getApplicantProgress);
  protected readonly isSoleTrader = this.store.selectSignal(isApplicantSoleTrader);
  protected readonly leadsNowhere = () => false;
  protected readonly standing = computed(() => {
    const open = this.onboardingProgress().filter(({ percentageCompleted }) => percentageCompleted < 100).length;
    if (!open) return 'The client has told us everything';
    return open === 1 ? 'The client has one section left' : `The client has ${open} sections left`;
  });

  refresh(): void {
    this.refreshEvent.emit();
  }
}
