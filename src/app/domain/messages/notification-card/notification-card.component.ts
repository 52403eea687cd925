/*
 * Shows a notification and decides what a click on it does. `handleClick` first tells the host,
 * then folds the card if it can be folded, and then lets `onClicked` open something. Texts, icon
 * and seen state are derived from the `notification` model, so setting a new copy updates them
 * all. Whether the reader is an operator, and which seen flag applies, comes from the shared feed.
 */
import { Component, booleanAttribute, computed, inject, input, model, output, signal } from '@angular/core';
import { Router } from '@angular/router';

import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { kindOf } from '@app/domain/messages/notification.kinds';
import { NotificationService } from '@app/domain/messages/notification.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { ToasterService } from '@app/core/notices/toaster.service';
import { textOfLetter, unescapeLetter } from '@app/core/format/letter';
import { linkOf } from '@app/domain/messages/notification.link';
import type { Notification } from '@app/domain/messages/notification';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioLetterComponent } from '@brio/letter.component';

/**
 * One notification or message in a list. A click selects it for the host and opens the email, the enquiry or the page that it's
 * about. With `inline`, the card itself contains the email, and a click folds it if nothing else opens.
 */
@Component({
  selector: 'app-notification-card',
  imports: [BrioIconButtonComponent, BrioIconComponent, BrioLetterComponent, NotificationTime],
  host: { class: 'block' },
  templateUrl: './notification-card.component.html',
})
export class NotificationCardComponent {
  /** Emits a changed copy once the notification has been seen. */
  readonly notification = model.required<Notification>();
  /**
   * The transform lets a template write just `inline`, as the replies panel does, without binding
   * a value.
   */
  readonly inline = input(false, { transform: booleanAttribute });
  readonly isActive = input(false, { transform: booleanAttribute });
  /**
   * The event carries an empty object, so a host has to know from its own template which card was
   * clicked.
   */
  readonly onClick = output<object>();

  private readonly feed = inject(NotificationFeed);
  private readonly service = inject(NotificationService);
  private readonly panels = inject(SharedPanels);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);

  protected readonly isAdmin = this.feed.isAdmin;
  protected readonly verticallyCollapsed = signal(false);
  /**
   * An email with `shouldSendEmail` opens in a popup on click, so it doesn't fold as well.
   */
  protected readonly isCollapsible = computed(
    () => this.inline() && !!this.notification().emailBody && !this.notification().shouldSendEmail,
  );
  /**
   * A missing flag counts as unseen.
   */
  protected readonly isSeen = computed(() => !!this.notification()[this.feed.seenFlag()]);
  protected readonly emailMarkup = computed(() => unescapeLetter(this.notification().emailBody));
  /**
   * An empty subject falls through to the next candidate too, because of `||`.
   */
  protected readonly heading = computed(() => {
    const { emailSubject, websiteNotificationDetails, type } = this.notification();
    return emailSubject || websiteNotificationDetails?.subject || type;
  });
  /**
   * Without an email, the excerpt names who enquired: "Per Lunde" if there's only a name, both
   * names with a comma if there's a business too, and an empty text if there's neither.
   */
  protected readonly excerpt = computed(() => {
    const { emailBody, websiteNotificationDetails: details } = this.notification();
    return emailBody ? textOfLetter(emailBody) : [details?.fullName, details?.businessName].filter(Boolean).join(', ');
  });

  /** Replies show their sender, other messages their category. Operators also see how a message came about. */
  protected readonly origin = computed(() => {
    if (this.inline()) return this.notification().fromEmail || this.getEmailSender();
    const category = this.getType().toLowerCase();
    // For a "Chat Message" about `offers`, operators read "bids · Email" and clients read "bids".
    return this.isAdmin() ? `${category} · ${this.getEmailSender()}` : category;
  });

  getIcon(): IconName {
    return this.notification().emailBody ? 'mail' : 'notifications';
  }

  getType(): string {
    const { referenceToEntity: entity } = this.notification();
    // Reports have always been listed under "Other" here.
    return entity === 'reporting-requests' ? 'OTHER' : kindOf(entity).name.toUpperCase();
  }

  getEmailSender(): string {
    // The template literal turns a missing type into the text "undefined", which contains neither
    // word and so ends as "System".
    const type = `${this.notification().type}`;
    // Has to come before the check for "Chat", since a type such as "Chaser - Chat" contains both.
    if (type.includes('Chaser')) return 'Chaser';
    return type.includes('Chat') ? 'Email' : 'System';
  }

  selectNotification(): void {
    this.onClick.emit({});
  }

  /**
   * The first match wins: an email body, then a website enquiry, then a link. Only the email
   * branch marks the notification as seen; the others leave the flag and the back end alone.
   */
  async onClicked(): Promise<void> {
    const notification = this.notification();
    if (notification.emailBody) {
      this.service.showMessage(notification);
      // Sets a copy before the request, so the card looks seen at once and the host's object isn't
      // changed. If the request fails, the error is dropped and the copy keeps its flag.
      this.notification.set({ ...notification, [this.feed.seenFlag()]: true });
      return this.service.markNotificationSeen(notification.id).catch(() => undefined);
    }
    if (notification.fromWebsite) return this.service.showWebsiteMessage(notification);
    const link = linkOf(notification, this.isAdmin());
    // The warning appears only if the navigation rejects. One that resolves to `false` shows
    // nothing.
    if (link) await this.router.navigateByUrl(link).catch(() => this.toaster.warning('This page does not exist.'));
  }

  onReplyClick(): void {
    const inputs = { notification: this.notification() };
    this.panels.open('NotificationRepliesCardComponent', { inputs, size: 'xl' });
  }

  /**
   * The host hears of the click before any popup or navigation starts. `onClicked` isn't awaited,
   * so folding and selecting don't wait for the back end.
   */
  protected handleClick(): void {
    this.selectNotification();
    if (this.isCollapsible()) this.verticallyCollapsed.update((isCollapsed) => !isCollapsed);
    void this.onClicked();
  }
}
