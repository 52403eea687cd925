/*
 * Runs the rotation of the quotes on fake timers, over one full round and the step back to the
 * first.
 */
import { TestBed } from '@angular/core/testing';

import { TestimonialComponent } from './testimonial.component';

describe('TestimonialComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('shows each quote for five seconds, cut to 200 characters, and stops when destroyed', async () => {
    vi.useFakeTimers();
    const fixture = TestBed.createComponent(TestimonialComponent);
    const shown: string[] = [];
    for (let quote = 0; quote < 10; quote++) {
      fixture.detectChanges();
      shown.push(fixture.nativeElement.querySelector('[aria-hidden=false] blockquote').textContent);
      vi.advanceTimersByTime(5000);
    }
    // Ten steps through nine quotes: the tenth repeats the first.
    expect(new Set(shown).size).toBe(9);
    expect(shown[9]).toBe(shown[0]);
    // 203 is 200 characters plus the three dots.
    expect(Math.max(...shown.map((text) => text.length))).toBe(203);
    fixture.destroy();
    vi.runOnlyPendingTimers();
    expect(vi.getTimerCount()).toBe(0);
  });
});
