/*
 * Checks the filter through a host component whose signals are bound both ways: values set from
 * outside must appear as text, and clearing must reach the signals again. It runs one filter with
 * a value for "all" and one that takes several.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { BrioFilterComponent } from './filter.component';

it('shows what it filters by, and can be cleared', async () => {
  @Component({
    imports: [BrioFilterComponent],
    template: `
      <br-filter label="Status" all="Any" [options]="[{ name: 'Any', value: 'Any' }, ...options]" [(value)]="status" />
      <br-filter label="Currency" multiple [options]="options" [(value)]="several" />
    `,
  })
  class ListComponent {
    readonly options = ['Paid', 'Returned'].map((name) => ({ name, value: name }));
    readonly status = signal('Any');
    readonly several = signal<string[]>([]);
  }
  const fixture = TestBed.createComponent(ListComponent);
  const texts = async () => {
    await fixture.whenStable();
    // An active filter is recognised by the `b` around its value, so a bare label yields no text.
    const activeFilters: HTMLElement[] = [
      ...fixture.nativeElement.querySelectorAll('.ng-value-container span:has(> b)'),
    ];
    return activeFilters.map((text) => text.textContent.trim());
  };
  expect(await texts()).toEqual([]);
  fixture.componentInstance.status.set('Paid');
  fixture.componentInstance.several.set(['Paid', 'Returned']);
  expect(await texts()).toEqual(['Status: Paid', 'Currency: 2 selected']);
  fixture.nativeElement.querySelectorAll('.ng-clear-wrapper').forEach((clear: HTMLElement) => clear.click());
  expect(await texts()).toEqual([]);
  // Clearing enters null, which `enter` replaces with the value of `all`; hence "Any" and not
  // null.
  expect(fixture.componentInstance.status()).toBe('Any');
});
