/*
 * Checks the duration and period helpers with fixed inputs, then runs the dashboard component
 * against a simulated back end. The component test answers its requests by hand, so it decides
 * when figures arrive and when a request fails.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { DashboardCmV2Component } from './dashboard-cm-v2.component';
import { durationText, rangeOf } from './intervals';

describe('the case dashboard', () => {
  // The rows cover a zero after the first non-zero part, which stays, leading zeros, which go, a
  // fraction of a second, and zero itself, which still needs one part.
  it.each([
    [86_400, '1 d 0 h 0 min 0 s'],
    [125, '2 min 5 s'],
    [61.5, '1 min 1.5 s'],
    [0, '0 s'],
  ])('formats %s seconds as %s', (seconds, text) => expect(durationText(seconds)).toBe(text));

  it('calculates each period from the time of the call', () => {
    vi.useFakeTimers({ now: new Date(2026, 2, 1, 10, 30) });
    // One day before 1 March 10:30 is 28 February 10:30: the time of day is kept, unlike for
    // "Today".
    expect(rangeOf('Yesterday').from).toBe(new Date(2026, 1, 28, 10, 30).toISOString());
    vi.setSystemTime(new Date(2026, 2, 2, 0, 5));
    expect(rangeOf('Today').from).toBe(new Date(2026, 2, 2).toISOString());
    vi.useRealTimers();
  });

  it('shows the figures with the selection they belong to, even after the next request fails', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const backEnd = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(DashboardCmV2Component);
    const page: HTMLElement = fixture.nativeElement;
    const expectRequest = () => backEnd.expectOne(({ url }) => url.endsWith('/dashboard'));
    await fixture.whenStable();
    // No figure may appear as 0 before the first response.
    expect(page.textContent).not.toMatch(/\b0\b/);
    expectRequest().flush({ open: 42, firstResponseTime: [] });
    await vi.waitFor(() => expect(page.textContent).toContain('42'));
    page.querySelectorAll<HTMLInputElement>('[type=radio]')[1].click();
    // Runs change detection, so that the new selection leads to a request before the next line
    // looks for it.
    TestBed.tick();
    expectRequest().flush({ message: 'No.' }, { status: 500, statusText: '-' });
    await vi.waitFor(() => expect(page.querySelectorAll<HTMLInputElement>('[type=radio]')[0].checked).toBe(true));
    expect(page.textContent).toContain('42');
  });
});
