import { Component, booleanAttribute, input } from '@angular/core';

import { BrioRingComponent } from './ring.component';

/** Covers the page while all of it has to wait. It appears after a moment, so that fast responses don't make it flash. */
@Component({
  selector: 'br-page-loader',
  imports: [BrioRingComponent],
  template: `
    @if (busy()) {
      <div role="status" aria-label="Loading" class="page-loader">
        <br-ring class="size-8! border-3! text-brand" />
      </div>
    }
  `,
})
export class BrioPageLoaderComponent {
  readonly busy = input(false, { transform: booleanAttribute });
}
