/*
 * Checks which main buttons a faulty field blocks on a page without a form, and that a double
 * click can't press two buttons. The page has one section with its own button, one without, and a
 * button after both.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { BrioButtonComponent } from './button.component';
import { BrioInputComponent } from './input.component';

@Component({
  imports: [BrioButtonComponent, BrioInputComponent],
  template: `
    <main>
      <section>
        <br-input figure="rate" label="Rate" />
        <br-button label="Convert" (onClick)="clicked.set('Convert')" />
      </section>
      <section><br-input figure="share" label="Share" /></section>
      <br-button label="Pay" (onClick)="clicked.set('Pay')" />
    </main>
  `,
})
class HostComponent {
  readonly clicked = signal('');
}

/**
 * Compares the whole trimmed text, and expects the button to exist.
 */
const button = (page: HTMLElement, name: string) =>
  [...page.querySelectorAll('button')].find(({ textContent }) => textContent.trim() === name)!;

// "Convert" answers for "Rate", so "Pay" ignores that field. "Share" has no button in its section
// and falls to "Pay". It comes after "Convert", which therefore doesn't send it.
it.each([
  ['Rate', 'Convert', false],
  ['Rate', 'Pay', true],
  ['Share', 'Convert', true],
  ['Share', 'Pay', false],
])('with a wrong "%s", a click on "%s" goes through: %s', async (label, name, goesThrough) => {
  const fixture = TestBed.createComponent(HostComponent);
  const page: HTMLElement = fixture.nativeElement;
  // Clicks are caught by a listener on the document, and a field counts only while it is visibly
  // rendered, so the page has to be in the body.
  document.body.append(page);
  await fixture.whenStable();
  const field = page.querySelector<HTMLInputElement>(`[label=${label}] input`)!;
  field.value = 'x';
  field.dispatchEvent(new Event('input'));
  field.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  button(page, name).click();
  expect(fixture.componentInstance.clicked()).toBe(goesThrough ? name : '');
});

it('blocks the second click of a double click if it hits another main button', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const page: HTMLElement = fixture.nativeElement;
  document.body.append(page);
  await fixture.whenStable();
  const click = (name: string, detail: number) => {
    button(page, name).dispatchEvent(new MouseEvent('click', { detail, bubbles: true, cancelable: true }));
    return fixture.componentInstance.clicked();
  };
  // `detail` is the browser's click count. The 2 marks the second half of a double click, so "Pay"
  // is blocked and "Convert" remains. With a fresh count of 1 it goes through, however soon it
  // follows.
  expect([click('Convert', 1), click('Pay', 2), click('Pay', 1)]).toEqual(['Convert', 'Convert', 'Pay']);
});
