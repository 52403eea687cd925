import { type Observable, filter, startWith, take } from 'rxjs';

import { environment } from '@env';
import { addScript } from './add.script';
import { whereabouts, withoutSecrets } from './without.secrets';
import { now } from '@brio/now';

/**
 * Loads the outside services that the page hosts, each only where its key is set. They can read the address, so they wait
 * while it holds a secret, such as the token of a new password. `changes` tells when the address may be another.
 */
export function loadOutsideServices(changes: Observable<unknown>): void {
  const { production, keys } = environment;
  if (!production) return;
  // Payers cannot do without the agent that judges their device.
  const isPaying = location.pathname.startsWith('/pay/');
  if (isPaying && keys.seonAgent) addScript(keys.seonAgent);
  const isOpen = () => withoutSecrets(location.href) === location.href;
  changes.pipe(startWith(null), filter(isOpen), take(1)).subscribe(() => {
    loadWatchers();
    if (!isPaying && keys.seonAgent) addScript(keys.seonAgent);
  });
}

function loadWatchers(): void {
  const { analytics, keys } = environment;
  if ((analytics.enabled && analytics.id) || keys.tagManager) window.dataLayer ??= [];
  if (analytics.enabled && analytics.id) {
    // The tag reads the very `arguments` object of each call.
    window.gtag = function () {
      // eslint-disable-next-line prefer-rest-params
      window.dataLayer!.push(arguments);
    };
    window.gtag('js', new Date(now()));
    window.gtag('config', analytics.id, { send_page_view: false, ...whereabouts() });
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
