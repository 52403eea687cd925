/*
 * Loads all messages written about one order into a resource of its own, without the store, so
 * that several instances can stand side by side. The resource follows the order's id, and the
 * template shows its failure, its rows or a skeleton. A newly added message makes it load again.
 */
import { Component, inject, input, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';

import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { NotificationCardComponent } from '@app/domain/messages/notification-card/notification-card.component';
import { NotificationService } from '@app/domain/messages/notification.service';
import type { Order } from '@app/domain/orders/order';
import { AddMessage } from '@app/domain/people/admin.action';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The messages people wrote about an order, for pages with several orders: the message box shows one record at a time. */
@Component({
  selector: 'app-order-messages',
  imports: [BrioSkeletonComponent, BrioStateComponent, NotificationCardComponent],
  host: { class: 'block' },
  template: `
    @if (messages.error(); as failure) {
      <br-state
        kind="failed"
        heading="The messages did not load"
        [text]="messageOf(failure)"
        (action)="messages.reload()"
      />
    } @else if (messages.hasValue()) {
      <ul class="-mx-3">
        @for (message of messages.value(); track message.id) {
          <li><app-notification-card [notification]="message" /></li>
        }
      </ul>
      @if (!messages.value().length) {
        <p class="text-ink-soft">Messages about this order appear here.</p>
      }
    } @else {
      <br-skeleton rows="2" />
    }
  `,
})
export class OrderMessagesComponent {
  readonly orderId = input.required<Order['id']>();

  private readonly notifications = inject(NotificationService);
  /**
   * Exposed as a member because a template can't call an imported function directly.
   */
  protected readonly messageOf = messageOf;
  /**
   * A different order id discards the old value, so the skeleton appears until the new rows
   * arrive. A plain reload keeps the value, so the list stays visible meanwhile.
   */
  protected readonly messages = resource({
    params: () => this.orderId(),
    // The page's parameters are spread first, so `mode` and `type` hold for every page requested.
    loader: ({ params }) =>
      fetchAllRows((page) =>
        this.notifications.getMessages('orders', params, { ...page, mode: 'chat', type: 'message' }),
      ),
  });

  constructor() {
    // The action isn't matched against the order, so each instance on the page reloads after any
    // added message.
    inject(Actions)
      .pipe(ofType(AddMessage), takeUntilDestroyed())
      .subscribe(() => this.messages.reload());
  }
}
