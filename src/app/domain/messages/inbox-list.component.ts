/*
 * Renders notifications as buttons and keeps track of what the current kind of user has seen. The
 * given records are copied into rows, and a click passes such a copy to onNotificationClick, which
 * selects it, emits it and then marks it. The template and the click handler both read the flag
 * that seenFlag picks by role, so an admin's reading leaves the user's flag alone. New items
 * rebuild the copies, and marks that the new records lack are lost.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal, model, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { UserRecord } from '@app/core/session/user.record';
import { NotificationTime } from './notification-time.pipe';
import { kindOf } from './notification.kinds';
import { NotificationService } from './notification.service';
import type { Notification } from './notification';
import { getAuthData } from '@app/core/session/auth.state';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/** A list of notifications. Clicking one selects it, emits it and marks it as seen. */
@Component({
  selector: 'inbox-list',
  imports: [BrioIconComponent, NotificationTime],
  host: { class: 'block' },
  template: `
    <ul class="flex flex-col gap-0.5">
      @for (item of rows(); track item.id) {
        @let isSeen = !!item[seenFlag()];
        <li>
          <button
            type="button"
            class="flex w-full items-start gap-3 rounded-md px-3 py-2.5 text-left transition-colors duration-quick"
            [class]="item.id === selectedNotification()?.id ? 'bg-brand-soft' : 'hover:bg-sunken/60'"
            [attr.aria-current]="item.id === selectedNotification()?.id || null"
            (click)="onNotificationClick(item)"
          >
            <span class="mt-0.5 inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-sunken">
              <br-icon class="text-ink-soft" [name]="getIcon(item.referenceToEntity)" />
            </span>
            <span class="min-w-0 flex-1">
              <span class="flex gap-2 text-xs text-ink-soft">
                <span class="first-letter:uppercase">{{ getType(item).toLowerCase() }}</span>
                <span class="ml-auto whitespace-nowrap">{{ item.createdAt | notificationTime }}</span>
              </span>
              <span class="block" [class.font-bold]="!isSeen" [class.line-clamp-2]="!isNotification()">
                {{ item.emailSubject || item.type }}
              </span>
            </span>
            @if (!isSeen) {
              <span class="mt-2 size-2 shrink-0 rounded-full bg-brand"><span class="sr-only">Unread</span></span>
            }
          </button>
        </li>
      }
    </ul>
  `,
})
export class InboxListComponent {
  readonly items = input<readonly Notification[]>([]);
  /**
   * Two-way, so a parent can preset the selection. The template compares IDs, not objects, so a
   * record that isn't one of the copies is highlighted as well.
   */
  readonly selectedNotification = model<Notification>();
  /** Whether the list is part of the layout's notifications, where texts aren't shortened. */
  readonly isNotification = input(false, { transform: booleanAttribute });
  readonly onClick = output<Notification>();

  private readonly notifications = inject(NotificationService);
  private readonly auth = inject(Store).selectSignal(getAuthData);

  /** Copies, since the given records may belong to the store. */
  protected readonly rows = linkedSignal(() => this.items().map((item) => ({ ...item })));
  /**
   * Names a field of Notification, and follows the role in the store.
   */
  protected readonly seenFlag = computed(() =>
    UserRecord.isLumraAdmin(this.auth().role) ? 'isSeenByAdmin' : 'isSeenByUser',
  );

  /**
   * The upper case isn't what the list shows: its template lowers the text again and capitalises
   * the first letter with CSS.
   */
  getType({ referenceToEntity }: Notification): string {
    return kindOf(referenceToEntity).name.toUpperCase();
  }

  getIcon(entity?: string): IconName {
    return kindOf(entity).icon;
  }

  onNotificationClick(notification: Notification): void {
    this.selectedNotification.set(notification);
    // Listeners run before the flag is set, so they still see an unread record. They get the row's
    // own copy, which changes right afterwards.
    this.onClick.emit(notification);
    // Selecting and emitting happen for seen notifications too; just the request is skipped.
    if (notification[this.seenFlag()]) return;
    // Set before the request is answered, so the dot disappears at once and a second click sends
    // nothing. This changes the copy in place without notifying the rows signal; the rendering
    // that follows the click picks it up.
    notification[this.seenFlag()] = true;
    // A failure is ignored on purpose of the empty handler: the row stays marked as seen here
    // until new items arrive, and no unhandled rejection is raised.
    this.notifications.markNotificationSeen(notification.id).catch(() => undefined);
  }
}
