/*
 * Calls the service with a mocked `gtag` or a plain `dataLayer` and checks what arrives there. It
 * relies on an environment with `production` set, because `send` does nothing otherwise.
 */
import { TestBed } from '@angular/core/testing';

import { GoogleAnalytics } from './google.analytics';
import { withoutSecrets } from './without.secrets';

describe('GoogleAnalytics', () => {
  // The last test needs `gtag` to be missing again.
  afterEach(() => delete window.gtag);

  it.each([
    ['/auth/reset-password/s3cret?intention=reset', '/auth/reset-password/:token?intention=reset'],
    ['/auth/register/s3cret', '/auth/register/:token'],
    ['/shareholder-verification/s3cret', '/shareholder-verification/:token'],
    ['/platform/marketplace/7?x=1', '/platform/marketplace/7?x=1'],
    ['/platform/marketplace?x=1', undefined],
  ])('reports %s as %s', (address, reported) => {
    window.gtag = vi.fn();
    TestBed.inject(GoogleAnalytics).trackView(address);
    // The first call sets the addresses, even for ignored screens. Page views can only come after
    // it.
    const [[, settings], ...calls] = vi.mocked(window.gtag).mock.calls;
    expect(settings).toMatchObject({ page_location: withoutSecrets(location.href) });
    expect(calls).toEqual(reported ? [['event', 'page_view', { page_path: reported }]] : []);
  });

  it('reports to the remaining services when one is missing', () => {
    window.dataLayer = [];
    TestBed.inject(GoogleAnalytics).trackEvent('sign_in', 'click', 'login_screen', { event_label: 'other' });
    // Custom fields are spread last, so 'other' replaces 'login_screen'.
    expect(window.dataLayer).toEqual([{ event: 'click', event_category: 'sign_in', event_label: 'other' }]);
  });
});
