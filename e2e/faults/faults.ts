/*
 * Defines what can go wrong around an action and what must hold afterwards. A simulation usually
 * arranges the fault first, through the sandbox world or by intercepting the browser's request,
 * then submits, and finally compares what the page says with how often the action was done. Faults
 * without a fresh page rely on the previous one leaving the action a single click away, which
 * `expectAsBefore` ensures. Where the world is changed on purpose, counting starts again after
 * that change, so that it isn't attributed to the action.
 */
import { expect } from '../test';
import type { Run } from './run';

/**
 * `expectMessage` searches for this text, unless the action has a `refusalMessage`, which then
 * takes its place.
 */
const REFUSAL = 'Refused for the test.';
const FORBIDDEN = 'You may not do this any more.';

interface Fault {
  /** Otherwise, the fault continues on the page that the previous one left. */
  needsFreshPage?: boolean;
  /**
   * A fault without this is tried with every action that doesn't skip it.
   */
  appliesTo?: (action: Run['action']) => boolean;
  /**
   * Reports failure by rejecting. The spec notes the problem and prepares a fresh page for the
   * next fault.
   */
  simulate: (run: Run) => Promise<void>;
}

/** What can go wrong while an action runs, in the order in which it's tried. */
export const faults = {
  offline: {
    needsFreshPage: true,
    async simulate(run) {
      await run.setOnline(false);
      // `submit` would go on to wait for a code dialog if the action asks for a code after the
      // click.
      await run.clickButton();
      await expect.poll(() => run.messages.size, 'the page shows a message').toBeGreaterThan(0);
      // Has to come before the final check, which may load the page again.
      await run.setOnline(true);
      await run.expectAsBefore();
    },
  },
  'never arrived': {
    async simulate(run) {
      const [method, path] = run.action.request;
      let hasFailed = false;
      await run.page.route(path, (route) => {
        // Only the first matching request is dropped. A later attempt gets through and would show
        // up in the count.
        if (hasFailed || route.request().method() !== method) return route.continue();
        hasFailed = true;
        // Only later messages can be about the failure.
        run.messages.clear();
        // The browser reports this as ERR_FAILED, which `Run` treats as never sent, so the request
        // is taken off its count.
        return route.abort();
      });
      await run.submit();
      await expect.poll(() => hasFailed, 'the request is sent').toBe(true);
      await expect.poll(() => run.messages.size, 'the page shows a message').toBeGreaterThan(0);
      await run.page.unroute(path);
      await run.expectAsBefore();
    },
  },
  refused: {
    async simulate(run) {
      run.inject({ status: 400, message: REFUSAL });
      await run.submit();
      await run.expectMessage(REFUSAL);
      await run.expectAsBefore();
    },
  },
  'permission withdrawn': {
    async simulate(run) {
      // The explicit undefined replaces the default of one time in `inject`. The fault is removed
      // below by emptying the list.
      run.inject({ status: 403, message: FORBIDDEN, times: undefined });
      await run.submit();
      await run.expectMessage(FORBIDDEN);
      run.world.faults.length = 0;
      // The code dialog would otherwise lie over the page when its state is compared.
      if (run.action.as?.endsWith('@lumra.example')) await run.closeSessionCode();
      await run.expectAsBefore();
    },
  },
  'wrong code': {
    appliesTo: ({ code }) => !!code,
    async simulate(run) {
      await run.submit('once', '999999');
      await run.expectMessage('This code is not right.');
      await run.expectAsBefore();
    },
  },
  'submitted repeatedly by keyboard': {
    async simulate(run) {
      // The delay holds back the answer, so that the further key presses can arrive while the
      // first request is still running.
      run.inject({ delay: 400 });
      await run.submit('keys');
      await run.expectDoneOnce();
    },
  },
  'never arrived, while a colleague made a change': {
    needsFreshPage: true,
    // A similar record takes precedence over a concurrent change. Renaming a wallet, for example,
    // has only a sentence as its `concurrentChange`, so this fault is left out there.
    appliesTo: ({ similarRecord, concurrentChange }) =>
      similarRecord !== 'same' && typeof (similarRecord ?? concurrentChange) === 'function',
    async simulate(run) {
      const [method, path] = run.action.request;
      const { similarRecord, concurrentChange } = run.action;
      let isLost = false;
      await run.page.route(path, async (route) => {
        if (isLost || route.request().method() !== method) return route.continue();
        isLost = true;
        // The colleague's record is created by sending the user's own request with an altered
        // body. The page never sees that response, because its request is aborted below.
        if (typeof similarRecord === 'function')
          await route.fetch({ postData: similarRecord(route.request().postDataJSON()) });
        else if (typeof concurrentChange === 'function') concurrentChange(run.world);
        // From here on, the colleague's change belongs to the starting point, and only something
        // done by the user would count.
        run.startCounting();
        run.messages.clear();
        return route.abort();
      });
      await run.submit();
      await expect.poll(() => isLost, 'the request is sent').toBe(true);
      // A message shown while the page is still checking isn't an outcome yet.
      const hasOutcome = async () =>
        (await run.hasReportedSuccess()) ||
        (run.messages.size > 0 && !(await run.page.getByText('We’re checking whether').count()));
      await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
      await run.page.waitForTimeout(300);
      await run.page.unroute(path);
      // The page may find the colleague's change when it checks, but must not take it for the
      // user's own.
      expect(await run.hasReportedSuccess(), 'the page doesn’t report success').toBe(false);
    },
  },
  'clicked twice': {
    needsFreshPage: true,
    async simulate(run) {
      run.inject({ delay: 400 });
      await run.submit('twice');
      await run.expectDoneOnce();
    },
  },
  'response lost': { needsFreshPage: true, simulate: (run) => loseResponse(run, { loseResponse: true }) },
  'response lost at the gateway': { needsFreshPage: true, simulate: (run) => loseResponse(run, { loseResponse: 502 }) },
  'connection lost during the action': { needsFreshPage: true, simulate: (run) => loseResponse(run, { hangUp: 1500 }) },
  'answered with an empty response': {
    needsFreshPage: true,
    async simulate(run) {
      // Actions that need the response are treated as if it had been lost. For the others, an
      // empty one must be enough to report success.
      if (run.action.needsResponse) return loseResponse(run, { respondWithNull: true });
      run.inject({ respondWithNull: true });
      await run.submit();
      await run.expectDoneOnce();
    },
  },
  'slow, with everything else clicked': {
    needsFreshPage: true,
    async simulate(run) {
      run.inject({ delay: 5000 });
      await run.submit();
      // Clicking ends after 3.5 of the 5 seconds, which leaves about 1.5 seconds to press Escape
      // before the answer is due.
      await clickEverything(run, Date.now() + 3500);
      await run.page.keyboard.press('Escape');
      await run.expectDoneOnce();
    },
  },
  'page left in the middle': {
    needsFreshPage: true,
    appliesTo: ({ as }) => !!as,
    async simulate(run) {
      run.inject({ delay: 1500 });
      await run.submit();
      await run.page.waitForTimeout(250);
      // About 550 ms have passed after this, 250 here and 300 in `leavePage`, so the answer
      // delayed by 1500 ms finds another page.
      await leavePage(run);
      // Read after leaving, so that the last check notices if the late answer moves the user
      // elsewhere.
      const nextUrl = run.page.url();
      await expect.poll(() => run.timesDone, 'the action is done').toBe(1);
      const isSuccessShown = async () =>
        [...run.messages].some((text) => text.startsWith('Success!')) || run.hasReportedSuccess();
      await expect.poll(isSuccessShown, 'the page reports success').toBe(true);
      await run.page.waitForTimeout(300);
      expect(await run.page.locator('br-notice').count(), 'there is only one notice').toBe(1);
      expect(run.page.url(), 'the user stays on the page they went to').toBe(nextUrl);
    },
  },
  'page left before the code is asked for': {
    needsFreshPage: true,
    appliesTo: ({ code }) => code === 'after',
    async simulate(run) {
      // Added directly, because `inject` only affects the action's own request, and here the one
      // that sends the code must be slow.
      run.world.faults.push({ method: 'POST', path: /profile\/resend-otp/, delay: 1000, times: 1 });
      await run.clickButton();
      await run.page.waitForTimeout(250);
      await leavePage(run);
      await run.expectMessage(/^Warning!\s+You left .* nothing was done/);
      expect(await run.page.getByRole('dialog').count(), 'no dialog opens over the next page').toBe(0);
      expect(run.timesDone, 'the action is not done').toBe(0);
    },
  },
  'page reloaded in the middle': {
    needsFreshPage: true,
    async simulate(run) {
      run.inject({ delay: 700 });
      await run.submit();
      await run.page.waitForTimeout(250);
      await run.page.reload();
      await expect.poll(() => run.hasContent(), 'the page has content').toBe(true);
      // Outlasts the rest of the 700 ms delay, so that a request still being handled during the
      // reload is counted too.
      await run.page.waitForTimeout(1000);
      expect(run.timesDone, 'the action is done at most once').toBeLessThanOrEqual(1);
    },
  },
  expired: {
    needsFreshPage: true,
    appliesTo: ({ expiry }) => !!expiry,
    async simulate(run) {
      const { expiry, as } = run.action;
      expiry!.simulate(run.world);
      // Counting starts after the expiry, whose own effect on the world is thereby left out.
      run.startCounting();
      await run.submit();
      await run.expectMessage(expiry!.message);
      await run.expectAsBefore();
      if (!as) return;
      // For a signed-in user, the refusal must leave the page in a state from which the next
      // attempt succeeds.
      await run.submit();
      await run.expectSuccess();
    },
  },
  'changed in the meantime': {
    needsFreshPage: true,
    appliesTo: ({ concurrentChange }) => typeof concurrentChange === 'function',
    async simulate(run) {
      const { concurrentChange } = run.action;
      // Repeats the condition above for the type checker, which can't carry it over from
      // `appliesTo`.
      if (typeof concurrentChange !== 'function') return;
      // Makes the change at once and returns a function that tells later whether it's still there.
      const isChangeKept = concurrentChange(run.world);
      run.startCounting();
      await run.submit();
      const changePattern =
        /someone updated this|has changed|has new terms|has been closed|has left the queue|has added to this case/;
      // The difference may be shown as ordinary text, which `messages` doesn't collect.
      const changeNotice = run.page.getByText(changePattern);
      const hasOutcome = async () =>
        run.messages.size > 0 || (await run.hasReportedSuccess()) || (await changeNotice.count()) > 0;
      await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
      await run.page.waitForTimeout(700);
      expect(isChangeKept(), 'the change made in the meantime is kept').toBe(true);
      // Either both changes are kept, or the page has shown the difference and done nothing.
      if (run.timesDone) return run.expectSuccess();
      await run.expectMessage(new RegExp(`${changePattern.source}|^Success!`));
    },
  },
  'session ended': {
    needsFreshPage: true,
    appliesTo: ({ as }) => !!as,
    async simulate(run) {
      run.world.sessions.clear();
      run.startCounting();
      // Another request may have found out first that the session has ended.
      await run.clickButton().catch(() => undefined);
      await expect(run.page, 'the user is led to the sign-in page').toHaveURL(/auth\/login/);
      expect(run.timesDone, 'the action is not done').toBe(0);
    },
  },
} satisfies Record<string, Fault>;

