/*
 * Shows the feed's unread count on a bell and opens the notifications in a side panel on a click.
 * The constructor hands the loading to runAfterOpening, and the bell follows the feed's unread
 * signal from then on.
 */
import { Component, inject } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { NotificationFeed, runAfterOpening } from '@app/domain/messages/notification.feed';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { BellComponent } from '@app/domain/messages/notifications/bell.component';

/** A notification bell for pages without the layout's header. */
@Component({
  selector: 'app-notification-widget',
  imports: [BellComponent],
  host: { class: 'inline-flex' },
  template: `<app-bell [unread]="feed.unread()" (onClick)="toggleNotifications()" />`,
})
export class NotificationWidgetComponent {
  protected readonly feed = inject(NotificationFeed);
  private readonly panels = inject(SharedPanels);
  private readonly analytics = inject(GoogleAnalytics);

  constructor() {
    runAfterOpening(() => this.loadRecords());
  }

  loadRecords(): Promise<void> {
    return this.feed.loadForBell();
  }

  toggleNotifications(): void {
    this.analytics.trackEvent(GA_CATEGORY.NOTIFICATION, GA_EVENTS.CLICK, GA_LABEL.NAVBAR_MENU);
    // The panel gets the list as it stands at the click, not the signal, so it isn't told of a
    // later list.
    const notifications = this.feed.notifications();
    this.panels.open('NotificationSidepanelComponent', { inputs: { notifications }, size: 'xs' });
    // Comes after the list was read and isn't awaited, so the panel opens without waiting for it.
    void this.feed.markAllSeen();
  }
}
