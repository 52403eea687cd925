/*
 * Shows the notifications in a dialog, with a second tab for reminders if the user is an operator.
 * The list is a single template that is placed either in a tab or directly in the panel, so both
 * layouts share its behaviour. Following an entry or going to the inbox closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';

import { NotificationsBlockComponent } from '@app/domain/messages/notifications/notifications-block.component';
import { ReminderBlockComponent } from '@app/domain/messages/reminder-block.component';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { markSeenWhileOpen } from '@app/layout/mark.seen.while.open';

/** The notifications of the classic frame, and an operator's reminders. */
@Component({
  selector: 'app-right-sidebar',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioTabDirective,
    BrioTabsComponent,
    NgTemplateOutlet,
    NotificationsBlockComponent,
    ReminderBlockComponent,
  ],
  template: `
    <ng-template #list><app-notifications-block (onLeave)="panel.close()" /></ng-template>
    <br-panel [heading]="isAdmin() ? 'Notifications and reminders' : 'Notifications'">
      @if (isAdmin()) {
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
export class RightSidebarComponent {
  private readonly router = inject(Router);
  /**
   * The template uses this reference too: both blocks close the dialog through it when they emit
   * `onLeave`.
   */
  protected readonly panel = inject(DialogRef);
  protected readonly isAdmin = inject(NotificationFeed).isAdmin;

  constructor() {
    // Applies to operators and other users alike, whichever tab is showing.
    markSeenWhileOpen();
  }

  protected goToInbox(): void {
    // The navigation isn't awaited, so the panel closes at once instead of staying over the page
    // until the inbox has loaded.
    void this.router.navigateByUrl('/profile/inbox');
    this.panel.close();
  }
}
