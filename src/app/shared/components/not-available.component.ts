import { Component } from '@angular/core';

/** Stands where an area is still to come. */
@Component({
  selector: 'app-not-available',
  host: { class: 'flex flex-1 flex-col items-center justify-center p-gutter text-center' },
  template: `
    <h1 class="text-lg font-black">This area is not available yet</h1>
    <p class="mt-1 text-ink-soft">We are still building it. Everything else in the menu works.</p>
  `,
})
export class NotAvailableComponent {}
