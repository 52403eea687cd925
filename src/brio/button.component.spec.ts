import { TestBed } from '@angular/core/testing';

import { BrioButtonComponent } from './button.component';

describe('BrioButtonComponent', () => {
  it.each([
    { busy: false, presses: 1, submits: 1 },
    { busy: true, presses: 0, submits: 0 },
  ])(
    'reports $presses clicks and submits its form $submits times when busy is $busy',
    async ({ busy, presses, submits }) => {
      const fixture = TestBed.createComponent(BrioButtonComponent);
      Object.entries({ label: 'Send money', type: 'submit', busy }).forEach(([name, value]) =>
        fixture.componentRef.setInput(name, value),
      );
      const [pressed, submitted] = [vi.fn(), vi.fn((event: Event) => event.preventDefault())];
      fixture.componentInstance.onClick.subscribe(pressed);
      await fixture.whenStable();
      const form = document.createElement('form');
      form.addEventListener('submit', submitted);
      form.append(fixture.nativeElement);
      document.body.append(form);
      fixture.nativeElement.querySelector('button').click();
      expect([pressed.mock.calls.length, submitted.mock.calls.length]).toEqual([presses, submits]);
    },
  );
});
