/*
 * Chooses the single banner that a client sees and handles clicks on it. The risk level is checked
 * first, then the verification, and only then the notice that a subclass supplies. Subclasses also
 * say whether a review is running, and use the shared template, which reads the chosen notice and
 * passes it back on a click. Everything is derived from signals of the store, so the banner
 * follows the profile without being refreshed.
 */
import { Directive, Signal, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store, createFeatureSelector } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { ERiskType } from '@app/core/session/company';
import { getUserProfileData } from '@app/core/session/session.selector';
import { UserRecord } from '@app/core/session/user.record';
import type { QuestionnaireState } from '@app/domain/onboarding/questionnaire.state';
import type { MessageKind } from '@brio/message-kinds';

export interface ProfileNotice {
  kind: MessageKind;
  text: string;
  action: string;
  path: string;
  /** Whether clicks are tracked as a start of verification. */
  isVerification?: boolean;
}

/**
 * Components don't inherit a template from their base class, so each subclass names this one and
 * has to import the banner component itself.
 */
export const noticeTemplate = `
  @if (notice(); as notice) {
    <br-banner [kind]="notice.kind" [text]="notice.text" [action]="notice.action" (onAction)="follow(notice)" />
  }
`;

/** Shows what keeps a company from using the whole platform: only the most serious matter. */
@Directive({ host: { class: 'block' } })
export abstract class ProfileNotices {
  private readonly router = inject(Router);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly session = inject(AuthenticatorService);
  /**
   * Subclasses select their own signals from this in field initialisers, which works because the
   * fields of a base class are set first.
   */
  protected readonly store = inject(Store);
  protected readonly profile = this.store.selectSignal(getUserProfileData);
  /**
   * The questionnaire state has to be registered under this name before the signal is read.
   */
  protected readonly isEddQuestionCompleted = this.store.selectSignal(
    (state: object) => createFeatureSelector<QuestionnaireState>('questionnaire')(state).completed,
  );

  protected readonly isNormalClient = computed(() => UserRecord.isNormalClient(this.profile()?.accessType));
  /**
   * A normal client without a company in the profile counts as unverified too.
   */
  readonly showKYCWarning = computed(() => this.isNormalClient() && !this.profile()?.company?.isKYBDone);
  /**
   * Unlike the verification warning, this doesn't depend on the access type.
   */
  readonly isSanctionedUser = computed(() => this.profile()?.company?.risk === ERiskType.OUT_OF_RISK_APPETITE);
  /** Whether the client has submitted everything and is waiting for our review. */
  protected abstract readonly isUnderReview: Signal<boolean>;
  /** A notice that only one of the two interfaces shows. */
  protected abstract readonly ownNotice: Signal<ProfileNotice | undefined>;

  readonly notice = computed((): ProfileNotice | undefined => {
    if (this.isSanctionedUser())
      return {
        kind: 'error',
        text: 'We cannot serve your business in its current form. Our support team can tell you more.',
        action: 'Contact support',
        path: '/platform/tickets',
      };
    // From here on the risk is acceptable. A subclass's notice gets its turn only when no
    // verification is due, so it can't hide that warning.
    if (!this.showKYCWarning()) return this.ownNotice();
    // The text and the action depend on the same signal and change together; the path is the same
    // with or without a review.
    return {
      kind: 'warning',
      text: this.isUnderReview()
        ? 'We are checking your business. You can follow the progress.'
        : 'Your business is not verified.',
      action: this.isUnderReview() ? 'See progress' : 'Verify business',
      path: '/platform/onboarding',
      isVerification: true,
    };
  });

  protected follow({ path, isVerification }: ProfileNotice): void {
    // Tracked before navigating, as the click may lead away from the page that shows the banner.
    if (isVerification) this.trackStartVerification();
    void this.router.navigateByUrl(path);
  }

  /**
   * The event's label joins the dashboard screen and the kind of user with a colon, so first
   * logins can be told apart from returning users.
   */
  trackStartVerification(): void {
    const user = this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
    this.analytics.trackEvent(
      GA_CATEGORY.RESTART_VERIFICATION,
      GA_EVENTS.CLICK,
      `${GA_LABEL.DASHBOARD_SCREEN}:${user}`,
    );
  }
}
