import { Component } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';

/** Stands in place of code that could not be loaded. Browsers remember such a failure until the page is loaded anew. */
@Component({
  selector: 'app-missing-code',
  imports: [BrioStateComponent],
  host: { class: 'flex flex-1 flex-col justify-center' },
  template: `
    <br-state
      kind="failed"
      heading="We cannot reach Lumra"
      text="Check your connection and try again."
      (action)="reload()"
    />
  `,
})
export class MissingCodeComponent {
  protected reload(): void {
    location.reload();
  }
}
