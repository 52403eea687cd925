/*
 * Displays the message passed in as `item`, or a prompt to choose one when there is none. Body,
 * link and sender are computed from that input, so they change together as soon as another message
 * is selected.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';

import { unescapeLetter } from '@app/core/format/letter';
import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import { NotificationFeed } from '@app/domain/messages/notification.feed';
import { linkOf } from '@app/domain/messages/notification.link';
import type { Notification } from '@app/domain/messages/notification';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioLetterComponent } from '@brio/letter.component';
import { BrioStateComponent } from '@brio/state.component';

/** The message selected in the inbox. */
@Component({
  selector: 'inbox-content',
  imports: [BrioButtonDirective, BrioLetterComponent, BrioStateComponent, NotificationTime, RouterLink],
  host: { class: 'flex flex-col' },
  template: `
    @if (item(); as item) {
      <h2 class="text-xl font-black wrap-break-word">{{ item.emailSubject || item.type }}</h2>
      <p class="mt-1 text-sm text-ink-soft">{{ getEmailSender() }} · {{ item.createdAt | notificationTime }}</p>
      @if (emailBody(); as markup) {
        <br-letter class="mt-5 rounded-lg border border-line p-5" [markup]="markup" />
      }
      @if (link(); as link) {
        <a brButton variant="secondary" class="mt-5 w-fit" [routerLink]="link">See details</a>
      }
    } @else {
      <br-state class="flex-1" icon="mail" heading="Choose a message" text="It opens here." />
    }
  `,
})
export class InboxContentComponent {
  readonly item = input<Notification>();

  private readonly isAdmin = inject(NotificationFeed).isAdmin;
  /**
   * A message without a body, or no message at all, passes undefined on; an empty result leaves
   * out the letter frame.
   */
  protected readonly emailBody = computed(() => unescapeLetter(this.item()?.emailBody));
  /**
   * Also depends on `isAdmin`, so the link is worked out again if that changes. Without a result
   * the 'See details' button is not rendered.
   */
  protected readonly link = computed(() => {
    const item = this.item();
    return item && linkOf(item, this.isAdmin());
  });
  /**
   * The order of the tests matters: a type containing both 'Chaser' and 'Chat' counts as 'Chaser'.
   * The match is case-sensitive, and a missing type ends up as 'System'.
   */
  protected readonly getEmailSender = computed(() => {
    const type = this.item()?.type ?? '';
    if (type.includes('Chaser')) return 'Chaser';
    return type.includes('Chat') ? 'Email' : 'System';
  });
}
