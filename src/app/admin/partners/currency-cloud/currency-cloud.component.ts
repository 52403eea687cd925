/*
 * Shows a fixed placeholder: the component requests nothing and holds no state, and its one action
 * is to set the dashboard header on creation. `filtered` is false as there are no filters to
 * clear.
 */
import { Component, inject } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';
import { TitleService } from '@app/core/pages/title.service';

/** The partner's page. The back end doesn't provide any of its data yet. */
@Component({
  selector: 'app-currency-cloud',
  imports: [BrioStateComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-state
      icon="account_balance"
      heading="Nothing from Currency Cloud yet"
      [filtered]="false"
      text="What the platform holds at Currency Cloud will appear here."
    />
  `,
})
export class CurrencyCloudComponent {
  constructor() {
    inject(TitleService).setDashboardHeader('Currency Cloud');
  }
}
