/*
 * Drives ChosenFigures with requests that the tests answer by hand, so responses can arrive in
 * reverse order or fail. Answers are listed in the order they were asked for, and a test settles
 * before it reads the signals.
 */
import { ChosenFigures } from './chosen.figures';

describe('chosen figures', () => {
  const answers: { period: string; give: (data: string) => void; fail: (reason: unknown) => void }[] = [];
  const figures = () =>
    new ChosenFigures(
      { period: 'week' },
      ({ period }) => new Promise<string>((give, fail) => answers.push({ period, give, fail })),
    );
  // A timeout runs after the pending promise callbacks, so ask has handled its answer by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  beforeEach(() => (answers.length = 0));

  it('belong to the latest choice, in whichever order the responses arrive', async () => {
    const stats = figures();
    void stats.ask();
    void stats.ask({ period: 'month' });
    answers[1].give('of the month');
    answers[0].give('of the week');
    await settle();
    expect([stats.choice().period, stats.data(), stats.loading()]).toEqual(['month', 'of the month', false]);
  });

  it('stay, with their choice, when the next ones fail to load', async () => {
    const stats = figures();
    void stats.ask();
    answers[0].give('of the week');
    await settle();
    void stats.ask({ period: 'month' });
    // The month was marked when asked for; its failure must bring back the week, whose figures are
    // still shown.
    answers[1].fail({ error: { message: 'The server is busy.' } });
    await settle();
    expect([stats.choice().period, stats.data(), stats.failure()]).toEqual([
      'week',
      'of the week',
      'The server is busy.',
    ]);
  });
});
