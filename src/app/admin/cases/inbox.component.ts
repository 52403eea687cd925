import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';

/** The cases on which the signed-in operator works. */
@Component({
  selector: 'app-case-inbox',
  imports: [AdminTicketsComponent],
  host: { class: 'flex min-h-0 flex-1' },
  template: '<app-admin-tickets viewType="user" />',
})
export class InboxComponent {
  constructor() {
    inject(TitleService).setDashboardHeader('Cases');
  }
}
