/*
 * Shows a copy of the shared feed's list, not the live list. The constructor copies the feed if it
 * already has entries; otherwise load() fills the feed first and copies it afterwards. The
 * template then picks one view in a fixed order: failure, skeleton while the copy is undefined,
 * list, or empty state. A click goes through open(), which navigates and emits onLeave.
 */
import { Component, inject, output, signal } from '@angular/core';
import { Router } from '@angular/router';

import { InboxListComponent } from '@app/domain/messages/inbox-list.component';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { messageOf } from '@app/core/requests/failure';
import { linkOf } from '@app/domain/messages/notification.link';
import { NotificationService } from '@app/domain/messages/notification.service';
import type { Notification } from '@app/domain/messages/notification';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The latest notifications. Each one opens its email in the inbox, or the page that it's about. */
@Component({
  selector: 'app-notifications-block',
  imports: [BrioSkeletonComponent, BrioStateComponent, InboxListComponent],
  host: { class: '-mx-3 block' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="Notifications did not load" [text]="text" (action)="load()" />
    } @else if (!notifications()) {
      <br-skeleton rows="5" />
    } @else if (notifications()!.length) {
      <inbox-list isNotification [items]="notifications()!" (onClick)="open($event)" />
    } @else {
      <br-state icon="notifications" heading="Nothing new" text="Your notifications appear here." />
    }
  `,
})
export class NotificationsBlockComponent {
  /** Emits when the user moves on to another page. */
  readonly onLeave = output();

  private readonly feed = inject(NotificationFeed);
  private readonly messages = inject(NotificationService);
  private readonly router = inject(Router);

  /** The notifications as they were when the list opened, so that new ones stay marked while the user reads them. */
  protected readonly notifications = signal<readonly Notification[] | undefined>(undefined);
  /**
   * Any non-empty text here replaces the list with the failure view, whose button calls load()
   * again.
   */
  protected readonly failure = signal('');

  constructor() {
    if (this.feed.notifications().length) this.notifications.set(this.feed.notifications());
    else void this.load();
  }

  protected async load(): Promise<void> {
    // Clearing the text first brings the skeleton back during a retry, because the list is still
    // undefined then.
    this.failure.set('');
    try {
      await this.feed.load();
      this.notifications.set(this.feed.notifications());
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  protected open(notification: Notification): void {
    const link = linkOf(notification, this.feed.isAdmin());
    // An email takes precedence over a link, and its message is shown only once the navigation to
    // the inbox has resolved. A notification with neither does nothing, and returns before onLeave
    // is emitted.
    if (notification.emailSubject)
      void this.router.navigateByUrl('/profile/inbox').then(() => this.messages.showMessage(notification));
    else if (link) void this.router.navigateByUrl(link);
    else return;
    this.onLeave.emit();
  }
}
