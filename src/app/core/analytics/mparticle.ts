import type { MParticleWebSDK } from '@mparticle/web-sdk';

import { lazy } from '@brio/lazy';
import { environment } from '@env';
import { Page, UserJourney, UserSubJourney } from './mparticle.events';

// The package has types for its parts, but not for its default export.
const library = () =>
  lazy(import('@mparticle/web-sdk')).then((module) => (module as unknown as { default: MParticleWebSDK }).default);
const isEnabled = () => environment.production && !!environment.keys.mparticle;

/** The library keeps the email addresses of all clients who have used this browser. */
function removeStoredClients(): void {
  for (const key of Object.keys(localStorage)) if (key.startsWith('mprtcl-v4')) localStorage.removeItem(key);
}

/** Product analytics. Its library is only loaded if a key is set, and events that fail to send are only logged. */
export class Mparticle {
  /** Reference of the client that the library was last told about. */
  private static client?: string;
  /** The last sign-out. Its response would end the next client's identity too. */
  private static signingOut = Promise.resolve();

  static async initialize(email: string, reference: string): Promise<void> {
    if (!isEnabled() || reference === this.client) return;
    this.client = reference;
    try {
      await this.signingOut;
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

  /** Makes the library forget the client, who would otherwise get the next user's first events. */
  static signOut(): Promise<void> {
    removeStoredClients();
    if (this.client !== undefined) this.signingOut = this.forgetClient();
    return this.signingOut;
  }

  private static async forgetClient(): Promise<void> {
    this.client = undefined;
    try {
      const { Identity } = await library();
      await new Promise((resolve) => Identity.logout!({ userIdentities: {} }, resolve));
      // Signing out stores the client once more.
      removeStoredClients();
    } catch (failure) {
      console.error(failure);
    }
  }

  static async endSession(): Promise<void> {
    if (environment.keys.mparticle) (await library()).endSession();
  }
}
