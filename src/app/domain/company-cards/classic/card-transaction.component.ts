import { Component, OnInit, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom, map } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { RowsPage } from '@app/core/lists/rows.page';
import { messageOf } from '@app/core/requests/failure';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardTransaction, CorporateCard } from '@app/domain/company-cards/corporate.card';
import { CardTransactionsTableComponent } from '@app/domain/company-cards/card-transactions-table.component';
import { CardUsageComponent } from '@app/domain/company-cards/card-usage.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

const emptySummary = { todaySpend: 0, todayLimit: 0, weeklySpend: 0, weeklyLimit: 0, monthlySpend: 0, monthlyLimit: 0 };

/** A card's spending compared with its limits, and its transactions. */
@Component({
  selector: 'app-card-transaction',
  imports: [BrioSkeletonComponent, CardTransactionsTableComponent, CardUsageComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    @if (failure(); as text) {
      <p role="alert" class="text-control text-ink-soft">
        {{ text }} <button type="button" class="br-link" (click)="tracker.reload()">Try again</button>
      </p>
    } @else if (tracker.status() === 'loading') {
      <br-skeleton rows="2" />
    } @else {
      <app-card-usage
        boxed
        [used]="spent()"
        [allowed]="limits()"
        [unit]="currencyOf(selectedCard()) ?? ''"
        [formatFigure]="formatAmount"
      />
    }
    <app-card-transactions-table [list]="list" />
  `,
})
export class CardTransactionComponent implements OnInit {
  readonly selectedCard = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly reference = computed(() => this.selectedCard().reference);
  /** Each page also reloads the spending. */
  protected readonly list = new RowsPage<CardTransaction>(async (query) => {
    const page = await firstValueFrom(this.service.getTransaction({ reference: this.reference(), ...query }));
    this.tracker.reload();
    return page;
  });
  protected readonly tracker = rxResource({
    params: () => this.reference(),
    stream: ({ params: reference }) => this.service.getTransactionSummary(reference).pipe(map(({ result }) => result)),
  });
  protected readonly failure = computed(() => this.tracker.error() && messageOf(this.tracker.error()));
  private readonly summary = computed(() => (this.tracker.hasValue() ? this.tracker.value() : emptySummary));
  protected readonly spent = computed(() => {
    const { todaySpend, weeklySpend, monthlySpend } = this.summary();
    return [todaySpend, weeklySpend, monthlySpend] as const;
  });
  protected readonly limits = computed(() => {
    const { todayLimit, weeklyLimit, monthlyLimit } = this.summary();
    return [todayLimit, weeklyLimit, monthlyLimit] as const;
  });
  protected readonly currencyOf = cardCurrency();
  protected readonly formatAmount = (amount: number) => moneyText('', amount);

  ngOnInit(): void {
    void this.list.show(1, 5);
  }
}
