/*
 * Derives what the popup shows from one required message. The heading, email text and delivery
 * badge are computed signals, so they follow when the input changes, while the sender is worked
 * out at each call. The popup is closed through the reference that ConfigService holds.
 */
import { Component, computed, inject, input } from '@angular/core';

import type { Notification } from './notification';
import { NotificationTime } from './notification-time.pipe';
import { ConfigService } from '@app/core/panels/config.service';
import { moneyText } from '@app/core/format/amount';
import { unescapeLetter } from '@app/core/format/letter';
import { BrioAmountComponent } from '@brio/amount.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioLetterComponent } from '@brio/letter.component';
import { BrioPanelComponent } from '@brio/panel.component';

const deliveryStatuses: Record<string, { name: string; icon: IconName; badge: string }> = {
  buffer: { name: 'Queued', icon: 'schedule', badge: 'info' },
  error: { name: 'Not delivered', icon: 'error', badge: 'error' },
  success: { name: 'Delivered', icon: 'check', badge: 'success' },
};

/** Shows one message: an email that was sent through the platform, or an enquiry from the public website. */
@Component({
  selector: 'app-admin-message-popup',
  imports: [BrioAmountComponent, BrioIconComponent, BrioLetterComponent, BrioPanelComponent, NotificationTime],
  templateUrl: './admin-message-popup.component.html',
})
export class AdminMessagePopupComponent {
  readonly message = input.required<Notification>();

  /**
   * Templates can reach only members of the class, so the imported function is exposed as one.
   */
  protected readonly moneyText = moneyText;
  private readonly config = inject(ConfigService);

  protected readonly enquiry = computed(() => this.message().websiteNotificationDetails);
  /**
   * Empty texts are skipped like missing ones, because the fallbacks are joined with || and not
   * ??.
   */
  protected readonly heading = computed(
    () => this.message().emailSubject || this.enquiry()?.subject || this.message().type || 'Message',
  );
  protected readonly emailMarkup = computed(() => unescapeLetter(this.message().emailBody));
  /**
   * Undefined for a missing or unlisted status, although the type of the table doesn't say so.
   */
  protected readonly delivery = computed(() => deliveryStatuses[this.message().status ?? '']);

  getEmailSender(): string {
    const { fromEmail, type } = this.message();
    // A given sender wins. Without one, a type such as "Payment Chaser" gives "Email Chaser"; the
    // match is case-sensitive.
    return fromEmail || (type?.includes('Chaser') ? 'Email Chaser' : 'System Generated');
  }

  sendEmail(address: string): string {
    return `mailto:${address}`;
  }

  close(): void {
    this.config.bsModalRef?.close();
  }
}
