/*
 * Renders the notifications it is given under date headings and highlights the one last clicked.
 * Grouping is done in the template by a pipe on `createdAt`, and the list itself comes entirely
 * from the parent.
 */
import { Component, input, signal } from '@angular/core';

import { GroupByDatePipe } from '@app/core/format/group-by-date.pipe';
import type { Notification } from '@app/domain/messages/notification';
import { NotificationCardComponent } from '@app/domain/messages/notification-card/notification-card.component';

/** Notifications grouped into today, yesterday and months. */
@Component({
  selector: 'app-log-list',
  imports: [GroupByDatePipe, NotificationCardComponent],
  host: { class: 'block' },
  template: `
    @for (group of notifications() | groupByDate: 'createdAt'; track group.date) {
      <section class="mb-6">
        <h2 class="mb-2 text-sm font-bold text-ink-soft">{{ group.date }}</h2>
        @for (notification of group.elements; track notification.id) {
          <app-notification-card
            [notification]="notification"
            [isActive]="notification.id === activeNotification()"
            (onClick)="activeNotification.set(notification.id)"
          />
        }
      </section>
    }
  `,
})
export class LogListComponent {
  readonly notifications = input<readonly Notification[]>([]);

  /**
   * Undefined until the first click. Only the id is kept, so the highlight survives a reload of
   * the list as long as that notification is still in it.
   */
  protected readonly activeNotification = signal<number | undefined>(undefined);
}
