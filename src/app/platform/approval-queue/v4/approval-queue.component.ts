import { Component } from '@angular/core';

import { TeamRequestsComponent } from '@app/platform/approval-queue/team-requests.component';

/** What waits for a second team member. */
@Component({
  selector: 'v-approval-queue',
  imports: [TeamRequestsComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<app-team-requests />',
})
export class ApprovalQueueComponent {}
