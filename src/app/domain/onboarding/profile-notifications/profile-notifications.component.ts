import { Component, computed } from '@angular/core';

import { isClientSuperAdmin } from '@app/core/session/session.selector';
import { EOnboardingVersion } from '@app/core/session/user.record';
import { EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingStatus } from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { type ProfileNotice, ProfileNotices, noticeTemplate } from './profile.notices';

/** The notices of the new interface, which also bring companies over that were verified in the earlier way. */
@Component({ selector: 'v-profile-notifications', imports: [BrioBannerComponent], template: noticeTemplate })
export class ProfileNotificationsComponent extends ProfileNotices {
  private readonly onboardingStatus = this.store.selectSignal(getOnboardingStatus);
  protected readonly isBeingChecked = computed(() => this.onboardingStatus() === EOnboardingStatusV4.USER_COMPLETED);
  private readonly isClientSuperAdmin = this.store.selectSignal(isClientSuperAdmin);
  private readonly isOnboardingV4 = computed(
    () => this.profile()?.onboardingData?.onboardingVersion === EOnboardingVersion.V4,
  );
  readonly userNotMigrated = computed(() => this.isClientSuperAdmin() && !this.isOnboardingV4());
  protected readonly ownNotice = computed((): ProfileNotice | undefined =>
    this.userNotMigrated()
      ? {
          kind: 'info',
          text: 'Please confirm the details of your business.',
          action: 'Confirm details',
          path: '/platform/onboarding',
          isVerification: true,
        }
      : undefined,
  );
}
