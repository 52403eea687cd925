/*
 * Clicks the rendered button inside a form and counts its own click event and the form's submit
 * event, which must both stay silent while it is busy.
 */
import { TestBed } from '@angular/core/testing';

import { BrioButtonComponent } from './button.component';

describe('BrioButtonComponent', () => {
  it.each([
    { busy: false, clicks: 1, submits: 1 },
    { busy: true, clicks: 0, submits: 0 },
  ])(
    'reports $clicks clicks and submits its form $submits times when busy is $busy',
    async ({ busy, clicks, submits }) => {
      const fixture = TestBed.createComponent(BrioButtonComponent);
      Object.entries({ label: 'Send money', type: 'submit', busy }).forEach(([name, value]) =>
        fixture.componentRef.setInput(name, value),
      );
      // Cancelling the submit event keeps the test page from trying to navigate.
      const [clicked, submitted] = [vi.fn(), vi.fn((event: Event) => event.preventDefault())];
      fixture.componentInstance.onClick.subscribe(clicked);
      await fixture.whenStable();
      const form = document.createElement('form');
      form.addEventListener('submit', submitted);
      form.append(fixture.nativeElement);
      // A form that isn't connected to the document doesn't submit, so it has to be added before
      // the click.
      document.body.append(form);
      fixture.nativeElement.querySelector('button').click();
      expect([clicked.mock.calls.length, submitted.mock.calls.length]).toEqual([clicks, submits]);
    },
  );
});
