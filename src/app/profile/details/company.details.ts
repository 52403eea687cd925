/*
 * Derives from the store what the company details pages share: the user, the onboarding record,
 * and whether that record is loading, failed or absent. It is a plain class that calls inject and
 * effect, so it must be created in an injection context, such as a component's field initialiser.
 * Its effect requests the record, which comes back through the selectors.
 */
import { computed, effect, inject, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { getUserProfileData } from '@app/core/session/session.selector';
import { EOnboardingVersion } from '@app/core/session/user.record';
import { loadOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { getOnboardingData, getOnboardingLoading } from '@app/domain/onboarding/onboarding.v4.selector';

export const noRecordTexts = {
  heading: 'We keep these details elsewhere',
  text: 'You joined before they were shown here. Ask us if you want to see them.',
};

/** The signed-in client's company and its onboarding record, for the pages with company details. */
export class CompanyDetails {
  private readonly store = inject(Store);
  private readonly panels = inject(SharedPanels);
  private readonly loading = this.store.selectSignal(getOnboardingLoading);
  readonly user = this.store.selectSignal(getUserProfileData);
  readonly record = this.store.selectSignal(getOnboardingData);
  readonly companyId = computed(() => this.user()?.company?.id);
  private readonly isOnboardingV4 = computed(
    () => this.user()?.onboardingData?.onboardingVersion === EOnboardingVersion.V4,
  );
  /** Whether the company joined too early to have an onboarding record. It may still have submitted documents. */
  readonly hasNoRecord = computed(() => !this.isOnboardingV4() && !this.record().id);
  readonly hasFailed = computed(() => this.loading().record === 'failed');
  /**
   * A reload with a record already present doesn't count as loading, so its content stays visible.
   */
  readonly isLoading = computed(() => this.loading().record === 'loading' && !this.record().id);

  constructor(alwaysReload = false) {
    effect(() => {
      // Without untracked, the record and the user would become dependencies too, and a change to
      // either could dispatch another load.
      if (this.companyId()) untracked(() => (alwaysReload || !this.record().id) && this.load());
    });
  }

  load(): void {
    const companyId = this.companyId();
    // For other onboarding versions nothing is requested, and hasNoRecord applies unless the store
    // holds a record.
    if (companyId && this.isOnboardingV4()) this.store.dispatch(loadOnboardingData({ companyId }));
  }

  getHelp(): void {
    this.panels.open('RaiseTicketComponent', { inputs: { againstReference: this.user()?.company?.reference } });
  }
}
