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

/** The top-ups of one kind that were bought on certain days. The back end decides how many make a page. */
export class TopUpList extends RowsPage<LiquidityTopUpRecord> {
  private readonly chosenDays = signal<Days | null>(null);
  readonly dateRange = computed(() => this.chosenDays() ?? thisMonth());
  /** The loaded page, with what was added or changed since. */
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

  /** Without days it is this month again. */
  onDateChange({ from, to }: BrioDateRange): void {
    this.chosenDays.set(from && to ? { from, to } : null);
    void this.restart();
  }

  /** Before one is deleted: an order may have used it since, and then the row says so. */
  look(topUp: LiquidityTopUpRecord): Promise<Seen<LiquidityTopUpRecord['id']>> {
    return ensureUnchanged(topUp.id, {
      what: 'top-up',
      shown: topUp,
      read: () => this.service.getTopUp(topUp, this.type),
      on: ({ topUpAmountFrom, topUpAmount, dealRate, sellRate, remainingAmount }) => [
        ...[topUpAmountFrom, topUpAmount, dealRate, sellRate, remainingAmount],
      ],
      show: (now) => (now ? this.updateTopUp(now) : this.load()),
    });
  }

  addNewTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => [topUp, ...(shown ?? [])]);
  }

  updateTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => shown && replaceById(shown, topUp));
  }
}
