/*
 * Checks the score of a password through its visible effects, the colours of the bars and
 * `isStrong`.
 */
import { TestBed } from '@angular/core/testing';

import { PasswordValidationCheckpointsComponent } from './password-checkpoints.component';

describe('PasswordValidationCheckpointsComponent', () => {
  // 'ABCDEFG1!' reaches 4 without a lower-case letter, and a space counts as special. Accented
  // letters earn nothing beyond the length.
  it.each([
    [undefined, 0],
    ['abcdefgh', 1],
    ['Abcdefg1', 3],
    ['ABCDEFG1!', 4],
    ['Abcdef 1', 4],
    ['Abcde1!', 3],
    ['ÀÉÎõüñçß', 1],
  ])('gives %s a score of %s', (password, score) => {
    const { componentInstance: meter, componentRef } = TestBed.createComponent(PasswordValidationCheckpointsComponent);
    componentRef.setInput('password', password);
    const colour = ['bg-sunken', 'bg-error', 'bg-warning', 'bg-warning', 'bg-success'][score];
    const bars = [1, 2, 3, 4].map((bar) => meter.barColor(bar));
    expect(bars).toEqual([1, 2, 3, 4].map((bar) => (bar <= score ? colour : 'bg-sunken')));
    expect(meter.isStrong()).toBe(score === 4);
  });
});
