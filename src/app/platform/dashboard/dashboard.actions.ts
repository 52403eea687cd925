import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUIVersion } from '@app/core/state/interface.selector';
import { ReferralModalService } from '@app/domain/referrals/referral.modal.service';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { now } from '@brio/now';

/** Tracks clicks that lead from a dashboard widget to its page. */
export function trackDashboard(event: string): void {
  void Mparticle.track(UserJourney.DASHBOARD_NAVIGATION, UserSubJourney.DASHBOARD, Page.DASHBOARD, event);
}

/** Navigation to the company's plan, and to adding money to the wallet that pays for it. */
export function planActions() {
  const [router, panels, store] = [inject(Router), inject(WalletModalService), inject(Store)];
  const isNewUI = store.selectSignal(getUIVersion);
  const isPricingOn = store.selectSignal(getLumraPricingFeatureEnabled);
  const routeTo = (basePath: string, state?: object) => {
    trackDashboard('VIEW_SUBSCRIPTION');
    return router.navigateByUrl(basePath, { state });
  };
  return {
    /** With the pricing feature on, the new interface shows the plan in the settings. */
    showPlan: () =>
      isNewUI() && isPricingOn()
        ? routeTo('/profile/settings', { menu: 'Subscription' })
        : routeTo('/platform/subscriptions'),
    async addMoney(activeWallet?: Wallet): Promise<void> {
      // A second click cancels the navigation of the first.
      if (await routeTo('/platform/e-wallets')) panels.addMoney({ activeWallet });
    },
  };
}

/** Opens the panel to refer another business. */
export function invitation() {
  const [analytics, session, referrals] = [
    inject(GoogleAnalytics),
    inject(AuthenticatorService),
    inject(ReferralModalService),
  ];
  return (): void => {
    const user = session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
    analytics.trackEvent(GA_CATEGORY.REFERRAL_BUTTON, GA_EVENTS.CLICK, `${GA_LABEL.DASHBOARD_SCREEN}:${user}`);
    referrals.invite();
  };
}

/** "Good morning, Mara" */
export function greeting(firstName = '', hour = new Date(now()).getHours()): string {
  const timeOfDay = hour < 12 ? 'morning' : hour < 18 ? 'afternoon' : 'evening';
  return `Good ${timeOfDay}${firstName && `, ${firstName}`}`;
}