/**
 * A union of the exact names, since `satisfies` checks the object without widening its keys to
 * string.
 */
export type FaultName = keyof typeof faults;

/** Harmless actions may need a second click. For all others, the page itself finds out what happened. */
async function loseResponse(run: Run, fault: Parameters<Run['inject']>[0]): Promise<void> {
  run.inject(fault);
  await run.submit();
  // Establishes that the action took effect although the page got no proper answer.
  await expect.poll(() => run.timesDone, 'the action is done').toBe(1);
  if (run.action.repeatable) {
    // Clicks are ignored while the request is running.
    await expect.poll(() => run.hasRequestEnded, 'the request ends').toBe(true);
    const hasOutcome = async () =>
      (await run.hasReportedSuccess()) ||
      (run.messages.size > 0 && !(await run.page.getByText('We’re checking whether').count()));
    await expect.poll(hasOutcome, 'the page reports the outcome').toBe(true);
    await run.page.waitForTimeout(300);
    // A second click is only made if the page hasn't reported success. The count isn't checked
    // after it, because actions counted by their requests would then be at 2.
    if (!(await run.hasReportedSuccess())) await run.submit();
    return run.expectSuccess();
  }
  await run.expectDoneOnce();
}

/** Leaves the page the way the browser's back button does. */
async function leavePage({ page }: Run): Promise<void> {
  // `pushState` fires no event itself, so one is dispatched by hand. The document isn't reloaded,
  // and running requests continue.
  await page.evaluate(() => {
    history.pushState(null, '', '/platform/team');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.waitForTimeout(300);
}

async function clickEverything({ page }: Run, until: number): Promise<void> {
  await page.waitForTimeout(150);
  const panels = page.getByRole('dialog');
  // The dialog opened last is taken to be the one on top. Without a dialog, the main area or form
  // is used.
  const scope = (await panels.count()) ? panels.last() : page.locator('main, form').first();
  const controls = scope.locator('button:visible, [role=button]:visible, input[type=radio]');
  // The number of controls is read again each time, as a click can add or remove some. The last
  // click may exceed the limit by its own timeout of 120 ms.
  for (let index = 0; index < (await controls.count()) && Date.now() < until; index++)
    await controls
      .nth(index)
      .click({ timeout: 120 })
      .catch(() => undefined);
}
