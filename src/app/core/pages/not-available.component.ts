import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { BrioStateComponent } from '@brio/state.component';
import { TitleService } from './title.service';

/** Stands where an area is still to come. */
@Component({
  selector: 'app-not-available',
  imports: [BrioStateComponent],
  host: { class: 'flex flex-1 flex-col justify-center' },
  template: `
    <br-state
      heading="This area is not available yet"
      text="We are still building it. It opens here as soon as it is ready."
    />
  `,
})
export class NotAvailableComponent {
  constructor() {
    inject(TitleService).setDashboardHeader(inject(ActivatedRoute).snapshot.title ?? '');
  }
}
