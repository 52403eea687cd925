import type { CDPSession, Page, Request } from '@playwright/test';

import { openSession } from '../../sandbox/routes/session';
import type { Fault, World } from '../../sandbox/world';
import { CODE } from '../../sandbox/world/people';
import { books, discrepancies } from '../books';
import { expect } from '../test';
import type { Action } from './action';

/** Latency added to each response, in milliseconds. */
const latency = Number(process.env['FAULTS_LATENCY'] ?? 0);

declare global {
  interface Window {
    reportMessage(text: string): void;
  }
}

/** These parts of the world are left out of the snapshot. */
const shortLivedParts: readonly string[] = ['faults', 'sessions', 'sockets'] satisfies (keyof World)[];

/** One action in one browser page. Keeps track of what was done and what the page said. */
export class Run {
  /** What the page has said in notices, banners and alerts since the last fault began. */
  readonly messages = new Set<string>();
  /** Whether the action's request has ended since the last fault began, successfully or not. */
  hasRequestEnded = false;
  private devTools!: CDPSession;
  private acceptedRequests = 0;
  private countAtStart = 0;
  private booksBefore = new Map<string, number>();
  private typedBefore: unknown;
  /** The data that each try starts with. */
  private readonly snapshot: Partial<World>;

  constructor(
    readonly page: Page,
    readonly world: World,
    readonly action: Action,
  ) {
    this.snapshot = structuredClone(
      Object.fromEntries(Object.entries(world).filter(([name]) => !shortLivedParts.includes(name))),
    );
  }

  async open(): Promise<void> {
    const { page, action } = this;
    page.setDefaultTimeout(60_000);
    await page.exposeFunction('reportMessage', (text: string) => void this.messages.add(text));
    await page.addInitScript(() => {
      // The address contains the token of a session that the test has opened.
      const token = new URLSearchParams(location.search).get('as');
      if (token) {
        sessionStorage.setItem('token', token);
        // Actions in the classic interface select it themselves.
        localStorage.setItem('showNewUI', 'true');
      }
      const lastTexts = new WeakMap<Element, string>();
      // Also reports a text that disappears and comes back after another try.
      const reportNewTexts = () => {
        for (const element of document.querySelectorAll<HTMLElement>(
          '[role=alert], [role=status], br-banner, [aria-live]',
        )) {
          const text = element.innerText.trim();
          if (lastTexts.get(element) === text) continue;
          lastTexts.set(element, text);
          if (text && text !== 'Loading') window.reportMessage(text);
        }
      };
      new MutationObserver(reportNewTexts).observe(document, { subtree: true, childList: true, characterData: true });
    });
    const [method, path] = action.request;
    const isActionRequest = (request: Request) => request.method() === method && path.test(request.url().split('?')[0]);
    const adjustCount = (difference: number) => (request: Request) => {
      if (isActionRequest(request)) this.acceptedRequests += difference;
    };
    const markEnded = (request: Request) => void (this.hasRequestEnded ||= isActionRequest(request));
    page.on('requestfinished', markEnded);
    page.on('requestfailed', markEnded);
    page.on('request', adjustCount(1));
    page.on(
      'response',
      (response) => response.status() >= 400 && response.status() < 500 && adjustCount(-1)(response.request()),
    );
    page.on('requestfailed', (request) => {
      const hasNeverLeft = /ERR_(FAILED|INTERNET_DISCONNECTED)/.test(request.failure()?.errorText ?? '');
      if (hasNeverLeft) adjustCount(-1)(request);
    });
    this.devTools = await page.context().newCDPSession(page);
    await this.setOnline(true);
  }

  setOnline(isOnline: boolean): Promise<unknown> {
    const conditions = { offline: !isOnline, latency, downloadThroughput: -1, uploadThroughput: -1 };
    return this.devTools.send('Network.emulateNetworkConditions', conditions);
  }

  /** Restores the world, and goes to the point where a single click is left. */
  async startAgain(): Promise<void> {
    const { page, world, action } = this;
    // The previous page must not act on the restored world.
    await page.goto('/favicon.svg');
    // Payments in the restored world get the same IDs again.
    await page.evaluate(() => {
      for (const key of Object.keys(localStorage)) if (key.startsWith('openCharge-')) localStorage.removeItem(key);
    });
    restore(world, structuredClone(this.snapshot));
    world.faults.length = 0;
    world.sessions.clear();
    action.changeWorld?.(world);
    const person = world.people.find(({ record }) => record.profile?.email === action.as);
    // This address doesn't load the application, which could otherwise write back what it keeps.
    await page.goto(`/favicon.svg${person ? `?as=${encodeURIComponent(openSession(world, person).token)}` : ''}`);
    if (!person) await page.evaluate(() => sessionStorage.clear());
    await action.goToLastStep(page, world);
    await expect(action.button(page)).toBeVisible();
    this.typedBefore = await this.typed();
    this.startCounting();
  }

  /** Closes earlier notices, and forgets what the previous fault caused. */
  async resetBeforeFault(): Promise<void> {
    const notices = this.page.locator('br-notice').getByRole('button', { name: 'Close' });
    while (await notices.count())
      await notices
        .first()
        .click({ timeout: 500 })
        .catch(() => undefined);
    await this.page.waitForTimeout(200);
    this.messages.clear();
    this.hasRequestEnded = false;
  }

  startCounting(): void {
    this.countAtStart = this.count();
    this.booksBefore = books(this.world);
  }

  expectBalanced(): void {
    const differences = discrepancies(this.booksBefore, this.world);
    expect(differences, `no money appears or disappears ${JSON.stringify(differences)}`).toEqual({});
  }

  /** How often the action has been done since counting started. */
  get timesDone(): number {
    return this.count() - this.countAtStart;
  }

