/*
 * Loads the replies when the panel opens and shows them as inline cards. The template has three
 * states, checked in this order: failed, still loading, and loaded, which includes an empty list.
 * `getReplies` moves between them through two signals and also serves the retry. The notification
 * card opens this component by name through `SharedPanels`, while this one imports the card
 * directly.
 */
import { Component, OnInit, inject, input, signal } from '@angular/core';

import { NotificationService } from '@app/domain/messages/notification.service';
import type { Notification } from '@app/domain/messages/notification';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { NotificationCardComponent } from './notification-card.component';

/** The replies to an email. */
@Component({
  selector: 'app-notification-replies-card',
  imports: [BrioPanelComponent, BrioSkeletonComponent, BrioStateComponent, NotificationCardComponent],
  template: `
    <br-panel heading="Replies">
      <p class="mx-auto w-full max-w-3xl text-ink-soft">
        To “{{ notification().emailSubject || notification().type }}”
      </p>
      @if (failed()) {
        <br-state kind="failed" heading="Replies did not load" (action)="getReplies()" />
      } @else if (!replies()) {
        <br-skeleton rows="3" />
      } @else {
        <ul class="mx-auto flex w-full max-w-3xl flex-col gap-3">
          @for (reply of replies(); track $index) {
            <li><app-notification-card inline [notification]="reply" /></li>
          } @empty {
            <li>
              <br-state
                icon="reply"
                heading="No replies yet"
                [filtered]="false"
                text="Replies to this message appear here."
              />
            </li>
          }
        </ul>
      }
    </br-panel>
  `,
})
export class NotificationRepliesCardComponent implements OnInit {
  readonly notification = input.required<Notification>();

  /**
   * `undefined` means not loaded yet and shows the skeleton; an empty array means that there are
   * no replies.
   */
  protected readonly replies = signal<Notification[] | undefined>(undefined);
  protected readonly failed = signal(false);
  private readonly service = inject(NotificationService);

  /**
   * Required inputs can't be read in the constructor, so the first load waits until here.
   */
  ngOnInit(): void {
    void this.getReplies();
  }

  /**
   * Catches its own errors, so callers needn't handle a rejection.
   */
  async getReplies(): Promise<void> {
    // After a failed first load, `replies` is still `undefined`, so clearing this flag brings back
    // the skeleton during the retry.
    this.failed.set(false);
    try {
      const { repliesData } = await this.service.getReplies(this.notification().vendorMessageId ?? '');
      this.replies.set(repliesData ?? []);
    } catch {
      this.failed.set(true);
    }
  }
}
