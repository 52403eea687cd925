/*
 * Shows one of two banners or none, based on the profile in the store. An unverified company gets
 * the first; the second needs a verified company, a super admin, a certain onboarding version and
 * a deadline that hasn't passed. Both actions end in `openOnboarding`, which records the click and
 * opens the same page, so they differ only in their analytics category.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { millisecondsInDay } from 'date-fns/constants';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { getUserProfileData, isClientSuperAdmin } from '@app/core/session/session.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { today } from '@brio/now';

/** Reminds clients to get their business verified, or to confirm its details. */
@Component({
  selector: 'v-onboarding-banner',
  imports: [BrioBannerComponent],
  host: { class: 'block px-gutter empty:hidden' },
  template: `
    @if (isPending()) {
      <br-banner
        class="mb-3"
        kind="warning"
        text="Your business is not verified. Until it is, you cannot hold, convert or send money."
        action="See its status"
        (onAction)="resumeVerification()"
      />
    } @else if (isRefreshDue()) {
      <br-banner
        class="mb-3"
        kind="info"
        [text]="'Please confirm the details of your business. Days left: ' + remainingDaysToDoKYB + '.'"
        action="Confirm details"
        (onAction)="refreshKYB()"
      />
    }
  `,
})
export class OnboardingBannerComponent {
  /** The deadline for companies verified by the earlier onboarding to confirm their details. */
  readonly kybRequiredBy = new Date(2023, 11, 22);

  private readonly store = inject(Store);
  private readonly session = inject(AuthenticatorService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly router = inject(Router);
  private readonly record = this.store.selectSignal(getUserProfileData);
  private readonly isSuperAdmin = this.store.selectSignal(isClientSuperAdmin);
  /**
   * Undefined for other access types, which makes both conditions below false without a check of
   * their own.
   */
  private readonly client = computed(() =>
    UserRecord.isNormalClient(this.record()?.accessType) ? this.record() : undefined,
  );

  /**
   * The company is tested first, because a missing one would otherwise pass for one that isn't
   * verified.
   */
  protected readonly isPending = computed(() => !!this.client()?.company && !this.client()?.company?.isKYBDone);
  /**
   * Can't be true together with `isPending`, as it needs the opposite value of `isKYBDone`. Zero
   * days left still count as due.
   */
  protected readonly isRefreshDue = computed(
    () =>
      !!this.client()?.company?.isKYBDone &&
      this.isSuperAdmin() &&
      this.client()?.onboardingData?.onboardingVersion === 'V3' &&
      this.remainingDaysToDoKYB >= 0,
  );

  get remainingDaysToDoKYB(): number {
    // Rounds down on both sides of zero: 2.5 days left give 2, and half a day past the deadline
    // gives -1, which ends the reminder. Cutting off the fraction instead would give zero there
    // and keep it up.
    return Math.floor((this.kybRequiredBy.getTime() - today().getTime()) / millisecondsInDay);
  }

  resumeVerification(): void {
    this.openOnboarding(GA_CATEGORY.RESUME_VERIFICATION);
  }

  refreshKYB(): void {
    this.openOnboarding(GA_CATEGORY.REFRESH_KYB);
  }

  private openOnboarding(category: string): void {
    const user = this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
    // Sent before the navigation, with a label that joins the screen and the kind of user, so
    // first logins can be told apart from later ones.
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, `${GA_LABEL.DASHBOARD_SCREEN}:${user}`);
    void this.router.navigateByUrl('/platform/onboarding');
  }
}
