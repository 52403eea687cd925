/*
 * Checks the simulated progress of FileBoxComponent under fake timers, and that no interval
 * outlives its use.
 */
import { TestBed } from '@angular/core/testing';

import { FileBoxComponent } from './file-box.component';

describe('FileBoxComponent', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each([
    { state: 'zero', ticks: 100, percent: '0' },
    { state: 'finished', ticks: 0, percent: '100' },
    { state: 'uploading', ticks: 99, percent: '99' },
    { state: 'uploading', ticks: 100, percent: '100' },
    { state: 'uploading', then: 'finished', ticks: 10, percent: '50' },
    { state: 'uploading', then: '', ticks: 100, percent: '80' },
  ])('$state, then $then: after $ticks ticks the progress bar shows $percent', ({ state, then, ticks, percent }) => {
    const fixture = TestBed.createComponent(FileBoxComponent);
    fixture.componentRef.setInput('file', { name: 'scan.pdf', size: 1000 });
    fixture.componentRef.setInput('hasProgressBar', true);
    fixture.componentRef.setInput('uploadState', state);
    // Runs ngOnInit with the first state, which decides whether the interval starts. The second
    // state must therefore be set afterwards.
    fixture.detectChanges();
    fixture.componentRef.setInput('uploadState', then ?? state);
    // A tick takes 40 ms. Ten ticks at 5 each after 'finished' give 50, while an emptied state
    // stops the climb at 80.
    vi.advanceTimersByTime(ticks * 40);
    fixture.detectChanges();
    expect(fixture.nativeElement.querySelector('[role=progressbar]').ariaValueNow).toBe(percent);
    if (percent === '100') expect(vi.getTimerCount()).toBe(0);
    fixture.destroy();
    // Also covers the cases that stop short of 100, where only destruction clears the interval.
    expect(vi.getTimerCount()).toBe(0);
  });
});
