/*
 * Sends an Mparticle event with the payment links journey already filled in, without waiting.
 */
import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';

export function trackLinks(event: string): void {
  void Mparticle.track(UserJourney.NEW_PRODUCTS, UserSubJourney.PAYMENT_LINKS, Page.PAYMENT_LINKS, event);
}
