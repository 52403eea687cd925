/*
 * Sets the page title and dashboard header to 'Inbox' and hosts the notification list without a
 * source, so it covers all notifications and offers no export.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { LogsComponent } from './logs.component';

/** The classic inbox. */
@Component({
  selector: 'app-logs-container',
  imports: [LogsComponent],
  host: { class: 'block flex-1 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: '<app-logs />',
})
export class LogsContainerComponent {
  constructor() {
    const titles = inject(TitleService);
    titles.set('Inbox');
    titles.setDashboardHeader('Inbox');
  }
}
