/*
 * Charts one wallet's balance at seven moments a day apart, the last of them now, with one request
 * for each. A new wallet ID or a movement of money starts a load, which fills a signal that the
 * chart's labels and values are derived from. If a load fails, a button to repeat it takes the
 * chart's place. Loads can overlap, so a counter lets just the latest one publish its outcome.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { subDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { moneyText, readAmount } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioChartComponent } from '@brio/chart.component';
import { now } from '@brio/now';
import { TransactionHistoryService } from './transaction-history.service';

interface BalancePoint {
  date: Date;
  balance: number;
}

/** A wallet's balance over the past seven days. */
@Component({
  selector: 'app-week-balance',
  imports: [BrioButtonComponent, BrioChartComponent],
  host: { class: 'block' },
  template: `
    @if (hasFailed()) {
      <br-button variant="secondary" icon="refresh" label="Show the balance again" (onClick)="load()" />
    } @else {
      <!-- The content around the chart doesn't wait for it. -->
      @defer (when balances().length) {
        <br-chart
          fromZero
          hideValues
          label="Balance of the past seven days"
          [hideLabels]="small()"
          [height]="small() ? 56 : 140"
          [labels]="chart().labels"
          [series]="chart().series"
          [format]="formatAmount"
        />
      } @placeholder {
        <div class="animate-pulse rounded-md bg-sunken" [class]="small() ? 'h-14' : 'h-35'"></div>
      }
    }
  `,
})
export class WeekBalanceComponent {
  readonly wallet = input.required<Wallet>();
  /** Whether the chart is compact, without day labels. */
  readonly small = input(false);

  private readonly history = inject(TransactionHistoryService);
  private readonly toaster = inject(ToasterService);
  /**
   * Goes up with each load. A load that finds another number here after waiting has been
   * overtaken, and leaves the signals alone.
   */
  private latestRequest = 0;

  protected readonly hasFailed = signal(false);
  /**
   * Oldest first. Emptied after a failure, so that a repeated load starts with the placeholder
   * again.
   */
  protected readonly balances = signal<BalancePoint[]>([]);
  protected readonly chart = computed(() => ({
    labels: this.balances().map(({ date }) => new FormatDatePipe().transform(date)),
    series: [{ name: 'Updated balance', values: this.balances().map(({ balance }) => balance) }],
  }));
  protected readonly formatAmount = (value: number) => moneyText('', value);

  constructor() {
    // Narrowed to the ID, so that a new object for the same wallet doesn't run the effect again.
    const walletId = computed(() => this.wallet().id);
    effect(() => {
      // `load` reads the whole wallet before its first `await`. Without `untracked`, the effect
      // would depend on that too.
      if (walletId()) untracked(() => void this.load());
    });
    onMoneyMoved(() => void this.load());
  }

  /** Loads the past seven days. If one fails, none are shown, as the others would mislead. */
  async load(): Promise<void> {
    const requestNumber = ++this.latestRequest;
    const { id, companyId } = this.wallet();
    const dates = Array.from({ length: 7 }, (_, index) => subDays(now(), 6 - index));
    this.hasFailed.set(false);
    try {
      // Responses keep the order of `dates`, whichever arrives first, so an index fits both
      // arrays.
      const responses = await Promise.all(
        dates.map((date) => firstValueFrom(this.history.getWalletBalancesByDate(id, { companyId, asOf: `${date}` }))),
      );
      if (requestNumber !== this.latestRequest) return;
      this.balances.set(dates.map((date, index) => ({ date, balance: readAmount(responses[index].balance) || 0 })));
    } catch (failure) {
      // An overtaken load fails silently, as its error would wipe newer balances.
      if (requestNumber !== this.latestRequest) return;
      this.balances.set([]);
      this.hasFailed.set(true);
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }
}
