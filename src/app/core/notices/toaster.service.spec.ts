/*
 * Drives `ToasterService` together with the component that draws its notices, and checks what ends
 * up on screen. `setUp` builds both for a test, and `shown` waits for rendering before it reads
 * the notices.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';

import { BrioNoticesComponent } from '@brio/notices.component';
import { NoticesService } from '@brio/notices.service';
import { ToasterService } from './toaster.service';

describe('ToasterService', () => {
  beforeAll(() => {
    const listeners = { addListener: () => undefined, removeListener: () => undefined };
    // Matches no query, and offers both the event methods and the older listener methods.
    vi.stubGlobal('matchMedia', () => Object.assign(new EventTarget(), { matches: false, ...listeners }));
  });
  afterAll(() => vi.unstubAllGlobals());

  function setUp(beforeRendering: (toaster: ToasterService) => void = () => undefined) {
    // The catch-all route lets the test open any address.
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
    const toaster = TestBed.inject(ToasterService);
    // Runs before the component exists, for notices that are shown early.
    beforeRendering(toaster);
    const fixture = TestBed.createComponent(BrioNoticesComponent);
    const shown = async () => {
      await fixture.whenStable();
      return [...(fixture.nativeElement as HTMLElement).querySelectorAll('br-notice')];
    };
    return { toaster, shown };
  }

  afterEach(() => TestBed.inject(NoticesService).clear());

  // Only the first 'Error: ' is removed, even in the middle of a text. `null` gets the fallback
  // text.
  it.each([
    ['Error: Amount too low', 'Amount too low'],
    ['Request failed. Error: Amount too low', 'Request failed. Amount too low'],
    ['Error: Error: x', 'Error: x'],
    [null, 'Something went wrong. Please try again.'],
  ])('shows the error %o as "%s"', async (message, text) => {
    const { toaster, shown } = setUp();
    toaster.error(message!);
    const [notice] = await shown();
    expect(notice.querySelector('b')?.textContent).toBe('Error!');
    expect(notice.querySelector('span')?.textContent).toBe(text);
  });

  it('shows a repeated message only once while it is on screen, but every success', async () => {
    const { toaster, shown } = setUp();
    toaster.warning('x');
    // Equals 'x' once its prefix is removed, and the kind isn't compared, so the warning already
    // covers it.
    toaster.error('Error: x');
    expect(await shown()).toHaveLength(1);
    // Successes skip the check for duplicates.
    toaster.success('x');
    expect(await shown()).toHaveLength(2);
  });

  it('keeps notices from before the code that draws them has loaded', async () => {
    const { toaster, shown } = setUp((toaster) => {
      toaster.error('No connection');
      toaster.error('No connection');
    });
    toaster.error('No connection');
    const texts = (await shown()).map((notice) => notice.querySelector('span')?.textContent);
    expect(texts).toEqual(['No connection']);
  });

  it('clears the notices of the previous page, and can then repeat them', async () => {
    const { toaster, shown } = setUp();
    toaster.warning('Limit reached');
    // The `NavigationStart` of this navigation makes the service clear its notices.
    await TestBed.inject(Router).navigateByUrl('/elsewhere');
    await vi.waitFor(async () => expect(await shown()).toHaveLength(0));
    // With no notice left on screen, the same text no longer counts as a duplicate.
    toaster.warning('Limit reached');
    expect(await shown()).toHaveLength(1);
  });

  it('renders only markup of our own, without anything that could run', async () => {
    const { toaster, shown } = setUp();
    const text = 'Unknown <b>account</b><img src="x" onerror="alert(1)">';
    toaster.error(text);
    toaster.success(text, { markup: true });
    // The latest notice comes first, so `own` is the success and `foreign` the error.
    const [own, foreign] = await shown();
    // The tags appear as text, so none of them was parsed as markup.
    expect(foreign.querySelector('span')?.textContent).toBe(text);
    expect(own.querySelector('span b')?.textContent).toBe('account');
    // With `markup`, the bold tag survives but the event handler must not.
    expect(own.querySelector('[onerror]')).toBeNull();
  });
});
