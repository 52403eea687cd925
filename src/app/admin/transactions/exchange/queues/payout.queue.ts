import { computed, inject, signal } from '@angular/core';
import { subDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { endOfToday } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { RowsPage } from '@app/core/lists/rows.page';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { approvalVendors } from '@app/domain/payouts/payout.modes';
import type { BrioDateRange } from '@brio/date-range.component';
import { now } from '@brio/now';
import { boundsOf } from '../../orders/order.filters';

/** Paid by operators by hand, or by the partners automatically. */
export type PayoutQueueKind = 'manual' | 'auto';

const { manual, ...auto } = approvalVendors;
const vendors: Record<PayoutQueueKind, string[]> = { manual: [manual], auto: Object.values(auto) };
/** How many days are shown by default. */
const DEFAULT_DAYS = 4;

export interface QueueParams {
  /** A status, or "all". */
  filter: string;
  days: BrioDateRange;
  searchQuery: string;
}

const defaultParams: QueueParams = { filter: 'pending', days: { from: null, to: null }, searchQuery: '' };

/** The query for the back end. If no days are selected, it extends to the end of today, so that new payouts appear. */
export function queryOf(kind: PayoutQueueKind, { filter, days, searchQuery }: QueueParams, opened: Date) {
  const { dateFrom, dateTo } = boundsOf(days);
  return {
    dateFrom: dateFrom ?? subDays(opened, DEFAULT_DAYS).getTime(),
    dateTo: dateTo ?? endOfToday(),
    listAll: false,
    vendor: JSON.stringify(vendors[kind]),
    ...(filter !== 'all' && { filter }),
    ...(kind === 'auto' && { searchQuery }),
  };
}

/** The payouts of one queue, with their filters. */
export class PayoutQueue extends RowsPage<PaymentApproval> {
  readonly params = signal(defaultParams);
  readonly isFiltered = computed(() => !!this.params().days.from || !!this.params().searchQuery);

  constructor(readonly kind: PayoutQueueKind) {
    const admin = inject(AdminService);
    const opened = new Date(now());
    super(async (page) => {
      const query = { ...page, ...queryOf(kind, this.params(), opened) };
      const { approvals, metadata } = await firstValueFrom(admin.getPaymentApproval(query));
      return { items: approvals, metadata };
    });
  }

  /**
   * Starts with pending payouts. If a payout is given, shows the day when it was queued instead, in every status, on the
   * page that contains it.
   */
  async begin(reference?: string, queued?: string): Promise<void> {
    const day = dayOf(queued);
    const days = { from: day, to: day };
    const searchQuery = this.kind === 'auto' && reference ? reference : '';
    const params = reference ? { filter: 'all', days, searchQuery } : defaultParams;
    this.params.set(params);
    await this.restart();
    const isListed = () => [...(this.rows() ?? [])].some((payout) => payout.reference === reference);
    const hasMorePages = () => !this.failure() && this.page() * this.pageSize() < this.total();
    while (reference && params === this.params() && !isListed() && hasMorePages()) await this.show(this.page() + 1);
  }

  /** Applies the filters, starting from page 1. */
  applyFilters(changes: Partial<QueueParams>): void {
    this.params.update((params) => ({ ...params, ...changes }));
    void this.restart();
  }

  /** Keeps the status, which is the list that the operator is in. */
  clear(): void {
    this.applyFilters({ ...defaultParams, filter: this.params().filter });
  }
}
