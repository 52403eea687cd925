/*
 * Keeps the filters, page and scope of a card list, and turns them into the query of the store
 * actions that fetch it. Results come back through the store: `list` picks the slice for the
 * current owner, and `rows` derives what the table shows. The owner, company and reference have to
 * be set before `load`, since the query is built from them at the moment of dispatch. The class
 * also opens the panels for a card and for ordering one, passing on the client for whom an
 * operator acts.
 */
import { computed, inject, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { Utils } from '@app/core/helpers/utils';
import type { PagedList } from '@app/core/lists/paged.list';
import type { PageRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import { type CardQuery, companyCardActions, userCardActions } from '@app/domain/company-cards/company.cards.action';
import { getCompanyCards, getUserCards } from '@app/domain/company-cards/company.cards.feature';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { type ECartaCardStatus, ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Loads a filtered list of cards, either the user's own or the company's. Has to be created in an injection context. */
export class LumraCardsFilters {
  readonly cardType = signal<ECorporateCardType | ''>('');
  readonly cardStatus = signal<ECartaCardStatus | ''>('');
  readonly searchQuery = signal('');
  readonly cardOwner = signal('');
  /**
   * The owner and page don't count as filters, so a list that is merely on page 3 isn't reported
   * as filtered.
   */
  readonly isFiltered = computed(() => !!(this.cardType() || this.cardStatus() || this.searchQuery()));

  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly userCards = this.store.selectSignal(getUserCards);
  private readonly companyCards = this.store.selectSignal(getCompanyCards);
  /**
   * Only the exact value "user" selects the user's actions and list; anything else, including the
   * initial empty string, means the company's.
   */
  private readonly actions = computed(() => (this.cardOwner() === 'user' ? userCardActions : companyCardActions));
  readonly list = computed(() => (this.cardOwner() === 'user' ? this.userCards() : this.companyCards()));
  /** `null` until this list has loaded, so that the few cards listed by another screen don't appear first. */
  readonly rows = linkedSignal<PagedList<CorporateCard, CardQuery>, PageRows<CorporateCard> | null>({
    source: this.list,
    // With no `loadedQuery` the result is null. During a load, items show only if rows were
    // already shown: a first load gives null until it ends, while a later refresh keeps the table
    // filled. An empty array counts as shown, because it is truthy.
    computation: ({ loadedQuery, items, loading }, shown) => (loadedQuery && (!loading || shown?.value) ? items : null),
  });

  private companyId = '';
  private userReference = '';
  private page = 1;

  /** The client for whom an operator acts. */
  overrideUser?: UserRecord;

  constructor(private pageSize = 5) {}

  setCompanyId(id: string): void {
    this.companyId = id;
  }

  /** The user whose cards to list; empty for all cards of the company. */
  setReference(reference: string): void {
    this.userReference = reference;
  }

  setCardOwner(owner: string): void {
    this.cardOwner.set(owner);
  }

  /**
   * Changes the filter without fetching, so the caller has to refresh. The page returns to 1
   * because the old page may not exist in the narrower list.
   */
  setCardType(type: ECorporateCardType | ''): void {
    this.cardType.set(type);
    this.page = 1;
  }

  setCardStatus(status: ECartaCardStatus | ''): void {
    this.cardStatus.set(status);
    this.page = 1;
  }

  /**
   * Unlike the type and status setters, this one fetches at once, with whatever type and status
   * are set by then.
   */
  setSearchQuery(text: string): void {
    this.searchQuery.set(text);
    this.page = 1;
    this.refresh();
  }

  setPage(page: number): void {
    this.page = page;
    this.store.dispatch(this.actions().setPageNumber({ pageNumber: page }));
    this.refresh();
  }

  /**
   * Page 4 at 5 rows starts at row 16, but at 25 rows it would start at row 76, so a new size
   * starts again from page 1.
   */
  setPageSize(size: number): void {
    this.pageSize = size;
    this.page = 1;
    this.store.dispatch(this.actions().setPageSize({ size }));
    this.refresh();
  }

  /**
   * The search query has to be cleared last: its setter sends the only refresh, which then sees
   * all three filters empty.
   */
  clear(): void {
    this.setCardType('');
    this.setCardStatus('');
    this.setSearchQuery('');
  }

  load(): void {
    this.store.dispatch(this.actions().load(this.query()));
  }

  refresh(): void {
    this.store.dispatch(this.actions().refresh(this.query()));
  }

  /** Opens the classic panel of a card. */
  setSelectedCard(selectedCard: CorporateCard): void {
    // Whether the panel is for an operator follows from `overrideUser` alone, read when the panel
    // opens.
    this.panels.open(() => lazy(import('./classic/card-options.component')).then((m) => m.CardOptionsComponent), {
      inputs: { selectedCard, isAdmin: !!this.overrideUser },
      size: 'md',
    });
  }

  /** Opens the first panel for ordering a card in the classic interface. */
  showTermsConditions(): void {
    this.panels.open(
      () => lazy(import('./classic/terms-condition.component')).then((m) => m.CardsTermsConditionComponent),
      { inputs: { overrideUser: this.overrideUser } },
    );
  }

  requestCard(isPhysical: boolean): void {
    const type = isPhysical ? ECorporateCardType.PHYSICAL : ECorporateCardType.VIRTUAL;
    this.panels.open(() => lazy(import('./classic/request-card.component')).then((m) => m.RequestCardComponent), {
      inputs: { type, overrideUser: this.overrideUser },
    });
  }

  /**
   * Reads the current state on every call. The search text is trimmed only here, so the signal
   * keeps what the user typed.
   */
  private query(): CardQuery {
    return Utils.removeEmptyProps({
      companyId: this.companyId,
      cardType: this.cardType(),
      cardStatus: this.cardStatus(),
      searchQuery: this.searchQuery().trim(),
      userReference: this.userReference,
      cardOwner: this.cardOwner(),
      page: this.page,
      customPageSize: this.pageSize,
      listAll: false,
    }) as CardQuery;
  }
}
