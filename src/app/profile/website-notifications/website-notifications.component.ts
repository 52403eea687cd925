/*
 * Shows the shared list of logs with the website as its source, and sets the page title and the
 * dashboard heading once, when the page is created.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { LogsComponent } from '@app/profile/inbox/classic/logs.component';

/** Messages from visitors of the public website, for operators. */
@Component({
  selector: 'app-website-notifications',
  imports: [LogsComponent],
  host: { class: 'block flex-1 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: '<app-logs source="website" />',
})
export class WebsiteNotificationsComponent {
  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin - Website Notifications');
    titles.setDashboardHeader('Website Notifications');
  }
}
