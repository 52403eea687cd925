/*
 * Reports card events to analytics and opens the terms panel at the start of an order. The panel's
 * component is imported only when the opening callback runs.
 */
import { inject } from '@angular/core';

import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import type { UserRecord } from '@app/core/session/user.record';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/**
 * The tracking call isn't awaited, so callers carry on at once.
 */
export function trackCards(event: string): void {
  void Mparticle.track(UserJourney.NEW_PRODUCTS, UserSubJourney.CARDS, Page.CARDS, event);
}

/** Starts the order of a card: first the terms, then the form. */
export function cardOrderPanels() {
  // Needs an injection context, such as a field initialiser or constructor.
  const panels = inject(PanelService);
  return {
    start(loggedInUser: UserRecord | null | undefined): void {
      trackCards('INITIATE_ADD_CARD');
      // Relies on this, so call start on the returned object, not as a detached function.
      this.showTerms(loggedInUser);
    },
    showTerms: (loggedInUser: UserRecord | null | undefined) =>
      panels.open(() => lazy(import('./terms-condition.component')).then((m) => m.TermsConditionComponent), {
        inputs: { loggedInUser },
      }),
  };
}
