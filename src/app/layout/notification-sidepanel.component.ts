import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';

import { InboxListComponent } from '@app/domain/messages/inbox-list.component';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import type { Notification } from '@app/domain/messages/notification';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { seeNotificationsWhileOpen } from './see.notifications';

/** The latest notifications, beside the page. */
@Component({
  selector: 'app-notification-sidepanel',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioSkeletonComponent, BrioStateComponent, InboxListComponent],
  template: `
    <br-panel heading="Notifications" flush>
      @if (shown().length) {
        <inbox-list class="p-3" isNotification [items]="shown()" (onClick)="selectEmail($event)" />
      } @else if (loading()) {
        <br-skeleton class="p-6" rows="6" />
      } @else {
        <br-state class="flex-1" icon="notifications" heading="Nothing new" text="What happens shows up here." />
      }
      <br-button panelFooter variant="secondary" label="Go to inbox" (onClick)="goToInbox()" />
    </br-panel>
  `,
})
export class NotificationSidepanelComponent {
  readonly notifications = input<readonly Notification[]>([]);

  private readonly feed = inject(NotificationFeed);
  private readonly panel = inject(DialogRef);
  private readonly router = inject(Router);

  /** A page that has only just opened had none to hand over yet. */
  protected readonly shown = computed(() =>
    this.notifications().length ? this.notifications() : this.feed.notifications(),
  );
  protected readonly loading = signal(!this.feed.notifications().length);

  constructor() {
    seeNotificationsWhileOpen();
    if (this.loading()) void this.feed.loadForBell().then(() => this.loading.set(false));
  }

  /** One that carries an e-mail opens in the inbox; the list marks it as seen. */
  selectEmail(item: Notification): void {
    if (!item.emailSubject) return;
    void this.router.navigateByUrl('/profile/inbox', { state: { notification: { ...item } } });
    this.panel.close();
  }

  goToInbox(): void {
    void this.router.navigateByUrl('/profile/inbox');
    this.panel.close();
  }
}
