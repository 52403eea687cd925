/*
 * Shows one payout queue that the host passes in, with the status pills, the search and a
 * selection. The filters live in the queue and not here: the component reads them through
 * `params`, and a finished search goes back through `applyFilters`, which reloads from page 1. The
 * one thing it holds for itself is the text being typed, which may run ahead of the queue's
 * search. The selection is a two-way model that the host shares.
 */
import { Component, booleanAttribute, computed, input, linkedSignal, model, output } from '@angular/core';

import { today } from '@brio/now';
import { amountText, moneyText } from '@app/core/format/amount';
import { bankText } from '@app/core/format/bank.text';
import { MomentComponent } from '@app/core/format/moment.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { partnerName } from '@app/domain/banks/partners';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { NoneAmongComponent } from '../../none-among.component';
import type { PayoutQueue } from './payout.queue';
import { payoutStatus } from './payout.status';

/**
 * Counted without surrounding spaces.
 */
const MIN_SEARCH_LENGTH = 3;
/**
 * The values go into the queue's `filter` as they are; `queryOf` leaves the status out of the
 * request for "all".
 */
const labels = [
  { name: 'Pending', value: 'pending' },
  { name: 'Completed', value: 'completed' },
  { name: 'All', value: 'all' },
];

/** The payouts of one queue, with filters and pages. The host puts the actions for selected payouts into `[chosenActions]`. */
@Component({
  selector: 'app-payout-table',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    MomentComponent,
    NoneAmongComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './payout-table.component.html',
})
export class PayoutTableComponent {
  readonly queue = input.required<PayoutQueue>();
  /**
   * The bare attribute `selectable`, without a value, counts as true.
   */
  readonly selectable = input(false, { transform: booleanAttribute });
  readonly selected = model<readonly PaymentApproval[]>([]);
  readonly opened = output<PaymentApproval>();
  /** Explains in an empty list what appears here. */
  readonly explanation = input.required<string>();

  protected readonly labels = labels;
  protected readonly isAuto = computed(() => this.queue().kind === 'auto');
  /**
   * Reads through both signals, so it follows a change of filters as well as a switch to another
   * queue.
   */
  protected readonly params = computed(() => this.queue().params());
  /**
   * The pill of the filter in use gets the queue's count, and the other pills get no badge.
   */
  protected readonly pills = computed(() =>
    labels.map((label) => ({
      ...label,
      badge: label.value === this.params().filter ? this.queue().count() : undefined,
    })),
  );
  /** Heading of a list that is empty and filtered by status alone, such as "No pending payouts in the last 4 days". */
  protected readonly none = computed(() => {
    const { filter } = this.params();
    // "all" drops the status word: "No payouts in the last 4 days". The number must match
    // `DEFAULT_DAYS` in payout.queue.ts, which sets the range when no days are selected.
    return `No ${filter === 'all' ? '' : `${filter} `}payouts in the last 4 days`;
  });
  /**
   * Typing writes to this signal, and any new `params` resets it to the queue's search. Unfinished
   * text such as "ab" is therefore dropped when the status filter changes.
   */
  protected readonly text = linkedSignal(() => this.params().searchQuery);
  protected readonly today = today;

  protected readonly payoutStatus = payoutStatus;
  protected readonly moneyText = moneyText;
  protected readonly amountText = amountText;
  protected readonly bankText = bankText;
  protected readonly partnerName = partnerName;
  protected readonly title = AccountUtils.getTitle;

  constructor() {
    onSearch(this.text, () => this.searchIt());
  }

  /** Text of one or two characters doesn't change the search. */
  searchIt(): void {
    const text = this.text();
    const length = text.trim().length;
    // The text also changes when the queue resets it. Without this check, that would apply the
    // same search again and send the list back to page 1.
    if (text === this.params().searchQuery) return;
    // With a search for "abc" in place, "ab" leaves it alone, "abcd" replaces it, and an empty or
    // blank text clears it. The text is sent with its spaces; just its length is measured without
    // them.
    if (!length || length >= MIN_SEARCH_LENGTH) this.queue().applyFilters({ searchQuery: length ? text : '' });
  }
}
