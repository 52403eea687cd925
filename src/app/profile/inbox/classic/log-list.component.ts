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
        @for (one of group.elements; track one.id) {
          <app-notification-card
            [notification]="one"
            [isActive]="one.id === activeNotification()"
            (onClick)="activeNotification.set(one.id)"
          />
        }
      </section>
    }
  `,
})
export class LogListComponent {
  readonly notifications = input<readonly Notification[]>([]);

  protected readonly activeNotification = signal<number | undefined>(undefined);
}
