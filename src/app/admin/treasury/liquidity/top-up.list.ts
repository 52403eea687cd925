import { computed, linkedSignal, signal } from '@angular/core';
import { endOfDay, startOfDay, startOfMonth } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import type { BrioDateRange } from '@brio/date-range.component';
import { today } from '@app/core/helpers/now';
import { replaceById } from '@app/core/lists/by.id';
import { RowsPage } from '@app/core/lists/rows.page';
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
    service: LiquidityService,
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

  addNewTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => [topUp, ...(shown ?? [])]);
  }

  updateTopUp(topUp: LiquidityTopUpRecord): void {
    this.topUps.update((shown) => shown && replaceById(shown, topUp));
  }
}
