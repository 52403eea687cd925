/*
 * Shows the company's cards of one type at a time, with pills to switch type and, with the right
 * permission, a button to order a card. `cardType` is the single source for the selection: the
 * visible cards, the badge on the pills and the text for an empty list all derive from it.
 * Switching passes the type on to `cardsFilters` and refetches. The template shows an error first,
 * then a skeleton until a query has loaded, and only then the cards.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { cardOrderPanels } from '@app/domain/company-cards/v4/card.order.panels';
import { trackDashboard } from '@app/platform/dashboard/dashboard.actions';
import { WidgetComponent } from '@app/platform/dashboard/widget.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The company's physical or virtual cards, with a switch between the two. */
@Component({
  selector: 'corporate-card-widget',
  imports: [
    BrioIconComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CardStatusDirective,
    WidgetComponent,
  ],
  host: { class: 'block' },
  template: `
    <app-widget heading="Corporate cards" link="All cards" path="/platform/cards" (linkClicked)="mParticle()">
      @if (canOrder) {
        <button widgetTool type="button" class="br-link text-sm" (click)="orderCard()">Order card</button>
      }
      <br-pills
        class="-ml-3"
        label="Kind of card"
        [options]="typeOptions()"
        [value]="cardType()"
        (valueChange)="changeCardType($event!)"
      />
      @let list = cardsFilters.list();
      @if (list.error; as reason) {
        <br-state kind="failed" heading="Your cards did not load" [text]="reason" (action)="cardsFilters.refresh()" />
      } @else if (list.loading || !list.loadedQuery) {
        <br-skeleton class="mt-2" [rows]="2" />
      } @else {
        <ul class="mt-2">
          @for (card of cards(); track card.id) {
            <li class="flex min-h-14 items-center gap-3">
              <span class="flex size-9 items-center justify-center rounded-full bg-sunken text-ink-soft">
                <br-icon name="credit_card" />
              </span>
              <span class="min-w-0 flex-1">
                <b class="block truncate">{{ holderOf(card) }}</b>
                <span class="block text-sm text-ink-soft">Ends {{ card.lastFourDigits }}</span>
              </span>
              <span cardStatus [status]="card.status"></span>
            </li>
          } @empty {
            <li class="rounded-lg bg-sunken/50 px-4 py-3 text-ink-soft">
              No {{ cardType() === types.PHYSICAL ? 'physical' : 'virtual' }} cards yet.
            </li>
          }
        </ul>
      }
    </app-widget>
  `,
})
export class CorporateCardWidgetComponent {
  protected readonly loggedInUser = inject(Store).selectSignal(getUserProfileData);
  /**
   * Read once, when the widget is created. The template tests it as a plain value, not as a
   * signal.
   */
  protected readonly canOrder = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);
  protected readonly cardsFilters = new LumraCardsFilters();
  private readonly orderPanels = cardOrderPanels();
  /**
   * Lets the template compare `cardType()` with the enum, which it cannot import by itself.
   */
  protected readonly types = ECorporateCardType;
  protected readonly cardType = signal(ECorporateCardType.PHYSICAL);
  /** A card that has just been ordered may be of the other type. */
  protected readonly cards = computed(() =>
    [...this.cardsFilters.list().items].filter(({ cardType }) => cardType === this.cardType()),
  );
  /**
   * Rebuilt whenever the list or the chosen type changes. Both options are always offered, but
   * only the chosen one can carry a badge, as the list holds no total for the other type.
   */
  protected readonly typeOptions = computed(() => {
    const { items, total, loading } = this.cardsFilters.list();
    // Takes the loaded cards of the other type off the total. With a total of 12 and 10 cards
    // loaded, 9 of them of the chosen type, the count is 12 - 10 + 9 = 11.
    const count = total - items.length + this.cards().length;
    // A count of 0 gives `undefined` too, so an empty list shows no badge rather than a zero.
    // While loading there is none either, as the total may still belong to the previous type.
    const badge = (type: ECorporateCardType) => (type === this.cardType() && !loading && count ? count : undefined);
    return [
      { name: 'Physical card', value: ECorporateCardType.PHYSICAL, badge: badge(ECorporateCardType.PHYSICAL) },
      { name: 'Virtual card', value: ECorporateCardType.VIRTUAL, badge: badge(ECorporateCardType.VIRTUAL) },
    ];
  });

  constructor() {
    // Read once and not tracked: a profile that reaches the store after this point does not set
    // the company here.
    const companyId = this.loggedInUser()?.company?.id;
    if (companyId) this.cardsFilters.setCompanyId(`${companyId}`);
    // Starts the first load. It has to follow `setCompanyId`, so that this request is already
    // limited to the company.
    this.changeCardType(this.cardType());
  }

  /** Always refetches, as the store may hold cards of the other type. */
  protected changeCardType(type: ECorporateCardType): void {
    // The signal changes first, so the pills and the filtered cards switch at once. The filter
    // must know the new type before `refresh`, or the old type would be fetched again.
    this.cardType.set(type);
    this.cardsFilters.setCardType(type);
    this.cardsFilters.refresh();
  }

  protected orderCard(): void {
    // Passes on the profile as it is at the time of the click, not as it was when the widget was
    // created.
    this.orderPanels.showTerms(this.loggedInUser());
  }

  protected mParticle(): void {
    trackDashboard('VIEW_CARD');
  }

  protected holderOf({ cardHolderFirstName, cardHolderLastName, cardHolderEmbossedName }: CorporateCard): string {
    // Empty or missing parts are dropped before joining, so a holder with only a first name gets
    // no trailing space. With neither name, the embossed name is used, and a dash if that is empty
    // too.
    return [cardHolderFirstName, cardHolderLastName].filter(Boolean).join(' ') || cardHolderEmbossedName || '-';
  }
}