  inject(fault: Omit<Fault, 'method' | 'path'>): void {
    const [method, path] = this.action.request;
    this.world.faults.push({ method, path, times: 1, ...fault });
  }

  /** Clicks the button, and enters the code if one is asked for. */
  async submit(how: 'once' | 'twice' | 'keys' = 'once', code = CODE): Promise<void> {
    const { page, action } = this;
    const button = action.button(page);
    await action.beforeEachClick?.(page);
    if (action.code === 'last') await button.pressSequentially(code);
    else {
      await this.enterSessionCode();
      if (how === 'twice') await button.dblclick({ timeout: 6_000 });
      else if (how === 'keys') {
        await button.focus({ timeout: 6_000 });
        for (const key of ['Enter', 'Enter', 'Space']) await page.keyboard.press(key);
      } else await button.click({ timeout: 6_000 });
      if (action.code !== 'after') return;
      await this.codeDialog.first().waitFor({ timeout: 10_000 });
      // A second code dialog would open right away.
      await page.waitForTimeout(300);
      expect(await this.codeDialog.count(), 'only one code dialog opens').toBe(1);
      await this.codeDialog.getByLabel('Digit 1').pressSequentially(code);
    }
    if (how === 'once') return;
    await page.keyboard.press('Enter');
    const continueButton = page.getByRole('button', { name: 'Continue' }).last();
    if (how === 'twice') await continueButton.click({ timeout: 150, force: true }).catch(() => undefined);
  }

  /** Like `submit`, but doesn't enter a code that is asked for after the click. */
  async clickButton(): Promise<void> {
    const { action, page } = this;
    if (action.code === 'after') await action.button(page).click();
    else await this.submit();
  }

  async hasContent(): Promise<boolean> {
    return (await this.page.locator('body').innerText()).trim().length > 40;
  }

  async hasReportedSuccess(): Promise<boolean> {
    const { message } = this.action;
    if (typeof message === 'function') return message(this.page).first().isVisible();
    return [...this.messages].some((text) => message.test(text)) || this.page.getByText(message).first().isVisible();
  }

  expectSuccess(): Promise<void> {
    return expect.poll(() => this.hasReportedSuccess(), 'the page reports success').toBe(true);
  }

  async expectDoneOnce(): Promise<void> {
    await this.expectSuccess();
    await this.page.waitForTimeout(700);
    expect(this.timesDone, 'the action is done once').toBe(1);
  }

  async expectMessage(expected: string | RegExp): Promise<void> {
    const pattern = typeof expected === 'string' ? (this.action.refusalMessage ?? new RegExp(expected)) : expected;
    const isShown = async () =>
      [...this.messages].some((text) => pattern.test(text)) || (await this.page.getByText(pattern).first().isVisible());
    await expect.poll(isShown, `the page says ${pattern}`).toBe(true);
  }

  /** A refused operator is asked for a code, on top of whatever is open. On a slow connection, this takes a while. */
  async closeSessionCode(): Promise<void> {
    const { page, action } = this;
    const question = page.getByRole('dialog', { name: 'Authenticator code' });
    const hasOpened = await question.waitFor({ timeout: 2500 }).then(
      () => true,
      () => false,
    );
    const containsActionButton = async () => (await question.locator('*').and(action.button(page)).count()) > 0;
    if (!hasOpened || (await containsActionButton())) return;
    await page.keyboard.press('Escape');
    await expect(question).toHaveCount(0);
  }

  /** After a failure, nothing has been done, claimed or lost, and a single click is left again. */
  async expectAsBefore(): Promise<void> {
    const { page, action } = this;
    await expect(page.getByText('We’re checking whether')).toHaveCount(0);
    await page.waitForTimeout(300);
    expect(this.timesDone, 'the action is not done').toBe(0);
    expect(await this.hasReportedSuccess(), 'the page doesn’t report success').toBe(false);
    if (await this.codeDialog.isVisible()) await page.keyboard.press('Escape');
    await expect(this.codeDialog).toHaveCount(0);
    if (action.typed) expect(await this.typed(), 'what was typed stays').toEqual(this.typedBefore);
    if (!(await action.button(page).isVisible())) await this.startAgain();
  }

  private get codeDialog() {
    return this.page.getByRole('dialog', { name: 'Enter your code' });
  }

  /** Operators may need a code to confirm something, until their session has one. */
  private async enterSessionCode(): Promise<void> {
    const code = this.page.getByRole('group', { name: 'Code from your authenticator app' }).getByLabel('Digit 1');
    if ((await code.isVisible()) && !(await code.inputValue())) await code.pressSequentially(CODE);
  }

  private count(): number {
    return this.action.count?.(this.world) ?? this.acceptedRequests;
  }

  private async typed(): Promise<unknown> {
    const timeout = new Promise((resolve) => setTimeout(() => resolve('gone'), 1500));
    return Promise.race([this.action.typed?.(this.page).catch(() => 'gone'), timeout]);
  }
}

/** Routes keep references to parts of the world, so each part is refilled instead of replaced. */
function restore(current: object, saved: object): void {
  for (const [name, value] of Object.entries(saved)) {
    const part = Reflect.get(current, name);
    if (Array.isArray(part)) part.splice(0, part.length, ...value);
    else if (part instanceof Map) {
      part.clear();
      for (const [key, item] of value) part.set(key, item);
    } else if (part instanceof Set) {
      part.clear();
      for (const item of value) part.add(item);
    } else if (part && typeof part === 'object') {
      for (const key of Object.keys(part)) Reflect.deleteProperty(part, key);
      Object.assign(part, value);
    } else Reflect.set(current, name, value);
  }
}
