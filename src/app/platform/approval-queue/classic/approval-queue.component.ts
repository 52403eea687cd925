/*
 * Shows the team's requests in their classic form as a page of its own, and sets the page title
 * and the dashboard header once, when the page is created.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { TeamRequestsComponent } from '@app/platform/approval-queue/team-requests.component';

/** The team's requests for approval, open and decided. */
@Component({
  selector: 'app-approval-queue',
  imports: [TeamRequestsComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<app-team-requests isClassic />',
})
export class ApprovalQueueComponent {
  constructor() {
    const titles = inject(TitleService);
    titles.set('Approval Queue');
    titles.setDashboardHeader('Approval Queue');
  }
}
