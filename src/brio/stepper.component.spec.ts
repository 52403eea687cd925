/*
 * Checks the stepper's numbering, its click reports and its focus handling. The first test sets
 * the inputs directly on the component. The second needs a host component, because the focus goes
 * to content after the stepper, inside the same `main`.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { BrioStep, BrioStepperComponent } from './stepper.component';

it('leaves hidden steps out of the count, and lets completed ones be reopened', async () => {
  const steps: BrioStep[] = [
    { id: 'amount', title: 'Amount', completed: true },
    { id: 'purpose', title: 'Purpose', hidden: true },
    { id: 'confirm', title: 'Confirm', active: true },
  ];
  const fixture = TestBed.createComponent(BrioStepperComponent);
  fixture.componentRef.setInput('steps', steps);
  fixture.componentRef.setInput('revisable', true);
  const opened: BrioStep[] = [];
  fixture.componentInstance.onSelect.subscribe((step) => opened.push(step));
  await fixture.whenStable();

  const row: HTMLElement = fixture.nativeElement.querySelector('ol');
  // "Confirm" has the number 2, not 3, because hidden steps are filtered out before numbering.
  expect(row.textContent.replace(/\s+/g, ' ').trim()).toBe('Amount , done 2 Confirm');
  row.querySelectorAll('button').forEach((button) => button.click());
  // The click on the active step reports nothing. The reported object equals the original step,
  // without the fields that `shown` adds, such as `number`.
  expect(opened).toEqual([steps[0]]);
});

it('moves the focus into each new step, but not initially', async () => {
  @Component({
    imports: [BrioStepperComponent],
    template: `
      <main>
        <br-stepper revisable [steps]="steps()" />
        @if (active() === 'amount') {
          <input aria-label="Amount" disabled /><input aria-label="Reference" />
        } @else {
          <h3>Who gets it?</h3>
          <input aria-label="Name" />
        }
      </main>
    `,
  })
  class TaskComponent {
    readonly active = signal('amount');
    readonly steps = () => ['amount', 'recipient'].map((id) => ({ id, title: id, active: id === this.active() }));
  }
  const fixture = TestBed.createComponent(TaskComponent);
  await fixture.whenStable();
  // The first active id is merely recorded, so loading a page doesn't move the focus.
  expect(document.activeElement).toBe(document.body);
  fixture.componentInstance.active.set('recipient');
  await fixture.whenStable();
  // The heading comes before the field in document order, and gets a `tabindex` so that it can
  // take the focus.
  expect(document.activeElement!.textContent).toBe('Who gets it?');
  fixture.componentInstance.active.set('amount');
  await fixture.whenStable();
  // The disabled "Amount" field can't take the focus, so the next candidate gets it.
  expect(document.activeElement!.ariaLabel).toBe('Reference');
});
