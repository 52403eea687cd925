/*
 * Draws the messages held in the admin part of the store as notification cards, with a placeholder
 * when there are none. It requests nothing itself: the selector's signal is read in the template,
 * so a change to the selected state redraws both the list and the placeholder.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { NotificationCardComponent } from '@app/domain/messages/notification-card/notification-card.component';
import { getAdmin } from '@app/domain/people/admin.state';
import { BrioStateComponent } from '@brio/state.component';

/** The messages about the current record, loaded by the host. Clicking an email opens it. */
@Component({
  selector: 'app-admin-messages',
  imports: [BrioStateComponent, NotificationCardComponent],
  host: { class: 'block' },
  template: `
    <ul class="-mx-3">
      @for (message of admin().messages; track message.id) {
        <li><app-notification-card [notification]="message" /></li>
      }
    </ul>
    @if (!admin().messages.length) {
      <br-state icon="mail" heading="No messages" text="Messages about this record appear here." />
    }
  `,
})
export class AdminMessagesComponent {
  protected readonly admin = inject(Store).selectSignal(getAdmin);
}
