/*
 * Checks where the focus goes when a click removes the clicked button, and that the search for
 * invalid fields ends once its form is gone. The first test renders a real list, the second uses a
 * bare form and fake timers.
 */
import { Component, Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { vi } from 'vitest';

import { focusInvalidField, restoreLostFocus } from './lost-focus';

@Component({
  template: `
    <main tabindex="-1">
      <h1>Payments</h1>
      <ul>
        @for (row of rows(); track row) {
          <li>{{ row }} <button [id]="row" (click)="remove(row)">Cancel</button></li>
        }
      </ul>
      <aside><p>Beside the list</p></aside>
      @if (rows().length < 5) {
        <button id="more" (click)="rows.set(['a', 'b', 'c', 'd', 'e'])">Show more</button>
      }
    </main>
  `,
})
class ListComponent {
  readonly rows = signal(['a', 'b', 'c']);
  readonly remove = (removed: string) => this.rows.update((rows) => rows.filter((row) => row !== removed));
}

// Removing row b also removes its own text, so row a is the nearest one left. For "more", the
// paragraph in the `aside` is skipped.
it.each([
  ['more', 'c Cancel'],
  ['b', 'a Cancel'],
  ['a', 'Payments'],
])('moves the focus to the text before a button that disappears when clicked: %s', async (id, place) => {
  const fixture = TestBed.createComponent(ListComponent);
  // Only elements in the document can take the focus.
  document.body.append(fixture.nativeElement);
  restoreLostFocus(TestBed.inject(Injector));
  await fixture.whenStable();
  const button = fixture.nativeElement.querySelector(`#${id}`);
  // Unlike a real click, `click()` doesn't move the focus.
  button.focus();
  button.click();
  // The focus is restored 100 ms after rendering, hence the wait.
  await vi.waitFor(() => expect(document.activeElement!.textContent!.trim()).toBe(place));
});

it('stops looking for an invalid field if the form disappears on submit', () => {
  vi.useFakeTimers();
  const form = document.createElement('form');
  // The button stays busy, so the check would repeat every 100 ms if the form were still there.
  form.innerHTML = '<button type="submit" aria-busy="true">Save</button>';
  form.addEventListener('submit', (event) => event.preventDefault());
  document.body.append(form);
  focusInvalidField();
  form.querySelector('button')!.click();
  form.remove();
  vi.advanceTimersByTime(1000);
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
