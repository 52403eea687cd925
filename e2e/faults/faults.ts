import { expect } from '../test';
import type { Run } from './run';

const REFUSAL = 'Refused for the test.';
const FORBIDDEN = 'You may not do this any more.';

interface Fault {
  /** Whether the fault needs a fresh page. Otherwise it continues on the page that the previous fault left. */
  anew?: boolean;
  concerns?: (action: Run['action']) => boolean;
  befall: (run: Run) => Promise<void>;
}

/** What can go wrong while an action runs, in the order in which it's tried. */
export const faults = {
  offline: {
    anew: true,
    async befall(run) {
      await run.connect(false);
      await run.pressButton();
      await expect.poll(() => run.said.size, 'the page shows a message').toBeGreaterThan(0);
      await run.connect(true);
      await run.expectAsBefore();
    },
  },
  'never arrived': {
    async befall(run) {
      const [method, path] = run.action.request;
      let hasFailed = false;
      await run.page.route(path, (route) => {
        if (hasFailed || route.request().method() !== method) return route.continue();
        hasFailed = true;
        // Only later messages can be about the failure.
        run.said.clear();
        return route.abort();
      });
      await run.press();
      await expect.poll(() => hasFailed, 'the request is sent').toBe(true);
      await expect.poll(() => run.said.size, 'the page shows a message').toBeGreaterThan(0);
      await run.page.unroute(path);
      await run.expectAsBefore();
    },
  },
  refused: {
    async befall(run) {
      run.inject({ status: 400, message: REFUSAL });
      await run.press();
      await run.expectSaid(REFUSAL);
      await run.expectAsBefore();
    },
  },
  'permission withdrawn': {
    async befall(run) {
      run.inject({ status: 403, message: FORBIDDEN, times: undefined });
      await run.press();
      await run.expectSaid(FORBIDDEN);
      run.world.faults.length = 0;
      if (run.action.as?.endsWith('@lumra.example')) await run.closeSessionCode();
      await run.expectAsBefore();
    },
  },
  'wrong code': {
    concerns: ({ code }) => !!code,
    async befall(run) {
      await run.press('once', '999999');
      await run.expectSaid('This code is not right.');
      await run.expectAsBefore();
    },
  },
  'submitted repeatedly by keyboard': {
    async befall(run) {
      run.inject({ delay: 400 });
      await run.press('keys');
      await run.expectDoneOnce();
    },
  },
  'never arrived, while a colleague made a change': {
    anew: true,
    concerns: ({ rival, meanwhile }) => rival !== 'same' && typeof (rival ?? meanwhile) === 'function',
    async befall(run) {
      const [method, path] = run.action.request;
      const { rival, meanwhile } = run.action;
      let isLost = false;
      await run.page.route(path, async (route) => {
        if (isLost || route.request().method() !== method) return route.continue();
        isLost = true;
        if (typeof rival === 'function') await route.fetch({ postData: rival(route.request().postDataJSON()) });
        else if (typeof meanwhile === 'function') meanwhile(run.world);
        run.startCounting();
        run.said.clear();
        return route.abort();
      });
      await run.press();
      await expect.poll(() => isLost, 'the request is sent').toBe(true);
      const hasOutcome = async () =>
        (await run.hasTold()) || (run.said.size > 0 && !(await run.page.getByText('We’re checking whether').count()));
      await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
      await run.page.waitForTimeout(300);
      await run.page.unroute(path);
      expect(await run.hasTold(), 'the page doesn’t report success').toBe(false);
    },
  },
  'clicked twice': {
    anew: true,
    async befall(run) {
      run.inject({ delay: 400 });
      await run.press('twice');
      await run.expectDoneOnce();
    },
  },
  'response lost': { anew: true, befall: (run) => loseAnswer(run, { loseAnswer: true }) },
  'response lost at the gateway': { anew: true, befall: (run) => loseAnswer(run, { loseAnswer: 502 }) },
  'connection lost during the action': { anew: true, befall: (run) => loseAnswer(run, { hangUp: 1500 }) },
  'answered with an empty response': {
    anew: true,
    async befall(run) {
      if (run.action.needsAnswer) return loseAnswer(run, { answerNothing: true });
      run.inject({ answerNothing: true });
      await run.press();
      await run.expectDoneOnce();
    },
  },
  'slow, with everything else clicked': {
    anew: true,
    async befall(run) {
      run.inject({ delay: 5000 });
      await run.press();
      await clickEverything(run, Date.now() + 3500);
      await run.page.keyboard.press('Escape');
      await run.expectDoneOnce();
    },
  },
  'page left in the middle': {
    anew: true,
    concerns: ({ as }) => !!as,
    async befall(run) {
      run.inject({ delay: 1500 });
      await run.press();
      await run.page.waitForTimeout(250);
      await leavePage(run);
      const nextUrl = run.page.url();
      await expect.poll(() => run.effect, 'the action is done').toBe(1);
      const isSuccessShown = async () => [...run.said].some((text) => text.startsWith('Success!')) || run.hasTold();
      await expect.poll(isSuccessShown, 'the page reports success').toBe(true);
      await run.page.waitForTimeout(300);
      expect(await run.page.locator('br-notice').count(), 'there is only one notice').toBe(1);
      expect(run.page.url(), 'the user stays on the page they went to').toBe(nextUrl);
    },
  },
  'page left before the code is asked for': {
    anew: true,
    concerns: ({ code }) => code === 'after',
    async befall(run) {
      run.world.faults.push({ method: 'POST', path: /profile\/resend-otp/, delay: 1000, times: 1 });
      await run.pressButton();
      await run.page.waitForTimeout(250);
      await leavePage(run);
      await run.expectSaid(/^Warning!\s+You left .* nothing was done/);
      expect(await run.page.getByRole('dialog').count(), 'no dialog opens over the next page').toBe(0);
      expect(run.effect, 'the action is not done').toBe(0);
    },
  },
  'page reloaded in the middle': {
    anew: true,
    async befall(run) {
      run.inject({ delay: 700 });
      await run.press();
      await run.page.waitForTimeout(250);
      await run.page.reload();
      await expect.poll(() => run.hasContent(), 'the page has content').toBe(true);
      await run.page.waitForTimeout(1000);
      expect(run.effect, 'the action is done at most once').toBeLessThanOrEqual(1);
    },
  },
  expired: {
    anew: true,
    concerns: ({ expiry }) => !!expiry,
    async befall(run) {
      const { expiry, as } = run.action;
      expiry!.simulate(run.world);
      run.startCounting();
      await run.press();
      await run.expectSaid(expiry!.told);
      await run.expectAsBefore();
      if (!as) return;
      await run.press();
      await run.expectTold();
    },
  },
  'changed in the meantime': {
    anew: true,
    concerns: ({ meanwhile }) => typeof meanwhile === 'function',
    async befall(run) {
      const { meanwhile } = run.action;
      if (typeof meanwhile !== 'function') return;
      const isChangeKept = meanwhile(run.world);
      run.startCounting();
      await run.press();
      const changePattern =
        /someone updated this|has changed|has new terms|has been closed|has left the queue|has added to this case/;
      const changeNotice = run.page.getByText(changePattern);
      const hasOutcome = async () => run.said.size > 0 || (await run.hasTold()) || (await changeNotice.count()) > 0;
      await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
      await run.page.waitForTimeout(700);
      expect(isChangeKept(), 'the change made in the meantime is kept').toBe(true);
      // Either both changes are kept, or the page has shown the difference and done nothing.
      if (run.effect) return run.expectTold();
      await run.expectSaid(new RegExp(`${changePattern.source}|^Success!`));
    },
  },
  'session ended': {
    anew: true,
    concerns: ({ as }) => !!as,
    async befall(run) {
      run.world.sessions.clear();
      run.startCounting();
      // Another request may have found out first that the session has ended.
      await run.pressButton().catch(() => undefined);
      await expect(run.page, 'the user is led to the sign-in page').toHaveURL(/auth\/login/);
      expect(run.effect, 'the action is not done').toBe(0);
    },
  },
} satisfies Record<string, Fault>;

