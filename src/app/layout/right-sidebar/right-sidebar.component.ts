/*
 * Loads notifications as soon as the panel is created and shows them, with a second tab for
 * admins. The template picks its state from two signals: a failure text comes first, then a list,
 * and with neither a skeleton stands in. Clicking an entry and clicking the button both end in
 * goToInbox, which navigates and closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { InboxListComponent } from '@app/shared/components/inbox-list/inbox-list.component';
import { UserRecord } from '@app/shared/models/client/user.record';
import { NotificationService } from '@app/shared/services/notification.service';
import { messageOf } from '@app/shared/utilities/failure';
import type { Notification } from '@app/store/common/common.state';
import type { AppState } from '@app/store/index.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { seeNotificationsWhileOpen } from '../see.notifications';

/** The notifications of the classic frame, and an operator's reminders. */
@Component({
  selector: 'app-right-sidebar',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    InboxListComponent,
    NgTemplateOutlet,
  ],
  template: `
    <ng-template #list>
      @if (failure(); as text) {
        <br-state kind="failed" heading="Notifications did not load" [text]="text" (action)="load()" />
      } @else if (notifications(); as items) {
        @if (items.length) {
          <inbox-list isNotification [items]="items" (onClick)="open($event)" />
        } @else {
          <br-state icon="notifications" heading="Nothing new" text="What happens shows up here." />
        }
      } @else {
        <br-skeleton rows="5" />
      }
    </ng-template>

    <br-panel [heading]="isAdmin() ? 'Notifications and reminders' : 'Notifications'">
      @if (isAdmin()) {
        <br-tabs label="Kinds">
          <br-tab heading="Notifications">
            <ng-template><ng-container [ngTemplateOutlet]="list" /></ng-template>
          </br-tab>
          <br-tab heading="Reminders">
            <ng-template><br-state heading="Reminders are not available yet" /></ng-template>
          </br-tab>
        </br-tabs>
      } @else {
        <ng-container [ngTemplateOutlet]="list" />
      }
      <br-button panelFooter variant="secondary" label="Go to inbox" (onClick)="goToInbox()" />
    </br-panel>
  `,
})
export class RightSidebarComponent {
  private readonly store = inject<Store<AppState>>(Store);
  private readonly service = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly panel = inject(DialogRef);

  protected readonly isAdmin = this.store.selectSignal(({ auth }) => UserRecord.isLumraAdmin(auth.role));
  /**
   * Undefined means not loaded yet and shows the skeleton, while an empty array shows "Nothing
   * new".
   */
  protected readonly notifications = signal<Notification[] | undefined>(undefined);
  protected readonly failure = signal('');

  constructor() {
    // Has to run in the constructor, because it calls inject and takeUntilDestroyed without
    // arguments, and both need an injection context.
    seeNotificationsWhileOpen();
    void this.load();
  }

  /**
   * Also runs from the action of the failed state. Clearing the failure first brings the skeleton
   * back while the new request is on its way.
   */
  protected async load(): Promise<void> {
    this.failure.set('');
    try {
      // A stream that ends without a value rejects here and lands in the catch, like a failed
      // request. A response without a list becomes an empty one, as the skeleton would otherwise
      // stay.
      this.notifications.set((await firstValueFrom(this.service.getNotifications(1))).notifications ?? []);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  /**
   * An entry without an email subject does nothing on click.
   */
  protected open(item: Notification): void {
    if (item.emailSubject) this.goToInbox({ ...item });
  }

  /**
   * The notification travels in the navigation state, not in the address, and is undefined when
   * the button was clicked. The panel closes without waiting for the navigation.
   */
  protected goToInbox(notification?: Notification): void {
    void this.router.navigateByUrl('/profile/inbox', { state: { notification } });
    this.panel.close();
  }
}
