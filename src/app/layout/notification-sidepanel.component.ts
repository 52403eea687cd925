/*
 * Shows the notifications handed in at opening together with newer ones from the feed, and gives
 * admins a second tab with reminders. Creating the panel starts marking notifications as seen, and
 * loads the feed if it is empty. The template tests the list first, so `loading` and `failure`
 * only matter while there is nothing to show. Selecting an item that leads somewhere, or going to
 * the inbox, navigates and closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';

import { HandOver } from '@app/core/pages/hand.over';
import { messageOf } from '@app/core/requests/failure';
import { InboxListComponent } from '@app/domain/messages/inbox-list.component';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { linkOf } from '@app/domain/messages/notification.link';
import type { Notification } from '@app/domain/messages/notification';
import { ReminderBlockComponent } from '@app/domain/messages/reminder-block.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { markSeenWhileOpen } from './mark.seen.while.open';

/** The latest notifications, shown beside the page, and an operator's reminders. */
@Component({
  selector: 'app-notification-sidepanel',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    InboxListComponent,
    NgTemplateOutlet,
    ReminderBlockComponent,
  ],
  template: `
    <ng-template #list>
      @if (shown().length) {
        <inbox-list
          [class]="feed.isAdmin() ? '-mx-3' : 'p-3'"
          isNotification
          [items]="shown()"
          (onClick)="selectEmail($event)"
        />
      } @else if (loading()) {
        <br-skeleton class="p-6" rows="6" />
      } @else if (failure(); as text) {
        <br-state class="flex-1" kind="failed" heading="Notifications did not load" [text]="text" (action)="load()" />
      } @else {
        <br-state class="flex-1" icon="notifications" heading="Nothing new" text="Your notifications appear here." />
      }
    </ng-template>
    <br-panel [heading]="feed.isAdmin() ? 'Notifications and reminders' : 'Notifications'" [flush]="!feed.isAdmin()">
      @if (feed.isAdmin()) {
        <br-tabs label="Kinds">
          <br-tab heading="Notifications">
            <ng-template><ng-container [ngTemplateOutlet]="list" /></ng-template>
          </br-tab>
          <br-tab heading="Reminders">
            <ng-template><app-reminder-block isInline (onLeave)="panel.close()" /></ng-template>
          </br-tab>
        </br-tabs>
      } @else {
        <ng-container [ngTemplateOutlet]="list" />
      }
      <br-button panelFooter variant="secondary" label="Go to inbox" (onClick)="goToInbox()" />
    </br-panel>
  `,
})
export class NotificationSidepanelComponent {
  readonly notifications = input<readonly Notification[]>([]);

  protected readonly feed = inject(NotificationFeed);
  protected readonly panel = inject(DialogRef);
  private readonly router = inject(Router);
  private readonly handOver = inject(HandOver);

  /** The notifications from when the panel opened, below any that arrived since. */
  protected readonly shown = computed(() => {
    // With 1 and 2 handed in and 3, 2, 1 in the feed, only 3 passes the filter and the result is
    // 3, 1, 2. Comparing ids avoids duplicates even if the feed holds other objects for the same
    // notifications; the copy that was handed in is the one shown.
    const initialIds = new Set(this.notifications().map(({ id }) => id));
    return [...this.feed.notifications().filter(({ id }) => !initialIds.has(id)), ...this.notifications()];
  });
  protected readonly loading = signal(false);
  protected readonly failure = signal('');

  constructor() {
    // Has to run in the constructor, as it injects the feed and the store itself.
    markSeenWhileOpen();
    // Looks at the feed and not at the input, which has no value from outside yet at this point.
    if (!this.feed.notifications().length) void this.load();
  }

  protected async load(): Promise<void> {
    // If a retry succeeds but brings nothing, the template would otherwise find the old text and
    // show the failure again.
    this.failure.set('');
    this.loading.set(true);
    // Turning a rejection into text here also lets the next line run, so the skeleton goes away
    // either way.
    await this.feed.load().catch((failure) => this.failure.set(messageOf(failure)));
    this.loading.set(false);
  }

  /** Opens notifications with an email in the inbox, and follows the link of any other. The list marks them as seen. */
  selectEmail(item: Notification): void {
    const link = linkOf(item, this.feed.isAdmin());
    // An email takes precedence over a link. By default the router ignores a navigation to the
    // current address; `reload` is its option to run it again, which matters when the inbox is
    // already open.
    if (item.emailSubject)
      void this.handOver.open('/profile/inbox', { notification: item.id }, { onSameUrlNavigation: 'reload' });
    else if (link) void this.router.navigateByUrl(link);
    else return;
    // An item with neither email nor link has returned above and leaves the panel open.
    this.panel.close();
  }

  /**
   * Doesn't wait for the router, so the panel closes even if the navigation is cancelled.
   */
  goToInbox(): void {
    void this.router.navigateByUrl('/profile/inbox');
    this.panel.close();
  }
}
