import { lazy } from '@brio/lazy';
import { Constants } from '@app/core/constants';
import { environment } from '@env';
import { recordWithoutSecrets } from './without.secrets';

type Sentry = typeof import('@sentry/angular');

/** Error reporting. Its library is large, so it loads after the first page, and only if a DSN is set. */
export class SentryService {
  private static readonly firstPage = Promise.withResolvers<void>();
  private static loading?: Promise<Sentry | undefined>;

  /** Sends what was reported so far. Called once the first page is up, or has failed. */
  static start(): Promise<Sentry | undefined> {
    this.firstPage.resolve();
    return this.loadLibrary();
  }

  /** `null` after signing out. */
  static setUser(user: { email?: string; reference?: string } | null): void {
    void this.loadLibrary().then((sentry) => sentry?.setUser(user));
  }

  static captureException(failure: unknown): void {
    void this.loadLibrary().then((sentry) => sentry?.captureException(failure));
  }

  /** Error reporting records no replays; `OpenReplayTracker` does. */
  static startReplay(): void {
    return;
  }

  static async stopReplay(): Promise<void> {
    return;
  }

  private static loadLibrary(): Promise<Sentry | undefined> {
    const { production, isSentryEnabled, slug, keys } = environment;
    if (!production || !isSentryEnabled || !keys.sentryDsn) return Promise.resolve(undefined);
    return (this.loading ??= this.firstPage.promise
      .then(() => lazy(import('@sentry/angular')))
      .then(
        (sentry) => {
          sentry.init({
            release: `${Constants.VERSION}-${slug}`,
            environment: slug,
            dsn: keys.sentryDsn,
            replaysSessionSampleRate: 1,
            replaysOnErrorSampleRate: 1,
            tracesSampleRate: 1,
            tracePropagationTargets: [],
            integrations: [sentry.browserTracingIntegration()],
            dataCollection: { urlQueryParams: false },
            beforeSend: recordWithoutSecrets,
            beforeSendSpan: recordWithoutSecrets,
          });
          return sentry;
        },
        () => undefined,
      ));
  }
}
