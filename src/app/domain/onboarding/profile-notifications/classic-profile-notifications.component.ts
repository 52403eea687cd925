/*
 * Adds a prompt to answer due-diligence questions to the notices that all clients can get. The
 * base class asks for this prompt only after ruling out an unacceptable risk and a missing
 * verification, so it appears just for verified companies.
 */
import { Component, computed } from '@angular/core';

import { isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import { isOnboardingComplete } from '@app/domain/onboarding/onboarding.state';
import { BrioBannerComponent } from '@brio/banner.component';
import { type ProfileNotice, ProfileNotices, noticeTemplate } from './profile.notices';

/** Notices of the classic dashboard, which also ask clients to answer questions about their business. */
@Component({ selector: 'app-profile-notifications', imports: [BrioBannerComponent], template: noticeTemplate })
export class ProfileNotificationsComponent extends ProfileNotices {
  private readonly canAnswer = this.store.selectSignal(isClientSuperOrSubAdmin);
  protected readonly isUnderReview = this.store.selectSignal(isOnboardingComplete);
  /**
   * Needs a normal client, the company's setting for these questions and a finished new
   * onboarding. While there is no profile, the empty object makes the result false.
   */
  readonly isEddQuestionBannerActive = computed(() => {
    const { companySettings, onboardingData } = this.profile() ?? {};
    const hasFinishedOnboarding =
      !!onboardingData?.showNewOnboarding && onboardingData.onboardingState === 'user_completed';
    return this.isNormalClient() && !!companySettings?.triggerEDDQuestions && hasFinishedOnboarding;
  });
  /**
   * Disappears as soon as the store marks the questionnaire as completed. Clients without one of
   * the admin roles get no prompt, even if questions are open.
   */
  protected readonly ownNotice = computed((): ProfileNotice | undefined =>
    this.canAnswer() && this.isEddQuestionBannerActive() && !this.isEddQuestionCompleted()
      ? {
          kind: 'warning',
          text: 'We have a few more questions about your business.',
          action: 'Answer questions',
          path: '/platform/questionnaire',
        }
      : undefined,
  );
}
