import { TestBed } from '@angular/core/testing';

import { BrioStep, BrioStepperComponent } from './stepper.component';

it('leaves hidden steps out of the count and lets completed ones be opened again', async () => {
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
  expect(row.textContent.replace(/\s+/g, ' ').trim()).toBe('Amount , done 2 Confirm');
  row.querySelectorAll('button').forEach((button) => button.click());
  expect(opened).toEqual([steps[0]]);
});
