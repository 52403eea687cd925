/*
 * Fetches the spending of the selected card by its reference and turns it into two triples, used
 * and allowed, both in the order day, week, month that the usage display receives. The used
 * figures come from the response, the allowed ones from the card itself. Editing opens a separate
 * panel, and the card it sends back is written to the model, from which the limits are worked out
 * again.
 */
import { Component, computed, inject, input, model } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { moneyText, unitOf } from '@app/core/format/amount';
import { HumanizeAmountPipe } from '@app/core/format/humanize-amount.pipe';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import { totalLimits } from '@app/domain/company-cards/total.limits';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardTransactionMode as Mode } from '@app/domain/company-cards/lumra.cards';
import { CardUsageComponent } from '@app/domain/company-cards/card-usage.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { CardSectionComponent } from './card-section.component';

/** A card's spending compared with its limits. */
@Component({
  selector: 'v-spending-summary',
  imports: [BrioButtonComponent, BrioSkeletonComponent, CardSectionComponent, CardUsageComponent],
  host: { class: 'block' },
  template: `
    <v-card-section heading="Spending" [failure]="failure()" (retry)="response.reload()">
      @if (canEdit()) {
        <br-button sectionTools class="-mr-3" variant="quiet" size="sm" label="Edit limits" (onClick)="edit()" />
      }
      @if (response.status() === 'loading') {
        <br-skeleton rows="2" />
      } @else {
        <app-card-usage
          [used]="used()"
          [allowed]="allowed()"
          [unit]="currencyOf(selectedCard()) ?? ''"
          [formatFigure]="formatAmount"
        />
      }
    </v-card-section>
  `,
})
export class SpendingSummaryComponent {
  /**
   * A model rather than an input, because edit() writes the changed card back and the parent has
   * to receive it.
   */
  readonly selectedCard = model.required<CorporateCard>();
  readonly isBlocked = input(false);

  private readonly service = inject(LumraCardsService);
  private readonly panels = inject(PanelService);
  /**
   * Looked up once, when the component is created. What canEdit reacts to afterwards is the
   * blocked flag and the card.
   */
  private readonly writeCardsPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  protected readonly canEdit = computed(
    () => this.writeCardsPermission && !this.isBlocked() && !this.selectedCard().isDeleted,
  );

  protected readonly response = rxResource({
    params: () => this.selectedCard().reference,
    stream: ({ params: reference }) => this.service.getCardSpending(reference),
  });
  /**
   * Reading value() on a resource that has failed can throw, so hasValue() is asked first.
   * Everything below then only has to deal with undefined.
   */
  private readonly spending = computed(() => (this.response.hasValue() ? this.response.value() : undefined));
  protected readonly failure = computed(() => this.response.error() && messageOf(this.response.error()));
  /**
   * Missing figures count as zero: a response with just a todayUsage of 12 gives [12, 0, 0], and
   * no response gives three zeros.
   */
  protected readonly used = computed(() => {
    const { todayUsage = 0, weeklyUsage = 0, monthlyUsage = 0 } = this.spending() ?? {};
    return [todayUsage, weeklyUsage, monthlyUsage] as const;
  });
  protected readonly allowed = computed(() => {
    // The card's limits are withheld until spending has arrived, so totalLimits gets undefined
    // while loading or after a failure. The order must match that of the used figures.
    const { dailyLimit, weeklyLimit, monthlyLimit } = totalLimits(this.spending() && this.selectedCard().limits);
    return [dailyLimit, weeklyLimit, monthlyLimit] as const;
  });
  protected readonly currencyOf = cardCurrency();
  /** Abbreviates amounts if that loses nothing, as with most limits. Others are shown to the penny. */
  protected readonly formatAmount = (amount: number) => {
    // Round means a whole amount with at most two decimals once divided by its unit. With a
    // divisor of 1000, 12500 gives 1250 and is abbreviated, while 12345 gives 1234.5 and is
    // written out in full.
    const isRound = Number.isInteger(amount) && Number.isInteger((amount * 100) / unitOf(amount, 4)[1]);
    return isRound ? `${new HumanizeAmountPipe().transform(amount, 0)}` : moneyText('', amount);
  };

  protected edit(): void {
    const selectedCard = this.selectedCard();
    // Gives undefined if the card has no limits or none of this type.
    const limitOf = (mode: Mode) => selectedCard.limits?.find(({ type }) => type === mode);
    this.panels.open(
      () => lazy(import('./edit-spending-sidepanel.component')).then((m) => m.EditSpendingSidepanelComponent),
      {
        inputs: { selectedCard, atmSpendingLimit: limitOf(Mode.ATM), onlineSpendingLimit: limitOf(Mode.ONLINE) },
        outputs: { selectedCardChange: (card: CorporateCard) => this.selectedCard.set(card) },
      },
    );
  }
}
