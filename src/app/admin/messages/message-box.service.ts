/*
 * Connects a paged list to the messages endpoint and the store. The subject (record and kind) and
 * the paging live in the base class, which relies on `request` for fetching and on `setItems` for
 * storing. Components read the result from the store, not from this service.
 */
import { Service, inject } from '@angular/core';
import { Store, provideState } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LayeredList } from '@app/core/lists/layered.list';
import { openSlices } from '@app/core/state/feature';
import type { Notification } from '@app/domain/messages/notification';
import { NotificationService } from '@app/domain/messages/notification.service';
import { adminMessagesFeature, setMessages } from './message-box.feature';

interface Identified {
  id: number | string;
}

/** The record whose messages are listed, and their kind: "chat" or "system". */
export interface MessagesSubject {
  entity: 'users' | 'orders' | 'requests';
  entityId: number | string;
  mode: string;
}

/** Loads the messages about a record into the store. */
@Service()
export class MessageBoxService extends LayeredList<Notification, MessagesSubject> {
  private readonly notifications = inject(NotificationService);
  private readonly store = inject(Store);

  constructor() {
    super();
    // The slice has to be registered before the first `setMessages` is dispatched, as otherwise no
    // reducer would handle it.
    openSlices(provideState(adminMessagesFeature));
  }

  /** `setUser`, `setOrder` and `setRequest` aren't used by any page yet. */
  setUser({ id }: Identified): void {
    // Switching records keeps the current kind: while system messages of a client are listed,
    // `setOrder({ id: 7 })` lists the system messages of order 7.
    this.setSubject({ entity: 'users', entityId: `${id}`, mode: this.mode() });
  }

  setOrder({ id }: Identified): void {
    this.setSubject({ entity: 'orders', entityId: id, mode: this.mode() });
  }

  setRequest({ id }: Identified): void {
    this.setSubject({ entity: 'requests', entityId: id, mode: this.mode() });
  }

  /**
   * Ignored while there is no subject, since a mode alone doesn't say what to load.
   */
  setMode(mode: string): void {
    if (this.subject()) this.setSubject({ ...this.subject()!, mode });
  }

  setPage(page: number): Promise<void> {
    return this.show(page);
  }

  /**
   * Returns to page 1, because the old page may not exist at the new size: 45 messages have 5
   * pages of 10, but only 2 of 25.
   */
  setPageSize(pageSize: number): Promise<void> {
    return this.show(1, pageSize);
  }

  transformParameters(): object {
    return {
      customPageSize: this.pageSize(),
      page: this.page(),
      listAll: false,
      searchQuery: '',
      mode: this.mode(),
      type: 'message',
    };
  }

  /**
   * The record comes from the argument, but page, size and mode come from the list's own signals,
   * so those must be up to date before this is called.
   */
  protected request({ entity, entityId }: MessagesSubject) {
    return firstValueFrom(this.notifications.getMessages(entity, entityId, this.transformParameters()));
  }

  protected setItems(messages: Notification[]): void {
    this.store.dispatch(setMessages({ messages }));
  }

  /** Messages are shown page by page, so nothing is ever appended. */
  protected appendItems(messages: Notification[]): void {
    this.setItems(messages);
  }

  private mode(): string {
    return this.subject()?.mode ?? 'chat';
  }
}
