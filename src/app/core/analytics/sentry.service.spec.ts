/*
 * Follows an error from the handler to the request that Sentry's library sends through a mocked
 * `fetch`. The error is reported before `start`, so it has to wait for the first page and must
 * still arrive.
 */
import { environment } from '@env';
import { ReportingErrorHandler } from './reporting.error.handler';
import { SentryService } from './sentry.service';

it('reports errors from before the first page once it is up, without secrets from addresses', async () => {
  const settings = { ...environment };
  const sentryDsn = 'https://0123456789abcdef0123456789abcdef@errors.example/1';
  Object.assign(environment, { isSentryEnabled: true, keys: { ...settings.keys, sentryDsn } });
  const send = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
  vi.spyOn(console, 'error').mockReturnValue();

  const address = location.href;
  // The secret sits in the path, the query and the error's message, so both kinds of removal are
  // exercised.
  history.replaceState(null, '', '/auth/reset-password/s3cret?searchQuery=s3cret');
  new ReportingErrorHandler().handleError(
    new Error('Broken at the start: "https://files.example/a.pdf?signature=s3cret"'),
  );
  await SentryService.start();
  const sent = () => send.mock.calls.map(([, options]) => `${options?.body}`).join();
  // The library is imported on demand, so this allows more than the default second.
  await vi.waitFor(() => expect(sent()).toContain('Broken at the start'), 5_000);
  expect(sent()).toContain('/auth/reset-password/:token');
  expect(sent()).not.toContain('s3cret');
  history.replaceState(null, '', address);
  Object.assign(environment, settings);
  vi.restoreAllMocks();
});
