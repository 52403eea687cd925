/*
 * Builds the notification requests on a shared back-end client and opens the popups that belong to
 * messages. Methods that return an observable leave it to the caller to subscribe, while those
 * that return a promise subscribe themselves through `firstValueFrom`. Nothing here updates the
 * store or a notification's seen flag: callers do that.
 */
import { Service, inject } from '@angular/core';
import { Observable, firstValueFrom } from 'rxjs';

import type { Notification } from './notification';
import { environment } from '@env';
import type { UserRecord } from '@app/core/session/user.record';
import type { Page, PageRows } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import { ConfigService } from '@app/core/panels/config.service';
import { SharedPanels } from '@app/core/panels/shared.panels';

/**
 * Ids are put into the path of an endpoint, so numbers and texts both work.
 */
type Id = number | string;

/** Requests for notifications and for the messages about a record. Also opens their panels. */
@Service()
export class NotificationService {
  private readonly api = backEndClient(environment.apiUrl);
  private readonly panels = inject(SharedPanels);
  private readonly config = inject(ConfigService);

  /**
   * The rows arrive under `notifications`, the field named in the last argument. The feed reads
   * page 1 from here.
   */
  getNotifications(page: number): Observable<{ notifications: PageRows<Notification> }> {
    return this.api.list(endpoint(agreedEndpoints.notifications.page, { page }), {}, 'notifications');
  }

  getNotification(id: Id): Observable<Notification> {
    return this.api.one(endpoint(agreedEndpoints.notifications.one, { id }), 'id');
  }

  /** Not used by any page yet. */
  getInbox(): Observable<{ notifications: Notification[] }> {
    return this.api.list(agreedEndpoints.notifications.inbox, {}, 'notifications');
  }

  /**
   * Names no field for the rows, so the result is a page with `items` and `metadata`, which
   * `NotificationFilter` reads.
   */
  getFilteredNotifications(query: object): Observable<Page<Notification>> {
    return this.api.list(agreedEndpoints.notifications.filtered, query);
  }

  getMessages(entityName: string, entityId: Id, query: object = {}): Observable<Page<Notification>> {
    return this.api.list(endpoint(agreedEndpoints.notifications.about, { entity: entityName, id: entityId }), query);
  }

  /**
   * Takes the `vendorMessageId` of the email, not the notification's own `id`. It's encoded for
   * the path: `mail/1` becomes `mail%2F1`. A failed request rejects the promise, by which the
   * replies panel knows to offer a retry.
   */
  getReplies(parentMailId: string): Promise<{ repliesData: Notification[] }> {
    return firstValueFrom(
      this.api.list<{ repliesData: Notification[] }>(
        endpoint(agreedEndpoints.notifications.replies, { id: parentMailId }),
        {},
        'repliesData',
      ),
    );
  }

  /**
   * Rejects if the request fails. The feed relies on that: it marks its stored list as seen only
   * after this has resolved.
   */
  async markNotificationsSeen(): Promise<void> {
    await firstValueFrom(this.api.post(agreedEndpoints.notifications.allSeen, { seen: true }));
  }

  /**
   * Only tells the back end. The card sets the flag on its own copy before it calls this.
   */
  async markNotificationSeen(id: Id): Promise<void> {
    await firstValueFrom(this.api.post(endpoint(agreedEndpoints.notifications.seen, { id }), { seen: true }));
  }

  /** Not used by any page yet. */
  markAlarmsSeen(type: string): Observable<unknown> {
    return this.api.post(agreedEndpoints.notifications.alarmsSeen, { type });
  }

  /** Not used by any page yet. */
  generateDownloadLink(link: string): Observable<{ link: string }> {
    return this.api.post(agreedEndpoints.notifications.downloadLink, { link });
  }

  /** Shows a message if it's also sent as an email. */
  showMessage(message: Notification): void {
    // Does nothing for other messages, so callers can pass any message without checking. The open
    // panel is kept in the config service, where other code that injects the service can reach it.
    if (message.shouldSendEmail)
      this.config.bsModalRef = this.panels.open('AdminMessagePopupComponent', { inputs: { message }, size: 'xl' });
  }

  /**
   * Uses the same popup as emails, but smaller, and opens nothing if the enquiry has no details.
   */
  showWebsiteMessage(message: Notification): void {
    if (message.websiteNotificationDetails)
      this.config.bsModalRef = this.panels.open('AdminMessagePopupComponent', { inputs: { message }, size: 'md' });
  }

  /**
   * Opens the form for writing a message about a record, with `draft` as its initial text. Unlike
   * the two methods above, it doesn't keep the panel in the config service.
   */
  showNewMessagePopup(
    entity: 'user' | 'order' | 'request',
    entityId: Id,
    user: UserRecord,
    from?: string,
    draft = '',
  ): void {
    const inputs = { entity, entityId, user, from, draft };
    this.panels.open('SendMessagePopupComponent', { inputs, size: 'xl', staticBackdrop: true });
  }
}
