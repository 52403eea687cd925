/*
 * Offers the ways to share a referral link: copying it, opening a network's share page or inviting
 * by email. The share buttons get the encoded link, while the copy field reads the raw one itself.
 * Clicks on copying and on the email button, and the progress of invitations, are reported to
 * analytics under one label. The share buttons report nothing from here.
 */
import { Component, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { BrioButtonComponent } from '@brio/button.component';
import { InviteesComponent } from '@app/domain/referrals/invitees.component';
import { ReferralLinkComponent } from '@app/domain/referrals/referral-link.component';
import { getReferralMediaLink } from '@app/domain/referrals/referral.link';
import { referralOffer } from '@app/domain/referrals/referral.offer';
import {
  FacebookIconComponent,
  LinkedinIconComponent,
  TwitterIconComponent,
  WhatsappIconComponent,
} from './share.buttons';

/** Lets the client share their referral link, and invite businesses by email. */
@Component({
  selector: 'app-social-links-buttons',
  imports: [
    BrioButtonComponent,
    FacebookIconComponent,
    InviteesComponent,
    LinkedinIconComponent,
    ReferralLinkComponent,
    TwitterIconComponent,
    WhatsappIconComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <p class="max-w-prose text-ink-soft">{{ offer.summary }}</p>
    <app-referral-link (copied)="copyToClipboard()" />
    @if (link(); as link) {
      <div class="flex flex-wrap gap-2" role="group" aria-label="Share your link">
        <app-facebook-icon [link]="link" />
        <app-linkedin-icon [link]="link" [customMessage]="offer.title" />
        <app-twitter-icon [link]="link" [customMessage]="offer.title" />
        <app-whatsapp-icon [link]="link" [customMessage]="offer.title" />
      </div>
    }
    <br-button
      class="self-start"
      variant="quiet"
      icon="mail"
      [label]="showEmailInvite() ? 'Hide the email invitation' : 'Invite by email'"
      (onClick)="shareViaEmail()"
    />
    @if (showEmailInvite()) {
      <app-invitees (sending)="track($event)" />
    }
  `,
})
export class SocialLinksButtonsComponent {
  private readonly analytics = inject(GoogleAnalytics);
  /**
   * Empty if the company has no referral code, and the template then leaves out the share buttons.
   */
  protected readonly link = inject(Store).selectSignal(getReferralMediaLink);
  protected readonly offer = referralOffer;
  /**
   * Hiding the form destroys its component, so showing it again creates a new one.
   */
  protected readonly showEmailInvite = signal(false);

  /**
   * Hiding the form is tracked as a click as well, so opening and closing it once counts as two.
   */
  protected shareViaEmail(): void {
    this.showEmailInvite.update((isShown) => !isShown);
    this.trackGA(GA_CATEGORY.REFERRAL_VIA_EMAIL, GA_EVENTS.CLICK);
  }

  /**
   * Runs when the link component reports a press of its button; the copying itself is done there.
   */
  protected copyToClipboard(): void {
    this.trackGA(GA_CATEGORY.CLICK_REFERRAL_LINK, GA_EVENTS.CLICK);
  }

  /** Counts invitations as a success as soon as sending begins. */
  protected track(sending: 'begun' | 'sent' | 'failed'): void {
    // As success is counted here, "sent" needs no event of its own. An attempt that fails is
    // therefore recorded twice, once as a success and once as a failure.
    if (sending === 'begun') this.trackGA(GA_CATEGORY.REFERRAL_BUTTON, GA_EVENTS.SUCCESS);
    if (sending === 'failed') this.trackGA(GA_CATEGORY.REFERRAL_BUTTON, GA_EVENTS.FAILURE);
  }

  private trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.REFERRAL_SIDE_PANEL);
  }
}
