import { Component, computed, inject, linkedSignal, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { missingOf } from '@app/domain/onboarding/client.access';
import {
  ClientOnboardingProgressComponent,
  sectionTitle,
} from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { getApplicantProgress, isApplicantSoleTrader } from '@app/domain/people/applicant.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/** The company's progress in onboarding. The sections are hidden once all are complete. */
@Component({
  selector: 'app-overview',
  imports: [BrioButtonComponent, BrioIconButtonComponent, ClientOnboardingProgressComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-2 max-md:flex-wrap">
      <p class="mr-auto max-md:basis-full">
        <b>{{ standing() }}</b>
        <span class="ml-2 text-ink-soft">{{ openSections() }}</span>
      </p>
      @if (onboardingProgress().length) {
        <br-button
          size="sm"
          variant="quiet"
          [label]="isOpen() ? 'Hide sections' : 'Show sections'"
          (onClick)="isOpen.set(!isOpen())"
        />
      }
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
    </div>
    @if (isOpen()) {
      <v-client-onboarding-progress
        class="mt-3"
        [isSoleTrader]="isSoleTrader()"
        [onboardingProgress]="onboardingProgress()"
        [isOpen]="leadsNowhere"
      />
    }
  `,
})
export class OverviewComponent {
  readonly refreshEvent = output<void>();

  private readonly store = inject(Store);
  protected readonly onboardingProgress = this.store.selectSignal(getApplicantProgress);
  protected readonly isSoleTrader = this.store.selectSignal(isApplicantSoleTrader);
  protected readonly leadsNowhere = () => false;
  private readonly left = computed(() => missingOf({ progress: this.onboardingProgress() }));
  private readonly isComplete = computed(() => !!this.onboardingProgress().length && !this.left().length);
  protected readonly isOpen = linkedSignal(() => !this.isComplete());
  protected readonly standing = computed(() => {
    if (!this.onboardingProgress().length) return 'The client’s progress is not known yet';
    if (this.isComplete()) return 'The client has completed everything';
    return this.left().length === 1 ? 'One section is left' : `${this.left().length} sections are left`;
  });
  protected readonly openSections = computed(() =>
    this.left()
      .map(({ state }) => sectionTitle(state, this.isSoleTrader()))
      .join(', '),
  );

  refresh(): void {
    this.refreshEvent.emit();
  }
}
