import { Component, computed, input } from '@angular/core';

import type { TradeSource } from '@app/domain/marketplace/marketplace.constants';

const texts: Record<TradeSource, string> = {
  bookTrade: 'At your rate it settles at once. You decide on other offers.',
  newTrade: 'At your rate it settles at once. You decide on other offers.',
  orderDetails: 'As posted, your bid settles at once. Other terms go to the owner, who answers.',
  myOrderDetails: 'A bid that you accept settles at once. Other terms go to the bidder, who answers.',
  myBidDetails: 'Terms that you accept settle at once. New terms go to the owner, who answers.',
};

/** What the main button of a trade or a bid will bring about. */
@Component({
  selector: 'v-what-happens-next',
  host: { class: 'block text-sm text-ink-soft' },
  template: '{{ text() }}',
})
export class WhatHappensNextComponent {
  readonly currentPage = input.required<TradeSource>();
  protected readonly text = computed(() => texts[this.currentPage()]);
}
