/*
 * Decides which record's messages to list and of which kind, and leaves the loading to a list
 * service. The three inputs are reduced to one record, the pills choose the mode, and an effect
 * passes both to a layer of the list. The loaded page comes back through the store, while failure,
 * loading and paging are read from the service directly.
 */
import { Component, DestroyRef, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { UserRecord } from '@app/core/session/user.record';
import { NotificationCardComponent } from '@app/domain/messages/notification-card/notification-card.component';
import type { Order } from '@app/domain/orders/order';
import { AddMessage } from '@app/domain/people/admin.action';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { getItems } from './message-box.feature';
import { MessageBoxService, type MessagesSubject } from './message-box.service';

/** The messages about a client, an order or a transfer request, written by people or sent by the platform. */
@Component({
  selector: 'app-message-box',
  imports: [
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ListPagesComponent,
    NotificationCardComponent,
  ],
  host: { class: 'block' },
  template: `
    <br-pills label="Kind of messages" [options]="modes" [value]="mode()" (valueChange)="mode.set($event!)" />
    <div class="mt-4">
      @if (list.failure(); as text) {
        <br-state kind="failed" heading="The messages did not load" [text]="text" (action)="list.refresh()" />
      } @else {
        <ul class="-mx-3">
          @for (message of messages(); track message.id) {
            <li><app-notification-card [notification]="message" /></li>
          }
        </ul>
        @if (!messages().length) {
          @if (list.loading()) {
            <br-skeleton rows="3" />
          } @else {
            <br-state icon="mail" heading="No messages" text="Messages about this record appear here." />
          }
        }
        <app-list-pages class="mt-4" label="messages" [minPageSize]="5" [list]="list" />
      }
    </div>
  `,
})
export class MessageBoxComponent {
  readonly user = input<UserRecord | null>();
  readonly order = input<Order | null>();
  readonly request = input<TransferRequest | null>();

  protected readonly list = inject(MessageBoxService);
  protected readonly messages = inject(Store).selectSignal(getItems);
  protected readonly modes = [
    { name: 'Written', value: 'chat' },
    { name: 'System', value: 'system' },
  ];
  /** A request takes precedence over an order, and an order over a client. */
  private readonly record = computed<Omit<MessagesSubject, 'mode'> | undefined>(
    () => {
      // All three inputs are read before a choice is made. If both a request and an order are set,
      // the request's messages are listed. The custom equality below compares entity and id, so a
      // refreshed object for the same record neither resets the mode to "chat" nor triggers
      // another load.
      const [user, order, request] = [this.user(), this.order(), this.request()];
      if (request) return { entity: 'requests', entityId: request.id };
      if (order) return { entity: 'orders', entityId: order.id };
      // Without any input there is no record, and the effect then leaves the layer as it is.
      return user ? { entity: 'users', entityId: `${user.id}` } : undefined;
    },
    { equal: (first, second) => first?.entity === second?.entity && first?.entityId === second?.entityId },
  );
  /** Each record starts with the messages written by people. */
  protected readonly mode = linkedSignal({ source: this.record, computation: () => 'chat' });

  constructor() {
    // The layer belongs to this component for as long as it lives. It must be left on destruction,
    // because the list service is injected and can outlive the component.
    const layer = this.list.addLayer();
    inject(DestroyRef).onDestroy(() => layer.leave());
    // An added message refreshes whatever is listed now, without a check of which record it was
    // written for.
    inject(Actions)
      .pipe(ofType(AddMessage), takeUntilDestroyed())
      .subscribe(() => void this.list.refresh());
    effect(() => {
      // Both signals are read outside the condition, so a change to either one runs the effect
      // again.
      const [record, mode] = [this.record(), this.mode()];
      // Without `untracked`, any signal read inside `show` would become a dependency of the effect
      // and could run it again.
      if (record) untracked(() => layer.show({ ...record, mode }));
    });
  }
}
