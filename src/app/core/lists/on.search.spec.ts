/*
 * Checks `onSearch` with fake timers: a pause leads to one search, a cleared text is searched at
 * once, and destroying the component cancels the search still to come.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { onSearch } from './on.search';

@Component({ template: '' })
class ListComponent {
  readonly typed = signal('');
  readonly searchedTexts: string[] = [];

  constructor() {
    onSearch(this.typed, (text) => this.searchedTexts.push(text));
  }
}

afterEach(() => vi.useRealTimers());

it('searches once the user pauses typing, but not after they have left the page', () => {
  vi.useFakeTimers();
  const fixture = TestBed.createComponent(ListComponent);
  const { typed, searchedTexts } = fixture.componentInstance;
  const type = (text: string) => {
    typed.set(text);
    // `toObservable` emits from an effect, so each text needs its own tick, or the next one would
    // replace it unseen.
    TestBed.tick();
  };
  // Delivers the initial empty text, which `onSearch` skips.
  TestBed.tick();
  type('EL');
  type('EL-7');
  vi.advanceTimersByTime(500);
  // The rows found so far don't match a cleared text.
  type('');
  expect(searchedTexts).toEqual(['EL-7', '']);
  type('EL-70');
  fixture.destroy();
  vi.advanceTimersByTime(500);
  expect(searchedTexts).toEqual(['EL-7', '']);
});
