/*
 * Checks where `errorReporter` shows a refusal: through the given callback, or in a toaster notice
 * that starts with the record.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { errorReporter } from './error.reporter';
import { ToasterService } from './toaster.service';

@Component({ template: '' })
class PageComponent {
  /**
   * A field initializer runs in the injection context that `errorReporter` needs.
   */
  readonly reportError = errorReporter();
}

it('shows a refusal on its page, or in a notice that names the record once either is off screen', () => {
  const error = vi.spyOn(TestBed.inject(ToasterService), 'error').mockReturnValue(undefined as never);
  const page = TestBed.createComponent(PageComponent);
  const show = vi.fn();
  page.componentInstance.reportError('Not today.', 'Acme', show);
  // The page is still open, but `false` says that the record is off screen.
  page.componentInstance.reportError('Too late.', 'Acme', show, false);
  page.destroy();
  page.componentInstance.reportError('Gone.', 'Acme', show);
  expect(show.mock.calls).toEqual([['Not today.']]);
  expect(error.mock.calls).toEqual([['Acme: Too late.'], ['Acme: Gone.']]);
});