export type FaultName = keyof typeof faults;

/** Harmless actions may need a second click. For all others, the page itself finds out what happened. */
async function loseAnswer(run: Run, fault: Parameters<Run['inject']>[0]): Promise<void> {
  run.inject(fault);
  await run.press();
  await expect.poll(() => run.effect, 'the action is done').toBe(1);
  if (run.action.repeatable) {
    // Clicks are ignored while the request is running.
    await expect.poll(() => run.isAnswered, 'the request ends').toBe(true);
    const hasOutcome = async () =>
      (await run.hasTold()) || (run.said.size > 0 && !(await run.page.getByText('We’re checking whether').count()));
    await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
    await run.page.waitForTimeout(300);
    if (!(await run.hasTold())) await run.press();
    return run.expectTold();
  }
  await run.expectDoneOnce();
}

/** Leaves the page the way the browser's back button does. */
async function leavePage({ page }: Run): Promise<void> {
  await page.evaluate(() => {
    history.pushState(null, '', '/platform/team');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.waitForTimeout(300);
}

async function clickEverything({ page }: Run, until: number): Promise<void> {
  await page.waitForTimeout(150);
  const panels = page.getByRole('dialog');
  const scope = (await panels.count()) ? panels.last() : page.locator('main, form').first();
  const controls = scope.locator('button:visible, [role=button]:visible, input[type=radio]');
  for (let index = 0; index < (await controls.count()) && Date.now() < until; index++)
    await controls
      .nth(index)
      .click({ timeout: 120 })
      .catch(() => undefined);
}
