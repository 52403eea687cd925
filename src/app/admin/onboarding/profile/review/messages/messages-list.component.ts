/*
 * Renders a page of notifications as a table, with the rows and their loading state handed in by
 * the parent. It fetches no rows itself: a retry is passed up through the output, and the parent
 * reloads. Opening a row goes to `NotificationService`, while the reply button opens a shared
 * panel for that row. The sender column is derived from the notification's type by
 * `getEmailSender`.
 */
import { Component, inject, input, output } from '@angular/core';

import type { RowsPage } from '@app/core/lists/rows.page';
import { SharedPanels } from '@app/core/panels/shared.panels';
import type { PageRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import type { Notification } from '@app/domain/messages/notification';
import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import { NotificationService } from '@app/domain/messages/notification.service';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';

/** Whether a notification is an automatic reminder, an operator's email or a message from the platform. */
export function getEmailSender({ type = '' }: Pick<Notification, 'type'>): 'Chaser' | 'Email' | 'System' {
  // The order decides types that contain both words: one with "Chaser" and "Chat" counts as a
  // chaser. A missing type defaults to an empty text, matches neither word and ends up as
  // "System".
  if (type.includes('Chaser')) return 'Chaser';
  return type.includes('Chat') ? 'Email' : 'System';
}

/** One page of messages. Clicking an email opens it. */
@Component({
  selector: 'app-messages-list',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    NotificationTime,
  ],
  host: { class: 'block' },
  template: `
    @let rows = messages();
    <br-table
      label="Messages"
      [rows]="rows"
      [filtered]="false"
      [loading]="list().loading()"
      [failed]="list().failure()"
      [canOpen]="isEmail"
      (retry)="retry.emit()"
      (opened)="notifications.showMessage($event)"
    >
      <ng-template brColumn="Subject" phone="title" [of]="rows" let-row>
        <b class="block max-w-120 truncate">{{ row.emailSubject || row.type }}</b>
      </ng-template>
      <ng-template brColumn="Sender" phone="note" [of]="rows" let-row>{{ getEmailSender(row) }}</ng-template>
      <ng-template brColumn="Sent" phone="end" [of]="rows" let-row>{{ row.createdAt | notificationTime }}</ng-template>
      <ng-template brRowMenu [of]="rows" let-row>
        @if (row.vendorMessageId) {
          <br-icon-button
            icon="reply"
            [label]="'Replies to ' + (row.emailSubject || row.type)"
            (onClick)="showReplies(row)"
          />
        }
      </ng-template>
      <br-state whenEmpty icon="mail" heading="No messages" text="Messages sent to this client appear here." />
    </br-table>
  `,
})
export class MessagesListComponent {
  readonly user = input.required<UserRecord>();
  /**
   * Null is allowed, so the parent can bind its rows before it has a page.
   */
  readonly messages = input.required<PageRows<Notification> | null>();
  /** Loading state of the messages. */
  readonly list = input.required<Pick<RowsPage<Notification>, 'loading' | 'failure'>>();
  readonly retry = output<void>();

  protected readonly notifications = inject(NotificationService);
  private readonly panels = inject(SharedPanels);
  /**
   * Templates reach only members of the class, so the imported-scope function is exposed as a
   * field.
   */
  protected readonly getEmailSender = getEmailSender;
  /**
   * An arrow function, because the template hands it to the table as a value. The double negation
   * turns a missing flag into false, so such rows can't be opened.
   */
  protected readonly isEmail = ({ shouldSendEmail }: Notification) => !!shouldSendEmail;

  protected showReplies(notification: Notification): void {
    // The panel is named by a string, and `notification` has to match the name of an input on that
    // component.
    this.panels.open('NotificationRepliesCardComponent', { inputs: { notification }, size: 'xl' });
  }
}
