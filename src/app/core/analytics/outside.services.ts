import { environment } from '@env';
import { addScript } from './add.script';
import { whereabouts } from './without.secrets';

/** Loads the outside services that the page hosts, each only where its key is set. */
export function loadOutsideServices(): void {
  const { production, analytics, keys } = environment;
  if (!production) return;
  if ((analytics.enabled && analytics.id) || keys.tagManager) window.dataLayer ??= [];
  if (analytics.enabled && analytics.id) {
    // The tag reads the very `arguments` object of each call.
    window.gtag = function () {
      // eslint-disable-next-line prefer-rest-params
      window.dataLayer!.push(arguments);
    };
    window.gtag('js', new Date());
    window.gtag('config', analytics.id, { send_page_view: false, ...whereabouts() });
    addScript(`https://www.googletagmanager.com/gtag/js?id=${analytics.id}`);
  }
  if (keys.tagManager) {
    window.dataLayer!.push({ 'gtm.start': Date.now(), event: 'gtm.js' });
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
  if (keys.seonAgent) addScript(keys.seonAgent);
}

declare global {
  interface Window {
    Intercom?: (...command: unknown[]) => void;
  }
}
