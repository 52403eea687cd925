/*
 * Tells the user when a trade or bid settles and who decides on other terms, by filling a phrase
 * about time into a sentence chosen by page.
 */
import { Component, computed, input } from '@angular/core';

import type { TradeSource } from '@app/domain/marketplace/marketplace.constants';

/**
 * Typed as a full record, so a new TradeSource doesn't compile until it has a sentence here.
 */
const texts: Record<TradeSource, (when: string) => string> = {
  bookTrade: (when) => `At your rate it settles ${when}. You decide on other offers.`,
  newTrade: (when) => `At your rate it settles ${when}. You decide on other offers.`,
  orderDetails: (when) => `As posted, your bid settles ${when}. Other terms go to the owner for an answer.`,
  myOrderDetails: (when) => `A bid that you accept settles ${when}. Other terms go to the bidder for an answer.`,
  myBidDetails: (when) => `Terms that you accept settle ${when}. New terms go to the owner for an answer.`,
};

/** Explains what the main button of a trade or bid leads to. */
@Component({
  selector: 'v-what-happens-next',
  host: { class: 'block text-sm text-ink-soft' },
  template: '{{ text() }}',
})
export class WhatHappensNextComponent {
  readonly currentPage = input.required<TradeSource>();
  /** Whether the wallet covers the payment. */
  readonly isCovered = input(true);
  /**
   * For orderDetails without cover, this gives "As posted, your bid settles as soon as you have
   * sent the money.", followed by the sentence on other terms.
   */
  protected readonly text = computed(() =>
    texts[this.currentPage()](this.isCovered() ? 'at once' : 'as soon as you have sent the money'),
  );
}
