/*
 * Checks which choice and figures `SelectedFigures` shows when responses overlap or fail, by
 * settling each recorded request by hand.
 */
import { SelectedFigures } from './selected.figures';

describe('selected figures', () => {
  const requests: { period: string; resolve: (data: string) => void; reject: (reason: unknown) => void }[] = [];
  const figures = () =>
    new SelectedFigures(
      { period: 'week' },
      ({ period }) => new Promise<string>((resolve, reject) => requests.push({ period, resolve, reject })),
    );
  // A timeout runs after the pending promise callbacks, so `load` has finished by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  beforeEach(() => (requests.length = 0));

  it('belong to the latest choice, in whichever order the responses arrive', async () => {
    const stats = figures();
    void stats.load();
    void stats.load({ period: 'month' });
    requests[1].resolve('of the month');
    // This answers request 1 while the latest is 2, so its data is ignored.
    requests[0].resolve('of the week');
    await settle();
    expect([stats.selection().period, stats.data(), stats.loading()]).toEqual(['month', 'of the month', false]);
  });

  it('stay, with their choice, when the next ones fail to load', async () => {
    const stats = figures();
    void stats.load();
    requests[0].resolve('of the week');
    await settle();
    void stats.load({ period: 'month' });
    // `load` has already switched to 'month'. The failure returns the selection to that of the
    // figures still shown, 'week'.
    requests[1].reject({ error: { message: 'The server is busy.' } });
    await settle();
    expect([stats.selection().period, stats.data(), stats.failure()]).toEqual([
      'week',
      'of the week',
      'The server is busy.',
    ]);
  });
});
