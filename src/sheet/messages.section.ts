/*
 * Shows an inbox and, for administrators, website enquiries and the letters to one client. Two
 * filters built on the same service each offer a stream of notifications, which `toSignal` turns
 * into a list for the template. Clicking a card in the inbox sets `active`, and that marks the
 * card. Administrators can also open the message popup, for which `writeMessage` derives a client
 * from the signed-in profile.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { NotificationCardComponent } from '@app/domain/messages/notification-card/notification-card.component';
import { NotificationWidgetComponent } from '@app/domain/awaiting-a-page/notification-widget.component';
import { NotificationsStripFilterComponent } from '@app/domain/messages/notifications/notifications-strip-filter.component';
import { QuickActionComponent } from '@app/domain/quick-actions/quick-action.component';
import { senders } from '@app/domain/messages/senders';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { NotificationService } from '@app/domain/messages/notification.service';
import { NotificationFilter } from '@app/domain/messages/notification.filter';
import type { Notification } from '../app/domain/messages/notification';
import { BrioButtonComponent } from '@brio/button.component';

/** The widgets for messages and shortcuts, with the data of the signed-in user. */
@Component({
  selector: 'sheet-messages',
  imports: [
    BrioButtonComponent,
    NotificationCardComponent,
    NotificationWidgetComponent,
    NotificationsStripFilterComponent,
    QuickActionComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-8 bg-raised px-gutter py-8">
      <h2 class="text-xl font-black">Messages and shortcuts <app-notification-widget /></h2>
      <app-quick-action />
      @if (isAdmin()) {
        <div class="flex flex-wrap gap-3">
          <br-button variant="secondary" label="Write to client" (onClick)="writeMessage('user')" />
          <br-button variant="secondary" label="Write about order" (onClick)="writeMessage('order')" />
        </div>
        <div>
          <h3 class="mb-3 text-lg font-bold">Letters to one client</h3>
          @for (message of messages(); track message.id) {
            <app-notification-card [notification]="message" />
          }
        </div>
      }
      <div>
        <h3 class="mb-3 text-lg font-bold">Inbox</h3>
        <app-notifications-strip-filter [notificationFilter]="filter" />
        @for (notification of notifications(); track notification.id) {
          <app-notification-card
            [notification]="notification"
            [isActive]="notification.id === active()?.id"
            (onClick)="active.set(notification)"
          />
        }
      </div>
      @if (isAdmin()) {
        <div>
          <h3 class="mb-3 text-lg font-bold">Enquiries</h3>
          <app-notifications-strip-filter source="website" [notificationFilter]="website" />
          @for (enquiry of enquiries(); track enquiry.id) {
            <app-notification-card [notification]="enquiry" />
          }
        </div>
      }
    </div>
  `,
})
export class MessagesSectionComponent {
  private readonly service = inject(NotificationService);
  private readonly session = inject(AuthenticatorService);
  private readonly loader = inject(LoaderService);

  /**
   * A computed value follows only the signals read inside it, so the admin blocks react to a
   * change of role as far as `session.isAdmin()` reads signals.
   */
  protected readonly isAdmin = computed(() => this.session.isAdmin());
  /**
   * Field initialisers run from top to bottom: `service` and `loader` must stand above the
   * filters, and the filters above the signals made from their streams.
   */
  protected readonly filter = new NotificationFilter(this.service, this.loader);
  /**
   * A separate instance, because the source set in the constructor is meant for the enquiries and
   * not for the inbox.
   */
  protected readonly website = new NotificationFilter(this.service, this.loader);
  protected readonly notifications = toSignal(this.filter.notificationsOutputStream);
  protected readonly enquiries = toSignal(this.website.notificationsOutputStream);
  /**
   * Subscribes at construction, not when the admin block appears. The cast is not checked at run
   * time, so `items` must have the fields the card reads. 103 is also the id `writeMessage` uses
   * for a user.
   */
  protected readonly messages = toSignal(
    this.service.getMessages('users', 103).pipe(map(({ items }) => items as Notification[])),
  );
  /**
   * The template compares ids, so the mark survives a reload that brings new objects.
   * `Notification` is the imported type here, not the browser's global of that name.
   */
  protected readonly active = signal<Notification | undefined>(undefined);

  /**
   * The body runs after the field initialisers, so `enquiries` is already subscribed when the
   * source is set.
   */
  constructor() {
    this.website.setSource('website');
  }

  protected writeMessage(entity: 'user' | 'order'): void {
    // The spreads copy first and the named fields override afterwards, so the session's own
    // objects keep their values. The `!` marks only quiet the compiler: the session profile must
    // be loaded, or reading its nested `profile` throws.
    const client = {
      ...this.session.profile!,
      profile: { ...this.session.profile!.profile!, firstName: 'Ada', lastName: 'Wren', telephone: '' },
      company: { ...this.session.profile!.company!, companyName: 'Hollis & Wren' },
    };
    // A user goes with id 103, an order with id 7.
    this.service.showNewMessagePopup(entity, entity === 'user' ? 103 : 7, client, senders.compliance);
  }
}
