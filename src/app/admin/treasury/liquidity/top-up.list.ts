import { computed, linkedSignal, signal } from '@angular/core';
import { endOfDay, startOfDay, startOfMonth } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import type { BrioDateRange } from '@brio/date-range.component';
import { today } from '@brio/now';
import { replaceById } from '@app/core/lists/by.id';
import { RowsPage } from '@app/core/lists/rows.page';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { LiquidityService, LiquidityTopUpRecord, TopUpType } from '@app/admin/treasury/liquidity.service';

export interface Days {
  from: Date;
  to: Date;
}

const thisMonth = (): Days => ({ from: startOfMonth(today()), to: today() });

/** The top-ups of one type, bought on the selected days. The back end sets the page size. */
export class TopUpList extends RowsPage<LiquidityTopUpRecord> {
  private readonly selectedDays = signal<Days | null>(null);
  readonly dateRange = computed(() => this.selectedDays() ?? thisMonth());
  /** The loaded page, with later additions and changes. */
  readonly topUps = linkedSignal(() => this.rows());

  constructor(
    readonly type: TopUpType,
    private readonly service: LiquidityService,
  ) {
    super(({ page }) => {
      const { from, to } = this.dateRange();
      return firstValueFrom(service.getTopUpsList(+startOfDay(from), +endOfDay(to), type, page));
    });
  }

  /** Without a complete range, the list returns to the current month. */
  onDateChange({ from, to }: BrioDateRange): void {
    this.selectedDays.set(from && to ? { from, to } : null);
    void this.restart();
  }

  /** Checks a top-up before it's deleted. If an order has used it in the meantime, the row shows that. */
  recheck(topUp: LiquidityTopUpRecord): Promise<Seen<LiquidityTopUpRecord['id']>> {
    return ensureUnchanged(topUp.id, {
      recordLabel: 'top-up',
      shown: topUp,
      read: () => this.service.getTopUp(topUp, this.type),
      dependsOn: ({ topUpAmountFrom, topUpAmount, dealRate, sellRate, remainingAmount }) => [
        ...[topUpAmountFrom, topUpAmount, dealRate, sellRate, remainingAmount],
      ],
      show: (current) => (current ? this.updateTopUp(current) : this.load()),
    });
  }

  addNewTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => [topUp, ...(shown ?? [])]);
  }

  updateTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => shown && replaceById(shown, topUp));
  }
}
