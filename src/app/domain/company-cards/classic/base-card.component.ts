/*
 * Holds what the card tabs have in common: their template, imports, inputs and the wiring to one
 * set of card filters. An effect copies the inputs and the ids of the current user into the
 * filters and then loads the list. After that, events from the filter bar, table and pager go
 * through the handlers here, which record paging and refreshing in analytics before they pass the
 * change to the filters.
 */
import { Directive, computed, effect, inject, input, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import type { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { CardListComponent } from './card-list.component';
import { CardsFilterOptionsComponent } from './cards-filter-options.component';

/** Shared by both tabs. */
export const cardTabImports = [BrioPaginationComponent, CardListComponent, CardsFilterOptionsComponent];
/**
 * Names members of `BaseCardComponent`, so it works only in a component that extends that class
 * and imports `cardTabImports`. The pager is left out when the list is empty or has failed.
 */
export const cardTabTemplate = `
    <app-cards-filter-options [filters]="cardsFilters" (refreshed)="refresh()" />
    <app-card-list
      [filters]="cardsFilters"
      (refreshed)="refresh()"
      (selectedLumraCardEvent)="updateSelectedLumraCard($event)"
    />
    @if (cardsFilters.list().total && !cardsFilters.list().error) {
      <br-pagination
        class="py-3"
        label="Pages of cards"
        [page]="cardsFilters.list().pageNumber"
        [pageSize]="cardsFilters.list().pageSize"
        [pageSizes]="pageSizes"
        [total]="cardsFilters.list().total"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
`;

/** Base class of the tabs. The list, its filters and its pager share one `LumraCardsFilters`. */
@Directive()
export abstract class BaseCardComponent {
  readonly isAdmin = input(false);
  readonly overrideUser = input<UserRecord>();
  readonly cardType = input<ECorporateCardType>();
  /** "user" for the user's own cards; otherwise the company's. */
  readonly cardOwner = input('user');

  private readonly analytics = inject(GoogleAnalytics);
  protected readonly store = inject(Store);
  private readonly profile = this.store.selectSignal(getUserProfileData);
  /**
   * The client's record counts only if `isAdmin` is set and a client is given; otherwise the
   * signed-in user's profile is used.
   */
  private readonly loggedInUser = computed(() => (this.isAdmin() && this.overrideUser()) || this.profile());
  /**
   * A field initializer runs in an injection context, which the filters need for their own
   * `inject` calls.
   */
  protected readonly cardsFilters = new LumraCardsFilters();
  protected readonly pageSizes = [5, 10, 15, 20, 25].map((value) => ({ value }));

  constructor() {
    // Joins both ids into one string, because equal strings don't notify the effect: a new profile
    // object with the same ids causes no reload. Company 17 and user "abc" give "17 abc"; for the
    // company's cards it is "17 ", which splits into "17" and an empty reference. Neither id may
    // contain a space.
    const owner = computed(() => {
      const { company, profile } = this.loggedInUser() ?? {};
      return `${company?.id ?? ''} ${this.cardOwner() === 'user' ? (profile?.reference ?? '') : ''}`;
    });
    // Runs again when the ids, the client, the owner or the card type input change. `load` comes
    // last, since it builds its query from the values set before it.
    effect(() => {
      const [companyId, reference] = owner().split(' ');
      this.cardsFilters.overrideUser = this.overrideUser();
      this.cardsFilters.setCompanyId(companyId);
      this.cardsFilters.setReference(reference);
      this.cardsFilters.setCardOwner(this.cardOwner());
      this.cardsFilters.setCardType(this.cardType() ?? '');
      // `load` reads the filter signals. If they were tracked, choosing a status would run this
      // effect again and reset the type to the input's value.
      untracked(() => this.cardsFilters.load());
    });
  }

  protected refresh(): void {
    this.trackGA('REFRESH_CARD');
    this.cardsFilters.refresh();
  }

  protected onPageChange(page: number): void {
    this.trackGA('PAGE_CHANGE');
    this.cardsFilters.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.trackGA('PAGE_SIZE_CHANGE');
    this.cardsFilters.setPageSize(size);
  }

  protected updateSelectedLumraCard(card: CorporateCard): void {
    this.cardsFilters.setSelectedCard(card);
  }

  private trackGA(category: keyof typeof GA_CATEGORY): void {
    this.analytics.trackEvent(GA_CATEGORY[category], GA_EVENTS.CLICK, GA_LABEL.CARDS);
  }
}
