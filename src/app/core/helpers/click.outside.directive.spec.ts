/*
 * Clicks real elements of a small page and counts what the directive emits. The clicks bubble up
 * to the document, where the directive listens, so the page has to be rendered first.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ClickOutsideDirective } from './click.outside.directive';

@Component({
  imports: [ClickOutsideDirective],
  template: `
    <div id="host" (clickedOutside)="clicks.push($event)"><button id="child">Menu</button></div>
    <p id="other">Elsewhere</p>
  `,
})
class Page {
  readonly clicks: Event[] = [];
}

it.each([
  ['host', 0],
  ['child', 0],
  ['other', 1],
])('a click on the %s element emits %i times', async (id, times) => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  document.getElementById(id)!.click();
  expect(fixture.componentInstance.clicks).toHaveLength(times);
});

it('treats a click as inside even if it removes its target', async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const child = fixture.nativeElement.querySelector('#child') as HTMLElement;
  // This runs before the directive's listener, as the event reaches the button before the
  // document. By then the host no longer contains the button, and only the event's path shows
  // where the click began.
  child.addEventListener('click', () => child.remove());
  child.click();
  expect(fixture.componentInstance.clicks).toEqual([]);
});
