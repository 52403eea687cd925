import { type Observable, filter, startWith, take } from 'rxjs';

import { environment } from '@env';
import { addScript } from './add.script';
import { pageAddresses, withoutSecrets } from './without.secrets';
import { now } from '@brio/now';

/**
 * Loads the external services used by the page, each only if its key is set. They can read the address, so they wait while it
 * contains a secret, such as the token for a new password. `addressChanges` emits when the address may have changed.
 */
export function loadOutsideServices(addressChanges: Observable<unknown>): void {
  const { production, keys } = environment;
  if (!production) return;
  // Paying requires the agent that assesses the payer's device, so it can't wait.
  const isPaying = location.pathname.startsWith('/pay/');
  if (isPaying && keys.seonAgent) addScript(keys.seonAgent);
  const hasNoSecret = () => withoutSecrets(location.href) === location.href;
  addressChanges.pipe(startWith(null), filter(hasNoSecret), take(1)).subscribe(() => {
    loadAnalyticsAndChat();
    if (!isPaying && keys.seonAgent) addScript(keys.seonAgent);
  });
}

function loadAnalyticsAndChat(): void {
  const { analytics, keys } = environment;
  if ((analytics.enabled && analytics.id) || keys.tagManager) window.dataLayer ??= [];
  if (analytics.enabled && analytics.id) {
    // The tag requires the actual `arguments` object of each call.
    window.gtag = function () {
      // eslint-disable-next-line prefer-rest-params
      window.dataLayer!.push(arguments);
    };
    window.gtag('js', new Date(now()));
    window.gtag('config', analytics.id, { send_page_view: false, ...pageAddresses() });
    addScript(`https://www.googletagmanager.com/gtag/js?id=${analytics.id}`);
  }
  if (keys.tagManager) {
    window.dataLayer!.push({ 'gtm.start': now(), event: 'gtm.js' });
    addScript(`https://www.googletagmanager.com/gtm.js?id=${keys.tagManager}`);
  }
  if (keys.intercom) {
    window.intercomSettings = { app_id: keys.intercom };
    addScript(`https://widget.intercom.io/widget/${keys.intercom}`);
    window.resetIntercom = () => {
      window.Intercom?.('shutdown');
      window.Intercom?.('boot', window.intercomSettings);
    };
  }
  if (keys.impact) addScript(keys.impact);
}

declare global {
  interface Window {
    Intercom?: (...command: unknown[]) => void;
  }
}
