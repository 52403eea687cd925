/*
 * Shows the ticket list in its "user" view under the header "Support Cases", which is set once on
 * creation. The list does the rest; this component just supplies the link to the team's cases for
 * when it is empty.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';

import { TitleService } from '@app/core/pages/title.service';
import { AdminTicketsComponent } from '@app/domain/cases/operators/admin-tickets.component';
import { BrioButtonDirective } from '@brio/button.directive';

/** The cases that the signed-in operator works on. */
@Component({
  selector: 'app-case-inbox',
  imports: [AdminTicketsComponent, BrioButtonDirective, RouterLink],
  host: { class: 'flex min-h-0 flex-1' },
  template: `
    <app-admin-tickets viewType="user">
      <a whenEmpty brButton variant="secondary" routerLink="/admin/cases/team">See your team's cases</a>
    </app-admin-tickets>
  `,
})
export class InboxComponent {
  constructor() {
    inject(TitleService).setDashboardHeader('Support Cases');
  }
}
