import type { MParticleWebSDK } from '@mparticle/web-sdk';

import { lazy } from '@brio/lazy';
import { environment } from '@env';
import { Page, UserJourney, UserSubJourney } from './mparticle.events';

// The package has types for its parts, but not for its default export.
const library = () =>
  lazy(import('@mparticle/web-sdk')).then((module) => (module as unknown as { default: MParticleWebSDK }).default);
const isEnabled = () => environment.production && !!environment.keys.mparticle;

/** Product analytics. Its library is only loaded if a key is set, and events that fail to send are only logged. */
export class Mparticle {
  static async initialize(email: string, reference: string): Promise<void> {
    if (!isEnabled()) return;
    try {
      (await library()).init(environment.keys.mparticle, {
        isDevelopmentMode: true,
        identifyRequest: { userIdentities: { email, customerid: reference } },
        dataPlan: { planId: 'lumra_plan' },
      });
    } catch (failure) {
      console.error(failure);
    }
  }

  static async track(journey: UserJourney, subJourney: UserSubJourney, page: Page, eventName: string): Promise<void> {
    if (!isEnabled()) return;
    try {
      const sdk = await library();
      sdk.logEvent(journey, sdk.EventType.Other, {
        userSubJourney: `${subJourney}`,
        Page: `${page}`,
        EventName: `${eventName}`,
      });
    } catch (failure) {
      console.error(failure);
    }
  }

  static async endSession(): Promise<void> {
    if (environment.keys.mparticle) (await library()).endSession();
  }
}
