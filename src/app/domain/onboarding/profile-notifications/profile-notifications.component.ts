/*
 * Adds a prompt for super admins whose company isn't on onboarding V4 and has an application in
 * progress. The application's status comes from the store or, if the store has none, from a
 * request that an effect starts. Both sources are signals, so the prompt appears by itself when
 * the response arrives. The base class shows it only if no risk or verification notice comes
 * first.
 */
import { Component, computed, effect, injectAsync, signal, untracked } from '@angular/core';

import { isClientSuperAdmin } from '@app/core/session/session.selector';
import { EOnboardingVersion } from '@app/core/session/user.record';
import { EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { getAccessStop, getOnboardingStatus } from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { lazy } from '@brio/lazy';
import { type ProfileNotice, ProfileNotices, noticeTemplate } from './profile.notices';

/** Notices of the new interface, which also ask companies from the earlier onboarding to confirm their details. */
@Component({ selector: 'v-profile-notifications', imports: [BrioBannerComponent], template: noticeTemplate })
export class ProfileNotificationsComponent extends ProfileNotices {
  private readonly onboardingStatus = this.store.selectSignal(getOnboardingStatus);
  private readonly accessStop = this.store.selectSignal(getAccessStop);
  protected readonly isUnderReview = computed(() => this.accessStop() === 'unchecked');
  private readonly isClientSuperAdmin = this.store.selectSignal(isClientSuperAdmin);
  private readonly isOnboardingV4 = computed(
    () => this.profile()?.onboardingData?.onboardingVersion === EOnboardingVersion.V4,
  );
  /**
   * Also true for a super admin whose profile has no onboarding data, since a missing version
   * isn't V4.
   */
  readonly userNotMigrated = computed(() => this.isClientSuperAdmin() && !this.isOnboardingV4());
  /**
   * The service's code is imported when readStatus calls this function, so clients whose status
   * needn't be fetched don't load it.
   */
  private readonly onboarding = injectAsync(() =>
    lazy(import('../onboarding.service')).then((m) => m.OnboardingService),
  );
  /** The status of an application that isn't in the store. */
  private readonly fetchedStatus = signal<EOnboardingStatusV4 | undefined>(undefined);
  /** Whether there is an application that hasn't been submitted yet. */
  private readonly hasOpenApplication = computed(
    () => (this.onboardingStatus() ?? this.fetchedStatus()) === EOnboardingStatusV4.IN_PROGRESS,
  );
  /**
   * A status in the store wins over a fetched one: once the store says the application is
   * submitted, an earlier fetched IN_PROGRESS no longer counts.
   */
  protected readonly ownNotice = computed((): ProfileNotice | undefined =>
    this.userNotMigrated() && this.hasOpenApplication()
      ? {
          kind: 'info',
          text: 'Please confirm the details of your business.',
          action: 'Confirm details',
          path: '/platform/onboarding',
          isVerification: true,
        }
      : undefined,
  );

  constructor() {
    super();
    effect(() => {
      const companyId = this.profile()?.company?.id;
      // No request is needed while the verification notice takes precedence or the store already
      // has a status.
      const needsStatus = this.userNotMigrated() && !this.showKYCWarning() && !this.onboardingStatus();
      // Without untracked, signals read synchronously in readStatus would become dependencies of
      // the effect and could start further requests.
      if (companyId && needsStatus) untracked(() => void this.readStatus(companyId));
    });
  }

  /** Ignores errors: most companies that were verified in the earlier onboarding have no application. */
  private async readStatus(companyId: number): Promise<void> {
    // The catch comes last, so it covers a failed import as well as a failed request.
    const response = await this.onboarding()
      .then((service) => service.getCompanyV4(companyId))
      .catch(() => undefined);
    // After an error this sets undefined, which means no open application and therefore no prompt.
    this.fetchedStatus.set(response?.onboardingData.status);
  }
}
