/*
 * Lists the messages exchanged on a bid, with an arrow and a screen reader text that tell sent
 * ones from received ones. An effect loads the list through `OfferService` on creation and again
 * whenever the `offer` input changes. The template tells three cases apart: a failure with a
 * retry, rows still missing, which gives a skeleton, and an empty list, which gives a sentence.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { OthersMarkupPipe } from '@app/core/format/others.markup';
import { RowsPage } from '@app/core/lists/rows.page';
import type { MarketplaceOffer, OfferMessage } from '@app/domain/orders/offer';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OfferService } from './offer.service';

/** The terms that both sides of a bid have proposed so far. Reloaded whenever the bid changes. */
@Component({
  selector: 'app-offer-messages',
  imports: [BrioIconComponent, BrioSkeletonComponent, BrioStateComponent, FormatTimePipe, OthersMarkupPipe],
  host: { class: 'block' },
  template: `
    <h3 class="mb-2 font-bold">History</h3>
    @if (list.failure(); as reason) {
      <br-state kind="failed" heading="The history did not load" [text]="reason" (action)="list.load()" />
    } @else {
      <ol class="divide-y divide-line border-y border-line">
        @for (message of list.rows(); track message.id) {
          <li class="flex gap-3 py-2.5">
            <br-icon class="text-ink-faint" [name]="isOwn()(message) ? 'arrow_forward' : 'arrow_back'" />
            <span class="sr-only">{{ isOwn()(message) ? 'Sent:' : 'Received:' }}</span>
            <div class="rich-text min-w-0 flex-1 text-control" [innerHTML]="message.message | othersMarkup"></div>
            <span class="shrink-0 text-sm text-ink-soft">{{ message.createdAt | formatTime: 'day' }}</span>
          </li>
        } @empty {
          <li class="py-3 text-ink-soft">
            @if (list.rows()) {
              No other terms have been offered.
            } @else {
              <br-skeleton class="w-48" />
            }
          </li>
        }
      </ol>
    }
  `,
})
export class OfferMessagesComponent {
  readonly offer = input.required<MarketplaceOffer>();
  /** Whether the viewer's side sent a message. */
  readonly isOwn = input.required<(message: OfferMessage) => boolean>();

  private readonly offers = inject(OfferService);
  /**
   * The id is read when the request is made, so a retry after a failure asks for the current bid.
   */
  protected readonly list = new RowsPage<OfferMessage>(async () => ({
    items: (await this.offers.getMessages(this.offer().id)).messages,
  }));

  constructor() {
    effect(() => {
      // This bare read is what makes the effect depend on the bid. A new object for the same bid
      // counts as a change too.
      this.offer();
      // Without `untracked`, signals that `load` reads before its first wait would also become
      // dependencies, and a change to one of them would start another load.
      untracked(() => void this.list.load());
    });
  }
}
