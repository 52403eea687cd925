import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';

import { environment } from '@env';
import { TitleService } from '@app/core/pages/title.service';
import { pageAddresses, withoutSecrets } from './without.secrets';

declare global {
  interface Window {
    gtag?: (...command: unknown[]) => void;
    dataLayer?: unknown[];
    fbq?: (...command: unknown[]) => void;
  }
}

/** Screens whose page views aren't reported. Some of them report each of their tabs as a page of its own instead. */
const IGNORED_SCREENS = [
  '/platform/order',
  '/platform/marketplace',
  '/platform/transactions',
  '/platform/e-wallets',
  '/platform/bank-accounts',
  '/platform/accounts',
  '/platform/management',
];

/** Reports page views, tabs and events to web analytics. Services missing from the page are skipped silently. */
@Service()
export class GoogleAnalytics {
  private readonly router = inject(Router);
  private readonly title = inject(TitleService);

  trackView(path: string): void {
    // Later events include this address too.
    this.send(() => window.gtag!('set', pageAddresses()));
    if (IGNORED_SCREENS.includes(path.split('?')[0])) return;
    this.send(() => window.gtag!('event', 'page_view', { page_path: withoutSecrets(path) }));
  }

  trackTab(name?: string): void {
    if (!name) return;
    this.title.set(name);
    const page_path = `${this.router.url.split('?')[0]}/${name.toLowerCase().replaceAll(' ', '-')}`;
    this.send(() => window.gtag!('event', 'page_view', { page_path }));
  }

  selectTab(tab: { heading?: string }): void {
    this.trackTab(tab.heading);
  }

  trackEvent(category: string, action: string, label: string, custom: Record<string, unknown> = {}): void {
    const event = { event_category: category, event_label: label };
    this.send(() => window.gtag!('event', action, event));
    this.send(() => window.dataLayer!.push({ event: action, ...event, ...custom }));
    this.send(() => window.fbq!('track', action, { category, label }));
  }

  setUser(reference?: string): void {
    this.send(() => window.gtag!('set', { user_id: reference }));
  }

  private send(report: () => void): void {
    if (!environment.production) return;
    try {
      report();
    } catch {
      // Analytics must not disturb the page.
    }
  }
}
