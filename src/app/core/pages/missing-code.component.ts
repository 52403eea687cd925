import { Component } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';

/** Shown in place of code that couldn't be loaded. Browsers remember such a failure until the page is reloaded. */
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
